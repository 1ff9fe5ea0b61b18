/** Pictures pasted from WeChat articles, which it refuses to every page that tells its own address. */
export const isWechatPicture = (address: string) =>
  /^(https?:)?\/\/[^/]+\.qpic\.cn\//i.test(address);

/** They may stand wherever the school has a picture, so whatever is given an address is looked at. */
export function showWechatPictures(): void {
  const { prototype } = HTMLImageElement;
  const src = Object.getOwnPropertyDescriptor(prototype, "src");
  Object.defineProperty(prototype, "src", {
    ...src,
    set(this: HTMLImageElement, address: string) {
      // Storage of the school's own may give its pictures only to pages that it knows.
      const isSecretive = this.referrerPolicy === "no-referrer";
      if (isWechatPicture(address) !== isSecretive) {
        this.referrerPolicy = isSecretive ? "" : "no-referrer";
      }
      src?.set?.call(this, address);
    },
  });
}
