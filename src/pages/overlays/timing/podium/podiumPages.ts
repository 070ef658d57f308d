import { useEffect, useState } from 'react';
import type { Podium } from '#common/domain/scene/podium.ts';

/** How many classes stand on the board, and how. */
export type Arrangement = 'single' | 'pair' | 'trio' | 'square';

/** In their order, cut into pages. `oneByOne`: the drawing has room for one class only. */
export function podiumPages<Group>(
  groups: readonly Group[],
  classMode: Podium['classMode'],
  oneByOne = false,
): Group[][] {
  const size = oneByOne || classMode === 'scroll' ? 1 : classMode === 'grid2x2' ? 4 : 3;
  const pages = [];
  for (let start = 0; start < groups.length; start += size) pages.push(groups.slice(start, start + size));
  return pages;
}

export function arrangementOf(count: number, classMode: Podium['classMode']): Arrangement {
  if (count > 2) return classMode === 'grid2x2' ? 'square' : 'trio';
  return count === 2 ? 'pair' : 'single';
}

const LEAST_MS = 2000;

/** Turns the pages and begins anew after the last one. */
export function useCycledPage(count: number, cycleMs: number): number {
  const [turned, setTurned] = useState({ count, page: 0 });
  if (turned.count !== count) setTurned({ count, page: 0 });
  useEffect(() => {
    if (count < 2) return;
    const cycle = setInterval(
      () => setTurned(({ page }) => ({ count, page: (page + 1) % count })),
      Math.max(LEAST_MS, cycleMs),
    );
    return () => clearInterval(cycle);
  }, [count, cycleMs]);
  return turned.count === count ? turned.page : 0;
}
