// Several cars in trouble at once.
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { pointsOf } from './carPoints.ts';
import {
  type ActionCause,
  type AutoRaceControlSnapshot,
  type AutoRaceControlState,
  carOf,
} from './raceControlState.ts';

interface ClusterRule {
  readonly minCarsInvolved: number;
  readonly severityPoints: number;
  readonly clusterWindowSec: number;
  /** A car that stands on the track is enough. */
  readonly stoppedOnTrack: boolean;
}

export interface Cluster {
  readonly rows: readonly IncidentRow[];
  readonly cause: ActionCause;
  /** For all drivers, so in English. */
  readonly words: string;
}

const STANDING_KPH = 10;
const NAMED_CARS = 4;

/** Null while nothing has happened that no caution came for yet. */
export function findCluster(
  state: AutoRaceControlState,
  snapshot: AutoRaceControlSnapshot,
  { minCarsInvolved, severityPoints, clusterWindowSec, stoppedOnTrack }: ClusterRule,
  isMeant: (carIdx: number) => boolean = () => true,
): Cluster | null {
  // The list comes newest first and the filter keeps that order, so rows[0] is the newest report,
  // which the caller builds its key from. A report exactly clusterWindowSec old still counts.
  const rows = snapshot.incidents.filter(
    ({ source, wallTime, carIdx, id }) =>
      source !== 'event' &&
      snapshot.now - wallTime <= clusterWindowSec * 1000 &&
      !state.consumed.has(id) &&
      isMeant(carIdx),
  );
  const [newest] = rows;
  if (!newest) return null;
  if (stoppedOnTrack) {
    // The report may be as old as the window, but the car is judged by where it is in this look:
    // once it rolls again, the count below decides.
    const row = rows.find(({ kind, carIdx }) => kind === 'stopped' && standsOnTrack(snapshot, carIdx));
    if (row) {
      const cause = { key: 'stopped', values: { car: row.carNumber } };
      return { rows, cause, words: `Car #${row.carNumber} stopped on track` };
    }
  }
  // Keyed by carIdx, so reports of 3 with 4 and of 4 with 5 make three cars, not four.
  const cars = new Map(
    rows.flatMap(({ carIdx, carNumber, otherCarIdx, otherCarNumber }): [number, string][] => [
      [carIdx, carNumber],
      ...(otherCarIdx === undefined ? [] : [[otherCarIdx, otherCarNumber ?? ''] as [number, string]]),
    ]),
  );
  // A row's own count may exceed the cars it names: one row with count 5 gives 5. The largest is
  // taken, not the sum, since reports may tell of the same cars.
  const count = Math.max(cars.size, ...rows.map((row) => row.count ?? 0));
  // A report of several cars tells the points of one.
  const points = rows.reduce(
    (sum, row) => sum + pointsOf([row]) * (row.count ?? (row.otherCarIdx === undefined ? 1 : 2)),
    0,
  );
  if (count < minCarsInvolved || points < severityPoints) return null;
  const numbers = [...cars.values()].slice(0, NAMED_CARS).map((carNumber) => `#${carNumber}`);
  return {
    rows,
    cause: { key: 'cluster', values: { n: count } },
    words: `Incident: ${numbers.join(', ')}`,
  };
}

function standsOnTrack(snapshot: AutoRaceControlSnapshot, carIdx: number): boolean {
  // A car that isn't in the list gives false, and one without a speed counts as moving.
  const car = carOf(snapshot, carIdx);
  return car?.trackLoc === 'on-track' && !car.onPitRoad && (car.speedKph ?? Infinity) < STANDING_KPH;
}
