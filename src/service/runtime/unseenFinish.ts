// A race can end while the operator shows a replay: the simulator's results tell then how.
import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { ResultRow } from '#common/domain/live/raceRecords.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { isHome } from '#common/race/raceStates.ts';

/**
 * The race of the last live state as it ended, once the results are official or the event has moved on; null before, and
 * when there is nothing new to tell.
 */
export function unseenFinish(last: SimState, next: SimState): SimState | null {
  const { sessionNum, sessionKind, racePhase } = last;
  const isRace = sessionKind === 'race' && racePhase !== 'pre' && !last.resultsOfficial;
  const isSameEvent = next.subSessionId === last.subSessionId && next.eventEpoch === last.eventEpoch;
  if (!isRace || !isSameEvent) return null;
  const isSettled =
    next.sessionNum === sessionNum
      ? next.resultsOfficial
      : next.replay.state === 'live' && next.sessionNum > sessionNum;
  const rows = next.sessionResults?.find((result) => result.sessionNum === sessionNum)?.rows;
  if (!isSettled || !rows?.some(({ position }) => isPlaced(position))) return null;
  const rowOf = new Map(rows.map((row) => [row.carIdx, row]));
  const cars = last.cars.map((car) => {
    const row = rowOf.get(car.carIdx);
    return row ? finishedCar(car, row) : car;
  });
  return { ...last, racePhase: 'cooldown', flag: 'checkered', resultsOfficial: true, cars };
}

function finishedCar(car: SimCar, row: ResultRow): SimCar {
  const { lapsComplete, gapToWinnerSec = null, lapsDown = null } = row;
  const wasGone = car.trackLoc === 'not-in-world' && lapsComplete <= car.lapsCompleted;
  const isRetired = !isHome(car) && lapsDown !== 0 && (row.disconnected || wasGone);
  return {
    ...car,
    position: isPlaced(row.position) ? row.position : UNCLASSIFIED,
    classPosition: isPlaced(row.classPosition) ? row.classPosition : UNCLASSIFIED,
    lapsCompleted: lapsComplete,
    lap: lapsComplete + 1,
    bestLapTimeSec: row.bestLapTimeSec ?? car.bestLapTimeSec,
    ...(row.dsq && { carFlag: 'dsq' }),
    gapToLeaderSec: gapToWinnerSec,
    intervalSec: null,
    classIntervalSec: null,
    finish: {
      status: isRetired ? 'retired' : 'finished',
      lapsDown: isRetired ? null : lapsDown,
      gapToWinnerSec,
      intervalSec: null,
      classIntervalSec: null,
      source: 'official',
    },
  };
}
