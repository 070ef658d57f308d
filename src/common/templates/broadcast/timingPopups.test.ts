import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { broadcastPopups } from './timingPopups.ts';

test.each([
  ['during the race', {}, true],
  ['on its way home', { finish: { status: 'finished' } }, false],
  ['after the winner’s flag', { finish: { status: 'running' } }, false],
])('the stop of a car in the pit lane %s is timed: %s', (_, more, shown) => {
  const card = broadcastPopups.find(({ id }) => id === 'qorV2PitPopup');
  const cars = [{ carIdx: 3, onPitRoad: true, ...more }];
  const context = { director: { focusedCarIdx: 3 }, standings: { cars } } as unknown as BindingContext;
  const seen = card?.doc.elements.map(({ visible }) => conditionHolds(visible, context));
  expect(new Set(seen)).toEqual(new Set([shown]));
});
