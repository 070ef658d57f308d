import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useFastestSectorEvents } from '../../../logic/race/fastestSectorTracker.ts';
import { eventCard } from './eventCard.ts';
import type { FastestSectorCard } from './fastestSectorCard.ts';
import { useNewEvents } from './useNewEvents.ts';
import { usePopupQueue } from './usePopupQueue.ts';

/** The new fastest sector to show now. Another session takes all cards off at once. */
export function useFastestSectorQueue(): FastestSectorCard | null {
  const { shown, add, clear } = usePopupQueue<FastestSectorCard>(sectorOfClass);
  useNewEvents(useFastestSectorEvents(), (events) => add(events.map((event) => eventCard(event))));
  useSessionReset(clear);
  return shown;
}

const sectorOfClass = ({ classId, sectorNum }: FastestSectorCard) => `${classId}.${sectorNum}`;
