/** The pages know the browser's functions only, so the phone's must take their place without a change. */
type Fits<Browser, Phone extends Browser> = [Browser, Phone];

export type Checked = [
  Fits<typeof import("../device"), typeof import("./device")>,
  Fits<typeof import("../stored_texts"), typeof import("./stored_texts")>,
  Fits<typeof import("../web"), typeof import("./web")>,
];
