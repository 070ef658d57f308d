import type { CSSProperties } from 'react';
import { isNonRace } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';

/** Seconds between the two. */
export function BattleGap({ gap }: { gap: number }) {
  const isOfLaps = useTopic('session', ({ sessionKind }) => isNonRace(sessionKind)) ?? false;
  const text = gap.toFixed(inGapDecimals(isOfLaps, 1));
  return (
    <b className="air-big battle-gap" style={{ '--len': text.length } as CSSProperties} data-slot="gap">
      {text}
      <small>s</small>
    </b>
  );
}
