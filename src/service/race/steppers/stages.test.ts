/*
 * Plays flag changes and leader laps through the caution and stage steppers and checks what they
 * keep. Both tests feed each returned state into the next step, so a result depends on the whole
 * sequence before it.
 */
import { expect, test } from 'vitest';
import type { SimState } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { type CautionState, stepCautions } from './cautions.ts';
import { type StageInput, type StageState, stepStages } from './stages.ts';

const session = { subSessionId: 1, sessionNum: 2, sessionKind: 'race' } as const;

test('a caution counts once, in races only', () => {
  const count = (flags: [number, SimState['flag']][], patch: Partial<SimState> = {}) => {
    let state: CautionState | undefined;
    for (const [sessionTimeSec, flag] of flags)
      state = stepCautions(state, { ...session, flag, sessionTimeSec, ...patch });
    return state?.count;
  };
  const flags: [number, SimState['flag']][] = [
    [0, 'green'],
    [10, 'caution'],
    [15, 'green'],
    [29, 'caution'],
    [50, 'green'],
    [60, 'red'],
    [70, 'yellow'],
    [80, 'caution'],
    [120, 'red'],
    [180, 'caution'],
    [240, 'checkered'],
    [300, 'caution'],
  ];
  // Five caution entries, with a yellow and two reds among them, come to a count of 2.
  expect(count(flags)).toBe(2);
  expect(count(flags, { sessionKind: 'practice' })).toBe(0);
});

test('the plan of the start stands, and every stage that a step passes ends with the order of that moment', () => {
  // Position 999 stands for a car without a place; it is missing from the expected orders.
  const cars = [simCar(0, { position: 2 }), simCar(1, { position: 1 }), simCar(2, { position: 999 })];
  let state: StageState | undefined;
  const step = (leaderLap: number, boundaries: number[], patch: Partial<StageInput> = {}) => {
    const planHash = boundaries.join('|');
    const input = {
      ...session,
      racePhase: 'racing',
      discontinuity: false,
      isOff: false,
      cars,
      ...patch,
    } as const;
    state = stepStages(state, { ...input, leaderLap, boundaries, planHash });
    return state.results.map(({ stage, endLap, top }) => [stage, endLap, top.map((car) => car.carNumber)]);
  };
  step(0, [10, 20], { racePhase: 'pre' });
  step(0, [5, 20, 25], { racePhase: 'pre' });
  // The race is under way, so the new boundaries are ignored.
  step(1, [30]);
  expect(state?.boundaries).toEqual([5, 20, 25]);
  // Lap 5 passes while stages are off, so stage 1 never gets a result.
  expect(step(6, [], { isOff: true }), 'switched off').toEqual([]);
  // The jump only moves the last known lap from 6 to 18.
  expect(step(18, [], { discontinuity: true })).toEqual([]);
  const expected = [
    [2, 20, ['2', '1']],
    [3, 25, ['2', '1']],
  ];
  // From 18 to 26 the leader passes laps 20 and 25 in one step, so both stages get the same order
  // and keep their numbers from the plan.
  expect(step(26, [])).toEqual(expected);
  expect(step(27, [])).toEqual(expected);
  expect(step(0, [], { sessionNum: 3 })).toEqual([]);
});
