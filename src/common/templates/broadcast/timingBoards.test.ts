/*
 * Checks through the visible conditions that the bar's cap shows the leader's lap in a race and
 * the session's countdown in qualifying.
 */
import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { broadcastTiming } from './timingBoards.ts';

test.each([
  ['race', 'v2hlb-caplabel v2hlb-capvalue'],
  ['qualifying', 'v2hlb-leftlabel v2hlb-left'],
])('the bottom bar counts laps in races alone: %s', (sessionKind, shown) => {
  const bar = broadcastTiming.find(({ id }) => id === 'qorV2HorizontalLeaderboard');
  const context = { session: { sessionKind } } as unknown as BindingContext;
  // Elements without a condition drop out here; the ids left are compared in their order in the
  // template.
  const seen = bar?.doc.elements.filter(({ visible }) => visible && conditionHolds(visible, context));
  expect(seen?.map(({ id }) => id).join(' ')).toBe(shown);
});
