import equal from 'fast-deep-equal';
import { type SetStateAction, useCallback, useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import type { KeptState } from '../ui/useKeptState.ts';
import { readStorage } from './readStorage.ts';

/** Another number once what a draft looks like has changed: an older one could end the page that reads it. */
const PREFIX = 'qor.draft.v1.';

/** As stored, or as typed where the browser stores nothing. Undefined: there is none. */
const memory = new Map<string, unknown>();
/** The name of what has changed. */
const changes = listeners<string>();

// What reckons with drafts also runs where there is no browser.
globalThis.window?.addEventListener('storage', ({ key }) => {
  const names = key === null ? [...memory.keys()] : key.startsWith(PREFIX) ? [key.slice(PREFIX.length)] : [];
  for (const name of names) {
    memory.delete(name);
    changes.emit(name);
  }
});

/**
 * Like `useState`, for what somebody has typed and not saved yet. All windows of this machine show the same, also after
 * a reload or a crash, until it is `atFirst` again: so whoever saves it or calls it off sets that. The name tells whose
 * it is. Plain data only, and no passwords: it lies on the disk. Without `lasts` it ends with its window.
 */
export function useStoredDraft<T>(name: string, atFirst: T, lasts = true): KeptState<T> {
  const subscribe = useCallback(
    (onChange: () => void) => changes.subscribe((changed) => void (changed === name && onChange())),
    [name],
  );
  const draft = useSyncExternalStore(subscribe, () => read(name));
  const set = useCallback(
    (next: SetStateAction<T>) => {
      const value = next instanceof Function ? next(draftOf(name, atFirst)) : next;
      keepDraft(name, equal(value, atFirst) ? undefined : value, lasts);
    },
    [name, atFirst, lasts],
  );
  return [draft === undefined ? atFirst : (draft as T), set];
}

export function draftOf<T>(name: string, atFirst: T): T {
  const draft = read(name);
  return draft === undefined ? atFirst : (draft as T);
}

/** Undefined ends it. */
export function keepDraft(name: string, value: unknown, lasts = true): void {
  memory.set(name, value);
  // Where there is no room for it, the one before isn't the latest any more.
  if (!store(name, lasts ? value : undefined)) store(name, undefined);
  changes.emit(name);
}

/** Whether the browser has taken it. */
function store(name: string, value: unknown): boolean {
  try {
    if (value === undefined) localStorage.removeItem(PREFIX + name);
    else localStorage.setItem(PREFIX + name, JSON.stringify(value));
    return true;
  } catch (error) {
    console.warn(`[QOR] What is typed lasts only as long as this window (${name}):`, error);
    return false;
  }
}

function read(name: string): unknown {
  if (!memory.has(name)) memory.set(name, parsed(readStorage(PREFIX + name)));
  return memory.get(name);
}

function parsed(text: string | null): unknown {
  try {
    return text === null ? undefined : JSON.parse(text);
  } catch {
    return undefined;
  }
}
