/*
 * Joins the log of fastest sectors to the popup queue, one record for each sector of each class.
 */
import { useFastestSectorEvents } from '../../../logic/race/fastestSectorTracker.ts';
import { eventCard } from './eventCard.ts';
import type { FastestSectorCard } from './fastestSectorCard.ts';
import { useNewEvents } from './useNewEvents.ts';
import { usePopupQueue } from './usePopupQueue.ts';

/** The new fastest sector to show now. */
export function useFastestSectorQueue(): FastestSectorCard | null {
  const { shown, add } = usePopupQueue<FastestSectorCard>(sectorOfClass);
  useNewEvents(useFastestSectorEvents(), (events) => add(events.map((event) => eventCard(event))));
  return shown;
}

/**
 * Class 3 with `sectorNum` 1 gives "3.1", so a better time replaces only a card of that same
 * sector and class.
 */
const sectorOfClass = ({ classId, sectorNum }: FastestSectorCard) => `${classId}.${sectorNum}`;
