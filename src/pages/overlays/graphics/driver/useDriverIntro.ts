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

/** After a cut to another car. Cards that leave by themselves do so as long after it. */
export function turnAfterCut({ from, until }: CardTurn, now: number): CardTurn {
  const isOver = now >= until;
  const isLong = now - from >= INTRO_MS;
  const sponsorsFrom = isOver ? until : now;
  return {
    from: isOver || isLong ? Math.max(now, sponsorsFrom + SPONSORS_MS) : from,
    until: now + INTRO_MS,
  };
}

export function useDriverIntro(carIdx: number | null): boolean {
  const turn = useRef(noTurnYet);
  const [isOn, setOn] = useState(false);
  // Before the next picture: the card would come up covered.
  useLayoutEffect(() => {
    if (carIdx === null) return;
    const now = performance.now();
    const { from, until } = turnAfterCut(turn.current, now);
    turn.current = { from, until };
    setOn(from <= now);
    const begin = setTimeout(() => setOn(true), from - now);
    const end = setTimeout(() => setOn(false), until - now);
    return () => {
      clearTimeout(begin);
      clearTimeout(end);
    };
  }, [carIdx]);
  return isOn && carIdx !== null;
}
