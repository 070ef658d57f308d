// The fields of list rows, a table for each kind of list.

import type { Topic } from '../live/payloads.ts';
import { definePoints, type PointRow } from './definePoints.ts';
import { type ItemListKind, listDef } from './lists.ts';
import type { DataPoint } from './types.ts';

// biome-ignore format: one point a line
const fields: Record<ItemListKind, readonly PointRow[]> = {
  carLaps: [
    { key: 'lap', is: 'count' },
    { key: 'timeSec', is: 'lapTime' },
    { key: 'sector1', is: 'lapTime', nullable: true },
    { key: 'sector2', is: 'lapTime', nullable: true },
    { key: 'sector3', is: 'lapTime', nullable: true },
    { key: 'isBest', is: 'boolean' },
    { key: 'deltaToBestSec', is: 'gap', nullable: true },
  ],
  carStints: [
    { key: 'stint', is: 'count' },
    { key: 'laps', is: 'count' },
    { key: 'timeSec', is: 'clock' },
    { key: 'driver', is: 'person', nullable: true },
    { key: 'endedAtLap', is: 'count', nullable: true },
    { key: 'pitLaneSec', is: 'clock', nullable: true },
    { key: 'pitBoxSec', is: 'clock', nullable: true },
    { key: 'current', is: 'boolean' },
  ],
  teamDrivers: [
    { key: 'name', is: 'person' },
    { key: 'isCurrent', is: 'boolean' },
  ],
  recentForm: [
    { key: 'finish', is: 'place' },
    { key: 'start', is: 'place' },
    { key: 'incidents', is: 'count' },
    { key: 'irDelta', is: 'count' },
    { key: 'series', is: 'text', nullable: true },
    { key: 'track', is: 'text', nullable: true },
  ],
  recentIncidents: [
    { key: 'kind', is: 'enum', values: 'incidentKind' },
    { key: 'lap', is: 'count' },
    { key: 'carNumber', is: 'text' },
    { key: 'driverName', is: 'person' },
    { key: 'otherCarNumber', is: 'text', nullable: true },
    { key: 'causedCaution', is: 'boolean' },
  ],
  schedule: [
    { key: 'round', is: 'count' },
    { key: 'date', is: 'text' },
    { key: 'name', is: 'text', nullable: true },
    { key: 'extra', is: 'text', nullable: true },
    { key: 'completed', is: 'boolean' },
    { key: 'isNext', is: 'boolean' },
  ],
  partners: [
    { key: 'name', is: 'text' },
    { key: 'logo', is: 'image' },
  ],
  sessionResults: [
    { key: 'position', is: 'place' },
    { key: 'classPosition', is: 'place' },
    { key: 'driverName', is: 'person' },
    { key: 'carNumber', is: 'text' },
    { key: 'className', is: 'text' },
    { key: 'classColor', is: 'color' },
    { key: 'lapsComplete', is: 'count' },
    { key: 'bestLapTimeSec', is: 'lapTime', nullable: true },
    { key: 'gapToWinnerSec', is: 'gap', nullable: true },
    { key: 'lapsDown', is: 'count', nullable: true },
    { key: 'dsq', is: 'boolean' },
    { key: 'country', is: 'country', nullable: true },
  ],
  stageResults: [
    { key: 'position', is: 'place' },
    { key: 'driverName', is: 'person' },
    { key: 'carNumber', is: 'text' },
    { key: 'country', is: 'country', nullable: true },
  ],
  pitStops: [
    { key: 'carNumber', is: 'text' },
    { key: 'lap', is: 'count' },
    { key: 'exitLap', is: 'count', nullable: true },
    { key: 'pitLaneSec', is: 'clock', nullable: true },
    { key: 'pitBoxSec', is: 'clock', nullable: true },
    { key: 'underGreen', is: 'boolean' },
  ],
  driverChanges: [
    { key: 'carNumber', is: 'text' },
    { key: 'fromDriver', is: 'person' },
    { key: 'toDriver', is: 'person' },
    { key: 'lap', is: 'count' },
  ],
  penalties: [
    { key: 'carNumber', is: 'text' },
    { key: 'driverName', is: 'person' },
    { key: 'lap', is: 'count', nullable: true },
    { key: 'penaltyType', is: 'enum', values: 'penaltyType' },
    { key: 'penaltySec', is: 'count', nullable: true },
    { key: 'penaltyLaps', is: 'count', nullable: true },
    { key: 'reason', is: 'text', nullable: true },
    { key: 'cleared', is: 'boolean' },
  ],
  raceCues: [
    { key: 'cueKind', is: 'enum', values: 'raceCue' },
    { key: 'lap', is: 'count' },
    { key: 'sector', is: 'count', nullable: true },
    { key: 'turn', is: 'text', nullable: true },
    { key: 'restart', is: 'boolean' },
  ],
  teamStandings: [
    { key: 'rank', is: 'place' },
    { key: 'teamName', is: 'text' },
    { key: 'points', is: 'decimal' },
    { key: 'projectedPoints', is: 'decimal' },
    { key: 'projectedRank', is: 'place' },
    { key: 'moverDelta', is: 'count' },
  ],
};

/**
 * The order of the tables above matters: string keys such as these come back in the order they
 * were written, and `itemDataPoints` and `itemKindsForKey` both follow it. It also settles which
 * point `findDataPoint` gives for a key that several lists share. For `lap` that is the one of
 * `carLaps`, with topic `history` and not nullable; with `penalties` first it would be nullable
 * and have topic `session`. The cast is needed because `Object.keys` returns plain strings; the
 * `Record` type already makes the compiler ask for a table for each kind.
 */
const kinds = Object.keys(fields) as ItemListKind[];

/** The points of all kinds; several kinds may have one key. */
export const itemDataPoints: readonly DataPoint[] = kinds.flatMap((itemKind) =>
  definePoints(
    { scope: 'item', topic: listDef(itemKind)?.topic as Topic, group: 'item', itemKind },
    fields[itemKind],
  ),
);

/** None when rows of this kind lack the field. */
export function itemDataPointFor(kind: string, field: string): DataPoint | undefined {
  // Both parts must match, since the key alone is ambiguous. For `penalties` and `lap` the search
  // passes over the `lap` of `carLaps` and stops at the nullable one; for `partners` and `lap` it
  // reaches the end and gives undefined, as it does for a kind that doesn't exist. A key must stay
  // unique within its kind, because only the first match is returned. The result is the shared
  // catalogue object and not a copy, so a change to it would reach every other reader.
  return itemDataPoints.find((point) => point.itemKind === kind && point.key === field);
}

/** The kinds of list whose rows have the field. */
export function itemKindsForKey(field: string): ItemListKind[] {
  // Reads the raw tables, so a kind appears at most once, in table order: `name` gives
  // `teamDrivers`, `schedule` and `partners`. The key must match exactly, so `laps` finds
  // `carStints` but none of the lists with `lap`. An unknown field gives an empty array, not
  // undefined. Sharing a key doesn't mean sharing a kind of value: `name` is a person in
  // `teamDrivers` and plain text in the other two, so take the point itself from
  // `itemDataPointFor`.
  return kinds.filter((kind) => fields[kind].some((point) => point.key === field));
}
