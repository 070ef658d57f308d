/*
 * Checks the visible conditions of the green flag board against hand-made contexts: it may show
 * just while the flag is green and its trigger has an instance.
 */
import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { broadcastRaceState } from './raceState.ts';

test.each([
  ['as it comes out', 'green', true, true],
  ['while it stays out', 'green', false, false],
  ['when another flag follows at once', 'red', true, false],
])('the board of the green flag %s', (_, flag, justFired, shown) => {
  const board = broadcastRaceState.find(({ id }) => id === 'qorV2GreenLight');
  const instances = justFired ? [{ carIdx: null, value: 'green' }] : [];
  const context = { liveData: { flag }, triggers: { green: { instances } } } as unknown as BindingContext;
  const seen = board?.doc.elements.map(({ visible }) => conditionHolds(visible, context));
  // One value in the set means that all elements agree. A board that isn't found gives an empty
  // set and fails.
  expect(new Set(seen)).toEqual(new Set([shown]));
});
