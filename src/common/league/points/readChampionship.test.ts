/*
 * Checks the reader from both sides: a full championship must come back unchanged, unknown keys
 * included, and a sparse one must come back complete enough for the standings to score it.
 */
import { expect, it } from 'vitest';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { defaultChampionshipConfig, emptyChampionshipStore } from '../../domain/league/points.ts';
import { readChampionship } from './readChampionship.ts';
import { championshipStandings } from './standings.ts';

it('keeps a championship as it is, with what others noted in it', () => {
  const store = emptyChampionshipStore();
  const config = {
    ...store.config,
    points: { ...store.config.points, positionPoints: [25, 0.5], dnfPoints: 0, scoreByClass: false },
    entries: [{ custId: -7, displayName: 'Kim', carNumber: '07', team: '', stats: { wins: 2 } }],
    cloudSeason: { mode: 'official', leagueId: 'l', seasonId: 's', titleOverride: 'Cup', liveSplit: 2 },
    sheet: { url: 'https://example.org/exec', pollSec: 15 },
    addedLater: [1],
  };
  const rounds = [
    raceRound([-7], { [-7]: { pointsOverride: 12.5 } }, { seasonRound: null, playoffStage: 0 }),
  ];
  // The trip through JSON hands the reader plain parsed data, as from a file, and none of the
  // objects it is compared with.
  expect(readChampionship(JSON.parse(JSON.stringify({ config, rounds })))).toEqual({ config, rounds });
  // A config alone is refused: without a rounds array there is no championship.
  expect(readChampionship({ config })).toBeUndefined();
});

it('completes a file that lacks half of it, so that it can be scored', () => {
  const championship = readChampionship({
    config: {
      name: 'Cup',
      points: { positionPoints: [10, null, 4] },
      entries: [{ custId: 1 }, 'x'],
      teams: {},
    },
    rounds: [{ rows: [{ custId: 1, finishPos: 3 }, { custId: 2, finishPos: 1, pointsOverride: 'x' }, {}] }],
  });
  const { config = defaultChampionshipConfig(), rounds = [] } = championship ?? {};
  const { drivers } = championshipStandings(config, rounds, null, new Map());
  // The null for second place counts as 0 and keeps its slot, so third place still earns 4. The
  // override 'x' is not applied, and driver 2 gets the 10 for his win.
  expect(drivers.map((row) => [row.custId, row.confirmedPoints])).toEqual([
    [2, 10],
    [1, 4],
  ]);
});
