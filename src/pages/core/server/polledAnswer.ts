import { keepSame } from '#common/lib/keepSame.ts';
import { listeners } from '#common/lib/listeners.ts';

/** For `useSyncExternalStore`. */
export interface PolledAnswer<T> {
  read(): T;
  follow(onChange: () => void): () => void;
}

/**
 * Something that the service is asked for again and again while a component shows it, once for the whole page. `ask`
 * gives null where there is no answer: the last one stays.
 */
export function polledAnswer<T>(first: T, pollMs: number, ask: () => Promise<T | null>): PolledAnswer<T> {
  const changes = listeners<void>();
  let value = first;
  let users = 0;
  let poll: ReturnType<typeof setInterval> | undefined;

  async function refresh(): Promise<void> {
    const answer = await ask().catch(() => null);
    const next = answer === null || users === 0 ? value : keepSame(value, answer);
    if (next === value) return;
    value = next;
    changes.emit();
  }

  return {
    read: () => value,
    follow(onChange) {
      const stop = changes.subscribe(onChange);
      if (users++ === 0) {
        void refresh();
        poll = setInterval(refresh, pollMs);
      }
      return () => {
        stop();
        if (--users === 0) clearInterval(poll);
      };
    },
  };
}
