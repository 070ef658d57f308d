// Where the rounds of a championship stand in the league's calendar: there, races of a playoff follow the regular ones.
import type { ChampionshipRound, ChampionshipStore } from './types.ts';

type Place = Pick<ChampionshipRound, 'playoffStage' | 'seasonRound'>;

export function nextRoundNumber({ rounds }: { readonly rounds: readonly Place[] }): number {
  return Math.max(0, ...rounds.map(({ seasonRound }) => seasonRound ?? 0)) + 1;
}

/** The number of a round that is to be counted. */
export function roundInCalendar(
  championship: ChampionshipStore,
  { playoffStage, seasonRound }: { readonly playoffStage: number | null; readonly seasonRound: number },
): number {
  return playoffStage === null
    ? seasonRound
    : regularRounds(championship) + championship.rounds.filter(isOfPlayoff).length + 1;
}

/** The numbers of all that count already. */
export function countedInCalendar(championship: ChampionshipStore): ReadonlySet<number> {
  const { rounds } = championship;
  const before = regularRounds(championship);
  return new Set([
    ...rounds.flatMap(({ seasonRound }) => seasonRound ?? []),
    ...rounds.filter(isOfPlayoff).map((_, index) => before + index + 1),
  ]);
}

/** Of a season that was begun elsewhere, the first rounds aren't here. */
const regularRounds = (championship: ChampionshipStore) =>
  Math.max(championship.config.playoff.cutoffAfterRound, nextRoundNumber(championship) - 1);

const isOfPlayoff = ({ playoffStage }: Place) => playoffStage !== null;
