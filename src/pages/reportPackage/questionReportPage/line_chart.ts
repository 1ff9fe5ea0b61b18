/** The geometry of a small line chart. */

export interface Point {
  x: number;
  y: number;
}

/** The marks of a value axis from 0: few, round, and up to the highest value. */
export function axisMarks(values: readonly (number | undefined)[]): number[] {
  const known = values.map((value) => value ?? 0);
  const highest = Math.max(0, ...known) || 1;
  const magnitude = 10 ** Math.floor(Math.log10(highest / 4));
  const round = [1, 2, 2.5, 5, 10].find((n) => n * magnitude * 4 >= highest);
  const step = Math.max(
    (round ?? 10) * magnitude,
    known.every(Number.isInteger) ? 1 : 0.25,
  );
  const count = Math.ceil(highest / step - 1e-9);
  return Array.from({ length: count + 1 }, (_, i) => +(i * step).toFixed(2));
}

/** The stretches of a line between the days without a value. */
export function unbroken<P extends { value: number | undefined }>(
  points: readonly P[],
): P[][] {
  const runs: P[][] = [[]];
  for (const point of points) {
    if (point.value !== undefined) runs.at(-1)?.push(point);
    else runs.push([]);
  }
  return runs.filter(({ length }) => length > 0);
}

/** A smooth line through evenly spaced points that never swings beyond them. */
export function smoothPath(points: readonly Point[]): string {
  const rise = (i: number) => (points[i + 1]?.y ?? 0) - (points[i]?.y ?? 0);
  const slopes = points.map((_, i) => {
    if (i === 0 || i === points.length - 1) return 0;
    const [before, after] = [rise(i - 1), rise(i)];
    return before * after > 0 ? (2 * before * after) / (before + after) : 0;
  });
  return points
    .map(({ x, y }, i) => {
      const last = points[i - 1];
      if (!last) return `M${x} ${y}`;
      const third = (x - last.x) / 3;
      const out = last.y + (slopes[i - 1] ?? 0) / 3;
      const into = y - (slopes[i] ?? 0) / 3;
      return `C${last.x + third} ${out} ${x - third} ${into} ${x} ${y}`;
    })
    .join("");
}
