import type { SimState } from '#common/domain/live/simState.ts';
import type { LapCount } from '#common/race/laps.ts';
import { leaderByResults } from '../steppers/raceStats.ts';

type RaceLaps = Pick<SimState, 'sessionLapsTotal' | 'sessionLapsRemaining' | 'sessionResults' | 'replay'>;

/** What tells the lap that the race is on: while a replay plays the cars are on its laps, but the results go on. */
export function lapCountOf(state: RaceLaps): LapCount {
  const { sessionLapsTotal, sessionLapsRemaining, replay } = state;
  if (replay.state === 'live') return { sessionLapsTotal, sessionLapsRemaining };
  const first = leaderByResults(state);
  return { sessionLapsTotal, sessionLapsRemaining, liveLap: first ? first.lapsComplete + 1 : null };
}
