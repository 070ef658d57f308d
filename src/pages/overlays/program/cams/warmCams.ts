// Cameras that stay connected unseen, so that the next cut shows a running picture at once.
import { useEffect, useState } from 'react';

export interface Recent {
  readonly shown: readonly number[];
  /** Newest first; `left` is when it was last shown, ms. */
  readonly recent: readonly { readonly id: number; readonly left: number }[];
}

export const nothingShown: Recent = { shown: [], recent: [] };

/** The same object when nothing has changed. */
export function stepRecent(state: Recent, ids: readonly number[], now: number, windowMs: number): Recent {
  const gone = state.shown.filter((id) => !ids.includes(id));
  const kept = state.recent.filter(
    ({ id, left }) => left + windowMs > now && !ids.includes(id) && !gone.includes(id),
  );
  if (gone.length === 0 && kept.length === state.recent.length && isSame(state.shown, ids)) return state;
  return { shown: ids, recent: [...gone.map((id) => ({ id, left: now })), ...kept] };
}

const SHOWN_MS = 20_000;
const CANDIDATE_MS = 10_000;

/** The ids that left the list within the window, the last one first. */
export function useRecentlyShown(ids: readonly number[], windowMs = SHOWN_MS): readonly number[] {
  const [state, setState] = useState(nothingShown);
  const next = stepRecent(state, ids, performance.now(), windowMs);
  if (next !== state) setState(next);
  const oldest = next.recent.at(-1)?.left;
  const [, wake] = useState(0);
  useEffect(() => {
    if (oldest === undefined) return;
    const timer = setTimeout(
      () => wake((count) => count + 1),
      Math.max(0, oldest + windowMs - performance.now()) + 1,
    );
    return () => clearTimeout(timer);
  }, [oldest, windowMs]);
  return next.recent.map(({ id }) => id);
}

interface WarmRules {
  readonly active: boolean;
  readonly priority: readonly number[];
  readonly candidates: readonly number[];
  /** On air already. */
  readonly excluded: readonly number[];
  readonly hasCam: (custId: number) => boolean;
  readonly max?: number;
}

/** Candidates come and go with every gap; each stays warm for a while. */
export function useWarmCams({
  active,
  priority,
  candidates,
  excluded,
  hasCam,
  max = 3,
}: WarmRules): readonly number[] {
  const watched = active ? candidates : none;
  const left = useRecentlyShown(watched, CANDIDATE_MS);
  const [previous, setPrevious] = useState<readonly number[]>(none);
  const kept = previous.filter((id) => watched.includes(id) || left.includes(id));
  const wanted = active ? [...new Set([...priority, ...kept, ...watched])] : none;
  const warm = wanted.filter((id) => !excluded.includes(id) && hasCam(id)).slice(0, max);
  if (isSame(warm, previous)) return previous;
  setPrevious(warm);
  return warm;
}

const none: readonly number[] = [];

function isSame(a: readonly number[], b: readonly number[]): boolean {
  return a.length === b.length && a.every((id, index) => id === b[index]);
}
