/*
 * Runs the provisional standings on a playoff whose first stage is complete and whose second is
 * being raced, and checks the projected total of each driver together with what the race adds.
 */
import { expect, test } from 'vitest';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { emptySimState } from '#common/domain/live/simState.ts';
import { raceRound } from '../../../../tests/lib/raceRound.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { defaultHubMeta } from '../../race/hubMeta.ts';
import { provisionalStandingsRows } from './provisionalStandingsRows.ts';

test('a race adds what it gives, also where a new stage of the playoff puts its drivers back', () => {
  const config = defaultChampionshipConfig();
  const stage = { label: '', roundCount: 1, advanceCount: 2, resetToBase: true };
  const playoff = {
    ...config.playoff,
    ...{ enabled: true, playoffSize: 3, seedBasePoints: 100, stages: [stage, stage] },
  };
  // Fills the only round of stage 0, so the live race belongs to the second stage.
  const semi = raceRound([100, 101, 102], {}, { playoffStage: 0, seasonRound: null });
  const championship = {
    config: { ...config, name: 'Cup', playoff },
    rounds: [raceRound([100, 101, 102]), semi],
  };
  const cars = [simCar(1), simCar(0), simCar(2)].map((car, index) => ({ ...car, position: index + 1 }));
  const state = { ...emptySimState(), subSessionId: 9, sessionNum: 2, sessionKind: 'race', cars } as const;
  const rows = provisionalStandingsRows(state, { ...defaultHubMeta, championship }, 0);
  // The first two restart from 100 and add 25 and 18. The third has no place among the two who
  // advance: he stays at 115 and adds 0.
  expect(rows?.map(({ points, racePoints }) => [points, racePoints])).toEqual([
    [125, 25],
    [118, 18],
    [115, 0],
  ]);
});
