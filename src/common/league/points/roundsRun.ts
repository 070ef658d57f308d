import type { ChampionshipRound } from './types.ts';

/** How many rounds the results are of: heats of one evening have the same number, standings from elsewhere have 0. */
export function roundsRun(rounds: readonly Pick<ChampionshipRound, 'roundId' | 'seasonRound'>[]): number {
  return new Set(
    rounds.filter(({ seasonRound }) => seasonRound !== 0).map((round) => round.seasonRound ?? round.roundId),
  ).size;
}
