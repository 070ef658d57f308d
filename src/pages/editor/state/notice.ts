// A line that says what could not be done, or what has just happened. The studio's frame shows it.
import type { TextVars } from '#common/lib/translateType.ts';
import { createStore, type Store } from './store.ts';

export interface Notice {
  readonly key: string;
  readonly vars?: TextVars;
  /** What it names by keys of texts. */
  readonly labels?: Readonly<Record<string, string>>;
}

export const notice: Store<Notice | null> = createStore<Notice | null>(null);

/** Long enough to read two lines. */
const SHOW_MS = 8000;

let ending: ReturnType<typeof setTimeout> | undefined;
// Also while nobody looks: who comes back later would take it for news.
notice.subscribe(() => {
  clearTimeout(ending);
  if (notice.get()) ending = setTimeout(() => notice.set(null), SHOW_MS);
});

/** Null takes the line away. */
export function notify(key: string | null, vars?: Notice['vars']): void {
  notice.set(key === null ? null : { key, ...(vars && { vars }) });
}
