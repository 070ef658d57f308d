/*
 * Dresses the made-up championship of an event as the season of a league. The lot picks a name, a
 * wording for the rounds and a scale of points, and a further draw below one half adds playoffs.
 * These are laid over the championship's own config and rounds, so whatever isn't replaced, such
 * as the other point rules, comes through as it was.
 */
import { defaultPlayoffRules } from '#common/domain/league/points.ts';
import type { ChampionshipStore, PlayoffRules } from '#common/league/points/types.ts';
import { madeUpChampionship } from '../madeUpChampionship.ts';
import { type Lot, picker } from './lot.ts';

const names = [
  'Cup',
  'Summer Cup',
  'Norddeutsche Langstrecken-Meisterschaft 2027',
  'GT4 Pro-Am Sprint Series Season 12',
];
/**
 * The number of the round in the season follows after a space, as in `Round 3`.
 */
const rounds = ['Round', 'Grand Prix of the Northern Highlands –'];
/** As leagues score: for ten places, for a whole field, and in hundreds. */
const points = [
  [25, 18, 15, 12, 10, 8, 6, 4, 2, 1],
  Array.from({ length: 40 }, (_, place) => 40 - place),
  Array.from({ length: 40 }, (_, place) => 1250 - 25 * place),
];

/** Every other league ends its season so. */
const playoff: PlayoffRules = {
  ...defaultPlayoffRules(),
  ...{ enabled: true, cutoffAfterRound: 3, playoffSize: 12, seedBasePoints: 2000 },
  stages: [
    { label: 'Round of 12', roundCount: 2, advanceCount: 4, resetToBase: true },
    { label: 'Finale', roundCount: 1, advanceCount: 1, resetToBase: true },
  ],
};

/** A season as a league names and scores it. */
export function leagueSeason(event: string, lot: Lot): ChampionshipStore {
  const pick = picker(lot);
  const [name, label, positionPoints] = [pick(names), pick(rounds), pick(points)];
  const { config, rounds: raced } = madeUpChampionship(event);
  return {
    config: {
      ...config,
      name,
      points: { ...config.points, positionPoints },
      ...(lot() < 0.5 && { playoff }),
    },
    rounds: raced.map((round) => ({ ...round, label: `${label} ${round.seasonRound}` })),
  };
}
