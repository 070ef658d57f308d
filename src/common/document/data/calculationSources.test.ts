/*
 * Reads sources by key from a small made-up race and compares the outcome exactly. One helper
 * builds a subject with a session, a championship and a profile, and a row of the table changes
 * only what it is about. A second test runs the whole list over a full, an absent and a nearly
 * empty subject, so a source that throws or gives another type than it declares fails even without
 * a row of its own.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { emptySimState, type SimCar } from '../../domain/live/simState.ts';
import type { DriverStandingsRow, StandingsTable } from '../../league/points/types.ts';
import { checkCustomValue } from '../calc/checkCustomValue.ts';
import { calculationSources, findCalculationSource, type SourceSubject } from './calculationSources.ts';

/**
 * The rank stays 0 unless a caller changes it, and "championship.confirmedRank" is expected to
 * give null for that, not 0.
 */
const entry = (custId: number, confirmedPoints: number, more: Partial<DriverStandingsRow> = {}) =>
  ({ custId, confirmedPoints, confirmedRank: 0, aboveCut: true, ...more }) as DriverStandingsRow;
const gt4 = { carClass: 'GT4' };
const standings = (cutLine: number | null, ...drivers: DriverStandingsRow[]) =>
  ({ drivers, cutLine }) as StandingsTable;
/**
 * Without a custId here the subject is the driver of the car, member 100. The gap is then 55 - 40
 * = 15, to the best of GT4; the 90 points in GT3 don't count.
 */
const subject = (car: Partial<SimCar> | null, more: Partial<SourceSubject> = {}): SourceSubject => ({
  car: car && simCar(0, car),
  custId: null,
  session: { ...emptySimState(), flag: 'green', airTempC: -3, precipitation: 1.5 },
  championship: standings(
    null,
    entry(100, 40, gt4),
    entry(7, 55, gt4),
    entry(8, 90, { carClass: 'GT3' }),
    entry(9, Number.NaN),
  ),
  profiles: { 7: { team: ' Blue ', bio: ' ', socials: { x: '@seven' } } },
  focused: null,
  flag: null,
  ...more,
});
const absent = subject(null, { custId: 7 });

// Some numbers mean that there is no value: a position of 999, or an interval of 0 for the leader.
// In second place an interval of 0 is real and stays.
test.each<[string, SourceSubject, unknown]>([
  ['championship.confirmedPointsGap', subject({}), 15],
  ['championship.confirmedPointsGap', absent, 0],
  ['championship.confirmedPointsGap', subject(null, { custId: 9 }), null],
  ['championship.confirmedRank', subject({}), null],
  ['championship.aboveCut', subject({}), null],
  ['championship.aboveCut', subject({}, { championship: standings(1, entry(100, 1)) }), true],
  ['driver.custId', absent, 7],
  ['driver.position', subject({ position: 999 }), null],
  ['driver.position', absent, null],
  ['driver.intervalSec', subject({ position: 1, intervalSec: 0 }), null],
  ['driver.intervalSec', subject({ position: 2, intervalSec: 0 }), 0],
  ['driver.lapsSincePit', subject({ lapsCompleted: 9, lastPitLap: 4 }), 5],
  ['driver.lapsSincePit', subject({ lapsCompleted: 9 }), null],
  ['driver.sector2Sec', subject({ sectorTimes: [31, 32.5] }), 32.5],
  ['driver.sector3Sec', subject({ sectorTimes: [31, 32.5] }), null],
  ['driver.profile.team', absent, 'Blue'],
  ['driver.profile.bio', absent, null],
  ['driver.profile.socialX', absent, '@seven'],
  ['driver.profile.shortName', subject({ driverName: 'Jan van der Molen' }), 'J.van der Molen'],
  ['session.flag', absent, 'green'],
  ['session.flag', subject(null, { flag: 'red' }), 'red'],
  ['session.airTempC', absent, -3],
  ['session.precipitation', absent, null],
  ['session.airTempC', subject(null, { session: null }), null],
  ['focused.gear', subject(null, { focused: { speedKph: 0, gear: -1, rpm: 0 } }), -1],
])('%s', (key, given, expected) => {
  // Undefined and null count as the same here, but 0 and null don't.
  expect(findCalculationSource(key, 'driver')?.read(given) ?? null).toBe(expected);
});

test('every source gives its own type or nothing, whatever is missing', () => {
  // The car is an empty object, so reads must cope with undefined in fields that the type
  // promises.
  const bare = { car: {} as SimCar, custId: null, session: emptySimState(), profiles: {}, focused: null };
  const subjects = [subject({ iRating: 3000 }), absent, { ...bare, championship: null, flag: null }];
  for (const { key, output, read } of calculationSources)
    for (const given of subjects) {
      const value = read(given) ?? null;
      if (value !== null) expect(checkCustomValue(value, output, key)).toEqual({ ok: true, value });
    }
});

test('only drivers read the sources of drivers', () => {
  expect(findCalculationSource('driver.position', 'team')).toBeUndefined();
  expect(findCalculationSource('session.flag', 'team')?.scope).toBe('broadcast');
});
