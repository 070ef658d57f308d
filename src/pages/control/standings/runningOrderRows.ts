/*
 * Turns standings into rows in the order given, without sorting; each gap is worded with the whole
 * list at hand, not the car alone.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { type StatusGapOptions, statusGapText } from '../../logic/race/statusGapText.ts';
import { type FieldRow, fieldRow } from './fieldRow.ts';

export function runningOrderRows(
  cars: readonly StandingsCar[],
  focusedIdx: number | null,
  incidents: ReadonlySet<number>,
  gap: StatusGapOptions,
): FieldRow[] {
  return cars.map((car) =>
    fieldRow(car, statusGapText('raceGap', car, cars, gap), car.carIdx === focusedIdx, incidents),
  );
}
