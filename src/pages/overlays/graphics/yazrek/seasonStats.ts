import type { YazrekSeasonStat } from '#common/domain/scene/yazrek/seasonCard.ts';

/** How the card names each figure. */
export const YAZREK_SEASON_STAT_KEY: Readonly<Record<YazrekSeasonStat, string>> = {
  wins: 'overlay.yazrek.season.wins',
  poles: 'overlay.yazrek.season.poles',
  podiums: 'overlay.yazrek.season.podiums',
  top5: 'overlay.yazrek.season.top5',
  top10: 'overlay.yazrek.season.top10',
  bestFinish: 'overlay.yazrek.season.best',
  averageFinish: 'overlay.yazrek.season.avg',
  incidents: 'overlay.yazrek.season.inc',
  roundsCounted: 'overlay.yazrek.season.rounds',
};
