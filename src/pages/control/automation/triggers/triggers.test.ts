/*
 * Checks the pure steps behind the triggers with plain values: flags, session numbers, class
 * leaders and camera rules. Time is passed in as a number, so no clock has to be faked. Flags and
 * leaders carry state from step to step and are tested as sequences; the other two get a single
 * change each.
 */
import { expect, test } from 'vitest';
import type { RacePhase, SimFlag } from '#common/domain/enums.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { cameraSwitch } from './cameraSwitch.ts';
import { freshClassLeaders, stepClassLeaders } from './confirmedChanges.ts';
import { flagEdgeStep, freshFlagMemory } from './flagEdgeStep.ts';
import { type SessionTriggerView, sessionEvents } from './sessionTriggers.ts';

// Each pair of flag and phase is one step, and the second list holds its event or null. Opened in
// mid-race, the first green only teaches; yellow to green then gives nothing, but red to green
// gives a restart.
test.each<[string, [SimFlag, RacePhase][], (string | null)[]]>([
  [
    'a race from its start',
    [
      ['none', 'pre'],
      ['green', 'racing'],
      ['caution', 'racing'],
      ['green', 'racing'],
      ['checkered', 'checkered'],
    ],
    [null, 'green', 'caution', 'restart', 'checkered'],
  ],
  [
    'a race that is started again',
    [
      ['none', 'pre'],
      ['green', 'racing'],
      ['red', 'racing'],
      ['none', 'pre'],
      ['green', 'racing'],
    ],
    [null, 'green', 'red', null, 'green'],
  ],
  [
    'opened in the middle of it',
    [
      ['green', 'racing'],
      ['yellow', 'racing'],
      ['green', 'racing'],
      ['red', 'racing'],
      ['green', 'racing'],
    ],
    [null, null, null, 'red', 'restart'],
  ],
  [
    'before anything is known',
    [
      ['none', 'unknown'],
      ['green', 'unknown'],
    ],
    [null, null],
  ],
])('flags of %s', (_, flags, events) => {
  let memory = freshFlagMemory;
  const seen = flags.map(([flag, phase]) => {
    const step = flagEdgeStep(memory, flag, phase);
    memory = step.memory;
    return step.event;
  });
  expect(seen).toEqual(events);
});

const race: SessionTriggerView = {
  kind: 'race',
  phase: 'racing',
  oneToGreen: false,
  lapsRemaining: 10,
  timeRemainingSec: null,
  timed: false,
  byClock: false,
  stages: 0,
  leadChanges: 1,
};

// Both views are laid over `race`, and the number is the one set in the rule: laps, or minutes for
// the clock, so 5 is crossed from 301 to 300 seconds. From 40 laps to 4 it is crossed too, but a
// step of 36 is more than the 3 allowed.
test.each<[string, Partial<SessionTriggerView>, Partial<SessionTriggerView>, number, string[]]>([
  ['the laps reach the number', { lapsRemaining: 6 }, { lapsRemaining: 5 }, 5, ['lapsToGo']],
  ['they have passed it long ago', { lapsRemaining: 5 }, { lapsRemaining: 4 }, 5, []],
  ['a lost connection comes back near the end', { lapsRemaining: 40 }, { lapsRemaining: 4 }, 5, []],
  [
    'the clock reaches the minutes',
    { byClock: true, timeRemainingSec: 301 },
    { byClock: true, timeRemainingSec: 300 },
    5,
    ['timeRemaining'],
  ],
  ['the first stage ends', {}, { stages: 1 }, 5, ['stageEnd']],
  ['the same in practice', { kind: 'practice' }, { kind: 'practice', stages: 1, oneToGreen: true }, 5, []],
  ['the race starts', { phase: 'pre' }, {}, 5, ['raceStart']],
  [
    'the simulator comes in the middle of a race',
    { kind: 'unknown', phase: 'unknown' },
    { phase: 'cooldown', stages: 2, leadChanges: 4 },
    5,
    ['sessionStart'],
  ],
])('%s', (_, before, now, value, events) => {
  // `lapsToGo` is returned for any step within a race by laps, so only its `test` tells whether it
  // is due. Events without a test are due as they are.
  const due = sessionEvents({ ...race, ...before }, { ...race, ...now }).filter(
    ({ test: isDue }) => isDue?.(value) ?? true,
  );
  expect(due.map(({ event }) => event)).toEqual(events);
});

test('a class has a new leader once he has kept the lead', () => {
  const state = freshClassLeaders();
  // Car 9 leads a second class, because with fewer than two class leaders the step returns false
  // at once.
  const see = (now: number, leader: number) =>
    stepClassLeaders(
      state,
      [simCar(leader, { classId: 1, classPosition: 1 }), simCar(9, { classId: 2, classPosition: 1 })],
      now,
    );
  // Car 2's first try is dropped when car 1 leads again at 2000. The second counts from 3000, so
  // 5900 is 100 ms short, 6000 fires, and by 9000 car 2 is the known leader.
  expect([
    see(0, 1),
    see(1000, 2),
    see(2000, 1),
    see(3000, 2),
    see(5900, 2),
    see(6000, 2),
    see(9000, 2),
  ]).toEqual([...[false, false, false, false, false], ...[true, false]]);
});

test('a camera that is left ends what it fired, and waits while the race has the picture', () => {
  const rules = [
    { camera: 'TV1', sequenceId: '', on: 'leave', undo: true, enabled: true },
    { camera: 'Cockpit', sequenceId: 'driver', enabled: true },
    { camera: 'Cockpit', sequenceId: 'always', overridesRace: true, enabled: true },
  ] as const;
  const change = { left: 'TV1', leftIds: [], entered: 'Cockpit', leaveIds: [] };
  expect(cameraSwitch(rules, 'TV1', 'Cockpit', false)).toEqual({
    ...change,
    undoLeft: true,
    enterIds: ['driver', 'always'],
  });
  // While held, only the rule with `overridesRace` is left, so the leave rule of TV1 drops out and
  // `undoLeft` turns false.
  expect(cameraSwitch(rules, 'TV1', 'Cockpit', true)).toEqual({
    ...change,
    undoLeft: false,
    enterIds: ['always'],
  });
  // Cockpit has rules for entering but none for leaving, and TV2 has none, so nothing is due.
  expect(cameraSwitch(rules, 'Cockpit', 'TV2', false)).toBeNull();
});
