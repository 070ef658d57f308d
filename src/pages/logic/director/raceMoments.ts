// The moments of a race that nobody should miss, whatever else goes on.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DirectorView } from './directorTick.ts';

/** A winner is in the picture for this long before the line. */
export const FINISH_SEC = 15;
/** The field comes to the green together: the picture goes to its head on the last part of the lap. */
const RESTART_PCT = 0.9;

/** The car that has to be on air: the first one at the start and at a restart, the winner of each class at the line. */
export function momentOfRace(view: DirectorView): StandingsCar | null {
  const { standings, sessionKind, startLight, oneToGreen, flag } = view;
  const leader = standings.find((car) => car.position === 1);
  if (sessionKind !== 'race' || !leader) return null;
  if (startLight || (oneToGreen && leader.lapDistPct >= RESTART_PCT)) return leader;
  if (leader.finish?.status !== 'finished')
    return isNearFinish(leader) && isLastLap(view, leader) ? leader : null;
  return flag === 'checkered'
    ? (standings.find((car) => car.classPosition === 1 && isNearFinish(car)) ?? null)
    : null;
}

/** A race may end behind the pace car, where no white flag tells of it: its laps are run, or the time ends before the line. */
function isLastLap({ finalLap, lapsRemaining, timeRemainingSec }: DirectorView, leader: StandingsCar) {
  if (finalLap || (lapsRemaining !== null && lapsRemaining <= 1)) return true;
  return timeRemainingSec !== null && timeRemainingSec <= secToLine(leader);
}

const secToLine = ({ lapDistPct, lastLapTimeSec }: StandingsCar) => (1 - lapDistPct) * (lastLapTimeSec ?? 0);

function isNearFinish(car: StandingsCar): boolean {
  const { lastLapTimeSec, trackLoc, onPitRoad, finish } = car;
  if (finish?.status === 'finished' || trackLoc === 'not-in-world' || onPitRoad) return false;
  return lastLapTimeSec !== null && secToLine(car) <= FINISH_SEC;
}
