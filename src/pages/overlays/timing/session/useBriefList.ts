import { useCallback, useEffect, useRef, useState } from 'react';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import type { TimerId } from '../../../core/timers/pausableTimers.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';

/**
 * What has just happened, each entry for its time. One that is added again gets its new content and its whole time. Of
 * too many the oldest go, and all of them once another session begins.
 */
export function useBriefList<T extends { readonly key: string | number }>(
  holdMs: number,
  most: number,
): readonly [entries: readonly T[], add: (fresh: readonly T[]) => void] {
  const timers = usePausableTimers();
  const [entries, setEntries] = useState<readonly T[]>([]);
  const running = useRef(new Map<T['key'], TimerId>());
  const clearTimers = useCallback(() => {
    for (const timer of running.current.values()) timers.clearTimeout(timer);
    running.current.clear();
  }, [timers]);
  useEffect(() => clearTimers, [clearTimers]);
  useSessionReset(() => {
    clearTimers();
    setEntries([]);
  });

  const add = useCallback(
    (fresh: readonly T[]) => {
      if (fresh.length === 0) return;
      const byKey = new Map(fresh.map((entry) => [entry.key, entry]));
      setEntries((before) => {
        const known = new Set(before.map(({ key }) => key));
        const renewed = before.map((entry) => byKey.get(entry.key) ?? entry);
        return [...renewed, ...fresh.filter(({ key }) => !known.has(key))].slice(-most);
      });
      for (const key of byKey.keys()) {
        timers.clearTimeout(running.current.get(key));
        const end = () => {
          running.current.delete(key);
          setEntries((before) => before.filter((entry) => entry.key !== key));
        };
        running.current.set(key, timers.setTimeout(end, holdMs));
      }
    },
    [timers, holdMs, most],
  );
  return [entries, add];
}
