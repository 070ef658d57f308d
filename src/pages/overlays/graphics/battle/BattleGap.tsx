/*
 * Writes the gap of a pair with as many decimals as the session and the chasing car call for.
 */
import type { CSSProperties } from 'react';
import type { BattlePair } from '#common/race/battles.ts';
import { decimalsOfCar, inGapDecimals } from '#common/race/relativeGap.ts';
import { useIsNonRace } from '../../../core/live/sessionHooks.ts';

/** Seconds between the two. */
export function BattleGap({ pair: { chaser, gap } }: { pair: BattlePair }) {
  const isOfLaps = useIsNonRace();
  // With one decimal, 0.84 becomes 0.8 and `--len` is 3.
  const text = gap.toFixed(inGapDecimals(isOfLaps, decimalsOfCar(chaser, 1)));
  return (
    <b className="air-big battle-gap" style={{ '--len': text.length } as CSSProperties} data-slot="gap">
      {text}
      <small>s</small>
    </b>
  );
}
