/*
 * Checks the rules behind the tower and its pylon with plain calls, mostly as tables of input and
 * expected output. Only the pit cell is rendered, to static markup; nothing here needs a browser.
 * Cars come from `simCar` with a patch of the fields that matter to a case, and larger inputs are
 * spread from a shared base such as `roadRow` or `race`. The tests are independent of each other,
 * except that the pit test steps one memory through a sequence whose order matters.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import type { SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { leaderboard } from '#common/domain/scene/leaderboard.ts';
import { ovalPylon, type RowDataMode } from '#common/domain/scene/ovalPylon/section.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { translateIn } from '../../../core/texts/translate.ts';
import { pylonRowDataMode } from '../pylon/pylonRowDataMode.ts';
import { playableVideos } from '../pylon/wipes/usePylonStateWipeVideos.ts';
import { battleRows } from './battleRows.ts';
import { columnsByKey, pitCell, shownPosition, towerColumnsCustomised } from './columns.tsx';
import { towerGridTemplate, towerTimeColumnMinPx } from './columnTracks.ts';
import { carsAfterGap, listedRows } from './listedRows.ts';
import { touringCarWidth } from './lookConstants.ts';
import { norvaneBattlePair } from './norvaneFlag.ts';
import { plateTextColour } from './plateTextColour.ts';
import { roadTowerCellText } from './roadTowerCellText.ts';
import { lbRowMotion, moveFrames } from './rowMotion.ts';
import { selectRows } from './selectRows.ts';
import { shortTowerName } from './shortTowerName.ts';
import { type TowerProgressInput, towerProgress } from './towerProgress.ts';
import { freshPitMemory, pitSlotOf, stepPitMemory } from './usePitDisplay.ts';
import type { TowerField } from './useTowerField.ts';
import { raceShare } from './useTowerHead.ts';
import { pitCycleOf } from './useTowerRows.ts';

/**
 * The real English texts, so the expected strings below change with them.
 */
const t = (key: string, vars?: Record<string, string | number>) => translateIn('en', key, vars);
const noSizes = { sizes: {}, nameW: null, sectorCount: 3, timeDecimals: 3, gapDecimals: 1 };

test('columns are as wide as their times need, however small the operator wants them', () => {
  const columns = ['pos', 'name', 'int', 'last', 'sectors'] as const;
  // There is one track more than there are columns: the 3px at the start belongs to none of them.
  expect(towerGridTemplate(columns, noSizes)).toBe('3px 30px minmax(72px, 1fr) 56px 64px 27px');
  // "pos" shrinks from 30px to 24px and "int" grows from 56px to 65px, but "last" keeps its 64px
  // although it is set to small, because a lap time with three decimals needs them.
  const small = { ...noSizes, sizes: { pos: 's', last: 's', int: 'l' }, nameW: 140, sectorCount: 0 } as const;
  expect(towerGridTemplate(columns, small)).toBe('3px 24px 140px 65px 64px 8px');
  expect(towerTimeColumnMinPx('gap', { timeDecimals: 3, gapDecimals: 0 })).toBe(41);
});

test('columns are customised when they differ from the default in any way', () => {
  const usual = ['pos', 'num', 'name', 'class', 'int', 'last'];
  // In turn: the default, two columns swapped, the last one missing, an empty list and none at
  // all. The last two count as not customised.
  const lists = [usual, ['num', 'pos', ...usual.slice(2)], usual.slice(0, 5), [], null];
  expect(lists.map(towerColumnsCustomised)).toEqual([false, true, true, false, false]);
  // A key without a column, here "fuel", is dropped and leaves no hole.
  expect(columnsByKey(['pos', 'fuel', 'name']).map(({ key }) => key)).toEqual(['pos', 'name']);
});

// 999 and 0 both stand for no place but read differently, and a disqualification on the car wins
// over the status in the row.
test.each([
  [{}, { shownPos: 4, opStatus: null }, '4'],
  [{}, { shownPos: 999, opStatus: null }, '—'],
  [{}, { shownPos: 0, opStatus: null }, ''],
  [{ carFlag: 'dsq' }, { shownPos: 4, opStatus: 'dnf' }, 'DSQ'],
  [{}, { shownPos: 4, opStatus: 'dnf' }, 'DNF'],
] as const)('the position of %j with %j is "%s"', (car, row, text) => {
  expect(shownPosition(simCar(3, car), row)).toBe(text);
});

/** P1 to P12 of class 1 and P13 to P20 of class 2; the last has no place yet. */
const field = Array.from({ length: 21 }, (_, index) =>
  simCar(index, { classId: index < 12 ? 1 : 2, ...(index === 20 && { position: 0 }) }),
);

/**
 * Grouped, ten rows lose two to the headings. Of the eight left each class first gets three, and
 * the last two are shared out one each, hence four and four.
 */
const all = { focusedClassOnly: false, maxRows: 10 };
// Class 9 has no cars, so the whole field is shown: five rows less two headings leave three. Each
// class gets its leader and the larger one the spare row, which gives 1, 2 and 13.
test.each([
  ['the class of the followed car', { maxPerClass: 4 }, [13, 14, 15, 16]],
  ['the followed car when it is below the last row', { maxPerClass: 4, focus: 18 }, [13, 14, 19, 20]],
  ['a class alone', { classOnly: 1, maxRows: 5 }, [1, 2, 3, 4]],
  ['the field when nobody drives the class', { classOnly: 9, maxRows: 5 }, [1, 2, 13]],
  ['the first three of each class', { top3PerClass: true }, [1, 2, 3, 13, 14, 15]],
  ['shares of all classes, with a heading in place of a row', all, [1, 2, 3, 4, 13, 14, 15, 16]],
  ['the field', { ...all, groupByClass: false }, [1, 2, 3, 4, 5, 6, 7, 8, 13, 14]],
  [
    'pages',
    { ...all, groupByClass: false, cycleBottom: true, cycleTopRows: 2, focus: null },
    [1, 2, 11, 12, 13, 14, 15, 16, 17, 18],
  ],
] as const)('the tower shows %s', (_what, patch, places) => {
  // The default is the car with index 12, the leader of class 2. It replaces only undefined, so
  // the case of pages can pass null to follow nobody.
  const { focus = 12, ...settings } = patch as { focus?: number | null };
  const tower = { ...leaderboard.fallback, ...settings };
  // Page 1 is the second one, and counts only where the tower turns: with two rows fixed, eight
  // turn, so places 3 to 10 are on the first page and 11 to 18 on this one.
  const moment = { focusedIdx: focus, followedClass: 2, page: 1, isNonRace: false };
  // Indexes start at 0 and places at 1. The car without a place would read as 21 here.
  expect(selectRows(field, tower, moment).cars.map((car) => car.carIdx + 1)).toEqual(places);
});

test('the first three of each class are no choice where there is but one', () => {
  const tower = { ...leaderboard.fallback, top3PerClass: true, maxRows: 10 };
  const moment = { focusedIdx: null, followedClass: null, page: 0, isNonRace: false };
  // The choice would leave three rows. With one class it is passed over, and no heading takes a
  // row either, so all ten are filled.
  expect(selectRows(field.slice(0, 12), tower, moment).cars).toHaveLength(10);
});

test('turning pages show every car of every class, one class at a time, whoever is followed', () => {
  // One of seven rows goes to the heading and two stay fixed, so four turn. The ten other cars of
  // class 1 need three pages, the seven of class 2 need two.
  const tower = { ...leaderboard.fallback, cycleBottom: true, maxRows: 7, cycleTopRows: 2 };
  // Following a car of class 2 must neither hold its page nor hide class 1.
  const moment = { focusedIdx: 19, followedClass: 2, isNonRace: false };
  const { pageCount } = selectRows(field, tower, { ...moment, page: 0 });
  const pages = Array.from({ length: pageCount }, (_, page) => selectRows(field, tower, { ...moment, page }));
  // The last page of a class is filled from behind instead of being left short, so 9 and 10 appear
  // twice, and so does 18.
  expect(pages.map((page) => page.cars.map((car) => car.carIdx + 1))).toEqual([
    [1, 2, 3, 4, 5, 6],
    [1, 2, 7, 8, 9, 10],
    [1, 2, 9, 10, 11, 12],
    [13, 14, 15, 16, 17, 18],
    [13, 14, 18, 19, 20, 21],
  ]);
  expect(pages.every(({ grouped, homed }) => grouped && !homed)).toBe(true);
});

test('cars without a place stand last', () => {
  const tower = { ...leaderboard.fallback, focusedClassOnly: false, maxRows: 60 };
  // More rows are allowed than there are cars, so nothing is cut and the last row is the last of
  // the order.
  const moment = { focusedIdx: null, followedClass: null, page: 0, isNonRace: false };
  // Reversed, the field begins with the car whose position is 0, which an ordinary ascending sort
  // would also leave in front.
  expect(selectRows(field.toReversed(), tower, moment).cars.at(-1)?.carIdx).toBe(20);
});

test.each([
  [67.1, '67 s'],
  [312, '5:12'],
])('after a stop of %d s its time stands in the column of gaps, and looks like none', (timeSec, text) => {
  const cell = renderToStaticMarkup(pitCell(simCar(0), { kind: 'out', timeSec }, { t }));
  // Without the tags only the text is left: whole seconds for a short stop, minutes and seconds
  // for 312 s, and no plus sign that would make it pass for a gap.
  expect(cell.replace(/<.*?>/g, '')).toBe(text);
});

test('a row tells of a stop while it lasts and for ten seconds after it', () => {
  const memory = freshPitMemory();
  // Moves the memory on and then reads it at the same moment. Every call leaves its trace, so
  // calls whose result is ignored still prepare the next one.
  const see = (now: number, patch: Partial<StandingsCar>) => {
    const car = simCar(0, patch);
    stepPitMemory(memory, [car], now);
    return pitSlotOf(memory, car, now);
  };
  // A car in the lane; its time in the box is null unless a case gives one.
  const inLane = (pitTimeSec: number, pitBoxTimeSec: number | null = null) =>
    ({ onPitRoad: true, pitTimeSec, pitBoxTimeSec }) as const;
  expect(see(0, {})).toBeNull();
  expect(see(1000, inLane(1))).toEqual({ kind: 'in', showTime: false });
  expect(see(6000, inLane(6, 2))).toEqual({ kind: 'in', showTime: true });
  // Boxes beside the lane.
  expect(see(12_000, { trackLoc: 'off-track', pitTimeSec: 12 })).toEqual({ kind: 'in', showTime: false });
  expect(see(35_000, inLane(35))).toEqual({ kind: 'in', showTime: true });
  // The time in the lane still reads 35 after 2.5 s, so the data has stopped moving and the time
  // is hidden as old.
  expect(see(37_500, inLane(35)), 'during a replay').toEqual({ kind: 'in', showTime: false, isOld: true });
  // The clock goes back to before that replay. The 35.5 s seen here are what the row tells once
  // the car is out.
  see(35_500, inLane(35.5));
  expect(see(36_000, {})).toEqual({ kind: 'out', timeSec: 35.5 });
  // The ten seconds run from 36 000, when the car was first seen out of the lane, and end exactly
  // at 46 000.
  expect(see(45_999, {})).toEqual({ kind: 'out', timeSec: 35.5 });
  expect(see(46_000, {})).toBeNull();
  // Only crossed the lane.
  see(50_000, inLane(0.6));
  expect(see(51_000, {})).toBeNull();
  // Left the car in its box.
  see(60_000, inLane(30, 9));
  expect(see(61_000, { trackLoc: 'not-in-world' })).toBeNull();
  // Drove out during a replay.
  for (const now of [70_000, 100_000]) see(now, inLane(8));
  // The time stood at 8 s for half a minute, so it can't be told how long the stop really was.
  expect(see(101_000, {})).toBeNull();
  // The last moments of a drive-through that this page hasn't seen.
  see(110_000, inLane(18.9));
  // The car's own 19.4 s win over the 18.9 s that were last seen in the lane.
  expect(see(111_000, { droveThroughSec: 19.4 })).toEqual({ kind: 'out', timeSec: 19.4 });
});

/**
 * A running car in a race under green. The type of the row isn't exported, so it is taken from the
 * function's third parameter, and the cast allows fields to be left out.
 */
const roadRow = {
  t,
  isNonRace: false,
  preGreen: false,
  notRunning: false,
  swapGapInt: false,
  gapIntDecimals: 1,
  gapLapsDown: 0,
  intLapsDown: 0,
  pole: { carIdx: 0, bestLapTimeSec: 90 },
} as Parameters<typeof roadTowerCellText>[2];
// The case with a swap shows that "int" then says what "gap" usually does. A class leader at place
// 9 has a gap unless his row leads.
test.each([
  ['gap', { position: 1 }, { leads: true }, ''],
  ['gap', { position: 9, classPosition: 1 }, { gapSec: 20.4 }, '+20.4'],
  ['gap', { position: 9, classPosition: 1 }, { leads: true, leaderText: '' }, ''],
  ['gap', { position: 3, classPosition: 3 }, { gapLapsDown: 2 }, '+2L'],
  ['int', { position: 3, classPosition: 3 }, { gapLapsDown: 2, swapGapInt: true }, '+2L'],
  ['gap', { position: 3 }, { notRunning: true }, '—'],
  ['gap', { carIdx: 0, bestLapTimeSec: 90 }, { isNonRace: true, isQuali: true }, 'POLE'],
  ['gap', { bestLapTimeSec: 90.1234 }, { isNonRace: true }, '+0.123'],
] as const)('the %s of a road tower with %j, %j is "%s"', (key, car, row, text) => {
  // Index 3 isn't the index of the pole car, so only the case that sets `carIdx` to 0 can read
  // "POLE".
  expect(roadTowerCellText(key, simCar(3, car), { ...roadRow, ...row })).toBe(text);
});

/**
 * Lap 12 of 40 with 29 to go, well above the 5 from which the head counts down.
 */
const race: TowerProgressInput = {
  isRace: true,
  nonRaceEnd: null,
  mode: 'auto',
  racePhase: 'racing',
  flag: 'green',
  cars: [],
  finalLapByClock: false,
  leaderLap: 12,
  lapsToGoFrom: 5,
  countdownBinding: 'laps',
  isTimedSession: false,
  sessionTimeRemainingSec: null,
  sessionLapsTotal: 40,
  sessionLapsScheduled: 40,
  sessionLapsRemaining: 29,
};
/**
 * Clears the counts of laps as well, so that only the clock is left to tell the progress.
 */
const timed = {
  countdownBinding: 'time',
  isTimedSession: true,
  sessionLapsTotal: null,
  sessionLapsRemaining: null,
} as const;
// The clock becomes urgent at 60 s and not at 61, and only in a race: a practice with 30 s left
// stays calm. A white flag wins over the 29 laps that still remain.
test.each([
  [{}, 'Lap 12/40', false],
  [{ sessionLapsRemaining: 4 }, '4 to go', true],
  [{ flag: 'white' }, 'Final lap', true],
  [{ racePhase: 'cooldown' }, 'End of race', true],
  [{ ...timed, sessionTimeRemainingSec: 61 }, '1:01', false],
  [{ ...timed, sessionTimeRemainingSec: 60 }, '1:00', true],
  [{ isRace: false, nonRaceEnd: 'End of practice' }, 'End of practice', true],
  [{ ...timed, isRace: false, sessionTimeRemainingSec: 30 }, '0:30', false],
] satisfies [Partial<TowerProgressInput>, string, boolean][])(
  'with %j the head says "%s"',
  (patch, text, urgent) => {
    expect(towerProgress({ ...race, ...patch }, t)).toMatchObject({ text, urgent });
  },
);

test.each([
  ['white', 40, false],
  ['green', 0, true],
] as const)(
  'under %s, with %d s left, the line of a race by time ends there, however many laps it might have had',
  (flag, sessionTimeRemainingSec, finalLapByClock) => {
    // By time 1800 of 1840 s have gone, about 0.978; by laps, 20 of 60 would be only a third.
    const session = { ...race, ...timed, sessionKind: 'race', sessionTime: 1800, sessionLapsTotal: 60 };
    const now = { ...session, sessionTimeRemainingSec } as unknown as SessionPayload;
    // `now` carries the green flag and the false of `race`, so the values of the case must come
    // after it.
    const progress = towerProgress({ ...race, ...now, flag, finalLapByClock }, t);
    const leader = simCar(0, { lap: 20, lapsCompleted: 19 });
    expect(raceShare(now, 20, leader, { mode: 'auto', progress, finalLapByClock })).toBeGreaterThan(0.97);
  },
);

test('the line of a race by time begins with the green flag, however long the cars stood on the grid', () => {
  // The green flag came at 300 s. At 750 s, 450 have been raced and 450 are left, which is one
  // half; counted from 0 it would be 750 of 1200.
  const raceControl = { raceTime: { greenSessionTime: 300 } };
  const atStart = { ...race, ...timed, sessionKind: 'race', sessionTime: 300, sessionTimeRemainingSec: 900 };
  const shareAt = (patch: object) =>
    raceShare({ ...atStart, raceControl, ...patch } as unknown as SessionPayload, 1, simCar(0), {
      mode: 'auto',
      progress: null,
      finalLapByClock: false,
    });
  expect(shareAt({})).toBe(0);
  expect(shareAt({ sessionTime: 750, sessionTimeRemainingSec: 450 })).toBe(0.5);
});

test('rows spring to their place, or glide there for as long as they are told', () => {
  const spring = moveFrames(lbRowMotion(0).transition.layout);
  expect([spring.left[0], spring.left.at(-1)]).toEqual([1, 0]);
  // The spring runs slightly past its place, so what is left turns negative: sizes are compared,
  // with 0.02 of slack for that small swing back.
  expect(
    spring.left.every(
      (left, frame) => frame === 0 || Math.abs(left) < Math.abs(spring.left[frame - 1] ?? 0) + 0.02,
    ),
  ).toBe(true);
  // The spring's slowest rate is 560 / 40 = 14 per second, so it takes about 6.21 / 14 s, or 444
  // ms, to arrive.
  expect(spring.timing.duration).toBeLessThan(500);
  expect(moveFrames(lbRowMotion(400).transition.layout).timing.duration).toBe(400);
});

test('a place that the list leaves out has a mark, by the places that it shows', () => {
  const list = (...places: [position: number, classPosition: number, classId: number][]) =>
    places.map(([position, classPosition, classId], carIdx) =>
      simCar(carIdx, { position, classPosition, classId }),
    );
  const rows = list([14, 1, 1], [15, 2, 1], [38, 3, 1], [39, 5, 1], [40, 7, 2], [999, 999, 2]);
  // By overall places the jump is from 15 to 38, at index 2. The 999 is no place and gets no mark.
  expect([...carsAfterGap(rows, false)]).toEqual([2]);
  // By class it is from 3 to 5, at index 3. The 7 after it begins another class, so nothing is
  // missing there.
  expect([...carsAfterGap(rows, true)]).toEqual([3]);
});

test('outside races cars without a time have no places, so none are left out between them', () => {
  // Only the first two have a time. The 7 after the 9 steps back, which isn't a gap in either kind
  // of session.
  const places = [1, 2, 6, 9, 7].map((position) =>
    simCar(position, { position, classPosition: position, bestLapTimeSec: position < 3 ? 90 : null }),
  );
  const marked = (isNonRace: boolean) =>
    places.filter(listedRows(places, places, 'field', isNonRace).isAfterGap).map(({ position }) => position);
  expect([marked(true), marked(false)]).toEqual([[], [6, 9]]);
});

test('what a stop has cost is counted in the places that the rows show, for five laps of the car', () => {
  const car = simCar(14, {
    lap: 12,
    classPosition: 4,
    lastPitLap: 10,
    pitCycleDelta: -10,
    pitFrom: { position: 5, classPosition: 1 },
  });
  // In class the car fell from 1 to 4, so -3; overall the -10 it came with is used.
  expect([true, false].map((inClass) => pitCycleOf(car, inClass))).toEqual([-3, -10]);
  // Lap 16 is six laps after the stop on lap 10.
  expect(pitCycleOf({ ...car, lap: 16 }, true)).toBeNull();
});

test('rows that fight for a place are joined, but behind the safety car nobody fights', () => {
  // The second car is 0.4 s behind the first, the third 4 s behind the second, so only one pair is
  // close enough.
  const cars = [1, 2, 3].map((position) =>
    simCar(position, { position, classPosition: position, classIntervalSec: position === 3 ? 4 : 0.4 }),
  );
  // The flag is all that differs between the two calls. The cast lets the field hold just what is
  // read for battles.
  const battlesUnder = (flag: SimFlag) =>
    battleRows(
      {
        rows: { cars },
        session: { paceMode: 4 },
        kind: 'race',
        phase: 'racing',
        flag,
      } as unknown as TowerField,
      1,
    );
  expect([...battlesUnder('green')]).toEqual([[2, 'first']]);
  expect([...battlesUnder('caution')]).toEqual([]);
});

// The team's name is kept whole only when the row says it at that moment; merely having a team
// still gives the surname.
test.each([
  ['Ana Silva', 'Ana Silva', 'Silva'],
  ['Ana Silva', 'Team Silva', 'Silva'],
  ['Team Silva', 'Team Silva', 'Team Silva'],
])('a narrow tower whose rows say "%s", with the team "%s", says "%s"', (said, team, shown) => {
  const car = simCar(0, { driverName: 'Ana Silva', team });
  expect(shortTowerName({ car, name: () => said }, false, () => false)).toBe(shown);
});

test('what the looks agree on', () => {
  const plates = ['#ffffff', '#123', '#ffff00', '#ff6b6b'];
  // The last plate has a brightness of about 0.54, just below the limit of 0.55, and gets dark
  // text only because white has too little contrast on it.
  expect(plates.map(plateTextColour)).toEqual(['#0b0d10', '#fff', '#0b0d10', '#0b0d10']);
  // A width out of range is dropped, not moved to the nearest limit.
  expect([400, 360, 119, undefined].map(touringCarWidth)).toEqual([undefined, 360, undefined, undefined]);
  const rows = [null, 0.6, 0.3, 0.3].map((interval) => ({ out: false, pit: false, interval }));
  // Two rows share the smallest interval, and the first of them is taken.
  expect(norvaneBattlePair(rows, 'green')).toEqual({ i: 2, g: 0.3 });
  expect(norvaneBattlePair(rows, 'sc')).toBeNull();
  const videos = { green: { url: '/a', durationMs: 900 }, caution: { url: '/b', durationMs: 800 } };
  // The set holds addresses of videos to leave out; the time of such a video goes with it.
  expect(playableVideos({ stateWipeVideos: videos }, new Set(['/b']))).toEqual({
    videos: { green: videos.green },
    dwellMs: { green: 900 },
  });
});

test('the value of the pylon falls back where it would say nothing', () => {
  const modes: RowDataMode[] = ['auto', 'fuel', 'pitRoad', 'lastLap'];
  const pinned = { fuelBar: { ...ovalPylon.fallback.fuelBar, enabled: true, mode: 'pinned' } } as const;
  const shown = (isRace: boolean, tankLaps: number | null) =>
    modes.map((rowDataMode) =>
      pylonRowDataMode({ ...ovalPylon.fallback, ...pinned, rowDataMode }, isRace, tankLaps),
    );
  // The modes are answered in their order: in a race "pitRoad" becomes "gap", and "fuel" stays
  // while the laps in the tank are known.
  expect(shown(true, 40)).toEqual(['auto', 'fuel', 'gap', 'lastLap']);
  expect(shown(true, null)[1]).toBe('gap');
  // Outside races only "lastLap" is kept; the others turn into the best lap, even with fuel known.
  expect(shown(false, 40)).toEqual(['bestLap', 'bestLap', 'bestLap', 'lastLap']);
});
