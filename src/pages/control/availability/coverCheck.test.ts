import { expect, test } from 'vitest';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { checkCovers, latestCoverCheck } from './coverCheck.ts';

test('who presses one key after the other still hears what the own graphic covers, until it is off again', () => {
  const own = graphicKey('mine');
  checkCovers(own, true);
  checkCovers('ticker', true);
  checkCovers('leaderboard', false);
  expect(latestCoverCheck()).toBe(own);
  checkCovers(own, false);
  expect(latestCoverCheck()).toBeNull();
  checkCovers('ticker', true);
  expect(latestCoverCheck()).toBe('ticker');
});
