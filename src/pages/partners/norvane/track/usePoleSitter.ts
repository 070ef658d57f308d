import equal from 'fast-deep-equal';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { poleSitter } from '#common/domain/trackProfile.ts';
import { isPoleOpen } from '#common/race/sceneMoment.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import type { PoleSitter } from './trackFactsModel.ts';

/** Nobody has the pole while laps can still take it. */
export function usePoleSitter(): PoleSitter | null {
  const isOpen = useTopic('session', isPoleOpen) ?? false;
  const pole = useTopic('standings', poleOf, equal) ?? null;
  return isOpen ? null : pole;
}

function poleOf({ cars }: StandingsPayload): PoleSitter | null {
  const car = poleSitter(cars);
  return car && { driverName: car.driverName, bestQualLapTimeSec: car.bestQualLapTimeSec };
}
