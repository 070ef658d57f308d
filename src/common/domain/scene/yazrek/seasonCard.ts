import { bool, map, optional, section, text, type ValueOf, whole } from '../section.ts';
import { textScale } from './textScale.ts';

/** The season's figures in their order on the card, and whether each is on at first. */
export const YAZREK_SEASON_STATS = {
  wins: true,
  poles: false,
  podiums: true,
  top5: true,
  top10: true,
  bestFinish: true,
  averageFinish: true,
  incidents: false,
  roundsCounted: false,
} as const;
export type YazrekSeasonStat = keyof typeof YAZREK_SEASON_STATS;
export const yazrekSeasonStatOrder = Object.keys(YAZREK_SEASON_STATS) as readonly YazrekSeasonStat[];

export const yazrekSeasonCard = optional(
  section({
    /** A class's name; "" = the overall championship. */
    classFilter: text(80),
    showCar: bool(true),
    showFlag: bool(true),
    showCarNumber: bool(true),
    showTeam: bool(true),
    showClass: bool(true),
    statsShown: whole(map(bool(true), { keys: yazrekSeasonStatOrder })),
    /** Written by older versions; `statsShown` wins. */
    showAverageFinish: optional(bool(true)),
    textScale,
  }),
);
export type YazrekSeasonCard = NonNullable<ValueOf<typeof yazrekSeasonCard>>;

export function yazrekStatOn(
  stat: YazrekSeasonStat,
  section: Partial<Pick<YazrekSeasonCard, 'statsShown' | 'showAverageFinish'>> = {},
): boolean {
  const older = stat === 'averageFinish' ? section.showAverageFinish : undefined;
  return section.statsShown?.[stat] ?? older ?? YAZREK_SEASON_STATS[stat];
}
