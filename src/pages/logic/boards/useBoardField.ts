// Whose results a board shows: those of the live field, or of a finished session that was picked or held.
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import type { SourcePick } from '#common/domain/scene/sourcePick.ts';
import { withBestLapDriver } from '#common/race/bestLapDriver.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { sameCars } from '../race/sameCars.ts';
import { type PickedResults, pickedResults } from './pickedResults.ts';
import { sessionResultsOf } from './podiumGroups.ts';
import { resultRowsAsStandings } from './resultRowsAsStandings.ts';
import { withLiveDriverInfo } from './withLiveDriverInfo.ts';

type Cars = readonly StandingsCar[];

const noCars: Cars = [];
const noBests: readonly DriverBest[] = [];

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
  const bests = useTopic('session', selectBests, equal, isRead) ?? noBests;
  return useMemo(() => {
    if (picked && isRead) return withLiveDriverInfo(resultRowsAsStandings(picked.rows), live);
    return bests.length > 0 ? live.map((car) => withBestLapDriver(car, bests)) : live;
  }, [picked, live, bests, isRead]);
}

function selectEvent({ subSessionId, sessionNum, roundResults }: SessionPayload) {
  return { subSessionId, sessionNum, roundResults };
}

/** A team-mate may have driven the lap that gives the car its place. */
function selectBests({ sessionKind, driverBests }: SessionPayload): readonly DriverBest[] {
  return isNonRace(sessionKind) ? driverBests : noBests;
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
