/** Where a section lies, in pixels from the top of what can be seen of the page. */
export interface SectionPlace {
  top: number;
  bottom: number;
}

/** The tabs cover this much of the page: a section that begins below them is being read from its beginning. */
const tabsHeight = 40;

/** How much a section is what the student reads. */
function attention({ top, bottom }: SectionPlace, height: number): number {
  if (bottom < 0 || top >= height) return 0;
  // Of a section that is scrolling away, a short one counts almost whole, a long one by what is left of it.
  if (top < 0 && bottom <= height) {
    return bottom - top < height ? 99 : (bottom / height) * 100;
  }
  return ((height - (top - tabsHeight)) / height) * 100;
}

/** The place in the list of the section being read; sections that the page lacks are undefined. */
export function sectionInView(
  places: (SectionPlace | undefined)[],
  height: number,
): number {
  const scores = places.map((place) => (place ? attention(place, height) : -1));
  return scores.indexOf(Math.max(...scores));
}
