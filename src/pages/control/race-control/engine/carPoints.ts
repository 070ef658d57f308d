/*
 * Condenses a car's incidents into what is remembered of it: points in total and within a window,
 * and the lap since which it has been clean. `lookAtCar` compares with the memory of the look
 * before, so the caller has to keep its result and hand it in next time.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { incidentSeverityWeights } from '#common/race/incidents/incidentKinds.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import type { AutoRaceControlSnapshot, CarMemory } from './raceControlState.ts';

/** Its own incidents, without flags and stops. */
export function incidentsOf({ incidents }: AutoRaceControlSnapshot, carIdx: number): IncidentRow[] {
  // A row that names two cars counts for both.
  return incidents.filter(
    (row) => row.source !== 'event' && (row.carIdx === carIdx || row.otherCarIdx === carIdx),
  );
}

export function pointsOf(rows: readonly IncidentRow[]): number {
  // A `delta` of 0 stands as 0; only a missing one takes the weight of its kind.
  return rows.reduce((sum, { delta, kind }) => sum + (delta ?? incidentSeverityWeights[kind]), 0);
}

/** Points as the simulator counts them, else as they were seen. */
export function lookAtCar(
  snapshot: AutoRaceControlSnapshot,
  { carIdx, incidentCount, lapsCompleted }: StandingsCar,
  windowSec: number,
  before: CarMemory | undefined,
): CarMemory {
  const rows = incidentsOf(snapshot, carIdx);
  const points = incidentCount ?? pointsOf(rows);
  const recent = rows.filter(({ wallTime }) => snapshot.now - wallTime <= windowSec * 1000);
  // The simulator's count has no times, so a window is summed from the rows. Without a window both
  // numbers are equal.
  const recentPoints = windowSec > 0 ? pointsOf(recent) : points;
  // A new row breaks the clean run even if the points stand still. On the first look it starts at
  // the current lap.
  const isClean = before && points <= before.points && rows.length <= before.incidents;
  const cleanSince = isClean ? before.cleanSince : lapsCompleted;
  return { points, recentPoints, incidents: rows.length, lapsCompleted, cleanSince };
}
