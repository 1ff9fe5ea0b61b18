import { useBusy } from "@/common/composables/use_busy";
import { useUserStore } from "@/common/store/user_store";
import { mayUsePictures } from "@/common/utils/permission";
import { stayOnPage } from "@/common/utils/stay";
import { uploadToObjectStorage } from "@/common/utils/upload";
import { showLoading, showMessage } from "@/platform/dialogs";
import { chooseFiles, chooseImages, type ChosenFile } from "@/platform/files";
import { ref } from "vue";

/** Either some pictures or one file. */
export interface HomeworkDraft {
  text: string;
  pictures: string[];
  files: { url: string; name: string }[];
}

const mostPictures = 4;

type Kind = "picture" | "file";

/**
 * Adds pictures or a file to an answer. `arrived` waits for what is still being uploaded, and throws when that has
 * failed: an answer must not be handed in without it.
 */
export function useAttaching(draft: HomeworkDraft, covers: () => boolean) {
  const user = useUserStore();
  const uploading = ref<Kind>();
  let upload: Promise<void> | undefined;

  function keep(
    kind: Kind,
    file: ChosenFile,
    add: (url: string) => unknown,
  ): Promise<void> {
    uploading.value = kind;
    const stay = stayOnPage();
    const { token } = user;
    upload = uploadToObjectStorage(file.path)
      .then((url) => {
        // It is no file of whoever has signed in meanwhile.
        if (user.token === token) add(url);
      })
      .finally(() => (uploading.value = upload = undefined));
    return stay(upload);
  }

  async function addPicture(): Promise<void> {
    if (!(await mayUsePictures("图片上传"))) return;
    if (draft.pictures.length >= mostPictures) {
      return showMessage(`最多只能上传${mostPictures}张图片`);
    }
    const [picture] = await chooseImages();
    if (!picture) return;
    const uncover = covers() ? showLoading("上传中") : undefined;
    await keep("picture", picture, (url) => draft.pictures.push(url)).finally(
      uncover,
    );
  }

  async function addFile(): Promise<void> {
    const [file] = await chooseFiles({ accept: "video/*" });
    if (!file) return;
    await keep("file", file, (url) =>
      draft.files.push({ url, name: file.name }),
    );
  }

  // One at a time: pictures and a file exclude each other.
  const [attach] = useBusy(async (kind: Kind) => {
    if (kind === "picture" && !draft.files.length) await addPicture();
    if (kind === "file" && !draft.files.length && !draft.pictures.length) {
      await addFile();
    }
  });
  return { attach, uploading, arrived: async () => upload };
}
