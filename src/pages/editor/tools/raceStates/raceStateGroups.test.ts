/*
 * Checks what a press of a key would set, given the overrides of the moment. Each row names those
 * overrides, the end of a label key and the expected patch.
 */
import { expect, test } from 'vitest';
import { raceStateGroups } from './raceStateGroups.ts';
import type { RaceOverrides } from './useRaceStates.ts';

/**
 * The focused car has the highest index, so that stepping on must wrap around to 3.
 */
const cars = { all: [3, 7, 12], focused: 12, leader: 7 };
/**
 * Looks through all groups; a label that doesn't exist gives undefined, which equals none of the
 * expected patches.
 */
const press = (now: RaceOverrides, words: string) =>
  raceStateGroups(now, cars)
    .flatMap(({ keys }) => keys)
    .find(({ labelKey }) => labelKey === `control.state.${words}`)?.press;

test.each([
  [{}, 'fullCaution', { flag: 'caution', pacing: true, cautionCausedByIdx: 12, paceCarIdx: 12 }],
  // All that it has set goes with it.
  [
    { flag: 'caution' },
    'fullCaution',
    { flag: null, pacing: null, cautionCausedByIdx: null, paceCarIdx: null },
  ],
  [{ flag: 'red' }, 'flag.red', { flag: null }],
  [{ flag: 'red' }, 'flag.green', { flag: 'green' }],
  // After the last car comes the first.
  [{}, 'cycleFocus', { focusedCarIdx: 3 }],
  [{ fastestCarIdx: 7 }, 'fastestFocused', { fastestCarIdx: null }],
  [{ stress: { longName: true } }, 'stress.bigNumber', { stress: { longName: true, bigNumber: true } }],
  [{ stress: { longName: true } }, 'stress.longName', { stress: null }],
] satisfies [RaceOverrides, string, RaceOverrides][])('with %j "%s" sets %j', (now, words, patch) => {
  expect(press(now, words)).toEqual(patch);
});
