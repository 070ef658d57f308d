import { FIRST_PROVISIONAL_ROUND } from './constants.ts';
import { isOfficialSeason } from './liveRound.ts';
import type { ChampionshipStore } from './types.ts';

type Season = Pick<ChampionshipStore, 'config' | 'rounds'>;

/**
 * The playoff stage that the next race belongs to; null in the regular season. It is that of the newest playoff round, or the
 * next once that one has all its rounds. An official season names it itself.
 */
export function stageBeingRaced({ config, rounds }: Season): number | null {
  const { enabled, stages, cutoffAfterRound } = config.playoff;
  if (!enabled || isOfficialSeason(config)) return null;
  const raced = rounds.flatMap(({ playoffStage }) => playoffStage ?? []);
  if (raced.length === 0) {
    const isSeasonOver =
      cutoffAfterRound > 0 && rounds.some((round) => isBehind(round.seasonRound ?? 0, cutoffAfterRound));
    return isSeasonOver && stages.length > 0 ? 0 : null;
  }
  const newest = Math.max(...raced);
  return hasAllRounds(newest, { config, rounds }) && newest + 1 < stages.length ? newest + 1 : newest;
}

/** The last stage of its playoff has all its rounds: a race after it changes nothing. An official season says so itself. */
export function isSeasonDecided({ config, rounds }: Season): boolean {
  const { enabled, stages } = config.playoff;
  return enabled && !isOfficialSeason(config) && hasAllRounds(stages.length - 1, { config, rounds });
}

function hasAllRounds(stage: number, { config, rounds }: Season): boolean {
  const raced = rounds.filter(({ playoffStage }) => playoffStage === stage).length;
  return raced > 0 && raced >= (config.playoff.stages[stage]?.roundCount ?? 0);
}

const isBehind = (round: number, cutoff: number) => round >= cutoff && round < FIRST_PROVISIONAL_ROUND;
