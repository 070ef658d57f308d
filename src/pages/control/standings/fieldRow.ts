import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { positionText } from '../../logic/race/positionText.ts';

/** A car in the fewest words, as the lists of the field show it. */
export interface FieldRow {
  readonly carIdx: number;
  readonly place: string;
  readonly carNumber: string;
  readonly driverName: string;
  readonly gap: string;
  readonly classColour: string;
  readonly isOnAir: boolean;
  readonly hasIncident: boolean;
}

/** `incidents`: cars that have just had one. */
export function fieldRow(
  car: StandingsCar,
  gap: string | null,
  isOnAir: boolean,
  incidents: ReadonlySet<number>,
): FieldRow {
  return {
    carIdx: car.carIdx,
    place: placeText(car),
    carNumber: car.carNumber,
    driverName: car.driverName,
    gap: gap || '—',
    classColour: car.classColor,
    isOnAir,
    hasIncident: car.carFlag !== 'none' || incidents.has(car.carIdx),
  };
}

/** A disqualified car has no place, whatever the simulator counts. */
export function placeText({ position, carFlag }: Pick<StandingsCar, 'position' | 'carFlag'>): string {
  return carFlag === 'dsq' ? 'DSQ' : positionText(position);
}
