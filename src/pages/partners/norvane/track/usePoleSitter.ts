import equal from 'fast-deep-equal';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { poleSitter } from '#common/domain/trackProfile.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import type { PoleSitter } from './trackFactsModel.ts';

export function usePoleSitter(): PoleSitter | null {
  return useTopic('standings', poleOf, equal) ?? null;
}

function poleOf({ cars }: StandingsPayload): PoleSitter | null {
  const car = poleSitter(cars);
  return car && { driverName: car.driverName, bestQualLapTimeSec: car.bestQualLapTimeSec };
}
