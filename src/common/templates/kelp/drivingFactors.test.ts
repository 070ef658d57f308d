/*
 * Fills the card's table in three ways and compares the elements whose conditions hold with those
 * expected. Nothing is drawn: the conditions are evaluated directly, so elements that depend on
 * their value alone are left out.
 */
import { expect, test } from 'vitest';
import { conditionHolds } from '../../document/visibility.ts';
import { drivingFactorsCollections, drivingFactorsFields } from './collections.ts';
import { kelpLook } from './drivingFactors.ts';

const { points, sponsor } = drivingFactorsFields;
const top = ['body', 'slash', 'title', 'title-rule', 'map'];

test.each([
  ['nothing', {}, []],
  ['the second point alone', { [points[1]]: 'Save fuel' }, ['body-points', 'chip-2', 'rule-2']],
  [
    'a sponsor and an emptied point',
    { [points[0]]: '', [sponsor]: 'data:image/png;base64,AAAA' },
    ['body-points', 'sponsor-rule'],
  ],
])('with %s in its table the sponsor card shows what belongs to that', (_, broadcast, expected) => {
  const collections = drivingFactorsCollections((key) => key).map((one) => ({ ...one, rows: { broadcast } }));
  const context = { customData: { revision: 1, collections } };
  // These hide by themselves, for want of a value.
  const bound = /^kelpdf-(line-\d|sponsor)$/;
  // Elements without a condition count as shown, which is how those in `top` get in.
  const shown = (kelpLook[0]?.doc.elements ?? []).filter(
    ({ id, visible }) => !bound.test(id) && conditionHolds(visible, context),
  );
  const ids = shown.map(({ id }) => id.replace('kelpdf-', ''));
  // Both sides are sorted because the order of elements isn't under test.
  expect(ids.toSorted()).toEqual([...top, ...expected].toSorted());
});
