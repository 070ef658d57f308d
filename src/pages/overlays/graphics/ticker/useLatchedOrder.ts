import { useMemo, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isDemoStandings } from '../../../core/live/demoField.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { runningOrder } from './order.ts';

type Order = readonly StandingsCar[];
const noCars: Order = [];

/** The order that runs by and the one that follows it. Each changes only out of sight: entries never swap on air. */
export function useLatchedOrder() {
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const live = useMemo(() => runningOrder(cars), [cars]);
  const [{ shown, next }, setOrders] = useState({ shown: noCars, next: noCars });
  // The cars of a new session come together with it.
  useSessionReset(() => setOrders({ shown: live, next: live }));
  const isDue = shown.length === 0 || (isDemoStandings(shown) && !isDemoStandings(live));
  if (live.length > 0 && isDue && shown !== live) setOrders({ shown: live, next: live });
  return {
    live,
    shown,
    next,
    /** Nothing of it has been seen yet, or not since it was hidden. */
    onBegin: () => {
      if (live.length > 0) setOrders({ shown: live, next: live });
    },
    /** The second copy is about to come into the picture. */
    onNext: () => {
      if (live.length > 0) setOrders((orders) => ({ ...orders, next: live }));
    },
    /** The first copy has left the picture: it becomes what the second one is, and the crawl can begin anew. */
    onPassed: () => setOrders((orders) => ({ ...orders, shown: orders.next })),
  };
}
