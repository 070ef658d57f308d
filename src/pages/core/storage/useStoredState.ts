import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';
import { readStorage } from './readStorage.ts';

interface StoredRecord {
  value: unknown;
  users: number;
  readonly changes: ReturnType<typeof listeners<void>>;
}

/** One for each storage key, as long as a component uses it. */
const records = new Map<string, StoredRecord>();

/**
 * State that the browser keeps, shared by all components and windows. `read` makes a value of the stored text, which
 * may be missing or broken; `write` the text of a value. Both stay the same functions.
 */
export function useStoredState<T>(
  key: string,
  read: (stored: string | null) => T,
  write: (value: T) => string,
): [value: T, set: (value: T) => void] {
  const { subscribe, current } = useMemo(() => {
    const record = () => {
      let known = records.get(key);
      if (!known) {
        known = { value: read(readStorage(key)), users: 0, changes: listeners() };
        records.set(key, known);
      }
      return known;
    };
    return {
      current: () => record().value as T,
      subscribe(onChange: () => void) {
        const used = record();
        used.users++;
        const stop = used.changes.subscribe(onChange);
        const onStorage = (event: StorageEvent) => {
          if (event.key !== key && event.key !== null) return;
          const next = read(readStorage(key));
          if (write(next) === write(used.value as T)) return;
          used.value = next;
          used.changes.emit();
        };
        addEventListener('storage', onStorage);
        return () => {
          removeEventListener('storage', onStorage);
          stop();
          if (--used.users === 0) records.delete(key);
        };
      },
    };
  }, [key, read, write]);
  const value = useSyncExternalStore(subscribe, current);
  const set = useCallback(
    (next: T) => {
      try {
        localStorage.setItem(key, write(next));
      } catch (error) {
        console.warn(`[QOR] ${key} could not be stored:`, error);
      }
      const record = records.get(key);
      if (!record) return;
      record.value = next;
      record.changes.emit();
    },
    [key, write],
  );
  return [value, set];
}
