import { useEffect, useRef } from 'react';
import { carByIdx } from '../../../../common/race/carTables.ts';
import { lastTopicPayload } from '../../../core/live/topicHooks.ts';
import { type FastestLapEvent, useFastestLapEvents } from '../../../logic/shared/fastestLapTracker.ts';
import type { FastestLapCard } from './fastestLapCard.ts';
import { usePopupQueue } from './usePopupQueue.ts';

/** The new fastest lap to show now. Laps from before the graphic was there are no news. */
export function useFastestLapQueue(): FastestLapCard | null {
  const events = useFastestLapEvents();
  const { shown, add } = usePopupQueue(classOf);
  const lastId = useRef(events[0]?.id ?? 0);
  useEffect(() => {
    const seen = lastId.current;
    // Numbers begin again with each session, whose log is empty at first.
    lastId.current = events[0]?.id ?? 0;
    add(
      events
        .filter(({ id }) => id > seen)
        .toReversed()
        .map(cardOf),
    );
  }, [events, add]);
  return shown;
}

const classOf = (card: FastestLapCard) => card.classId;

function cardOf({ id, ...event }: FastestLapEvent): FastestLapCard {
  const cars = lastTopicPayload('standings')?.cars ?? [];
  return { ...event, key: id, custId: carByIdx(cars, event.carIdx)?.custId ?? 0 };
}
