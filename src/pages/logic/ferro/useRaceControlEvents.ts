// What race control has just said, for cards that come up once.
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { PenaltyRecord, RaceControlBlock, RaceCue } from '#common/domain/live/raceRecords.ts';
import {
  newRaceControlItems,
  type RaceControlCursor,
  type RaceControlNews,
} from '#common/race/raceControlFeed.ts';

type Feed = RaceControlBlock | null | undefined;

/** Calls with every item that is new since the last look. Without a feed nothing is missed: it goes on later. */
export function useRaceControlEvents(
  feed: Feed,
  onEvents: (news: Pick<RaceControlNews, 'cues' | 'penalties'>) => void,
): void {
  const cursor = useRef<RaceControlCursor | null>(null);
  const tell = useEffectEvent(onEvents);
  useEffect(() => {
    const { cues, penalties, cursor: next } = newRaceControlItems(feed, cursor.current);
    cursor.current = next;
    if (cues.length > 0 || penalties.length > 0) tell({ cues, penalties });
  }, [feed]);
}

export interface LatestPenalty {
  /** As it stands now, also when it has been changed or cleared since. */
  penalty: PenaltyRecord | null;
  /** The last sector that was cleared. */
  clear: RaceCue | null;
}

/** Both null until something happens while the page is open. */
export function useLatestPenalty(feed: Feed, enabled: boolean): LatestPenalty {
  const [last, setLast] = useState<{ penalty: PenaltyRecord; epoch: number | undefined } | null>(null);
  const [clear, setClear] = useState<RaceCue | null>(null);
  useRaceControlEvents(enabled ? feed : null, ({ cues, penalties }) => {
    const penalty = penalties.at(-1);
    if (penalty) setLast({ penalty, epoch: feed?.epoch });
    const cleared = cues.findLast((cue) => cue.kind === 'sectorClear');
    if (cleared) setClear(cleared);
  });
  // A new log counts from the start again: the same number is another penalty there.
  const current = last && feed?.epoch === last.epoch ? penaltyBySeq(feed, last.penalty.seq) : null;
  return { penalty: current ?? last?.penalty ?? null, clear };
}

export function penaltyBySeq(feed: Feed, seq: number | null): PenaltyRecord | null {
  return feed?.penalties.find((penalty) => penalty.seq === seq) ?? null;
}
