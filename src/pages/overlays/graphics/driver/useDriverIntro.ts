// The card of whoever comes into the picture takes the sponsors' place for a while. However fast the pictures change, both
// are seen.
import { useLayoutEffect, useRef, useState } from 'react';

/** As long as cards stay that leave by themselves. */
const INTRO_MS = 12_000;
/** Enough to see a logo. */
const SPONSORS_MS = 6_000;

/** When the cards had or have the place, ms. */
export interface CardTurn {
  readonly from: number;
  readonly until: number;
}

export const noTurnYet: CardTurn = { from: -Infinity, until: -Infinity };

/** After a cut to another car. */
export function turnAfterCut(turn: CardTurn, now: number): CardTurn {
  if (now >= turn.until) return now - turn.until < SPONSORS_MS ? turn : { from: now, until: now + INTRO_MS };
  // The next card is seen whole, or not at all.
  return { ...turn, until: now - turn.from < INTRO_MS ? now + INTRO_MS : now };
}

export function useDriverIntro(carIdx: number | null): boolean {
  const turn = useRef(noTurnYet);
  const [isOn, setOn] = useState(false);
  // Before the next picture: the card would come up covered.
  useLayoutEffect(() => {
    if (carIdx === null) return;
    const now = performance.now();
    turn.current = turnAfterCut(turn.current, now);
    const leftMs = turn.current.until - now;
    setOn(leftMs > 0);
    const timer = setTimeout(() => setOn(false), leftMs);
    return () => clearTimeout(timer);
  }, [carIdx]);
  return isOn && carIdx !== null;
}
