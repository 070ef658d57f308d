// The moments of a race that nobody should miss, whatever else goes on.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DirectorView } from './directorTick.ts';

/** A winner is in the picture for this long before the line. */
export const FINISH_SEC = 15;
/** The field comes to the green together: the picture goes to its head on the last part of the lap. */
const RESTART_PCT = 0.9;

/** The car that has to be on air: the first one at the start and at a restart, the winner of each class at the line. */
export function momentOfRace(view: DirectorView): StandingsCar | null {
  const { standings, sessionKind, startLight, oneToGreen, finalLap, lapsRemaining, flag } = view;
  const leader = standings.find((car) => car.position === 1);
  if (sessionKind !== 'race' || !leader) return null;
  if (startLight || (oneToGreen && leader.lapDistPct >= RESTART_PCT)) return leader;
  // A race may end behind the pace car, where no white flag tells of the last lap.
  const isLastLap = finalLap || (lapsRemaining !== null && lapsRemaining <= 1);
  if (leader.finish?.status !== 'finished') return isLastLap && isNearFinish(leader) ? leader : null;
  return flag === 'checkered'
    ? (standings.find((car) => car.classPosition === 1 && isNearFinish(car)) ?? null)
    : null;
}

function isNearFinish({ lapDistPct, lastLapTimeSec, trackLoc, onPitRoad, finish }: StandingsCar): boolean {
  if (finish?.status === 'finished' || trackLoc === 'not-in-world' || onPitRoad) return false;
  return lastLapTimeSec !== null && (1 - lapDistPct) * lastLapTimeSec <= FINISH_SEC;
}
