import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import type { TimerId } from '../../../core/timers/pausableTimers.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { PositionChangeTracker } from '../../../logic/race/positionChanges.ts';
import type { PlaceChange } from './contracts.ts';

const nobody: ReadonlyMap<number, PlaceChange> = new Map();
/** After a replay the places come back within this time. */
const BACK_MS = 1500;

/**
 * The cars that have won or lost places within the last `flashMs`, by car index; 0 = none ever. `inClass`: the places that
 * the rows show are those of the class. A replay shows the places of its moment: nobody has won or lost those.
 */
export function usePositionChanges(
  cars: readonly StandingsCar[],
  flashMs: number,
  isNonRace: boolean,
  inClass = false,
): ReadonlyMap<number, PlaceChange> {
  const timers = usePausableTimers();
  const [{ tracker, ends }] = useState(() => ({
    tracker: new PositionChangeTracker(),
    ends: new Map<number, TimerId>(),
  }));
  const [changes, setChanges] = useState(nobody);

  const inReplay = useTopic('director', ({ replay }) => replay.state !== 'live') ?? false;
  const quiet = useRef({ inReplay, until: inReplay ? Infinity : 0 });

  function forget(carIdx: number) {
    ends.delete(carIdx);
    setChanges((shown) => new Map([...shown].filter(([other]) => other !== carIdx)));
  }

  const see = useEffectEvent((seen: readonly StandingsCar[]) => {
    const moved = tracker.step(seen, { isNonRace, inClass, now: Date.now() });
    for (const { carIdx, carFlag } of seen) {
      if (carFlag !== 'dsq' || !ends.has(carIdx)) continue;
      timers.clearTimeout(ends.get(carIdx));
      forget(carIdx);
    }
    if (flashMs <= 0 || moved.size === 0 || Date.now() < quiet.current.until) return;
    for (const carIdx of moved.keys()) {
      timers.clearTimeout(ends.get(carIdx));
      ends.set(
        carIdx,
        timers.setTimeout(() => forget(carIdx), flashMs),
      );
    }
    setChanges((shown) => new Map([...shown, ...moved]));
  });
  // Before the picture, so that one shows the new place and its mark.
  useLayoutEffect(() => see(cars), [cars]);

  function clearTimers() {
    for (const timer of ends.values()) timers.clearTimeout(timer);
    ends.clear();
  }
  function forgetAll() {
    clearTimers();
    setChanges(nobody);
  }
  const followReplay = useEffectEvent(() => {
    if (inReplay === quiet.current.inReplay) return;
    quiet.current = { inReplay, until: inReplay ? Infinity : Date.now() + BACK_MS };
    forgetAll();
  });
  useEffect(() => followReplay(), [inReplay]);
  useSessionReset(() => {
    tracker.reset();
    forgetAll();
  });
  const leave = useEffectEvent(clearTimers);
  useEffect(() => () => leave(), []);
  return flashMs > 0 ? changes : nobody;
}
