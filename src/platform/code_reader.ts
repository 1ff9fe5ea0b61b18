import { BarcodeDetector, prepareZXingModule } from "barcode-detector/ponyfill";
import reader from "zxing-wasm/reader/zxing_reader.wasm?url";

// Left alone it would fetch its other half from a server abroad.
prepareZXingModule({ overrides: { locateFile: () => reader } });

const detector = new BarcodeDetector({ formats: ["qr_code"] });

/** What the first code in a picture says. */
export async function readCode(
  picture: Blob | HTMLVideoElement,
): Promise<string | undefined> {
  const [code] = await detector.detect(picture);
  return code?.rawValue;
}
