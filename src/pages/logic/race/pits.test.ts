/*
 * Checks the pit graphics from lane state to finished text: whether the lane counts as open, what
 * a car is doing there, which stops reach the board, and when the board of cars that stayed out is
 * due. The tests share one closed run of stops and spread changes over it, so altering that object
 * shifts the expectations of several of them. Most cases call a function once with plain values;
 * the last test instead passes memory from step to step, so the order of its calls matters.
 */
import { expect, test } from 'vitest';
import type { PitCycleView, PitLogEntry } from '#common/domain/live/raceRecords.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { pitLaneState, pitVisitKind } from './pitGates.ts';
import { type PitStopsInput, pitStopRows, pitTimeText } from './pitStopsList.ts';
import { type RevealMemory, stayedOutDue, stepStayedOutReveal } from './stayedOutReveal.ts';

/**
 * The board takes a closed run's number less one, so seq 2 here selects the log entries stamped
 * with cycleSeq 1.
 */
const closed: PitCycleView = {
  seq: 2,
  state: 'closed',
  openedAtLap: 10,
  closedAtLap: 14,
  eligible: [],
  stopped: [],
  stayedOut: [],
  thresholdPct: 40,
  manual: false,
  openedUnderCaution: false,
  greenLaps: 0,
};

test('the lane is open for graphics during the race, or only while it is raced', () => {
  expect(pitLaneState('race', 'race', 'checkered')).toBe('open');
  expect(pitLaneState('racing', 'race', 'checkered')).toBe('shut');
  expect(pitLaneState('race', 'race', 'pre')).toBe('shut');
  expect(pitLaneState('race', 'practice', 'racing')).toBe('shut');
  expect(pitLaneState('race', 'race', 'unknown')).toBe('unknown');
});

test('a car in the lane stops, unless it waits there for the start', () => {
  const waiting = simCar(0, { onPitRoad: true });
  const timed = simCar(0, { onPitRoad: true, pitTimeSec: 3 });
  // Before the start the phase decides alone: even a running pit time of 3 s doesn't make this a
  // stop.
  expect(pitVisitKind('race', 'pre', timed, false)).toBe('grid');
  expect(pitVisitKind('race', 'racing', waiting, false)).toBe('grid');
  expect(pitVisitKind('race', 'racing', waiting, false, true)).toBe('stop');
  expect(pitVisitKind('practice', 'racing', waiting, false)).toBe('stop');
  expect(pitVisitKind('unknown', 'racing', waiting, false)).toBe('unknown');
});

// Rounding has to come before the split into minutes: 59.96 at one decimal becomes 60.0 and must
// carry over to "1:00.0", not read ":60.0".
test.each([
  [65.34, 1, '1:05.3'],
  [5.34, 1, ':05.3'],
  [59.96, 1, '1:00.0'],
  [9.4, 0, ':09'],
  [-1, 1, ''],
  [null, 1, ''],
])('%s s with %s decimals read "%s"', (sec, decimals, text) => expect(pitTimeText(sec, decimals)).toBe(text));

test('the board lists the stops of the last run, measured against the best of them', () => {
  const names = ['Ana Molen', 'Bo Molen', 'Cy', 'Dee Vos Jr.'];
  const hasNamesake = (name: string) => name.endsWith('Molen');
  const cars = names.map((driverName, carIdx) => simCar(carIdx, { driverName }));
  const stop = (
    carIdx: number,
    laneSec: number | null,
    cycleSeq: number | null,
    green = true,
  ): PitLogEntry => ({
    carIdx,
    custId: 0,
    carNumber: '',
    entryLap: 11,
    exitLap: 12,
    laneSec,
    boxSec: 9,
    green,
    cycleSeq,
  });
  // Oldest first, since the board keeps the tail of the list. The first entry belongs to no run
  // and the last has no lane time.
  const pitLog = [
    stop(3, 20, null),
    stop(2, 31, 1),
    stop(0, 33.5, 1, false),
    stop(1, 32, 1),
    stop(0, null, 1),
  ];
  const board = (changes: Partial<PitStopsInput['cfg']> = {}, pitCycle: PitCycleView | null = closed) => {
    const cfg = { maxRows: 3, greenOnly: false, stopsMetric: 'laneDelta', ...changes } as const;
    const { rows, green } = pitStopRows({ pitLog, pitCycle, cars, cfg, decimals: 1, hasNamesake });
    return { green, rows: rows.map(({ name, value, best }) => `${name} ${value}${best ? '*' : ''}`) };
  };
  // Three rows show, yet the best comes from all four stops of the run: 33.5 - 31 gives +2.5 and
  // 32 - 31 gives +1.0. The 31 itself is cut off, so no row is starred.
  expect(board()).toEqual({ green: false, rows: ['A. MOLEN +2.5', 'B. MOLEN +1.0', 'A. MOLEN '] });
  expect(board({ maxRows: 4, greenOnly: true, stopsMetric: 'laneTime' })).toEqual({
    green: true,
    rows: ['CY :31.0*', 'B. MOLEN :32.0', 'A. MOLEN '],
  });
  // Without a run all five entries count, including the one with a null cycleSeq, whose 20 s is
  // then the best.
  expect(board({ maxRows: 5, stopsMetric: 'laneTime' }, null)).toMatchObject({
    green: false,
    rows: { 0: 'VOS :20.0*' },
  });
});

test('the board of who stayed out is due at once, at the restart or some green laps later', () => {
  const due = (stayedOutWhen: 'close' | 'restart' | 'lapsAfterRestart', greenLaps: number | null) =>
    stayedOutDue({ stayedOutWhen, stayedOutAfterLaps: 2 }, greenLaps);
  // Null green laps mean no restart yet, while 0 already satisfies "restart".
  expect([due('close', null), due('restart', null), due('restart', 0)]).toEqual([true, false, true]);
  expect([due('lapsAfterRestart', 1), due('lapsAfterRestart', 2)]).toEqual([false, true]);
});

test('it comes up once for each run of stops, or when the operator calls', () => {
  const actions = { ...defaultSceneConfig.strategy.pitCycle.actions, onClose: 'stayedOut' } as const;
  let memory: RevealMemory | null = null;
  // Settings are laid over the defaults anew in each call, so a changed `onClose` lasts for one
  // step only, whereas the memory carries on.
  const see = (pitCycle: PitCycleView | null, settings: typeof actions | { onClose: 'none' } = actions) => {
    const step = stepStayedOutReveal(memory, pitCycle, { ...actions, ...settings });
    memory = step.memory;
    return step.showing;
  };
  const open: PitCycleView = { ...closed, seq: 3, state: 'open' };
  // A run that is already closed when first seen doesn't bring the board up, nor does a further
  // green lap.
  expect([see(closed), see({ ...closed, greenLaps: 1 })]).toEqual([null, null]);
  expect([see(open), see({ ...closed, seq: 4 }), see({ ...closed, seq: 4, greenLaps: 1 })]).toEqual([
    false,
    true,
    null,
  ]);
  // The manual flag yields true again for run 4, although its closing has already been shown.
  expect(see({ ...closed, seq: 4, manual: true })).toBe(true);
  expect(see({ ...closed, seq: 4 })).toBeNull();
  expect(see({ ...closed, seq: 4, cancelled: true })).toBe(false);
  // Switched on after the stops: that is no news of the race.
  expect([see(open), see({ ...closed, seq: 6 }, { onClose: 'none' }), see({ ...closed, seq: 6 })]).toEqual([
    false,
    false,
    null,
  ]);
  // The next race counts its runs from the beginning.
  expect([see(null), see(closed)]).toEqual([false, true]);
});
