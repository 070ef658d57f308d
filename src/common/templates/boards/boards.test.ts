/*
 * Checks finished templates through their data, without drawing anything. Each test finds a
 * template by its id in three of the lists that the template modules export. The first two then
 * evaluate the conditions of its elements against a small hand-made context and compare the ids
 * that remain. The last one reads the patches that a choice of rows would apply.
 */
import { expect, test } from 'vitest';
import { conditionHolds, type VisibilityCondition } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { resultsBoards } from './results.ts';
import { streamCards } from './streamCards.ts';
import { streamScreens } from './streamScreens.ts';

/**
 * Gives undefined for an id that none of the three lists holds.
 */
const templateOf = (id: string) =>
  [...streamScreens, ...streamCards, ...resultsBoards].find((template) => template.id === id);

/** Of the elements that wait for something. */
function shownIn(id: string, context: object): string[] {
  // An unknown template counts as one without elements, so the comparison fails wherever a case
  // expects an id.
  const elements = templateOf(id)?.doc.elements ?? [];
  const holds = (when: VisibilityCondition) => conditionHolds(when, context as unknown as BindingContext);
  // Elements without a condition of their own are left out, which keeps backgrounds and titles out
  // of the expected lists. One whose condition holds still drops out when a state that hides it
  // holds as well.
  const seen = elements.filter(
    ({ visible, states = [] }) =>
      visible && holds(visible) && !states.some(({ when, hide }) => hide && holds(when)),
  );
  return seen.map((element) => element.id);
}

/**
 * Spread first in each case, so that a later key wins: the session that is over replaces the 9 s
 * with 0.
 */
const byClock = { countdownBinding: 'time', sessionTimeRemainingSec: 9 };

// The second case is not flagged as timed and still gets the clock, because its countdown is bound
// to the time.
test.each([
  ['a timed session', { session: { ...byClock, isTimedSession: true } }, ['ss-clock']],
  [
    'a race of 45 minutes, but at most 100 laps',
    { session: { ...byClock, isTimedSession: false } },
    ['ss-clock'],
  ],
  [
    'a session that is over',
    { session: { ...byClock, isTimedSession: true, sessionTimeRemainingSec: 0 } },
    [],
  ],
  ['a race over laps', { session: { isTimedSession: false } }, ['ss-laps']],
  ['no session yet', {}, []],
])('before the show, %s has its own measure of what is to come', (_, context, shown) => {
  // Compares order and number too, so a clock and a lap count shown together would fail.
  expect(shownIn('streamStartingSoon', context)).toEqual(shown);
});

test.each([
  ['qualifying', { sessionKind: 'qualifying', sessionTimeRemainingSec: 95 }, ['cd-clock']],
  ['qualifying that is over', { sessionKind: 'qualifying', sessionTimeRemainingSec: 0 }, ['cd-soon']],
  ['cars on the grid', { sessionKind: 'race', sessionTimeRemainingSec: 3600 }, ['cd-soon']],
  ['a race over laps', { sessionKind: 'race', sessionTimeRemainingSec: null }, ['cd-soon']],
])('the countdown to the race with %s', (_, session, shown) => {
  // The clock and the word share one place on the card, so each case expects exactly one of them.
  expect(shownIn('countdownCard', { session })).toEqual(shown);
});

// Heights change by whole lines. Classification: 10 rows fewer at 42 + 2 px take 440 off, 702 to
// 262 and 850 to 410. Top ten: 2 more at 56 + 4 px add 120, 600 to 720 and 720 to 840. The line-up
// has two columns, so 16 cars are 8 lines instead of 15: 800 - 7 × 52 = 436.
test.each([
  ['classificationBoard', 'rows-6', [{ frame: { h: 262 } }, { frame: { h: 410 } }]],
  ['topTenSummary', 'rows-12', [{ frame: { h: 720 } }, { frame: { h: 840 } }, { text: 'TOP 12' }]],
  ['gridLineup', 'rows-16', [{ frame: { h: 436 } }]],
])('%s with %s is as high as its rows need and named after them', (id, optionId, changes) => {
  // Without such a control or option the patches are undefined, and the match below fails.
  const control = templateOf(id)?.doc.controls?.find((one) => one.id === 'rows');
  const option = control?.kind === 'choice' ? control.options.find((one) => one.id === optionId) : undefined;
  // Each patch needs only the listed keys, but the number of patches and their order must agree.
  expect(option?.patches.map(({ set }) => set)).toMatchObject(changes);
});
