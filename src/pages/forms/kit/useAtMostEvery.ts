import { useEffect, useRef, useState } from 'react';

/** Keeps a moving control from calling more often than that. */
export function useAtMostEvery<T>(pauseMs: number, action: (value: T) => void): Paced<T> {
  const latest = useRef(action);
  useEffect(() => {
    latest.current = action;
  });
  const [paced] = useState(() => atMostEvery<T>(pauseMs, (value) => latest.current(value)));
  useEffect(() => paced.finish, [paced]);
  return paced;
}

export interface Paced<T> {
  /** Within the pause only the last value counts, at its end. */
  call(value: T): void;
  /** In place of what still waits. */
  callNow(value: T): void;
  /** Calls at once for what still waits. */
  finish(): void;
}

export function atMostEvery<T>(pauseMs: number, action: (value: T) => void): Paced<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let waiting: { readonly value: T } | undefined;
  function send() {
    const next = waiting;
    waiting = undefined;
    timer = next && setTimeout(send, pauseMs);
    if (next) action(next.value);
  }
  function callNow(value: T) {
    clearTimeout(timer);
    waiting = { value };
    send();
  }
  return {
    call(value) {
      waiting = { value };
      if (!timer) send();
    },
    callNow,
    finish() {
      if (waiting) callNow(waiting.value);
    },
  };
}
