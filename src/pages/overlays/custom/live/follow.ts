// Which car a graphic talks about, as the operator chooses it on air.
import {
  type GraphicLiveEntry,
  MAX_ROTATION_CARS,
  type RaceDayFollow,
} from '#common/domain/scene/customGraphicLive.ts';
import { clamp } from '#common/lib/clamp.ts';
import { wrap } from '#common/lib/wrap.ts';

export function followOf(live: GraphicLiveEntry | undefined): RaceDayFollow {
  return live?.follow ?? { mode: 'focused' };
}

/** Its number; null: none; undefined: the focused car. */
export function followedCar(follow: RaceDayFollow): string | null | undefined {
  switch (follow.mode) {
    case 'focused':
      return undefined;
    case 'none':
      return null;
    case 'car':
      return follow.carNumber;
    case 'rotation':
      return follow.carNumbers[clamp(follow.index, 0, follow.carNumbers.length - 1)] ?? null;
  }
}

export function stepRotation(follow: RaceDayFollow, step: number): RaceDayFollow {
  if (follow.mode !== 'rotation' || follow.carNumbers.length === 0) return follow;
  return { ...follow, index: wrap(follow.index + step, follow.carNumbers.length) };
}

/** Adds the car to the rotation or takes it out; the last one stays. The car of the moment stays the same. */
export function toggleRotationCar(
  follow: RaceDayFollow,
  carNumber: string,
  limit = MAX_ROTATION_CARS,
): RaceDayFollow {
  const before = follow.mode === 'rotation' ? follow : { carNumbers: [], index: 0 };
  const { carNumbers, index } = before;
  const others = carNumbers.filter((number) => number !== carNumber);
  const isIn = others.length < carNumbers.length;
  const isRefused = isIn ? others.length === 0 : carNumbers.length >= limit;
  const next = isRefused ? carNumbers : isIn ? others : [...carNumbers, carNumber];
  const kept = next.indexOf(carNumbers[index] ?? '');
  return {
    mode: 'rotation',
    carNumbers: next,
    index: kept >= 0 ? kept : clamp(index, 0, next.length - 1),
  };
}
