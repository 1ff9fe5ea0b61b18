/** Handwriting on a whole sheet stays readable, and a slow network still carries it. */
export const photoSize = { width: 1920, height: 1920, quality: 80 };

async function shrink(file: File): Promise<Blob> {
  const photo = new Image();
  photo.src = URL.createObjectURL(file);
  try {
    await photo.decode();
    const { naturalWidth: width, naturalHeight: height } = photo;
    const [short = 0, long = 0] = [width, height].sort((a, b) => a - b);
    // The writing on a long strip would become too small.
    const size = long > 3 * short ? long : Math.min(long, photoSize.width);
    const canvas = document.createElement("canvas");
    canvas.width = (width * size) / long;
    canvas.height = (height * size) / long;
    const pen = canvas.getContext("2d");
    if (!pen) return file;
    pen.drawImage(photo, 0, 0, canvas.width, canvas.height);
    const redrawn = await new Promise<Blob | null>((resolve) =>
      canvas.toBlob(resolve, file.type, photoSize.quality / 100),
    );
    // Also when it is no smaller: cameras write into a photo where it was taken, which is nobody else's business.
    return redrawn ?? file;
  } catch {
    return file;
  } finally {
    URL.revokeObjectURL(photo.src);
  }
}

let turn: Promise<unknown> = Promise.resolve();

/** Browsers hand over photos as they were taken, 5 MB each. One at a time: unpacked, they fill the memory. */
export function shrinkPhoto(file: File): Promise<Blob> | File {
  if (file.type !== "image/jpeg") return file;
  const smaller = turn.then(() => shrink(file));
  turn = smaller;
  return smaller;
}
