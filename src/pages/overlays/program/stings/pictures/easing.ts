// The curves of motion that stings share, and parts of them.

/** The two handles of a cubic Bézier curve. */
export type Curve = readonly [x1: number, y1: number, x2: number, y2: number];
export type Ease = Curve | { readonly steps: number };

export const linear: Curve = [0, 0, 1, 1];
export const easeOutExpo: Curve = [0.16, 1, 0.3, 1];
export const easeInSharp: Curve = [0.7, 0, 0.84, 0];

/** The stretch of a curve between two shares of its way: when it runs, and its own curve. */
export function partOfCurve(
  [x1, y1, x2, y2]: Curve,
  from: number,
  to: number,
): { readonly startsAt: number; readonly endsAt: number; readonly css: string } {
  const s0 = whereCurveIs(from, y1, y2);
  const s1 = whereCurveIs(to, y1, y2);
  const x = (a: number, b: number, c: number) => blossom(x1, x2, a, b, c);
  const y = (a: number, b: number, c: number) => blossom(y1, y2, a, b, c);
  const startsAt = x(s0, s0, s0);
  const endsAt = x(s1, s1, s1);
  const share = (value: number, first: number, last: number) =>
    last === first ? 0 : Number(((value - first) / (last - first)).toFixed(4));
  const handles = [
    share(x(s0, s0, s1), startsAt, endsAt),
    share(y(s0, s0, s1), from, to),
    share(x(s0, s1, s1), startsAt, endsAt),
    share(y(s0, s1, s1), from, to),
  ];
  return { startsAt, endsAt, css: `cubic-bezier(${handles.join()})` };
}

/** Where along the curve it has come so far. */
function whereCurveIs(progress: number, y1: number, y2: number): number {
  if (progress <= 0 || progress >= 1) return Math.min(1, Math.max(0, progress));
  let low = 0;
  let high = 1;
  for (let turn = 0; turn < 30; turn++) {
    const middle = (low + high) / 2;
    if (blossom(y1, y2, middle, middle, middle) < progress) low = middle;
    else high = middle;
  }
  return high;
}

/** De Casteljau's steps over the points 0, p1, p2, 1, each with a parameter of its own. */
function blossom(p1: number, p2: number, a: number, b: number, c: number): number {
  const mix = (from: number, to: number, share: number) => from + (to - from) * share;
  const [first, second, third] = [mix(0, p1, a), mix(p1, p2, a), mix(p2, 1, a)];
  return mix(mix(first, second, b), mix(second, third, b), c);
}
