import type { ChampionshipStore } from '#common/league/points/types.ts';
import { madeUpChampionship } from '../madeUpChampionship.ts';
import { type Lot, picker } from './lot.ts';

const names = [
  'Cup',
  'Summer Cup',
  'Norddeutsche Langstrecken-Meisterschaft 2027',
  'GT4 Pro-Am Sprint Series Season 12',
];
const rounds = ['Round', 'Grand Prix of the Northern Highlands –'];
/** As leagues score: for ten places, for a whole field, and in hundreds. */
const points = [
  [25, 18, 15, 12, 10, 8, 6, 4, 2, 1],
  Array.from({ length: 40 }, (_, place) => 40 - place),
  Array.from({ length: 40 }, (_, place) => 1250 - 25 * place),
];

/** A season as a league names and scores it. */
export function leagueSeason(event: string, lot: Lot): ChampionshipStore {
  const pick = picker(lot);
  const [name, label, positionPoints] = [pick(names), pick(rounds), pick(points)];
  const { config, rounds: raced } = madeUpChampionship(event);
  return {
    config: { ...config, name, points: { ...config.points, positionPoints } },
    rounds: raced.map((round) => ({ ...round, label: `${label} ${round.seasonRound}` })),
  };
}
