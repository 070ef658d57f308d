import type { CSSProperties } from 'react';

/** Seconds between the two. */
export function BattleGap({ gap }: { gap: number }) {
  const text = gap.toFixed(1);
  return (
    <b className="air-big battle-gap" style={{ '--len': text.length } as CSSProperties} data-slot="gap">
      {text}
      <small>s</small>
    </b>
  );
}
