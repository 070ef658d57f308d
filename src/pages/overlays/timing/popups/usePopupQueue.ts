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
 * Shows one card after the other, each for its time. A record that is beaten while it waits is none any more: of the
 * waiting cards with one `recordOf`, only the newest stays. Another session takes all cards off at once.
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
        const queue = all.filter((card) => newest.get(recordOf(card)) === card).slice(-MOST_WAITING);
        return state.shown === null ? next(queue) : { shown: state.shown, waiting: queue };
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
