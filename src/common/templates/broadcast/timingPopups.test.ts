/*
 * Evaluates the visibility conditions of two pit-stop cards against a hand-built context with one
 * focused car. Each row alters that car or the session kind and states whether the cards should be
 * up.
 */
import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { racePopups } from '../popups/race.ts';
import { broadcastPopups } from './timingPopups.ts';

test.each([
  ['during the race', {}, true],
  ['no more', { onPitRoad: false }, false],
  ['on its way home', { finish: { status: 'finished' } }, false],
  ['after the winner’s flag', { finish: { status: 'running' } }, false],
  ['in practice', {}, false, 'practice'],
])('the stop of a car in the pit lane %s is timed: %s', (_, more, shown, sessionKind = 'race') => {
  const cards = [...broadcastPopups, ...racePopups].filter(({ id }) =>
    /^(qorV2PitPopup|pitStopPanel)$/.test(id),
  );
  // The row's changes are spread last, so onPitRoad: false replaces the true before it.
  const cars = [{ carIdx: 3, onPitRoad: true, ...more }];
  const context = {
    session: { sessionKind },
    director: { focusedCarIdx: 3 },
    standings: { cars },
  } as unknown as BindingContext;
  const seen = cards.map(({ doc }) => doc.elements.map(({ visible }) => conditionHolds(visible, context)));
  // The Set folds a card's answers to the distinct ones: a card half shown gives [true, false] and
  // fails. The outer array fails too if the ids do not match exactly two cards.
  expect(seen.map((one) => [...new Set(one)])).toEqual([[shown], [shown]]);
});
