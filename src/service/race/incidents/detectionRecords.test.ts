/*
 * Checks how estimated points are rated beside counted ones, and which ticks a recorder keeps
 * round a trigger.
 */
import { expect, test } from 'vitest';
import { incidentPresets } from '#common/race/incidents/incidentTuning.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { predictionAccuracy } from './predictionAccuracy.ts';
import { type RecorderTick, TickRecorder } from './tickRecorder.ts';

// The estimates need not match exactly: 2 and 2 make 4, which is still "ok" beside 5, while a
// single 2 is "under".
test.each([
  [[2], 5, 'under'],
  [[4], 1, 'over'],
  [[], 2, 'missed'],
  [[1], 0, 'false'],
  [[2, 2], 5, 'ok'],
])('estimates of %j beside %i counted points are "%s"', (deltas, total, status) => {
  const rows = deltas.map(
    (delta, id) => ({ id, kind: 'spin', source: 'predicted', carIdx: 3, delta }) as IncidentRow,
  );
  // Rows and total meet through car index 3. With no deltas the car has points but no row, and
  // must still be listed.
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
  // The trigger at 3000 less 1000 gives 2000, plus 500 gives 3500; a window moved by the second
  // note would end at 3700.
  expect([captures[0]?.ticks[0]?.wallTime, captures[0]?.ticks.at(-1)?.wallTime]).toEqual([2000, 3500]);
});
