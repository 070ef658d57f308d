import { expect, test } from 'vitest';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { type OpenWheelTimingOptions, openWheelPopoutTiming, openWheelTiming } from './openWheelTiming.ts';

const leader = simCar(0, { lapsCompleted: 20 });
const race: OpenWheelTimingOptions = {
  isRace: true,
  racePhase: 'racing',
  decimals: 1,
  leader,
  swapGapInt: false,
};
const practice = { isRace: false, racePhase: 'unknown' } as const;
const over = { racePhase: 'checkered' } as const;

test.each([
  [{ classIntervalSec: 1.23, gapToLeaderSec: 9.87 }, {}, 'time +1.2'],
  [{ classIntervalSec: 1.23, gapToLeaderSec: 9.87 }, { swapGapInt: true }, 'time +9.9'],
  [{ position: 1 }, {}, 'leader Leader'],
  [{ position: 999 }, {}, 'out Out'],
  [{ onPitRoad: true }, {}, 'pit PIT'],
  [{ onPitRoad: true, classIntervalSec: 3 }, { pitLive: false }, 'time +3.0'],
  [{ classIntervalSec: 3 }, { racePhase: 'pre' }, 'time '],
  // Counted at the line: on the road the car is one lap down.
  [{ lapsCompleted: 18, lapDistPct: 0.5 }, over, 'laps +2 laps'],
  [{ bestLapTimeSec: 92.5 }, practice, 'time 1:32.500'],
  [{ position: 999 }, practice, 'time No time'],
  [{ bestLapTimeSec: 92.5, trackLoc: 'not-in-world' }, practice, 'time 1:32.500'],
] as const)('a car with %j in a race with %j says "%s"', (car, options, said) => {
  const { kind, text } = openWheelTiming(simCar(4, { lapsCompleted: 20, ...car }), { ...race, ...options });
  expect(`${kind} ${text}`).toBe(said);
});

test.each([
  ['stops', { pitStopCount: 1 }, '1 stop'],
  ['stops', { pitStopCount: 2, onPitRoad: true }, 'PIT'],
  ['last', { lastLapTimeSec: 92.5 }, '1:32.500'],
  ['gained', {}, '▼2'],
  ['gap', { gapToLeaderSec: 9.87 }, '+9.9'],
  ['fuel', { classIntervalSec: 3 }, '+3.0'],
] as const)('with "%s" popped out, %j says "%s"', (stat, car, text) => {
  const shown = openWheelPopoutTiming(simCar(4, { lapsCompleted: 20, ...car }), stat as PopoutStat, {
    ...race,
    gained: -2,
  });
  expect(shown.text).toBe(text);
});
