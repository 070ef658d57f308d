/*
 * Runs the written race report from end to end on small made-up fields: cars are frozen into a
 * report, passed through `generateRaceReport`, and the Markdown is compared by whole lines or by
 * fragments. One shared mock plays the source of the official results and is reset before each
 * test; whether it answers null, gives figures or rejects decides what `enrichment` becomes. The
 * last two tests leave the text aside and check the request for official results and the league's
 * rows and CSV.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { shownCars } from '#common/race/shownRace.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { generateRaceReport, type ReportOptions } from './generateRaceReport.ts';
import { hubCsv, hubResultRows } from './hubRows.ts';
import { fetchOfficialResults } from './officialResults.ts';
import './reportTexts.ts';

const home = (gapToWinnerSec: number | null = null, lapsDown = 0): Partial<SimCar> => ({
  finish: {
    status: 'finished',
    lapsDown,
    gapToWinnerSec,
    intervalSec: null,
    classIntervalSec: null,
    source: 'provisional',
  },
});

/**
 * Cars given as `cars` go through `shownCars`, but `changes` is spread last: a `cars` in there
 * replaces that list as it is.
 */
const frozen = (cars: SimCar[], changes: Partial<FrozenReport> = {}): FrozenReport => ({
  subSessionId: 50,
  sessionNum: 2,
  status: 'final',
  trackName: 'Harbour Ring',
  seriesName: null,
  sessionKind: 'race',
  isTimedSession: false,
  sessionLapsTotal: 40,
  cautionCount: 0,
  airTempC: null,
  trackTempC: null,
  trackWetness: 0,
  cars: shownCars(cars, 'race'),
  ...changes,
});

/**
 * The totals expected below come from here: ratings 2000 and 3001 average 2500.5, rounded to 2501,
 * and incidents 4 + 90 make 94, the disqualified car's included.
 */
const field = [
  simCar(0, { startPosition: 3, bestLapTimeSec: 90.5, iRating: 2000, incidentCount: 4, ...home(0) }),
  simCar(1, {
    startPosition: 1,
    bestLapTimeSec: 89.25,
    iRating: 3001,
    driverName: 'A|B\n# C',
    ...home(4.25),
  }),
  simCar(2, { startPosition: 2, bestLapTimeSec: 80, bestLapFromQual: true, ...home(null, 2) }),
  simCar(3, { carFlag: 'dsq', incidentCount: 90 }),
];

const fetchResults = vi.fn<NonNullable<ReportOptions['fetchResults']>>();
const options: ReportOptions = {
  t: (key, vars) => translateIn('en', key, vars),
  language: 'en',
  gapDecimals: 1,
  towToDnfSec: 300,
  imperial: false,
  retryDelayMs: 0,
  fetchResults,
  nameOf: (name) => name,
  raceControlLog: () => ['Lap 3: Caution'],
};
const write = async (report: FrozenReport) => {
  const { report: written, enrichment } = await generateRaceReport(report, options);
  return { ...written, lines: written.markdown.split('\n'), enrichment };
};

// `void` matters: Vitest calls a function returned by `beforeEach` as cleanup, and the mock that
// this chain returns is one.
beforeEach(() => void fetchResults.mockReset().mockResolvedValue(null));

test('the report of a clean race in one class, without official results', async () => {
  const { lines, enrichment } = await write(frozen(field));
  expect(enrichment).toBe('pending');
  // Null means not out yet and is worth another try, so the source is asked three times before the
  // report stays `pending`.
  expect(fetchResults).toHaveBeenCalledTimes(3);
  expect(lines[0]).toBe('# Harbour Ring: race report');
  expect(lines[2]).toBe('4 cars in one class raced over 40 laps at Harbour Ring, without a caution.');
  expect(lines[3]).toBe('Strength of field 2501 · Incident points: 94.');
  const table = lines.filter((line) => line.startsWith('|'));
  expect(table.slice(1)).toEqual([
    '|--:|--:|---|--:|--:|--:|--:|--:|',
    '| 1 | 1 | Driver 1 | 1:30.500 | — | P3 | 0 | 4 |',
    // A name can neither shift the columns nor end the table.
    '| 2 | 2 | A\\|B # C | 1:29.250 | +4.250 | P1 | 0 | 0 |',
    // The lap from qualifying is none of the race.
    '| 3 | 3 | Driver 3 | — | +2 laps | P2 | 0 | 0 |',
    '| DSQ | 4 | Driver 4 | — | — | — | 0 | 90 |',
  ]);
  expect(lines).toContain('- Lap 3: Caution');
  // From third on the grid to first at the flag: 3 - 1 = 2.
  expect(lines.join()).toContain('Driver 1 (#1) gained 2 places.');
  expect(lines.at(-1)).toBe('_Powered by QOR Broadcast_');
});

test('lapped classes have the seconds of the line, who is out is on no podium, and laps are their drivers’', async () => {
  const finish = { status: 'finished', lapsDown: 2, gapToWinnerSec: null, source: 'provisional' } as const;
  // The live gaps of the first two are 1 s apart (161 and 162), their interval at the line is 8.2
  // s, so the text shows which one was used. `patch` comes last and can replace the whole
  // `finish`.
  const lapped = (index: number, classIntervalSec: number | null, patch: Partial<SimCar> = {}) =>
    simCar(index, {
      ...{
        classId: 2,
        className: 'GT4',
        classPosition: index,
        gapToLeaderSec: 160 + index,
        classIntervalSec,
      },
      finish: { ...finish, intervalSec: null, classIntervalSec },
      ...patch,
    });
  const cars = [
    simCar(0, home(0)),
    lapped(1, null, { bestLapTimeSec: 81.59 }),
    lapped(2, 8.2),
    lapped(3, 1, { finish: { ...home().finish, status: 'retired', lapsDown: null } as SimCar['finish'] }),
  ];
  // Driver 2 has car #2 at the finish, but somebody else drove its best lap: he keeps the win, she
  // gets the lap. 81.59 s is told as 1:21.590.
  const driverBests = [
    { carIdx: 1, carNumber: '2', driverName: 'Ana Before', custId: 7, bestLapSec: 81.59, atLap: 3 },
  ];
  const { markdown } = await write(frozen(cars, { driverBests }));
  expect(markdown).toContain('**Driver 2** won in car #2, 8.200 s ahead of second place.');
  expect(markdown).toContain('Driver 3 finished second.');
  expect(markdown).toContain('Ana Before set the fastest lap of the class: 1:21.590.');
  expect(markdown).toContain('| 3 | 4 | Driver 4 | — | DNF |');
  expect(markdown, 'whose lap it is').toContain('| 1:21.590 (Ana Before) |');
});

test('a qualifying is told without a grid and stops, and without incidents that nobody counts', async () => {
  // The three stops must not reach the table, whose row ends with the gap. The only incident count
  // is null, which makes the total null instead of 0.
  const cars = [simCar(0, { bestLapTimeSec: 89, incidentCount: null, pitStopCount: 3 })];
  const { lines } = await write(frozen(cars, { sessionKind: 'qualifying' }));
  expect(lines.filter((line) => line.startsWith('|')).at(-1)).toBe('| 1 | 1 | Driver 1 | 1:29.000 | — |');
  expect(lines.join()).not.toContain('Incident');
});

test('a race that was joined late is told without its cautions', async () => {
  const { lines } = await write(frozen(field, { cautionCount: null }));
  expect(lines[2]).toBe('4 cars in one class raced over 40 laps at Harbour Ring.');
});

test('a race that was cut short is told as far as it went', async () => {
  // The winner is home after 31 laps, and his count goes before the 40 of the session.
  const { lines } = await write(frozen([simCar(0, { ...home(0), lapsCompleted: 31 }), ...field.slice(1)]));
  expect(lines[2]).toContain('raced over 31 laps');
});

test('a report says which of the event’s races it is of', async () => {
  const { lines } = await write(frozen(field, { roundLabel: 'HEAT 1', seriesName: 'Ring Cup' }));
  expect(lines[0]).toBe('# Ring Cup at Harbour Ring, HEAT 1: race report');
});

test('a Spanish report joins names as they are spoken', async () => {
  const cars = ['Hiro', 'Leif', 'Ivo'].map((driverName, index) =>
    simCar(index, { driverName, ...home(index) }),
  );
  // Only `language` changes while `t` stays English: the joining follows the language, and Spanish
  // turns "y" into "e" before the sound of an i.
  const { report } = await generateRaceReport(frozen(cars), { ...options, retries: 0, language: 'es' });
  expect(report.markdown).toContain('Leif e Ivo ');
});

test('nobody has won before the flag falls, nor in qualifying', async () => {
  const tell = async (changes: Partial<FrozenReport>, lap: number | null) => {
    const { report } = await generateRaceReport(frozen(field, changes), { ...options, retries: 0, lap });
    return report.markdown;
  };
  // 20 s out of the world is well below `towToDnfSec` (300) and a lap is given, so this car is
  // still TOW; with `lap` null it would be DNF.
  const towed = simCar(4, { trackLoc: 'not-in-world', outOfWorldSec: 20 });
  const running = await tell({ status: 'provisional', cars: [...field, towed] }, 12);
  expect(running).toContain('5 cars in one class raced up to lap 12 at Harbour Ring');
  expect(running, 'he may come back').toContain('| Driver 5 | — | TOW |');
  const qualifying = await tell({ sessionKind: 'qualifying' }, null);
  for (const text of [running, qualifying]) {
    expect(text).toMatch(/Driver 1\*\* led in car #1\.\n.* and Driver 3 followed\.\n/);
  }
});

// A car on its way counts as still racing only while the status is not `final`, so the same field
// says "led" first and "won" afterwards.
test.each([
  ['provisional', '**Driver 1** led in car #1.'],
  // Stranded on the last lap.
  ['final', '**Driver 1** won in car #1'],
] as const)('with a car that is not home, a %s report says: %s', async (status, sentence) => {
  const onTheWay = simCar(1, { finish: { ...home().finish, status: 'running' } as SimCar['finish'] });
  const { markdown } = await write(frozen([simCar(0, home(0)), onTheWay], { status }));
  expect(markdown).toContain(sentence);
});

test('official results bring points and their own figures', async () => {
  // The first answer is null, so the figures arrive with the second try. `custId` 100 is the first
  // car of the field, the only one to get points.
  fetchResults.mockResolvedValueOnce(null).mockResolvedValue({
    strengthOfField: 2600,
    numCautions: 1,
    numLeadChanges: 1,
    rows: [{ custId: 100, champPoints: 55 }],
  });
  const { data, markdown, enrichment } = await write(frozen(field));
  expect(enrichment).toBe('confirmed');
  expect(data.classes[0]?.rows.map(({ officialPoints }) => officialPoints)).toEqual([55, null, null, null]);
  expect(markdown).toContain('with one caution');
  expect(markdown).toContain('Official strength of field 2600 · Incident points: 94 · 1 lead change.');
});

test('without a way to the official results it is written all the same', async () => {
  // A rejection ends the asking at once, unlike null. Subsession 0 is not asked for at all, which
  // is why the count stays at 1 below.
  fetchResults.mockRejectedValue(new Error('offline'));
  expect((await write(frozen(field))).enrichment).toBe('unavailable');
  expect(fetchResults).toHaveBeenCalledTimes(1);
  expect((await write(frozen([], { subSessionId: 0 }))).enrichment).toBe('unavailable');
  expect(fetchResults).toHaveBeenCalledTimes(1);
});

test('results that are still to come are told from those that never will', async () => {
  // These two outcomes are what the tests above feed in by hand: null is asked again and may stay
  // `pending`, an error makes it `unavailable`.
  const ask = (reason: string) => {
    vi.stubGlobal('fetch', async () => Response.json({ ok: false, reason }));
    return fetchOfficialResults('', 71);
  };
  expect(await ask('not-found')).toBeNull();
  await expect(ask('no-access')).rejects.toThrow('no-access');
});

test('the export for the league has each known driver once, in the order of the finish', () => {
  // Shares `custId` 101 with the second car of the field but has no place, so this entry is the
  // one dropped, although it comes first in the list.
  const twice = simCar(4, { custId: 101, position: 0, lapsCompleted: 30 });
  const unknown = simCar(5, { custId: -7 });
  const away = simCar(6, { position: 0, lapsCompleted: 31, driverName: '=1+1, "x"' });
  const cars = [twice, away, unknown, ...field];
  const excluded = { drivers: ['3'], classes: [], keepIracingPositions: true as const };
  const { rows, skipped } = hubResultRows(frozen(cars), excluded);
  expect(rows.map(({ custId }) => custId)).toEqual([100, 101, 106, 103]);
  // Seven cars go in and four rows come out: the repeated driver, the negative id and the excluded
  // car number 3 are left out.
  expect(skipped).toBe(3);
  expect(rows.map(({ gap }) => gap)).toEqual([0, 4.25, null, null]);
  // The leading apostrophe keeps a spreadsheet from reading the name as a formula; the comma calls
  // for quotes around the field, and quotes inside are doubled.
  expect(hubCsv(rows)).toContain(`106,"'=1+1, ""x""",7`);
});
