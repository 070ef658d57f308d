// The fight of the followed car with the nearest car of its class.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { type BattlePair, canFight, classRivals } from '#common/race/battles.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { isHome } from '#common/race/raceStates.ts';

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
  /** Cars without a chance of a place, as in the pits: those before and behind them race each other. */
  readonly isOut?: (car: StandingsCar) => boolean;
  /** Leaves out pairs that don't race each other. */
  readonly accepts?: (pair: BattlePair) => boolean;
  /** Leaves out pairs that may only stay. */
  readonly begins?: (pair: BattlePair) => boolean;
}

/**
 * While two cars race each other for a place: out on the track, and until the second of them is home. With the first one
 * home it would begin for the moment until then.
 */
export const racingForPlace = {
  isOut: (car) => !canFight(car),
  accepts: ({ chaser }) => !isHome(chaser),
  begins: ({ leader }) => !isHome(leader),
} satisfies Pick<BattleRules, 'isOut' | 'accepts' | 'begins'>;

/**
 * The closest pair within `engage` seconds. The pair shown so far stays up to `release`, so that it doesn't come and
 * go with each corner.
 */
export function focusedCarBattle(
  cars: readonly StandingsCar[],
  focusedCarIdx: number | null,
  currentPairKey: string | null,
  { engage, release, anyOrder, isOut = () => false, accepts = () => true, begins = () => true }: BattleRules,
): BattlePair | null {
  const pairs = classRivals(cars, carByIdx(cars, focusedCarIdx), isOut).filter(accepts);
  const current = pairs.find(
    (pair) => battlePairKey(pair, anyOrder) === currentPairKey && pair.gap <= release,
  );
  return current ?? pairs.find((pair) => pair.gap <= engage && begins(pair)) ?? null;
}
