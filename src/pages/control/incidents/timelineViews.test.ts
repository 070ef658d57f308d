/*
 * Checks how the timeline is cut into sessions and how its rows are joined into incidents, with
 * rows given newest first as the views expect them.
 */
import { expect, test } from 'vitest';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { groupIncidentClusters, timelineSections } from './timelineViews.ts';

const row = (id: number, changes: Partial<IncidentRow>): IncidentRow => ({
  id,
  kind: 'spin',
  source: 'predicted',
  sessionTime: 100,
  wallTime: 0,
  carIdx: id,
  carNumber: `${id}`,
  driverName: '',
  lap: 1,
  confidence: 1,
  evidence: [],
  sessionKey: '1:0',
  sessionKind: 'race',
  simSessionNum: 0,
  ...(changes as object),
});

test('sessions of the same kind are numbered as they were run', () => {
  const rows = (['race', 'qualifying', 'race'] as const).map((sessionKind, index) =>
    row(index, { sessionKind, sessionKey: `1:${2 - index}` }),
  );
  // The first row has key "1:2" and is the newest. One more race follows it in the list, so it
  // becomes "race 2".
  expect(timelineSections(rows, (kind) => kind).map(({ label }) => label)).toEqual([
    'race 2',
    'qualifying',
    'race 1',
  ]);
});

test('reports of the same cars soon after each other are one incident; markers stand alone', () => {
  const rows = [
    row(1, { carIdx: 4, sessionTime: 103, lap: 3 }),
    row(2, { carIdx: 4, kind: 'caution', source: 'event', sessionTime: 102 }),
    row(3, { carIdx: 9, otherCarIdx: 4, sessionTime: 100, lap: 2, causedCaution: true }),
    row(4, { carIdx: 4, sessionTime: 90 }),
  ];
  const clusters = groupIncidentClusters(rows, 3);
  // Rows 1 and 3 share car 4 and lie exactly 3 seconds apart, which still counts; the marker
  // between them doesn't part them. Row 4 is 13 seconds from the cluster's latest time.
  expect(clusters.map(({ events }) => events.map(({ id }) => id))).toEqual([[1, 3], [2], [4]]);
  expect(clusters[0]).toMatchObject({
    id: 1,
    lap: 2,
    earliestTime: 100,
    latestTime: 103,
    causedCaution: true,
  });
});
