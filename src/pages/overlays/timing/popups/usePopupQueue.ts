import { useCallback, useEffect, useState } from 'react';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';

/** How long each card stays. */
export const HOLD_MS = 6000;
/** What is older by the time it would show is no news. */
const MOST_WAITING = 4;

export interface PopupQueue<Card> {
  shown: Card | null;
  /** Oldest first. */
  add: (cards: readonly Card[]) => void;
}

/**
 * Shows one card after the other, each for its time. A record that is beaten is none any more: of the cards with one
 * `recordOf` only the newest waits, and it takes the place of the one on air. Another session takes all cards off at once.
 */
export function usePopupQueue<Card>(recordOf: (card: Card) => string | number): PopupQueue<Card> {
  const [{ shown }, setState] = useState<State<Card>>(empty);
  useEffect(() => {
    if (shown === null) return;
    const end = setTimeout(() => setState((state) => next(state.waiting)), HOLD_MS);
    return () => clearTimeout(end);
  }, [shown]);
  const add = useCallback(
    (cards: readonly Card[]) => {
      if (cards.length === 0) return;
      setState((state) => {
        const all = [...state.waiting, ...cards];
        const newest = new Map(all.map((card) => [recordOf(card), card]));
        const better = state.shown && newest.get(recordOf(state.shown));
        const queue = all
          .filter((card) => card !== better && newest.get(recordOf(card)) === card)
          .slice(-MOST_WAITING);
        const shown = better ?? state.shown;
        return shown === null ? next(queue) : { shown, waiting: queue };
      });
    },
    [recordOf],
  );
  useSessionReset(() => setState(empty));
  return { shown, add };
}

interface State<Card> {
  shown: Card | null;
  waiting: readonly Card[];
}

const empty: State<never> = { shown: null, waiting: [] };

function next<Card>(queue: readonly Card[]): State<Card> {
  return { shown: queue[0] ?? null, waiting: queue.slice(1) };
}
