import { useEffect, useEffectEvent, useState } from 'react';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';

export interface FerroResultEvent {
  readonly seq: number;
  readonly kind: string;
  readonly carIdx: number;
}

const FLASH_MS = 2400;
/** Laps that change the order; others pass without a sign. */
const flashes: ReadonlySet<string> = new Set(['first', 'improved', 'pole']);

/** Car index → how its last lap is celebrated, for a moment. What the page finds when it comes up is no news. */
export function useFerroResultFlash(events: readonly FerroResultEvent[]): ReadonlyMap<number, string> {
  const timers = usePausableTimers();
  const [shown, setShown] = useState<ReadonlyMap<number, string>>(new Map());
  const [memory] = useState(() => ({
    seen: null as Set<string> | null,
    ends: new Map<number, () => void>(),
  }));
  const endAll = () => {
    for (const end of memory.ends.values()) end();
    memory.ends.clear();
  };
  useSessionReset(() => {
    endAll();
    memory.seen = null;
    setShown(new Map());
  });
  const onUnmount = useEffectEvent(endAll);
  useEffect(() => () => onUnmount(), []);

  const onEvents = useEffectEvent(() => {
    const before = memory.seen;
    memory.seen = new Set([...(before ?? []), ...events.map(keyOf)]);
    for (const event of events) {
      if (before && !before.has(keyOf(event)) && flashes.has(event.kind)) flash(event);
    }
  });
  // Events are written out so that the same ones in a new list are no change.
  const written = events.map(keyOf).join();
  useEffect(() => onEvents(), [written]);

  function flash({ carIdx, kind }: FerroResultEvent): void {
    memory.ends.get(carIdx)?.();
    setShown((now) => new Map(now).set(carIdx, kind));
    const timer = timers.setTimeout(() => {
      memory.ends.delete(carIdx);
      setShown((now) => new Map([...now].filter(([other]) => other !== carIdx)));
    }, FLASH_MS);
    memory.ends.set(carIdx, () => timers.clearTimeout(timer));
  }
  return shown;
}

function keyOf({ seq, carIdx }: FerroResultEvent): string {
  return `${carIdx}:${seq}`;
}
