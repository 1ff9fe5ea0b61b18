/** How files reach the phone's native side. The browser's own reader spares large ones a loop over their bytes. */
export function toBase64(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(`${reader.result}`.split(",")[1] ?? "");
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

export async function fromBase64(data: string, type: string): Promise<Blob> {
  return (await fetch(`data:${type};base64,${data}`)).blob();
}
