import { useMemo, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isDemoStandings } from '../../../core/live/demoField.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { runningOrder } from './order.ts';

const noCars: readonly StandingsCar[] = [];

/** The order that runs by, which changes only when all have been shown: entries never swap before the viewers' eyes. */
export function useLatchedOrder() {
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const live = useMemo(() => runningOrder(cars), [cars]);
  const [latched, setLatched] = useState(noCars);
  /** What the last session has left behind. */
  const [outdated, setOutdated] = useState<readonly StandingsCar[] | null>(null);
  useSessionReset(() => {
    setLatched(noCars);
    setOutdated(live);
  });
  const isDue = latched.length === 0 || (isDemoStandings(latched) && !isDemoStandings(live));
  if (live.length > 0 && live !== outdated && isDue && latched !== live) setLatched(live);
  return {
    live,
    latched,
    latch: () => {
      if (live.length > 0) setLatched(live);
    },
  };
}
