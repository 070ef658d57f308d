import { expect, test } from 'vitest';
import { incidentPresets } from '../../logic/incidents/incidentTuning.ts';
import type { IncidentRow } from './incidentTimeline.ts';
import { predictionAccuracy } from './predictionAccuracy.ts';
import { type RecorderTick, TickRecorder } from './tickRecorder.ts';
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
  expect(clusters.map(({ events }) => events.map(({ id }) => id))).toEqual([[1, 3], [2], [4]]);
  expect(clusters[0]).toMatchObject({
    id: 1,
    lap: 2,
    earliestTime: 100,
    latestTime: 103,
    causedCaution: true,
  });
});

test.each([
  [[2], 5, 'under'],
  [[4], 1, 'over'],
  [[], 2, 'missed'],
  [[1], 0, 'false'],
  [[2, 2], 5, 'ok'],
])('estimates of %j beside %i counted points are "%s"', (deltas, total, status) => {
  const rows = deltas.map((delta, id) => row(id, { carIdx: 3, delta }));
  const totals = new Map([[3, { total, carNumber: '7', driverName: 'A' }]]);
  expect(predictionAccuracy(rows, totals)).toMatchObject([{ carNumber: '7', status }]);
});

test('a capture holds the moments round its trigger, which a second one doesn’t move', () => {
  const recorder = new TickRecorder({ preMs: 1000, postMs: 500 });
  const tuning = { profile: 'road', trackType: 'road', config: incidentPresets.road.cfg } as const;
  const captures = Array.from({ length: 60 }, (_, index) => {
    const wallTime = index * 100;
    if (wallTime === 3000) recorder.note('first', tuning, wallTime);
    if (wallTime === 3200) recorder.note('second', tuning, wallTime);
    return recorder.record({ wallTime, cars: [] } as unknown as RecorderTick);
  }).filter((capture) => capture !== null);
  expect(captures.map(({ reason }) => reason)).toEqual(['first']);
  expect([captures[0]?.ticks[0]?.wallTime, captures[0]?.ticks.at(-1)?.wallTime]).toEqual([2000, 3500]);
});
