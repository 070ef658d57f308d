// Whose results a board shows: those of the live field, or of a finished session that was picked or held.
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { SourcePick } from '#common/domain/scene/sourcePick.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { sameCars } from '../race/sameCars.ts';
import { type PickedResults, pickedResults } from './pickedResults.ts';
import { sessionResultsOf } from './podiumGroups.ts';
import { resultRowsAsStandings } from './resultRowsAsStandings.ts';
import { withLiveDriverInfo } from './withLiveDriverInfo.ts';

type Cars = readonly StandingsCar[];

const noCars: Cars = [];

/** Null while the board shows the live session. */
export function usePickedResults(pick: SourcePick | null, latch: SourcePick | null = null) {
  const event = useTopic('session', selectEvent, equal);
  const sessionResults = useTopic('results', sessionResultsOf) ?? null;
  return useMemo(
    () => (event ? pickedResults({ ...event, pick, latch, sessionResults }) : null),
    [event, pick, latch, sessionResults],
  );
}

/** Empty while the board isn't read. The cars stay the same objects until it would show a change. */
export function useBoardField(picked: PickedResults | null, isRead: boolean): Cars {
  const live = useTopic('standings', ({ cars }) => cars, isSameBoard, isRead) ?? noCars;
  return useMemo(
    () => (picked && isRead ? withLiveDriverInfo(resultRowsAsStandings(picked.rows), live) : live),
    [picked, live, isRead],
  );
}

function selectEvent({ subSessionId, sessionNum, roundResults }: SessionPayload) {
  return { subSessionId, sessionNum, roundResults };
}

const isSameBoard = sameCars([
  'carIdx',
  'carNumber',
  'driverName',
  'custId',
  'team',
  'teamDrivers',
  'paintUrl',
  'classId',
  'className',
  'classColor',
  'division',
  'classPosition',
  'position',
  'carFlag',
  'finish',
  'lapsCompleted',
  'gapToLeaderSec',
  'lastLapTimeSec',
  'lastLapDeleted',
  'bestLapTimeSec',
]);
