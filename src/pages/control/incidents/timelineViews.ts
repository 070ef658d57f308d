// The incident timeline as panels show it: by session, and by what belongs together.
import type { SessionKind } from '#common/domain/enums.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';

type OfSession = Pick<IncidentRow, 'sessionKey' | 'sessionKind'>;

export interface TimelineSection<R> {
  readonly sessionKey: string;
  readonly label: string;
  readonly events: readonly R[];
}

/** The newest session first. Sessions with the same name are numbered as they were run. */
export function timelineSections<R extends OfSession>(
  rows: readonly R[],
  labelOf: (kind: SessionKind) => string,
): TimelineSection<R>[] {
  const sections = [...Map.groupBy(rows, (row) => row.sessionKey)].map(([sessionKey, events]) => ({
    sessionKey,
    // Lists that were kept by an older version don't say it.
    label: labelOf(events[0]?.sessionKind ?? 'unknown'),
    events,
  }));
  return sections.map((section, index) => {
    const alike = sections.filter(({ label }) => label === section.label).length;
    const earlier = sections.slice(index + 1).filter(({ label }) => label === section.label).length;
    return alike > 1 ? { ...section, label: `${section.label} ${earlier + 1}` } : section;
  });
}

export interface IncidentCluster {
  /** That of its first row. */
  readonly id: number;
  readonly events: readonly IncidentRow[];
  readonly cars: ReadonlySet<number>;
  /** Session seconds. */
  readonly latestTime: number;
  readonly earliestTime: number;
  readonly lap: number;
  readonly causedCaution: boolean;
}

/** Reports of the same cars within so many session seconds of each other are one incident. */
const CLUSTER_SEC = 10;

const isMarker = ({ kind }: IncidentRow) => kind === 'caution' || kind === 'checkered';

/** Rows in the order of the timeline; markers stand alone. */
export function groupIncidentClusters(
  rows: readonly IncidentRow[],
  windowSec = CLUSTER_SEC,
): IncidentCluster[] {
  const clusters: IncidentCluster[] = [];
  for (const row of rows) {
    const cars = [row.carIdx, row.otherCarIdx ?? -1].filter((carIdx) => carIdx >= 0);
    const { sessionTime: time, lap, causedCaution = false } = row;
    const place = clusters.findIndex(
      (cluster) =>
        !isMarker(row) &&
        !cluster.events.some(isMarker) &&
        cars.some((carIdx) => cluster.cars.has(carIdx)) &&
        cluster.events[0]?.sessionKey === row.sessionKey &&
        Math.abs(cluster.latestTime - time) <= windowSec,
    );
    const known = clusters[place];
    if (!known) {
      const times = { latestTime: time, earliestTime: time };
      clusters.push({ id: row.id, events: [row], cars: new Set(cars), ...times, lap, causedCaution });
      continue;
    }
    clusters[place] = {
      id: known.id,
      events: [...known.events, row],
      cars: new Set([...known.cars, ...cars]),
      latestTime: Math.max(known.latestTime, time),
      earliestTime: Math.min(known.earliestTime, time),
      lap: Math.min(known.lap, lap),
      causedCaution: known.causedCaution || causedCaution,
    };
  }
  return clusters;
}
