import type { YazrekTitleFight } from '#common/domain/scene/yazrek/titleFight.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';

export interface TitleFight {
  left: DriverStandingsRow;
  right: DriverStandingsRow;
  /** Everybody who could have stood there, by place. */
  pool: readonly DriverStandingsRow[];
  /** Set where only this class is looked at. */
  className: string;
}

/** Null with fewer than two drivers, and before anybody has points. */
export function titleFight(
  drivers: readonly DriverStandingsRow[],
  { classFilter, pinA, pinB }: Pick<YazrekTitleFight, 'classFilter' | 'pinA' | 'pinB'>,
): TitleFight | null {
  const field = [...drivers].sort((a, b) => a.rank - b.rank);
  const members = classFilter ? field.filter(({ carClass }) => carClass === classFilter) : [];
  const hasClass = members.length >= 2;
  const pool = hasClass ? members : field;
  if (pool.every(({ confirmedPoints }) => confirmedPoints === 0)) return null;
  const pinned = (custId: number | null) => pool.find((row) => custId !== null && row.custId === custId);
  const a = pinned(pinA);
  const b = pinB === pinA ? undefined : pinned(pinB);
  const free = pool.filter((row) => row !== a && row !== b);
  const left = a ?? free.shift();
  const right = b ?? free.shift();
  return left && right ? { left, right, pool, className: hasClass ? classFilter : '' } : null;
}

const figureKeys = {
  wins: 'overlay.yazrek.tf.wins',
  poles: 'overlay.yazrek.tf.poles',
  podiums: 'overlay.yazrek.tf.podiums',
  best: 'overlay.yazrek.tf.best',
} as const;

/** What either side has, in the same order on both; undefined where this side lacks it. */
export function fightFigures(
  row: DriverStandingsRow,
  other: DriverStandingsRow,
): { key: string; value: number | undefined }[] {
  const own = figuresOf(row);
  const others = figuresOf(other);
  return (Object.keys(figureKeys) as (keyof typeof figureKeys)[])
    .filter((figure) => own[figure] !== undefined || others[figure] !== undefined)
    .map((figure) => ({ key: figureKeys[figure], value: own[figure] }));
}

function figuresOf({ stats, wins, bestFinish }: DriverStandingsRow) {
  return {
    wins: stats?.wins ?? (wins > 0 ? wins : undefined),
    poles: stats?.poles,
    podiums: stats?.podiums,
    best: stats?.bestFinish || (bestFinish > 0 ? bestFinish : undefined),
  };
}
