/*
 * Gives the pole driver of the session from three live topics, or null while the pole is open or
 * no car holds it. The standings supply the car and its lap; the qualifying results then supply
 * the name, since the standings name whoever is in the car at the moment. Without a matching
 * result the name from the standings stays.
 */
import equal from 'fast-deep-equal';
import type { StandingsCar, StandingsPayload } from '#common/domain/live/payloads.ts';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { poleSitter } from '#common/domain/trackProfile.ts';
import { SAME_LAP_SEC } from '#common/race/bestLapDriver.ts';
import { isPoleOpen } from '#common/race/sceneMoment.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { sessionResultsOf } from '../../../logic/boards/podiumGroups.ts';
import type { PoleSitter } from './trackFactsModel.ts';

type PoleCar = PoleSitter & Pick<StandingsCar, 'carIdx'>;

/** Nobody has the pole while laps can still take it. */
export function usePoleSitter(): PoleSitter | null {
  const isOpen = useTopic('session', isPoleOpen) ?? false;
  // poleOf builds a new object on each run, so equality has to go by content, not by reference.
  const pole = useTopic('standings', poleOf, equal) ?? null;
  const results = useTopic('results', sessionResultsOf) ?? [];
  return isOpen || !pole ? null : { ...pole, driverName: qualifierOf(pole, results) ?? pole.driverName };
}

function poleOf({ cars }: StandingsPayload): PoleCar | null {
  const car = poleSitter(cars);
  if (!car) return null;
  const { carIdx, driverName, bestQualLapTimeSec } = car;
  return { carIdx, driverName, bestQualLapTimeSec };
}

/** A team-mate may sit in the car by now. */
function qualifierOf(pole: PoleCar, results: readonly SessionResult[]): string | undefined {
  // Times match within SAME_LAP_SEC rather than exactly; a missing one counts as 0.
  const isPoleLap = (sec: number | null) =>
    Math.abs((sec ?? 0) - (pole.bestQualLapTimeSec ?? 0)) <= SAME_LAP_SEC;
  return results
    .filter(({ kind }) => kind === 'qualifying')
    .flatMap(({ rows }) => rows)
    .find(({ carIdx, bestLapTimeSec }) => carIdx === pole.carIdx && isPoleLap(bestLapTimeSec))?.driverName;
}
