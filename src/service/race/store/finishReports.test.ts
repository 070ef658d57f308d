/*
 * Checks the way of a finish from the ticks of a race to the report on disk. The first tests feed
 * states to captureFinishReports, with a plain object in place of the store, and look at which
 * reports come out. The others run FinishReportStore on a temporary folder. Its file work goes
 * through one queue, so awaiting a get also waits for the captures called before it.
 */
import { mkdirSync, readdirSync, readFileSync, statSync, truncateSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import { emptySimState, type SimCar, type SimState } from '#common/domain/live/simState.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { captureFinishReports } from './captureFinishReports.ts';
import { REPORT_CARS } from './constants.ts';
import { FinishReportStore } from './finishReportStore.ts';

const log = { warn: () => {} };

/**
 * The gap is the one number varied to make a result count as changed.
 */
const finished = (gapToWinnerSec: number) =>
  simCar(1, {
    finish: {
      status: 'finished',
      lapsDown: 0,
      gapToWinnerSec,
      intervalSec: null,
      classIntervalSec: null,
      source: '',
    },
  });
const race: SimState = {
  ...emptySimState(),
  subSessionId: 7,
  sessionNum: 2,
  sessionKind: 'race',
  racePhase: 'checkered',
  cars: [simCar(0), finished(1)],
};

test('a report is provisional under the chequered flag, then final, then follows the official result', () => {
  let now = 0;
  const captured: string[] = [];
  const store = { capture: (report: FrozenReport | null) => void captured.push(`${report?.status}@${now}`) };
  const capture = captureFinishReports({
    store,
    seriesName: () => null,
    dataScope: () => 'cup',
    now: () => now,
  });
  // Ticks every 100 ms on a clock that runs on from call to call. The three runs that expect
  // nothing take it to 3000, where the first provisional report is stamped.
  const run = (ms: number, patch: Partial<SimState>) => {
    captured.length = 0;
    for (const end = now + ms; now < end; now += 100) capture.onTick({ ...race, ...patch });
    return [...captured];
  };
  expect(run(1000, { racePhase: 'racing' })).toEqual([]);
  expect(run(1000, { subSessionId: 0 })).toEqual([]);
  expect(run(1000, { sessionKind: 'qualifying' })).toEqual([]);
  // These 2500 ms hold the ticks 3000 to 5400: one report comes at once and one 2000 ms later.
  expect(run(2500, {})).toEqual(['provisional@3000', 'provisional@5000']);
  expect(run(2500, { racePhase: 'cooldown' })).toEqual(['final@5500', 'final@7500']);
  expect(run(5000, {})).toEqual([]);
  const official = { racePhase: 'cooldown', resultsOfficial: true } as const;
  // An official result is captured at the first of 50 ticks, and again only when it changes, here
  // by a gap of 2 instead of 1.
  expect(run(5000, official)).toEqual(['final@13000']);
  expect(run(5000, { ...official, cars: [simCar(0), finished(2)] })).toEqual(['final@18000']);
});

test('a race is that of the league on air at the flag, with its names, also when another is up before the last car is in', () => {
  let league = 'granite';
  const reports: FrozenReport[] = [];
  const store = { capture: (report: FrozenReport | null) => void (report && reports.push(report)) };
  const capture = captureFinishReports({ store, seriesName: () => null, dataScope: () => league });
  const named = (driverName: string, patch: Partial<SimCar> = {}) => [simCar(0, { driverName, ...patch })];
  capture.onTick({ ...race, cars: named('Hiro Dunhallow') });
  // Another league goes on air between the flag and the cooldown. Scope, name and the missing
  // division must stay as they were at the flag.
  league = 'tidal';
  capture.onTick({ ...race, racePhase: 'cooldown', cars: named('Hiro Tidej', { division: 'Gold' }) });
  expect(reports.map(({ dataScope, cars: [car] }) => [dataScope, car?.driverName, car?.division])).toEqual([
    ['granite', 'Hiro Dunhallow', undefined],
    ['granite', 'Hiro Dunhallow', undefined],
  ]);
});

test('a report keeps what race control did in its race, also what it decides after the official result', () => {
  const reports: FrozenReport[] = [];
  const store = { capture: (report: FrozenReport | null) => void (report && reports.push(report)) };
  const row = { id: 1, kind: 'dsq', sessionKey: '7:2' } as IncidentRow;
  const rows = [row, { ...row, id: 2, sessionKey: '7:1' }, { ...row, id: 3, kind: 'contact' as const }];
  const capture = captureFinishReports({
    store,
    seriesName: () => null,
    dataScope: () => 'cup',
    now: () => 0,
    incidents: () => rows,
  });
  const official = { ...race, racePhase: 'cooldown', resultsOfficial: true } as const;
  capture.onTick(official);
  capture.onTick(official);
  // The clock stands at 0, so it is this new ruling that brings the second report. Row 2 stays out
  // because it is of session 1, row 3 because it is a contact.
  rows.unshift({ ...row, id: 4 });
  capture.onTick(official);
  expect(reports.map(({ rulings }) => rulings?.map(({ id }) => id))).toEqual([[1], [4, 1]]);
});

test('the latest finish is that of the league’s last race, though an older report is saved after it', async () => {
  let now = 1;
  const store = new FinishReportStore(tempFolder(), log, () => now++);
  store.capture(report({ subSessionId: 9 }));
  store.capture(report({ subSessionId: 8 }));
  store.capture(report({ subSessionId: 10, dataScope: 'tidal' }));
  // Saving writes the file of 9 anew, but its capturedAt stays 1. Race 8 with 2 therefore wins,
  // and race 10 with 3 belongs to another league.
  await store.markSaved(9, 2);
  expect(await store.latest('granite')).toMatchObject({ subSessionId: 8, trackName: 'Ring' });
});

/**
 * Has no dataScope unless the patch gives one; such a report counts for whichever league latest is
 * asked about.
 */
function report(patch: Partial<FrozenReport> = {}): FrozenReport {
  return {
    subSessionId: 7,
    sessionNum: 2,
    status: 'final',
    trackName: 'Ring',
    seriesName: null,
    sessionKind: 'race',
    isTimedSession: false,
    sessionLapsTotal: 20,
    cautionCount: 1,
    airTempC: null,
    trackTempC: 30,
    trackWetness: 0,
    cars: [simCar(0), finished(1)],
    ...patch,
  };
}

test('a report names its drivers as the simulator does once their league has withdrawn', async () => {
  const store = new FinishReportStore(tempFolder(), log);
  const simCars = [simCar(0, { driverName: 'Ann', team: 'Red' })];
  store.capture(
    report({ cars: [simCar(0, { driverName: 'Queen Ann', team: 'Blue', hometown: 'Rye' })] }),
    simCars,
  );
  const cars = async () => (await store.get(7, 2))?.cars;
  expect(await cars()).toMatchObject([{ driverName: 'Queen Ann', hometown: 'Rye' }]);
  await store.forgetLeagues();
  // Full equality, not a partial match: a hometown left behind would fail it.
  expect(await cars()).toEqual(simCars);
});

test('a report outlives a restart, and stays readable once it is saved', async () => {
  const folder = tempFolder();
  const first = new FinishReportStore(folder, log);
  first.capture(report({ subSessionId: 6 }));
  first.capture(report({ status: 'provisional' }));
  first.capture(report({ cautionCount: null }));
  first.capture(report({ subSessionId: 0 }));
  await first.dispose();

  const store = new FinishReportStore(folder, log);
  expect(await store.get(7, 2)).toEqual(report({ cautionCount: null }));
  expect(await store.pendingKeys()).toEqual([
    { subSessionId: 7, sessionNum: 2 },
    { subSessionId: 6, sessionNum: 2 },
  ]);
  await store.markSaved(7, 2);
  await store.discard(6, 2);
  // The race runs on: both are captured again.
  store.capture(report({ cautionCount: 2 }));
  // For 7 the saved flag is read from the old file and written again, so it does not turn pending.
  // For 6 no file is left to read: the store remembers in memory that it was discarded, and drops
  // the capture.
  store.capture(report({ subSessionId: 6 }));
  expect(await store.pendingKeys()).toEqual([]);
  expect(await store.get(7, 2)).toMatchObject({ cautionCount: 2 });
  expect(await store.get(6, 2)).toBeNull();
});

test('a report that was cut off is set aside, and the next one takes its place', async () => {
  const folder = tempFolder();
  const store = new FinishReportStore(folder, log);
  const path = join(folder, 'report-7-2.json');
  store.capture(report());
  await store.dispose();
  const half = Math.floor(statSync(path).size / 2);
  truncateSync(path, half);
  // Capturing first reads the old file to learn whether it was saved, and that read sets the half
  // aside. The store still takes reports here, as dispose only waits for the queue.
  store.capture(report({ cautionCount: 5 }));
  expect(await store.get(7, 2)).toMatchObject({ cautionCount: 5 });
  expect(readFileSync(`${path}.bad`)).toHaveLength(half);
});

test('what stands unreadable in the place of a report neither hides the others nor keeps it from being written', async () => {
  const folder = tempFolder();
  const store = new FinishReportStore(folder, log);
  store.capture(report({ subSessionId: 6 }));
  await store.dispose();
  // A directory can't be read as a file. Each report is read in a queue task of its own, so the
  // failure costs only this one.
  mkdirSync(join(folder, 'report-7-2.json'));
  expect(await store.pendingKeys()).toEqual([{ subSessionId: 6, sessionNum: 2 }]);
  // Made after the listing, so the capture is the first to meet it and must get it out of the way
  // before it can write.
  mkdirSync(join(folder, 'report-8-2.json'));
  store.capture(report({ subSessionId: 8 }));
  expect(await store.get(8, 2)).toEqual(report({ subSessionId: 8 }));
});

test('the largest field and the newest reports stay', async () => {
  const folder = tempFolder();
  const store = new FinishReportStore(folder, log);
  // Six cars too many: the schema refuses more than REPORT_CARS, so an uncut report could not be
  // read back.
  const cars = Array.from({ length: REPORT_CARS + 6 }, (_, i) => simCar(i));
  for (let id = 1; id <= 25; id++) store.capture(report({ subSessionId: id, cars }));
  expect((await store.get(25, 2))?.cars).toEqual(cars.slice(0, REPORT_CARS));
  // Of 25 captures 20 files stay, and no .tmp file may be left among them.
  expect(readdirSync(folder)).toHaveLength(20);
});
