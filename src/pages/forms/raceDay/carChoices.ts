// Which cars a graphic can follow, and what following them means.
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { MAX_CAR_NUMBER, type RaceDayFollow } from '#common/domain/scene/customGraphicLive.ts';
import { followedCar } from '../../overlays/custom/live/follow.ts';

export interface CarChoice {
  /** The car's number. */
  readonly value: string;
  readonly label: string;
}

/** The leader first; each number once, since a graphic follows a number. */
export function carChoices({ cars }: StandingsPayload): readonly CarChoice[] {
  const choices = new Map<string, CarChoice>();
  for (const { carNumber, driverName } of cars.toSorted((a, b) => placeOf(a) - placeOf(b))) {
    if (!carNumber || carNumber.length > MAX_CAR_NUMBER || choices.has(carNumber)) continue;
    choices.set(carNumber, { value: carNumber, label: `#${carNumber} ${driverName}`.trim() });
  }
  return [...choices.values()];
}

const placeOf = ({ position }: StandingsPayload['cars'][number]) => position || Number.POSITIVE_INFINITY;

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
