import { useMemo, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isDemoStandings } from '../../../core/live/demoField.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { runningOrder } from './order.ts';
import type { Seen } from './useCrawl.ts';

type Order = readonly StandingsCar[];
const noCars: Order = [];

/** The order that runs by and the one that follows it. Each changes only out of sight: entries never swap on air. */
export function useLatchedOrder() {
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const live = useMemo(() => runningOrder(cars), [cars]);
  const [{ shown, next }, setOrders] = useState({ shown: noCars, next: noCars });
  // The cars of a new session come together with it.
  useSessionReset(() => setOrders({ shown: live, next: live }));
  // After a restart of the service the new session can be told before its cars: then they come as another field.
  const isDue =
    shown.length === 0 || (isDemoStandings(shown) && !isDemoStandings(live)) || isOtherField(shown, live);
  if (live.length > 0 && isDue && shown !== live) setOrders({ shown: live, next: live });
  return {
    live,
    shown,
    next,
    /** Nothing of it has been seen yet, or not since it was hidden. */
    onBegin: () => {
      if (live.length > 0) setOrders({ shown: live, next: live });
    },
    /** What has yet to come into the picture takes the order of now, each car once in a round. */
    onLook: ([first, second]: Seen) => {
      if (live.length === 0) return;
      setOrders((orders) => {
        const ahead = { shown: settled(orders.shown, first, live), next: settled(orders.next, second, live) };
        return ahead.shown === orders.shown && ahead.next === orders.next ? orders : ahead;
      });
    },
    /** The first copy has left the picture: it becomes what the second one is, and the crawl can begin anew. */
    onPassed: () => setOrders((orders) => ({ ...orders, shown: orders.next })),
  };
}

/** Most of the cars have gone at once. */
function isOtherField(order: Order, live: Order): boolean {
  const there = new Set(live.map(({ carIdx }) => carIdx));
  return order.filter(({ carIdx }) => !there.has(carIdx)).length > order.length / 2;
}

/** The same order while nothing of it has changed. A short field is repeated in a copy: then it stays as it has begun. */
function settled(order: Order, seen: number, live: Order): Order {
  if (seen >= order.length) return order;
  const begun = new Set(order.slice(0, seen).map(({ carIdx }) => carIdx));
  const next = [...order.slice(0, seen), ...live.filter(({ carIdx }) => !begun.has(carIdx))];
  const isSame =
    next.length === order.length && next.every(({ carIdx }, index) => carIdx === order[index]?.carIdx);
  return isSame ? order : next;
}
