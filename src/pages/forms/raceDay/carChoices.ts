// Which cars a graphic can follow, and what following them means.
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { MAX_CAR_NUMBER, type RaceDayFollow } from '#common/domain/scene/customGraphicLive.ts';
import { carByNumber, fieldByPlace } from '#common/race/carTables.ts';
import { followedCar } from '../../overlays/custom/live/follow.ts';

export interface CarChoice {
  /** The car's number. */
  readonly value: string;
  readonly label: string;
}

export interface SingleCar {
  readonly carNumber: string;
  readonly carIdx: number;
  readonly label: string;
}

/** The leader first; each number once, since a rotation goes by numbers. */
export function carChoices({ cars }: StandingsPayload): readonly CarChoice[] {
  const numbers = new Set(byPlace(cars).map(({ carNumber }) => carNumber));
  return [...numbers].map((value) => ({ value, label: labelOf(value, carByNumber(cars, value)) }));
}

/** Every car, also where several have a number. The leader first. */
export function singleCars({ cars }: StandingsPayload): readonly SingleCar[] {
  return byPlace(cars).map((car) => {
    const { carNumber, carIdx } = car;
    return { carNumber, carIdx, label: labelOf(carNumber, car) };
  });
}

function byPlace(cars: StandingsPayload['cars']) {
  return fieldByPlace(cars).filter(({ carNumber }) => carNumber !== '' && carNumber.length <= MAX_CAR_NUMBER);
}

const labelOf = (carNumber: string, car: StandingsPayload['cars'][number] | null) =>
  `#${carNumber} ${car?.driverName ?? ''}`.trim();

export const followModes = ['focused', 'car', 'rotation', 'none'] as const;
export type FollowMode = (typeof followModes)[number];

/** Enough to begin with; others are added by hand. */
const FIRST_ROTATION = 3;

/** Begins with the car that is followed now, or else the leader; null while no car is known. */
export function followBy(
  mode: FollowMode,
  now: RaceDayFollow,
  choices: readonly CarChoice[],
): RaceDayFollow | null {
  if (mode === 'focused' || mode === 'none') return { mode };
  const numbers = choices.map(({ value }) => value);
  const carNumber = followedCar(now) ?? numbers[0];
  if (carNumber === undefined) return null;
  if (mode === 'car') return { mode, carNumber };
  const others = numbers.filter((number) => number !== carNumber);
  return { mode, carNumbers: [carNumber, ...others].slice(0, FIRST_ROTATION), index: 0 };
}
