// A line that says what could not be done, or what has just happened. The editors' window shows it.
import { createStore, type Store } from './store.ts';

export interface Notice {
  readonly key: string;
  readonly vars?: Readonly<Record<string, string | number>>;
  /** Good news; without it something could not be done. */
  readonly isDone?: boolean;
}

export const notice: Store<Notice | null> = createStore<Notice | null>(null);

/** Null takes the line away. */
export function notify(key: string | null, vars?: Notice['vars'], isDone = false): void {
  notice.set(key === null ? null : { key, ...(vars && { vars }), isDone });
}
