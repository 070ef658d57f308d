/*
 * Joins the live flag with the kind, phase and laps left of the session, and lets `flagOfLap`
 * decide which flag counts. Without a session the live flag stands alone.
 */
import type { SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { flagOfLap } from '#common/race/finalLapReading.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** The flag that the race is under; see `flagOfLap`. */
export function useFlagOfLap(session: SessionPayload | null): SimFlag {
  // Read before the early return, since hooks must run in the same order on each render.
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  if (!session) return flag;
  const { sessionKind: kind, racePhase: phase, sessionLapsRemaining: lapsRemaining } = session;
  return flagOfLap({ kind, phase, flag, lapsRemaining, timedFinalLap: isTimedFinalLap(session) });
}
