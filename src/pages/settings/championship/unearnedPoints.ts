import type { PointsRules } from '#common/league/points/types.ts';
import type { ResultRow } from './championshipCsv.ts';

/** Columns that earn points and say nothing of anybody: a file lacked them, or the race was seen only in part. */
export function unearnedPoints(rows: readonly ResultRow[], rules: PointsRules): ('start' | 'led' | 'fl')[] {
  if (rows.length === 0) return [];
  const nobody = {
    start: rules.polePoints !== 0 && rows.every(({ startPos }) => startPos <= 0),
    led:
      (rules.mostLapsLedPoints !== 0 || rules.leadALapPoints !== 0) &&
      rows.every(({ lapsLed }) => lapsLed <= 0),
    fl: rules.fastestLapPoints !== 0 && rows.every(({ fastestLap }) => !fastestLap),
  };
  return (['start', 'led', 'fl'] as const).filter((column) => nobody[column]);
}
