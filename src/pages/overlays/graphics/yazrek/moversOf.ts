import type { YazrekMovers } from '#common/domain/scene/yazrek/movers.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';

export interface Mover extends DriverStandingsRow {
  /** Places since the round before; never 0. */
  standingsChange: number;
}

/** Who has won and lost most places with the last scored round; ties by rank. */
export function moversOf(
  drivers: readonly DriverStandingsRow[],
  { rows, mode }: Pick<YazrekMovers, 'rows' | 'mode'>,
): { gained: Mover[]; lost: Mover[] } {
  const movers = drivers
    .filter((row): row is Mover => Number.isFinite(row.standingsChange) && row.standingsChange !== 0)
    .sort((a, b) => Math.abs(b.standingsChange) - Math.abs(a.standingsChange) || a.rank - b.rank);
  const pick = (sign: number) => movers.filter((row) => row.standingsChange * sign > 0).slice(0, rows);
  return { gained: mode === 'losses' ? [] : pick(1), lost: mode === 'gains' ? [] : pick(-1) };
}
