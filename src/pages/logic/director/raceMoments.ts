// The moments of a race that nobody should miss, whatever else goes on.
import type { StandingsCar } from '../../../common/domain/live/payloads.ts';
import type { DirectorView } from './directorTick.ts';

/** A winner is in the picture for this long before the line. */
const FINISH_SEC = 15;
/** The field comes to the green together: the picture goes to its head on the last part of the lap. */
const RESTART_PCT = 0.9;

/** The car that has to be on air now: the first one at the start and at a restart, and the winner of each class at the line. `soonSec`: those that are due by then count, too. */
export function momentOfRace(view: DirectorView, soonSec = 0): StandingsCar | null {
  const { standings, sessionKind, startLight, oneToGreen, finalLap, flag } = view;
  const leader = standings.find((car) => car.position === 1);
  if (sessionKind !== 'race' || !leader) return null;
  if (startLight || (oneToGreen && leader.lapDistPct >= RESTART_PCT)) return leader;
  if (!leader.finish) return finalLap && isNearFinish(leader, soonSec) ? leader : null;
  return flag === 'checkered'
    ? (standings.find((car) => car.classPosition === 1 && isNearFinish(car, soonSec)) ?? null)
    : null;
}

function isNearFinish(
  { lapDistPct, lastLapTimeSec, trackLoc, onPitRoad, finish }: StandingsCar,
  soonSec: number,
): boolean {
  if (finish || trackLoc === 'not-in-world' || onPitRoad) return false;
  return lastLapTimeSec !== null && (1 - lapDistPct) * lastLapTimeSec <= FINISH_SEC + soonSec;
}
