import { useEffect, useEffectEvent, useMemo } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import type { PlaceChanges as Changes } from '#common/race/dataPoints/context.ts';
import { useIsNonRace, useSessionReset } from '../../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { PositionChangeTracker } from '../../../../logic/race/positionChanges.ts';
import { useCarsAreReplayed } from '../../../../logic/race/useCarsAreReplayed.ts';
import { PlaceChangesContext } from '../../contexts.ts';
import type { SurroundingProps } from '../../surroundings.ts';

/** Marks of a change of place are long gone by then. */
const NEWS_MS = 60_000;
/** Graphics count whole seconds. */
const AGE_STEP_MS = 500;

/** Who has just won or lost places, and how long ago. */
export function PlaceChanges({ children }: SurroundingProps) {
  const store = useMemo(createStore, []);
  const cars = useTopic('standings', (standings) => standings.cars);
  const isNonRace = useIsNonRace();
  const isReplayed = useCarsAreReplayed();
  useEffect(() => {
    if (!isReplayed) return;
    // A replay shows the places of its moment: nobody has won or lost those.
    store.reset();
    return store.reset;
  }, [isReplayed, store]);
  const step = useEffectEvent(() => !isReplayed && cars?.length && store.step(cars, isNonRace));
  useEffect(() => void step(), [cars]);
  useSessionReset(store.reset);
  useEffect(() => {
    const aging = setInterval(store.age, AGE_STEP_MS);
    return () => clearInterval(aging);
  }, [store]);
  return <PlaceChangesContext value={store}>{children}</PlaceChangesContext>;
}

function createStore() {
  const tracker = new PositionChangeTracker();
  const changes = listeners<void>();
  let current: Changes | null = null;

  function publish(byCar: Changes['byCar']): void {
    current = { now: Date.now(), byCar };
    changes.emit();
  }

  function reset(): void {
    tracker.reset();
    publish(new Map());
  }

  return {
    get: () => current,
    subscribe: changes.subscribe,
    step(cars: Parameters<typeof tracker.step>[0], isNonRace: boolean) {
      if (tracker.step(cars, { isNonRace, now: Date.now() }).size > 0) publish(tracker.snapshot());
    },
    reset,
    /** Tells the time on while a change is news. */
    age() {
      const since = Date.now() - NEWS_MS;
      if (current && [...current.byCar.values()].some(({ at }) => at > since)) publish(tracker.snapshot());
    },
  };
}
