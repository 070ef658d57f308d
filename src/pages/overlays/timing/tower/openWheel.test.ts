/*
 * Checks the text of the timing cell, first in its usual state, then with a statistic popped out.
 * `rowOf` puts a car behind a fixed leader and measures its gaps with the real `rowGaps`, so the
 * cases also cover how gaps and wording fit together. Each table row names just what differs from
 * a plain race.
 */
import { expect, test } from 'vitest';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { FinishRecord, SimCar } from '#common/domain/live/simState.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { type OpenWheelTimingOptions, openWheelPopoutTiming, openWheelTiming } from './openWheelTiming.ts';

const atFlag = { status: 'finished', lapsDown: 0 } as FinishRecord;
const leader = simCar(0, { lapsCompleted: 20, lapDistPct: 0.1, finish: atFlag });
/**
 * These gaps are the leader's own; `rowOf` replaces them with those of the car under test.
 */
const race: OpenWheelTimingOptions = {
  isRace: true,
  racePhase: 'racing',
  decimals: 1,
  gaps: rowGaps(leader, [leader], 'field', false),
  swapGapInt: false,
};
const practice = { isRace: false, racePhase: 'unknown' } as const;
const over = { racePhase: 'checkered' } as const;
const coming = { status: 'running', lapsDown: 0, gapToWinnerSec: 9 } as FinishRecord;

function rowOf(
  patch: Partial<SimCar>,
  options: Partial<OpenWheelTimingOptions>,
): [SimCar, OpenWheelTimingOptions] {
  const car = simCar(4, { lapsCompleted: 20, ...patch });
  // Merged ahead of the rest because the gaps below depend on whether this is a race.
  const { isRace } = { ...race, ...options };
  // `options` comes last, so a case can replace any default.
  return [car, { ...race, gaps: rowGaps(car, [leader, car], 'field', !isRace), ...options }];
}

// Gaps take the one decimal, so 1.23 reads "+1.2"; lap times get at least three. The leader is at
// 20.1 laps, so a car at 18.5 is 1.6 behind and says "+1 lap".
test.each([
  [{ intervalSec: 1.23, gapToLeaderSec: 9.87 }, {}, 'time +1.2'],
  [{ intervalSec: 1.23, gapToLeaderSec: 9.87 }, { swapGapInt: true }, 'time +9.9'],
  [{ intervalSec: null, bestLapTimeSec: 92.5 }, {}, 'time —'],
  [{ position: 1 }, {}, 'leader Leader'],
  [{ trackLoc: 'not-in-world' }, {}, 'out Out'],
  [{ trackLoc: 'not-in-world' }, { racePhase: 'pre' }, 'time '],
  // Who joins a race late knows nobody's place before the next lap.
  [{ position: 999 }, {}, 'time —'],
  [{ onPitRoad: true }, {}, 'pit PIT'],
  [{ onPitRoad: true, intervalSec: 3 }, { pitLive: false }, 'time +3.0'],
  [{ intervalSec: 3 }, { racePhase: 'pre' }, 'time '],
  [{ lapsCompleted: 18, lapDistPct: 0.5 }, {}, 'laps +1 lap'],
  // On its way to the line the car has a lap less than the winner, but is on his.
  [{ lapsCompleted: 19, intervalSec: 5.1, finish: coming }, over, 'time +5.1'],
  [{ bestLapTimeSec: 92.5 }, practice, 'time 1:32.500'],
  [{ position: 999 }, practice, 'time No time'],
  [{ bestLapTimeSec: 92.5, trackLoc: 'not-in-world' }, practice, 'time 1:32.500'],
] as const)('a car with %j in a race with %j says "%s"', (car, options, said) => {
  const { kind, text } = openWheelTiming(...rowOf(car, options));
  expect(`${kind} ${text}`).toBe(said);
});

// "fuel" is no popout column of this look, so the row keeps its interval. In practice a gap gets
// three decimals, and the first car shows its own lap instead.
test.each([
  ['stops', { pitStopCount: 1 }, '1 stop'],
  ['stops', { pitStopCount: 2, onPitRoad: true }, 'PIT'],
  ['last', { lastLapTimeSec: 92.5 }, '1:32.500'],
  ['gained', {}, '▼2'],
  ['gap', { gapToLeaderSec: 9.87 }, '+9.9'],
  ['gap', { gapToLeaderSec: 0.395, bestLapTimeSec: 92.5 }, '+0.395', practice],
  ['gap', { position: 1, bestLapTimeSec: 92.5 }, '1:32.500', practice],
  ['gap', {}, 'No time', practice],
  ['fuel', { intervalSec: 3 }, '+3.0'],
] as const)('with "%s" popped out, %j says "%s"', (stat, car, text, session?) => {
  const [row, options] = rowOf(car, { gained: -2, ...session });
  expect(openWheelPopoutTiming(row, stat as PopoutStat, options).text).toBe(text);
});

test('a deleted lap is struck through where the last lap pops out, and no other figure is', () => {
  const row = simCar(1, { lastLapTimeSec: 80, bestLapTimeSec: 81, lastLapDeleted: true });
  // The leader's gaps in `race` don't matter here, as neither lap statistic reads them.
  const struck = (['last', 'best'] as const).map((stat) => openWheelPopoutTiming(row, stat, race).isStruck);
  expect(struck).toEqual([true, false]);
});
