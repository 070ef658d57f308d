// A value that several views follow, without a component around them that would draw all of them again.
import equal from 'fast-deep-equal/es6/index.js';
import { useRef, useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';

export interface Store<T> {
  readonly get: () => T;
  /** The very same value changes nothing. */
  readonly set: (next: T) => void;
  /** Answers the end of it. */
  readonly subscribe: (onChange: () => void) => () => void;
}

export function createStore<T>(first: T): Store<T> {
  const { subscribe, emit } = listeners<void>();
  let value = first;
  return {
    get: () => value,
    set(next) {
      if (Object.is(next, value)) return;
      value = next;
      emit();
    },
    subscribe,
  };
}

/** A part of the value. The component is drawn again only when that part has changed; equal records are the same. */
export function useStore<T, V>(store: Pick<Store<T>, 'get' | 'subscribe'>, select: (value: T) => V): V {
  const last = useRef<{ readonly part: V }>(undefined);
  return useSyncExternalStore(store.subscribe, () => {
    const part = select(store.get());
    if (!last.current || !equal(last.current.part, part)) last.current = { part };
    return last.current.part;
  });
}
