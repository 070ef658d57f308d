// How far a car finished behind the winner. One that is home keeps what it had at the line, however far it rolls on.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapsDownBehind } from '#common/race/lapsDown.ts';

export function secondsBehind({ finish, gapToLeaderSec }: StandingsCar): number | null {
  return finish?.gapToWinnerSec ?? gapToLeaderSec;
}

/** Whole laps; `leader` may be that of a class. `useLapCounts`: the race is over, so the distance on the road doesn't matter. */
export function lapsBehind(leader: StandingsCar, car: StandingsCar, useLapCounts: boolean): number {
  const official = car.finish?.lapsDown;
  if (typeof official === 'number') return Math.max(0, official - (leader.finish?.lapsDown ?? 0));
  const laps = leader.lapsCompleted - car.lapsCompleted;
  return useLapCounts && Number.isFinite(laps) ? Math.max(0, laps) : lapsDownBehind(leader, car);
}
