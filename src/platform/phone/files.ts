/*
 * Gets pictures from the camera or the album and registers them as files for the pages. The
 * student first picks the way, which with the count decides the plugin's call; the address that
 * comes back is then read into a JPEG file. The taking runs inside `keepPages`, which stores the
 * open pages before and after.
 */
import { Camera, CameraResultType, CameraSource } from "@capacitor/camera";
import * as browser from "../files";
import { registerFile, type ChosenFile } from "../files";
import { photoSize } from "../shrink_photo";
import { askChoice } from "./choice";
import { dropFile } from "./kept_file";
import { keepPages } from "./launch_pages";
import { offerSettings } from "./refusal";

export * from "../files";

async function register(address: string): Promise<ChosenFile> {
  // Reads data addresses from `takeOne` and web paths from `takeSeveral` alike.
  const picture = await (await fetch(address)).blob();
  const name = "picture.jpg";
  return registerFile(new File([picture], name, { type: "image/jpeg" }));
}

/*
 * The plugin has newer functions, but on Android those leave pictures of the album as large as they are, and of kinds
 * that pages can't show.
 */

async function takeOne(source: CameraSource): Promise<ChosenFile[]> {
  const resultType = CameraResultType.DataUrl;
  const { dataUrl } = await Camera.getPhoto({
    ...photoSize,
    source,
    resultType,
  });
  return [await register(dataUrl ?? "")];
}

async function takeSeveral(limit: number): Promise<ChosenFile[]> {
  const { photos } = await Camera.pickImages({ ...photoSize, limit });
  // Older phones know no limit.
  const chosen = photos.slice(0, limit);
  const files = await Promise.all(chosen.map((each) => register(each.webPath)));
  // Goes over `photos`, not `chosen`: with a limit of 3 and 5 picked, 3 are registered but 5
  // dropped. It must wait for the reads above, which need the files.
  for (const { path = "" } of photos) dropFile({ path });
  return files;
}

const camera = "拍照";
const album = "从相册选择";

function take(way: string, count: number): Promise<ChosenFile[]> {
  if (way === camera) return takeOne(CameraSource.Camera);
  return count > 1 ? takeSeveral(count) : takeOne(CameraSource.Photos);
}

export async function chooseImages(count = 1): Promise<ChosenFile[]> {
  const way = await askChoice("选择图片", [camera, album]);
  if (!way) return [];
  try {
    return await keepPages(take(way, count));
  } catch (cause) {
    // The error's text decides: a cancelled choice gives an empty list, a refusal leads to the
    // settings, and anything else is thrown.
    const reason = `${cause}`;
    if (/cancel/i.test(reason)) return [];
    if (!/denied/i.test(reason)) {
      throw new Error("图片打开失败，请重试", { cause });
    }
    await offerSettings("权限不足，请联系系统管理员");
    return [];
  }
}

export const chooseFiles: typeof browser.chooseFiles = (options) =>
  keepPages(browser.chooseFiles(options));
