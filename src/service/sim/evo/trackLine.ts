// Where the track runs, learnt from a car that tells both its place in the world and on the lap.
import { isLineCrossing } from '#common/race/lapStep.ts';
import type { Point } from './pages.ts';

const POINTS = 1000;
/** A car further from the line is in the pits or off the track. */
const MOST_ASIDE_M = 30;
/** Between two readings a car drives no further than this many points. */
const NEAR_POINTS = 60;
/** Shares of the lap between two sightings that can be bridged. */
const LARGEST_GAP = 0.02;

export class TrackLine {
  #line: readonly Point[] | null = null;
  #seen: { pct: number; at: Point }[] | null = null;

  get isKnown(): boolean {
    return this.#line !== null;
  }

  /** Call it with every reading until the line is known; a lap that isn't clean teaches nothing. */
  learn(pct: number, at: Point, isClean: boolean): void {
    const last = this.#seen?.at(-1);
    if (!isClean) this.#seen = null;
    else if (last && isLineCrossing(last.pct, pct))
      this.#finish([...(this.#seen ?? []), { pct: 1 + pct, at }]);
    else if (last && pct > last.pct) this.#seen?.push({ pct, at });
    // Only a lap that begins at the line can be whole.
    else if (!last && pct < LARGEST_GAP) this.#seen = [{ pct, at }];
  }

  /** The lap fraction beside that place, near the one before when there is one; null far from the track. */
  find(at: Point, before: number | null): number | null {
    const line = this.#line;
    if (!line) return null;
    const near = before === null ? null : this.#nearest(line, at, Math.floor(before * POINTS), NEAR_POINTS);
    return near ?? this.#nearest(line, at, 0, POINTS / 2);
  }

  #nearest(line: readonly Point[], at: Point, middle: number, reach: number): number | null {
    let best = MOST_ASIDE_M;
    let found: number | null = null;
    for (let step = -reach; step < reach; step++) {
      const index = (middle + step + POINTS) % POINTS;
      const from = line[index];
      const to = line[(index + 1) % POINTS];
      if (!from || !to) continue;
      const [dx, dz] = [to[0] - from[0], to[1] - from[1]];
      const along = ((at[0] - from[0]) * dx + (at[1] - from[1]) * dz) / (dx * dx + dz * dz || 1);
      const share = Math.min(1, Math.max(0, along));
      const aside = Math.hypot(at[0] - from[0] - share * dx, at[1] - from[1] - share * dz);
      if (aside >= best) continue;
      best = aside;
      found = ((index + share) / POINTS) % 1;
    }
    return found;
  }

  #finish(seen: readonly { pct: number; at: Point }[]): void {
    this.#seen = null;
    const hasGap = seen.some(({ pct }, i) => pct - (seen[i - 1]?.pct ?? 0) > LARGEST_GAP);
    if (hasGap) return;
    let next = 1;
    this.#line = Array.from({ length: POINTS }, (_, index) => {
      const pct = index / POINTS;
      while (next < seen.length - 1 && (seen[next]?.pct ?? 1) < pct) next += 1;
      const [from, to] = [seen[next - 1], seen[next]];
      if (!from || !to) return [0, 0] as const;
      const share = (pct - from.pct) / (to.pct - from.pct);
      return [from.at[0] + share * (to.at[0] - from.at[0]), from.at[1] + share * (to.at[1] - from.at[1])];
    });
  }
}
