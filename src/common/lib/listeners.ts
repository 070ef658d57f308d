import type { Subscribe } from '../domain/bridge/bridgeTypes.ts';

export interface Listeners<T> {
  subscribe: Subscribe<T>;
  emit(value: T): void;
}

/** The listeners of one event; each is called in the order of joining. */
export function listeners<T>(): Listeners<T> {
  const all = new Set<{ listener: (value: T) => void }>();
  return {
    subscribe(listener) {
      const entry = { listener };
      all.add(entry);
      return () => void all.delete(entry);
    },
    emit(value) {
      for (const entry of [...all]) entry.listener(value);
    },
  };
}
