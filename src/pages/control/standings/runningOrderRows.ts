// The running order in the fewest words: place, car, driver, gap.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { positionText } from '../../logic/race/positionText.ts';
import { type StatusGapOptions, statusGapText } from '../../logic/race/statusGapText.ts';

export interface OrderRow {
  readonly carIdx: number;
  readonly place: string;
  readonly carNumber: string;
  readonly driverName: string;
  readonly gap: string;
  readonly classColour: string;
  readonly isOnAir: boolean;
  readonly hasIncident: boolean;
}

export function runningOrderRows(
  cars: readonly StandingsCar[],
  focusedIdx: number | null,
  incidents: ReadonlySet<number>,
  gap: StatusGapOptions,
): OrderRow[] {
  return cars.map((car) => ({
    carIdx: car.carIdx,
    place: placeText(car),
    carNumber: car.carNumber,
    driverName: car.driverName,
    gap: statusGapText('raceGap', car, cars, gap) || '—',
    classColour: car.classColor,
    isOnAir: car.carIdx === focusedIdx,
    hasIncident: car.carFlag !== 'none' || incidents.has(car.carIdx),
  }));
}

/** A disqualified car has no place, whatever the simulator counts. */
export function placeText({ position, carFlag }: Pick<StandingsCar, 'position' | 'carFlag'>): string {
  return carFlag === 'dsq' ? 'DSQ' : positionText(position);
}
