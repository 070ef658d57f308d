// Long work that never holds up the page: it goes on whenever the page has nothing else to do.
import { useEffect, useState } from 'react';

/** Pauses after each piece of a millisecond or two. */
export type Steps<T> = Generator<void, T>;

/** Without a pause. */
export function allOf<T>(steps: Steps<T>): T {
  for (;;) {
    const step = steps.next();
    if (step.done) return step.value;
  }
}

/** What one slice leaves for the page to react with, ms. */
const SPARE_MS = 4;
/** On a page that is never idle it goes on all the same: so often, and so long each time. */
const TIMEOUT_MS = 100;
const SLICE_MS = 6;

/** Returns the end of it. */
export function runInSlices<T>(steps: Steps<T>, onDone: (value: T) => void): () => void {
  const work = (deadline: IdleDeadline) => {
    const begun = performance.now();
    do {
      const step = steps.next();
      if (step.done) return onDone(step.value);
    } while (deadline.timeRemaining() > SPARE_MS || performance.now() - begun < SLICE_MS);
    next = requestIdleCallback(work, { timeout: TIMEOUT_MS });
  };
  let next = requestIdleCallback(work, { timeout: TIMEOUT_MS });
  return () => cancelIdleCallback(next);
}

/** Longer than between two letters or two steps of a drag, ms. */
const REST_MS = 250;

/** The latest result; null until there is one. `make` is another function each time that the work changes. */
export function useSlices<T>(make: (() => Steps<T>) | null): T | null {
  const [result, setResult] = useState<T | null>(null);
  useEffect(() => {
    if (!make) return;
    let stop = () => {};
    const timer = setTimeout(() => {
      stop = runInSlices(make(), setResult);
    }, REST_MS);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [make]);
  return result;
}
