/*
 * Evaluates the visibility conditions of the title fight and of the points gap card for different
 * drivers. Both tests build a context from the same kind of driver records and collect the parts
 * whose condition holds; the first reaches a driver through the custId of a row, the second
 * through the car on screen. The records hold points but no gaps, so the way from points to gaps
 * is covered as well.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { conditionHolds } from '../../document/visibility.ts';
import type { BindingContext } from '../../race/dataPoints/context.ts';
import { findElement } from '../kit/findElement.ts';
import { championshipBoards } from './standings.ts';

const driver = (custId: number, confirmedPoints: number, carClass = '') => ({
  custId,
  confirmedRank: custId,
  confirmedPoints,
  carClass,
});

const elementsOf = (wanted: string) => championshipBoards.find(({ id }) => id === wanted)?.doc.elements ?? [];

// In the first case driver 2 ties with driver 1 at 60 points: a gap of 0 still counts as a gap, so
// he isn't named leader. With classes, driver 3 is 20 behind driver 1, and driver 2 leads GT4.
test.each([
  ['without classes', [driver(1, 60), driver(2, 60), driver(3, 40)], ['leader', 'gap', 'gap']],
  [
    'with two classes',
    [driver(1, 60, 'GT3'), driver(2, 50, 'GT4'), driver(3, 40, 'GT3')],
    ['leader', 'leader', 'gap'],
  ],
])('the title fight %s names each leader and the gaps of the others', (_, drivers, expected) => {
  const elements = elementsOf('champTitleFight');
  const shown = drivers.map(({ custId }) => {
    const context = { championship: { standings: { drivers } }, row: { custId, car: null } };
    const seen = ['leader', 'gap'].filter((part) =>
      conditionHolds(findElement(elements, `ctf-${part}`).visible, context as unknown as BindingContext),
    );
    return seen.join();
  });
  expect(shown).toEqual(expected);
});

test.each([
  ['the leader', 1, ['panel', 'leader']],
  ['a pursuer', 2, ['panel', 'lead', 'next']],
  ['somebody who is out of the playoff', 3, ['panel']],
  ['a guest of the race', 9, []],
])('the card with the points gap tells of %s what there is', (_, custId, expected) => {
  // focusedCarIdx 0 picks the car from simCar(0), whose custId leads to the driver record. 9
  // matches no record, so even the panel stays away.
  const context = {
    championship: {
      standings: { drivers: [driver(1, 60), driver(2, 50), { ...driver(3, 40), eliminated: true }] },
    },
    standings: { cars: [simCar(0, { custId })] },
    director: { focusedCarIdx: 0 },
  } as unknown as BindingContext;
  const elements = elementsOf('champPointsGap');
  const shown = ['panel', 'leader', 'lead', 'next'].filter((part) =>
    conditionHolds(findElement(elements, `cpg-${part}`).visible, context),
  );
  expect(shown).toEqual(expected);
});
