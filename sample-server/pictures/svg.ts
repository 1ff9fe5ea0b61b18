/**
 * Wraps ready markup in an SVG root element: here with one unit to a pixel and fonts for Chinese
 * text, below with a fixed grid that is scaled to the size asked for.
 */
export function svg(width: number, height: number, content: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" font-family="'PingFang SC','Noto Sans CJK SC','Noto Sans SC','Microsoft YaHei',sans-serif">${content}</svg>`;
}

/** For drawings on a grid of 24 by 24. */
export function iconSvg(content: string, size = 96): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 24 24">${content}</svg>`;
}
