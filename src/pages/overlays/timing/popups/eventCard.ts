import { carByIdx } from '#common/race/carTables.ts';
import { lastTopicPayload } from '../../../core/live/topicHooks.ts';

/** What a card shows of an event, for the driver who is in the car now. */
export function eventCard<Event extends { id: number; carIdx: number }>(event: Event, key = event.id) {
  const cars = lastTopicPayload('standings')?.cars ?? [];
  return { ...event, key, custId: carByIdx(cars, event.carIdx)?.custId ?? 0 };
}
