/*
 * Checks the texts made from a session, its cars and the scene settings, along with the helpers
 * for duration, entries and paging. Sessions start from the empty simulator state with a few
 * fields laid over it, so an expected text traces back to those fields. Labels come from the real
 * English texts and therefore change with them.
 */
import { expect, test } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { entriesText, raceDurationText, raceInfoPage, raceInfoValues } from './raceInfoValues.ts';

const t = (key: string, vars?: Record<string, string | number>) => translateIn('en', key, vars);

test('the facts are those that are known, in the units of the viewers', () => {
  // raceInfoValues leaves out wind and humidity only when they are undefined, so both are taken
  // from the empty state here.
  const { windSpeedKph, relativeHumidity, ...empty } = emptySimState();
  const session = (fields: Partial<SessionPayload>) => ({ ...empty, ...fields }) as unknown as SessionPayload;
  // The start is either standing or rolling, so this fact is there even when nothing else is
  // known.
  expect(raceInfoValues({ session: session({}), cars: [], config: defaultSceneConfig }, t)).toEqual({
    startType: 'Rolling',
  });
  // Zero is a known value: 0 °C must become 32°F, and skies 0 has a name. Laps total and laps
  // scheduled differ on purpose, as the distance must tell the scheduled 60.
  const known = session({
    airTempC: 0,
    skies: 0,
    windSpeedKph: 100,
    relativeHumidity: 0.456,
    trackLengthM: 5891,
    trackCity: ' Delft ',
    trackWetness: 1,
    sessionLapsTotal: 61,
    sessionLapsScheduled: 60,
    stageBoundariesFrozen: [20, 40],
  });
  const config = mergeSceneConfig(defaultSceneConfig, { units: 'imperial' });
  // Worked through: 0.456 rounds to 46%, 5891 m are 3.66 miles, and ' Delft ' is trimmed and set
  // in capitals.
  expect(
    raceInfoValues({ session: known, cars: [simCar(0)], config, configuration: 'Grand Prix' }, t),
  ).toEqual({
    airTemp: '32°F',
    skies: 'CLEAR',
    wind: '62 mph',
    humidity: '46%',
    length: '3.66 mi',
    city: 'DELFT',
    trackState: 'Dry',
    configuration: 'GRAND PRIX',
    format: 'Laps',
    distance: '60 laps',
    stages: '20 / 40',
    startType: 'Rolling',
    entries: '1',
  });
});

// The clock has 600 s left in each case. Only before the start does that equal the length, 10 min;
// once racing, the format is still known but the distance is not.
test.each([
  ['qualifying', 'racing', undefined, undefined],
  ['race', 'pre', 'Timed', '10 min'],
  ['race', 'racing', 'Timed', undefined],
] as const)(
  'the time left in %s, %s, is not taken for the length of the race',
  (kind, phase, format, distance) => {
    const clock = { isTimedSession: true, sessionTimeRemainingSec: 600 };
    const session = { ...emptySimState(), ...clock, sessionKind: kind, racePhase: phase };
    const values = raceInfoValues(
      { session: session as unknown as SessionPayload, cars: [], config: defaultSceneConfig },
      t,
    );
    // Unknown facts have no key at all, hence undefined and not an empty text.
    expect([values.format, values.distance]).toEqual([format, distance]);
  },
);

test('a race of an hour, but at most 100 laps, is one of an hour', () => {
  // Both limits are set and isTimedSession is not; the countdown binding alone makes the clock
  // count.
  const limits = { sessionLapsTotal: 100, sessionTimeRemainingSec: 3600, countdownBinding: 'time' as const };
  const session = { ...emptySimState(), ...limits, sessionKind: 'race', racePhase: 'pre' };
  const values = raceInfoValues(
    { session: session as unknown as SessionPayload, cars: [], config: defaultSceneConfig },
    t,
  );
  expect([values.format, values.distance]).toEqual(['Timed', '1 hour']);
});

// Laps win over seconds, as 1 lap beside 900 s shows. Only whole hours are told in hours, so 5400
// s stay 90 min.
test.each([
  [1, 900, '1 lap'],
  [null, 7200, '2 hours'],
  [null, 3600, '1 hour'],
  [null, 5400, '90 min'],
  [null, 0, ''],
])('%s laps or %s s are "%s"', (laps, sec, text) => expect(raceDurationText(laps, sec, t)).toBe(text));

test('entries are counted by class, the largest first', () => {
  // Gives gt4 the id 4, gt3 the id 3 and the cars without a class name 0: groups of one, two and
  // three.
  const cars = ['gt4', 'gt3', 'gt3', '', '', ''].map((className, i) =>
    simCar(i, { className, classId: className.length + Number(className === 'gt4') }),
  );
  // The nameless group stands last as a bare number, although it is the largest.
  expect(entriesText(cars, 'classes')).toBe('2 GT3 · 1 GT4 · 3');
  expect(entriesText(cars, 'count')).toBe('6');
  // With a single class the total says enough, so its name is left out.
  expect(entriesText(cars.slice(1, 3), 'classes')).toBe('2');
});

test('the sections page together, round and round', () => {
  const groups = { weather: ['a', 'b', 'c'], track: ['d'], race: [] };
  expect(raceInfoPage(groups, 0, 5)).toEqual({ groups, pages: 1 });
  // Two sections have rows, so four a page make two for each. The second page starts at the third
  // row: 'c' is left, and the track has run out.
  expect(raceInfoPage(groups, 4, 1)).toEqual({ groups: { weather: ['c'], track: [], race: [] }, pages: 2 });
  // Two pages, so index -2 comes round to the first.
  expect(raceInfoPage(groups, 4, -2).groups.weather).toEqual(['a', 'b']);
});
