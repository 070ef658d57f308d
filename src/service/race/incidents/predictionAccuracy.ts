import { incidentSeverityWeights } from '#common/race/incidents/incidentKinds.ts';
import type { RealTotal } from '#common/race/incidents/incidentState.ts';
import type { AccuracyRow, IncidentRow } from '#common/race/incidents/raceLists.ts';

/** Points by which an estimate may be off. */
const TOLERANCE = 3;

/**
 * The incidents that were seen beside the points that the simulator counted; the most points first. `cleared`: points of
 * cars whose rows are gone.
 */
export function predictionAccuracy(
  rows: readonly IncidentRow[],
  realTotals: ReadonlyMap<number, RealTotal>,
  cleared: ReadonlyMap<number, number> = new Map(),
): AccuracyRow[] {
  const predicted = Map.groupBy(
    rows.filter((row) => row.source === 'predicted'),
    (row) => row.carIdx,
  );
  return [...realTotals]
    .map(([carIdx, { total, carNumber, driverName }]) => {
      const realTotal = total - (cleared.get(carIdx) ?? 0);
      const seen = predicted.get(carIdx) ?? [];
      const estPoints = seen.reduce(
        (sum, { delta, kind }) => sum + (delta ?? incidentSeverityWeights[kind]),
        0,
      );
      return {
        carIdx,
        carNumber: carNumber || seen[0]?.carNumber || String(carIdx),
        driverName: driverName || seen[0]?.driverName || '',
        predictedCount: seen.length,
        estPoints,
        realTotal,
        status: statusOf(seen.length, estPoints, realTotal),
      };
    })
    .sort((a, b) => b.realTotal - a.realTotal);
}

function statusOf(count: number, est: number, real: number): AccuracyRow['status'] {
  if (count === 0 && real > 0) return 'missed';
  if (count > 0 && real === 0) return 'false';
  if (real - est >= TOLERANCE) return 'under';
  return est - real >= TOLERANCE ? 'over' : 'ok';
}
