const WIDTH = 1920;
const MOST_PX = 3 * WIDTH * 1080;

interface Size {
  readonly w: number;
  readonly h: number;
}

/** As many pictures together as make a page that is quickly photographed; those of one height side by side. */
export function* inPages<T>(all: readonly T[], sizeOf: (one: T) => Size): Generator<readonly T[]> {
  let page: T[] = [];
  let area = 0;
  for (const one of all.toSorted((a, b) => sizeOf(a).h - sizeOf(b).h)) {
    const { w, h } = sizeOf(one);
    // Rows have gaps at their ends.
    const own = h * Math.min(WIDTH, w + WIDTH / 10);
    if (page.length > 0 && area + own > MOST_PX) {
      yield page;
      page = [];
      area = 0;
    }
    page.push(one);
    area += own;
  }
  if (page.length > 0) yield page;
}
