import { useMemo } from 'react';
import { useStoredState } from './useStoredState.ts';

const noIds: readonly string[] = [];

/** The operator's own order of these ids. New ones stand at the end; with `prune` those that are gone leave it. */
export function useStoredList(
  key: string,
  ids: readonly string[],
  prune: boolean,
): [list: readonly string[], set: (list: readonly string[]) => void] {
  const [stored, set] = useStoredState(key, readIds, JSON.stringify);
  const list = useMemo(() => orderedIds(stored, ids, prune), [stored, ids, prune]);
  return [list, set];
}

/** The stored list itself when it holds just these ids. */
export function orderedIds(
  stored: readonly string[],
  ids: readonly string[],
  prune: boolean,
): readonly string[] {
  const kept = prune ? stored.filter((id) => ids.includes(id)) : stored;
  const missing = ids.filter((id) => !stored.includes(id));
  return missing.length === 0 && kept.length === stored.length ? stored : [...kept, ...missing];
}

/** Empty for what is no list. */
export function readIds(stored: string | null): readonly string[] {
  try {
    const list: unknown = JSON.parse(stored ?? '[]');
    return Array.isArray(list) ? list.filter((id) => typeof id === 'string') : noIds;
  } catch {
    return noIds;
  }
}
