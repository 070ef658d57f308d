// The fight of the followed car with the nearest car of its class.
import { isPlaced } from '../../../common/domain/enums.ts';
import type { StandingsCar } from '../../../common/domain/live/payloads.ts';
import { type BattlePair, battlePair } from '../../../common/race/battles.ts';

export function battlePairKey({ leader, chaser }: Pick<BattlePair, 'leader' | 'chaser'>): string {
  return `${leader.carIdx}-${chaser.carIdx}`;
}

/**
 * The closest pair within `engage` seconds. The pair shown so far stays up to `release`, so that it doesn't come and
 * go with each corner.
 */
export function focusedCarBattle(
  cars: readonly StandingsCar[],
  focusedCarIdx: number | null,
  currentPairKey: string | null,
  { engage, release }: { engage: number; release: number },
): BattlePair | null {
  const focused = cars.find((car) => car.carIdx === focusedCarIdx);
  if (!focused || !isPlaced(focused.position)) return null;
  const rivals = cars
    .filter((car) => car.classId === focused.classId && isPlaced(car.position))
    .sort((a, b) => a.position - b.position);
  const place = rivals.indexOf(focused);
  const pairs = [battlePair(rivals[place - 1], focused), battlePair(focused, rivals[place + 1])]
    .filter((pair) => pair !== null)
    .sort((a, b) => a.gap - b.gap);
  const current = pairs.find((pair) => battlePairKey(pair) === currentPairKey && pair.gap <= release);
  return current ?? pairs.find((pair) => pair.gap <= engage) ?? null;
}
