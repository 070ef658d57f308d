import type { PointsRules } from '#common/league/points/types.ts';
import { isRecord } from '#common/lib/isRecord.ts';

/** More cars than any race has. */
const LAST_PLACE = 100;

type Bonus =
  'dnfPoints' | 'polePoints' | 'fastestLapPoints' | 'leadALapPoints' | 'mostLapsLedPoints' | 'tailPoints';

const bonuses: Readonly<Record<string, Bonus | 'dropWorst'>> = {
  dnf: 'dnfPoints',
  pole: 'polePoints',
  fastestlap: 'fastestLapPoints',
  fl: 'fastestLapPoints',
  ledalap: 'leadALapPoints',
  leadalap: 'leadALapPoints',
  mostlapsled: 'mostLapsLedPoints',
  tail: 'tailPoints',
  dropworst: 'dropWorst',
  drop: 'dropWorst',
};

/** Rows of a place, or the name of a bonus, and its points. What the sheet doesn't name stays as in `base`. */
export function pointsFromSheetRows(rows: readonly unknown[], base: PointsRules): PointsRules {
  const places = new Map<number, number>();
  const others: Partial<Record<Bonus | 'dropWorst', number>> = {};
  for (const row of rows.filter(isRecord)) {
    // Some leagues give half points.
    const points = Number(row.points);
    if (!Number.isFinite(points)) continue;
    const position = String(row.position).trim().toLowerCase();
    const place = Number.parseInt(position, 10);
    const bonus = Object.hasOwn(bonuses, position) ? bonuses[position] : undefined;
    if (place >= 1 && place <= LAST_PLACE) places.set(place, points);
    else if (bonus) others[bonus] = bonus === 'dropWorst' ? Math.max(0, Math.trunc(points)) : points;
  }
  const last = Math.max(0, ...places.keys());
  const positionPoints = Array.from({ length: last }, (_, index) => places.get(index + 1) ?? 0);
  return { ...base, ...others, ...(last > 0 && { positionPoints }) };
}
