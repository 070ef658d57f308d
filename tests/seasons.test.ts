/*
 * Plays forty seasons in a row, seeds 1 to 40, at one shared desk and expects null from each.
 */
import { expect, test } from 'vitest';
import { openLeagueDesk } from '../tools/seasons/leagueDesk.ts';
import { playSeason } from '../tools/seasons/playSeason.ts';

test('seasons of leagues of all kinds stand as their rules say, on air, on the pages and in files', async () => {
  const desk = openLeagueDesk();
  for (let seed = 1; seed <= 40; seed += 1) expect(await playSeason(desk, seed)).toBeNull();
});
