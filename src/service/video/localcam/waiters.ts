/**
 * Lets several callers wait for one value: each gets its own promise and timeout, and settle
 * resolves them together.
 */
export interface Waiters<T> {
  /** Null when nothing came in time. */
  next(ms: number): Promise<T | null>;
  /** Answers all who wait now. */
  settle(value: T | null): void;
}

export function createWaiters<T>(): Waiters<T> {
  const waiting = new Set<(value: T | null) => void>();
  return {
    next: (ms) =>
      new Promise((resolve) => {
        const settle = (value: T | null) => {
          clearTimeout(timer);
          waiting.delete(settle);
          resolve(value);
        };
        // setTimeout passes the null on to settle, so a timeout also removes the waiter.
        const timer = setTimeout(settle, ms, null);
        waiting.add(settle);
      }),
    settle(value) {
      // Iterates a copy because each call deletes its entry.
      for (const settle of [...waiting]) settle(value);
    },
  };
}

export function wait(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
