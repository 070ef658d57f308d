import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { groupIncidentClusters, type IncidentCluster } from '../incidents/timelineViews.ts';

/**
 * A line of the log: one report, or several of the same car. `place` stays when further reports join the first one; `partOf`
 * is that of the opened group which shows the report.
 */
export type LogItem = { readonly id: string; readonly place: number | string } & (
  | { readonly row: IncidentRow; readonly partOf?: number }
  | { readonly cluster: IncidentCluster }
);

/** Reports that name different cars stay apart: each of them may be wanted. `open`: ids of the groups that show theirs. */
export function logItems(rows: readonly IncidentRow[], open: ReadonlySet<string>): LogItem[] {
  return groupIncidentClusters(rows).flatMap((cluster): LogItem[] => {
    const { events } = cluster;
    const isGroup = events.length > 1 && events.every(({ carIdx }) => carIdx === events[0]?.carIdx);
    if (!isGroup) return events.map((row) => ({ id: String(row.id), place: row.id, row }));
    // The newest comes first, and the cluster has its id.
    const place = events.at(-1)?.id ?? cluster.id;
    const group = { id: `group ${place}`, place, cluster };
    if (!open.has(group.id)) return [group];
    return [
      group,
      ...events.map((row) => ({ id: String(row.id), place: `${place} ${row.id}`, row, partOf: place })),
    ];
  });
}

/** The report that begins the group; the first one on ties. */
export function leadOf({ events }: IncidentCluster): IncidentRow | undefined {
  return events.reduce<IncidentRow | undefined>(
    (lead, row) => (!lead || row.sessionTime < lead.sessionTime ? row : lead),
    undefined,
  );
}

export function otherCarsOf({ events }: IncidentCluster, lead: IncidentRow): string[] {
  const cars = events.flatMap(({ carIdx, carNumber, otherCarIdx, otherCarNumber = '' }) => [
    [carIdx, carNumber] as const,
    [otherCarIdx, otherCarNumber] as const,
  ]);
  return [...new Map(cars)].flatMap(([carIdx, number]) => (carIdx === lead.carIdx || !number ? [] : number));
}
