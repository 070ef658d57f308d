// The way out: saves first, asks the operator where something would be lost, then stops every service in its order.
import { setTimeout as wait } from 'node:timers/promises';
import type { Log } from '../lib/log.ts';

export interface StopStep {
  /** As the log names it: "cloudRelay.stop". */
  name: string;
  run(): unknown;
  /** The next step doesn't wait longer. */
  mostMs?: number;
}

export interface QuitOptions {
  /** Writes the settings: the hard exit must not cost any. */
  save(): Promise<void>;
  /** Asks the operator about unsaved work; false when he stays. */
  mayQuit(): Promise<boolean>;
  /** Whoever pressed Ctrl+C looks at the terminal: a window waits for an answer. */
  tellAsked(): void;
  /** One after the other; those of an inner list side by side. */
  steps: readonly (StopStep | readonly StopStep[])[];
  exit(code: number): void;
  log: Pick<Log, 'error'>;
}

export interface QuitRequest {
  /** Leaves unsaved work without a question. */
  force?: boolean;
  restart?: boolean;
}

/** By which `tools/start` knows that it has to start the service again. */
export const RESTART_CODE = 75;
const HARD_EXIT_MS = 4000;
const SAME_INTERRUPT_MS = 1000;
/** Windows that have nothing to ask are closed sooner. */
const ANSWER_MS = 2000;

/** What ends a process from outside. */
export const STOP_SIGNALS = ['SIGINT', 'SIGTERM', 'SIGHUP', 'SIGBREAK'] as const;

export interface Quit {
  /** Resolves when the operator stays. */
  quit(request?: QuitRequest): Promise<void>;
  /** For Ctrl+C, which arrives more than once each time. A later one no longer waits for the operator's answer. */
  interrupt(): Promise<void>;
  /** For signals after which nobody is there to answer questions: the system goes down, or the terminal has. */
  terminate(): Promise<void>;
  /** It ends only to start again. */
  isRestarting(): boolean;
}

export function createQuit(options: QuitOptions): Quit {
  const { log } = options;
  let state: 'running' | 'asking' | 'stopping' = 'running';
  let interruptedAt = 0;
  let isRestart = false;

  async function quit({ force = false, restart = false }: QuitRequest = {}) {
    if (state === 'stopping' || (state === 'asking' && !force)) return;
    if (!force && !(await ask())) return;
    state = 'stopping';
    isRestart = restart;
    const exit = () => options.exit(isRestart ? RESTART_CODE : 0);
    setTimeout(() => {
      log.error('[shutdown] the services took too long');
      exit();
    }, HARD_EXIT_MS).unref();
    await stop({ name: 'settings.flushSave', run: options.save });
    for (const step of options.steps) await Promise.all([step].flat().map(stop));
    exit();
  }

  async function ask(): Promise<boolean> {
    state = 'asking';
    await options.save();
    const may = await options.mayQuit().catch((error) => {
      // A window that can't be asked must not keep the system from ending.
      log.error('[shutdown] the operator could not be asked:', { error });
      return true;
    });
    // Meanwhile the quit may have been forced.
    if (state !== 'asking') return false;
    state = 'running';
    return may;
  }

  async function stop({ name, run, mostMs = 1000 }: StopStep) {
    try {
      await Promise.race([run(), wait(mostMs)]);
    } catch (error) {
      log.error(`[shutdown] ${name}() failed:`, { error });
    }
  }

  return {
    quit,
    isRestarting: () => isRestart,
    terminate() {
      // Also in the middle of a restart.
      isRestart = false;
      return quit({ force: true });
    },
    async interrupt() {
      isRestart = false;
      const now = Date.now();
      if (state !== 'asking') {
        interruptedAt = now;
        const telling = setTimeout(() => state === 'asking' && options.tellAsked(), ANSWER_MS);
        await quit();
        clearTimeout(telling);
      } else if (now - interruptedAt > SAME_INTERRUPT_MS) {
        await quit({ force: true });
      }
    },
  };
}
