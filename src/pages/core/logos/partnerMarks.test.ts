/*
 * Asks against the list's own order, with an unknown id in between that must leave no gap.
 */
import { expect, test } from 'vitest';
import { partnerMarks } from './partnerMarks.ts';

test('partners show their marks in the order asked for', () => {
  const partners = ['a', 'b'].map((id) => ({ id, name: id, logo: '', knockout: true }));
  expect(partnerMarks(['b', 'x', 'a'], partners).map((mark) => mark.partnerId)).toEqual(['b', 'a']);
});
