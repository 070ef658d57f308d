import type { SimFlag } from '#common/domain/enums.ts';

export type NorvaneFlagMode = 'sc' | 'fin' | 'green';

/** What the strip below the head of the Norvane tower tells. Only a race has a final lap that all drive together. */
export function norvaneFlagMode(flag: SimFlag, isRace: boolean): NorvaneFlagMode {
  if (flag === 'caution') return 'sc';
  return isRace && flag === 'white' ? 'fin' : 'green';
}

export interface NorvaneRowFacts {
  out: boolean;
  pit: boolean;
  /** Seconds to the car ahead. */
  interval: number | null;
}

/** `i`: index of the second car of the pair; `g`: seconds between the two. */
export interface NorvaneBattle {
  i: number;
  g: number;
}

const BATTLE_SEC = 0.5;
const BATTLE_ROWS = 15;

/** The closest fight among the first rows. Behind the safety car there is none. */
export function norvaneBattlePair(
  rows: readonly NorvaneRowFacts[],
  mode: NorvaneFlagMode,
): NorvaneBattle | null {
  if (mode === 'sc') return null;
  let closest: NorvaneBattle | null = null;
  const isRacing = (row: NorvaneRowFacts | undefined) => row !== undefined && !row.out && !row.pit;
  for (const [i, row] of rows.slice(0, BATTLE_ROWS).entries()) {
    const g = row.interval;
    if (i === 0 || g === null || g < 0 || g >= (closest?.g ?? BATTLE_SEC)) continue;
    if (isRacing(row) && isRacing(rows[i - 1])) closest = { i, g };
  }
  return closest;
}
