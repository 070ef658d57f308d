import type { CSSProperties } from 'react';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { useIsNonRace } from '../../../core/live/sessionHooks.ts';

/** Seconds between the two. */
export function BattleGap({ gap }: { gap: number }) {
  const isOfLaps = useIsNonRace();
  const text = gap.toFixed(inGapDecimals(isOfLaps, 1));
  return (
    <b className="air-big battle-gap" style={{ '--len': text.length } as CSSProperties} data-slot="gap">
      {text}
      <small>s</small>
    </b>
  );
}
