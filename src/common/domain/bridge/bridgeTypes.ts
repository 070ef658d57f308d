// How the typed slices of the window bridge are read: which members are calls, which are events.

/** Adds a listener; the answer removes it. */
export type Subscribe<T> = (listener: (value: T) => void) => () => void;

type EventName<K> = K extends `on${infer Rest}`
  ? Rest extends Capitalize<Rest>
    ? Rest extends ''
      ? never
      : K
    : never
  : never;

/** The members of a slice named "on" and a capital. */
export type Events<S> = { [K in keyof S as EventName<K>]: S[K] };
/** All other members of a slice. */
export type Calls<S> = Omit<S, keyof Events<S>>;

export type EventValue<E> = E extends Subscribe<infer T> ? T : never;
