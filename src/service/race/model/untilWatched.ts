import type { SimState } from '#common/domain/live/simState.ts';
import { finishSeen, isFlagOut, raceIsOver } from '#common/race/raceStates.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';

/**
 * A race that ends behind a replay goes on for the pages: nobody sees who wins, and the cars stand as before the flag.
 * `last` is what pages were told before; once the picture is live again they are told of the flag and the winner together.
 * A recording is never live: without `wasLive` its end is told as it comes.
 */
export function untilWatched(state: SimState, last: SimState | null, wasLive: boolean): SimState {
  const { sessionKind, racePhase, flag } = state;
  const isUnseen = state.replay.state !== 'live' && sessionKind === 'race' && isFlagOut(racePhase, flag);
  if (!isUnseen || !wasLive || !last || epochSessionKey(last) !== epochSessionKey(state)) return state;
  if (raceIsOver(last.sessionKind, last.racePhase, last.flag, finishSeen(last.cars))) return state;
  return {
    ...state,
    racePhase: last.racePhase,
    flag: last.flag,
    sessionLapsRemaining: last.sessionLapsRemaining,
    sessionTimeRemainingSec: last.sessionTimeRemainingSec,
    raceDistanceCompleted: last.raceDistanceCompleted,
    resultsOfficial: last.resultsOfficial,
  };
}
