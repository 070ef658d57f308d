/*
 * Pins down which keys the cover check keeps as graphics are switched on and off. The list is
 * module state and outlives a test, so it is emptied before each one.
 */
import { beforeEach, expect, test } from 'vitest';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { checkCovers, endCoverCheck, latestCoverCheck } from './coverCheck.ts';

// Other tests in the same process switch graphics on, too.
beforeEach(() => endCoverCheck(latestCoverCheck()));

test('who presses one key after the other still hears what the own graphic covers, until it is off again', () => {
  const own = graphicKey('mine');
  checkCovers(own, true);
  // While an own graphic is in the list, a built-in one isn't added, so `ticker` leaves no trace;
  // switching off `leaderboard`, which was never in it, changes nothing.
  checkCovers('ticker', true);
  checkCovers('leaderboard', false);
  expect(latestCoverCheck()).toEqual([own]);
  checkCovers(own, false);
  expect(latestCoverCheck()).toEqual([]);
});

test('two own graphics are looked at one after the other', () => {
  const [first, second] = [graphicKey('one'), graphicKey('two')];
  checkCovers(first, true);
  checkCovers(second, true);
  expect(latestCoverCheck()).toEqual([first, second]);
  endCoverCheck([first]);
  expect(latestCoverCheck()).toEqual([second]);
  endCoverCheck([second]);
});

test('who switches several graphics on in a row hears of each what it lies over', () => {
  checkCovers('pit-popup', true);
  checkCovers('ticker', true);
  checkCovers('penalty', true);
  checkCovers('ticker', false);
  expect(latestCoverCheck()).toEqual(['pit-popup', 'penalty']);
});
