import type { PositionHistory } from '#common/domain/live/raceRecords.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** The places of all cars lap by lap; null while there are none, and when not enabled. */
export function usePositionHistory(enabled = true): PositionHistory | null {
  return useTopic('positionHistory', ({ history }) => history, Object.is, enabled) ?? null;
}
