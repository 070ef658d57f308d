// Which cameras have a picture can only be told by opening them, and a page opens a few at a time.
import { useCallback, useEffect, useState } from 'react';
import type { CamPick } from './camPicks.ts';

export interface CamSearch {
  readonly online: ReadonlySet<number>;
  /** Since when a camera is open, or was last given up, ms. */
  readonly since: ReadonlyMap<number, number>;
  /** When a camera was last closed or given up. */
  readonly tried: ReadonlyMap<number, number>;
}

export const nothingFound: CamSearch = { online: new Set(), since: new Map(), tried: new Map() };

/** Longer than a camera that streams takes to connect. */
const TRY_MS = 10_000;
const LOOK_MS = 2000;

/** A camera that is closed is forgotten: it begins anew. The same object when nothing has changed. */
export function stepSearch(state: CamSearch, open: readonly number[], now: number): CamSearch {
  const closed = [...state.since.keys()].filter((id) => !open.includes(id));
  const begun = open.filter((id) => !state.since.has(id));
  const silent = open.filter((id) => !state.online.has(id) && now - (state.since.get(id) ?? now) >= TRY_MS);
  if (closed.length + begun.length + silent.length === 0) return state;
  const isRenewed = (id: number) => begun.includes(id) || silent.includes(id);
  return {
    online: new Set(open.filter((id) => state.online.has(id))),
    since: new Map(open.map((id) => [id, isRenewed(id) ? now : (state.since.get(id) ?? now)])),
    tried: new Map([...state.tried, ...[...closed, ...silent].map((id) => [id, now] as const)]),
  };
}

interface Tiles {
  readonly count: number;
  /** Tiles without a picture aren't seen, so they can try one camera after another. */
  readonly isHidden: boolean;
}

/** Who has a picture comes first, in the order given. `next` begins with whom to open as well. */
export function shareTiles(
  picks: readonly CamPick[],
  { online, tried }: Pick<CamSearch, 'online' | 'tried'>,
  { count, isHidden }: Tiles,
): { onAir: readonly CamPick[]; next: readonly CamPick[] } {
  const live = picks.filter(({ custId }) => online.has(custId));
  const others = picks.filter((pick) => !live.includes(pick));
  const lastTry = ({ custId }: CamPick) => tried.get(custId) ?? Number.NEGATIVE_INFINITY;
  const queue = others.toSorted((a, b) => (lastTry(a) === lastTry(b) ? 0 : lastTry(a) - lastTry(b)));
  const onAir = [...live, ...(isHidden ? queue : others)].slice(0, count);
  return { onAir, next: [...live.slice(count, count + 1), ...queue].filter((pick) => !onAir.includes(pick)) };
}

export function useCamSearch() {
  const [search, setSearch] = useState(nothingFound);
  const tell = useCallback((custId: number, isOnline: boolean) => {
    setSearch((before) => {
      if (before.online.has(custId) === isOnline) return before;
      const online = new Set(before.online);
      if (isOnline) online.add(custId);
      else online.delete(custId);
      return { ...before, online };
    });
  }, []);
  return { search, tell, setSearch };
}

/** Watches the cameras that are open. */
export function useSearchSteps(
  open: readonly number[],
  setSearch: ReturnType<typeof useCamSearch>['setSearch'],
) {
  const listed = open.join();
  useEffect(() => {
    const ids = listed ? listed.split(',').map(Number) : [];
    const look = () => setSearch((before) => stepSearch(before, ids, performance.now()));
    look();
    if (ids.length === 0) return;
    const timer = setInterval(look, LOOK_MS);
    return () => clearInterval(timer);
  }, [listed, setSearch]);
}
