import type { Log } from './log.ts';

/** Runs the work once everything before it has ended. Never rejects: a failure gives `otherwise`. */
export type FileQueue = <T>(work: () => Promise<T>, otherwise: T) => Promise<T>;

/** Orders the file work of one store. A failure is logged and holds up nothing behind it. */
export function createFileQueue(log: Pick<Log, 'warn'>, name: string): FileQueue {
  let last: Promise<unknown> = Promise.resolve();
  let lastFailure: string | null = null;
  return <T>(work: () => Promise<T>, otherwise: T) => {
    const result = last.then(work).then(
      (value) => {
        lastFailure = null;
        return value;
      },
      (cause: unknown) => {
        const error = String(cause);
        // What a full disk keeps from being saved is tried again every few seconds.
        if (error !== lastFailure) log.warn(`[${name}] a file could not be used`, { error });
        lastFailure = error;
        return otherwise;
      },
    );
    last = result;
    return result;
  };
}
