import type { SimFlag } from '#common/domain/enums.ts';
import type { FinalLapReading } from '#common/race/finalLapReading.ts';
import { finalLapOf } from '#common/race/timedFinalLap.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** Whether the race is on its last lap or coming home; null without a session, and when not enabled. */
export function useFinalLapCue(flag: SimFlag, enabled = true): FinalLapReading | null {
  return useTopic('session', (session) => finalLapOf(session, flag), Object.is, enabled) ?? null;
}
