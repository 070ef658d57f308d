// The fight of the followed car with the nearest car of its class.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { type BattlePair, battlePair } from '#common/race/battles.ts';

/** `anyOrder`: a pair keeps its key when its cars swap places. */
export function battlePairKey(
  { leader, chaser }: Pick<BattlePair, 'leader' | 'chaser'>,
  anyOrder = false,
): string {
  const cars = [leader.carIdx, chaser.carIdx];
  return (anyOrder ? cars.sort((a, b) => a - b) : cars).join('-');
}

export interface BattleRules {
  /** Gaps in seconds at which a pair is shown, and up to which it stays. */
  readonly engage: number;
  readonly release: number;
  /** See `battlePairKey`. */
  readonly anyOrder?: boolean;
  /** Leaves out pairs that don't race each other. */
  readonly accepts?: (pair: BattlePair) => boolean;
}

/**
 * The closest pair within `engage` seconds. The pair shown so far stays up to `release`, so that it doesn't come and
 * go with each corner.
 */
export function focusedCarBattle(
  cars: readonly StandingsCar[],
  focusedCarIdx: number | null,
  currentPairKey: string | null,
  { engage, release, anyOrder, accepts = () => true }: BattleRules,
): BattlePair | null {
  const focused = cars.find((car) => car.carIdx === focusedCarIdx);
  if (!focused || !isPlaced(focused.position)) return null;
  const rivals = cars
    .filter((car) => car.classId === focused.classId && isPlaced(car.position))
    .sort((a, b) => a.position - b.position);
  const place = rivals.indexOf(focused);
  const pairs = [battlePair(rivals[place - 1], focused), battlePair(focused, rivals[place + 1])]
    .filter((pair) => pair !== null)
    .filter(accepts)
    .sort((a, b) => a.gap - b.gap);
  const current = pairs.find(
    (pair) => battlePairKey(pair, anyOrder) === currentPairKey && pair.gap <= release,
  );
  return current ?? pairs.find((pair) => pair.gap <= engage) ?? null;
}
