// What race control has just said, for cards that come up once.
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { PenaltyRecord, RaceControlBlock, RaceCue } from '#common/domain/live/raceRecords.ts';
import {
  newRaceControlItems,
  type RaceControlCursor,
  type RaceControlNews,
} from '#common/race/raceControlFeed.ts';
import { isLinkAway } from '../../core/live/isLinkAway.ts';
import { serviceNow } from '../../core/live/serviceClock.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** What a linked machine tells late is no news any more, ms. */
const LATE_MS = 15_000;

type Feed = RaceControlBlock | null | undefined;

/** Calls with every item that is new since the last look. Without a feed nothing is missed: it goes on later. */
export function useRaceControlEvents(
  feed: Feed,
  onEvents: (news: Pick<RaceControlNews, 'cues' | 'penalties'>) => void,
): void {
  const cursor = useRef<RaceControlCursor | null>(null);
  const isAway = useTopic('session', isLinkAway) ?? false;
  const tell = useEffectEvent(onEvents);
  const isNews = useEffectEvent(({ at }: RaceCue | PenaltyRecord) => !isAway || serviceNow() - at < LATE_MS);
  useEffect(() => {
    const news = newRaceControlItems(feed, cursor.current);
    cursor.current = news.cursor;
    const [cues, penalties] = [news.cues.filter(isNews), news.penalties.filter(isNews)];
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
