/** WeChat's browser downloads nothing, and doesn't say so. */
export const isWeChat = (): boolean =>
  /MicroMessenger/.test(navigator.userAgent);
