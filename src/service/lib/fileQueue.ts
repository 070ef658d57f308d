import type { Log } from './log.ts';

/** Runs the work once everything before it has ended. Never rejects: a failure gives `otherwise`. */
export type FileQueue = <T>(work: () => Promise<T>, otherwise: T) => Promise<T>;

/** Orders the file work of one store. A failure is logged and holds up nothing behind it. */
export function createFileQueue(log: Pick<Log, 'warn'>, name: string): FileQueue {
  let last: Promise<unknown> = Promise.resolve();
  return (work, otherwise) => {
    const result = last.then(work).catch((error: unknown) => {
      log.warn(`[${name}] a file could not be used`, { error: String(error) });
      return otherwise;
    });
    last = result;
    return result;
  };
}
