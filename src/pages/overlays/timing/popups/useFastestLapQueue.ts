/*
 * Joins the log of fastest laps to the popup queue, one record for each class.
 */
import { useFastestLapEvents } from '../../../logic/race/fastestLapTracker.ts';
import { eventCard } from './eventCard.ts';
import type { FastestLapCard } from './fastestLapCard.ts';
import { useNewEvents } from './useNewEvents.ts';
import { usePopupQueue } from './usePopupQueue.ts';

/** The new fastest lap to show now. */
export function useFastestLapQueue(): FastestLapCard | null {
  const { shown, add } = usePopupQueue<FastestLapCard>(classOf);
  // The arrow passes the event alone; given straight to `map`, `eventCard` would take the index as
  // its `key`.
  useNewEvents(useFastestLapEvents(), (events) => add(events.map((event) => eventCard(event))));
  return shown;
}

/**
 * Kept outside the hook so that it stays the same function and `add` isn't made anew.
 */
const classOf = (card: FastestLapCard) => card.classId;
