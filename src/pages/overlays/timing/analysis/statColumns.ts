import type { WatchStat } from '#common/domain/columns/surfaces.ts';

export interface StatColumn {
  stat: WatchStat;
  /** Px. */
  width: number;
}

/** Px that a figure needs to be read. */
const LEAST_WIDTH = 84;
/** Letters of the shortest column. */
const LEAST_LETTERS = 4;

/** The figures that anybody on the page has, in as many rows as they need; longer ones get more of the width. */
export function statColumns(
  stats: readonly WatchStat[],
  valuesOf: (stat: WatchStat) => readonly (string | null)[],
  width: number,
): StatColumn[] {
  const offered = stats.flatMap((stat) => {
    const lengths = valuesOf(stat).map((value) => value?.length ?? 0);
    const letters = Math.max(...lengths);
    return letters > 0 ? [{ stat, letters: Math.max(LEAST_LETTERS, letters) }] : [];
  });
  const rows = Math.ceil(offered.length / Math.max(1, Math.floor(width / LEAST_WIDTH)));
  const perRow = Math.ceil(offered.length / Math.max(1, rows));
  return offered.map(({ stat, letters }, index) => {
    const start = index - (index % perRow);
    const row = offered.slice(start, start + perRow);
    const all = row.reduce((sum, one) => sum + one.letters, 0);
    return { stat, width: Math.floor((width * letters) / all) };
  });
}
