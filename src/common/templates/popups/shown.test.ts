/*
 * Checks when the battle popup and the replay bug are seen. A case builds a small race context,
 * finds the template by id in the two exported lists and evaluates the conditions of its elements
 * against that context. The elements must agree with one another as well as with the expected
 * answer.
 */
import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { racePopups } from './race.ts';
import { sessionStrips } from './session.ts';

/**
 * The defaults, green flag and race, let the popup show, so a case can change one thing at a time.
 * `carIdx` has to equal `focusedCarIdx`.
 */
const interval = (classIntervalSec: number | null, flag = 'green', sessionKind = 'race') => ({
  session: { sessionKind },
  director: { focusedCarIdx: 3 },
  liveData: { flag },
  standings: { cars: [{ carIdx: 3, position: 2, classIntervalSec }] },
});
const replay = (state: string) => ({ director: { replay: { state } } });

test.each([
  ['battleHeadToHead', 'a second behind the next car', interval(1), true],
  ['battleHeadToHead', 'further behind', interval(1.01), false],
  ['battleHeadToHead', 'in the lead', interval(null), false],
  ['battleHeadToHead', 'behind the safety car', interval(1, 'caution'), false],
  ['battleHeadToHead', 'with best laps as close in practice', interval(1, 'green', 'practice'), false],
  ['battleHeadToHead', 'after the race', interval(1, 'checkered'), false],
  ['replayBug', 'in a replay that stands still', replay('paused'), true],
  ['replayBug', 'in the live picture', replay('live'), false],
  ['replayBug', 'before anything is known of the picture', {}, false],
])('%s, %s', (id, _, context, shown) => {
  const graphic = [...racePopups, ...sessionStrips].find((template) => template.id === id);
  const seen = graphic?.doc.elements.map(({ visible }) =>
    conditionHolds(visible, context as unknown as BindingContext),
  );
  // A mix of answers gives a set of two and fails. An unknown id gives an empty set and fails too.
  expect(new Set(seen)).toEqual(new Set([shown]));
});
