import { messageOf } from '#common/lib/messageOf.ts';
import type { Log } from '../lib/log.ts';

/** May answer its last step, which is done once all other files are written. */
type Write = LastStep | (() => Promise<LastStep>);
type LastStep = () => Promise<void>;

export interface Saver {
  /** Runs the write a moment later. A newer one for the same file takes its place. */
  save(file: string, write: Write): void;
  /** Resolves once everything pending is on disk or has failed. */
  flush(): Promise<void>;
  /** Why a file (or any) is not on disk; null again once it is. */
  lastError(file?: string): string | null;
  /** The first file that is not on disk. */
  failure(): { readonly file: string; readonly error: string } | null;
}

const SETTLE_MS = 300;
/** During one long drag of a slider the file is still written this often. */
const MAX_WAIT_MS = 2000;
const RETRY_MS = 5000;

/** Gathers writes, runs them one after another and tries the failed ones again. */
export function createSaver(log: Log): Saver {
  const pending = new Map<string, Write>();
  let firstChangeAt: number | null = null;
  let timer: NodeJS.Timeout | undefined;
  let running = Promise.resolve();
  const failures = new Map<string, string>();

  function flush(): Promise<void> {
    clearTimeout(timer);
    firstChangeAt = null;
    running = running.then(writePending);
    return running;
  }

  async function writePending() {
    const writes = [...pending];
    pending.clear();
    // Graphics that go on air together: writing them takes long enough for a crash to leave some old and some new.
    const lastSteps: [file: string, write: Write, step: LastStep][] = [];
    for (const [file, write] of writes) {
      const step = await attempt(file, write, write);
      if (step) lastSteps.push([file, write, step]);
    }
    await Promise.all(lastSteps.map((last) => attempt(...last)));
    if (failures.size > 0 && firstChangeAt === null) wait(RETRY_MS);
  }

  /** Answers what is still to be done for the file. */
  async function attempt(file: string, write: Write, work: Write): Promise<LastStep | undefined> {
    try {
      const lastStep = await work();
      if (lastStep) return lastStep;
      if (failures.delete(file)) log.info('[settings] saved after all', { file });
    } catch (cause) {
      const error = messageOf(cause);
      // It is tried again for as long as it takes.
      if (!failures.has(file)) log.error('[settings] saving failed', { file, error });
      failures.set(file, error);
      if (!pending.has(file)) pending.set(file, write);
    }
    return undefined;
  }

  function wait(ms: number) {
    clearTimeout(timer);
    timer = setTimeout(flush, ms);
  }

  return {
    save(file, write) {
      pending.set(file, write);
      const now = performance.now();
      firstChangeAt ??= now;
      wait(Math.max(0, Math.min(SETTLE_MS, firstChangeAt + MAX_WAIT_MS - now)));
    },
    flush,
    failure() {
      const [file, error] = failures.entries().next().value ?? [];
      return file === undefined || error === undefined ? null : { file, error };
    },
    lastError: (file) => (file === undefined ? failures.values().next().value : failures.get(file)) ?? null,
  };
}
