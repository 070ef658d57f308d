/*
 * Runs the steps in key order and waits for each at most STOP_STEP_MS. A late step is logged and
 * left running, not aborted, and the unreferenced timer doesn't keep the process alive by itself.
 */
import { setTimeout as wait } from 'node:timers/promises';
import type { Log } from '../lib/log.ts';
import { STOP_STEP_MS } from './constants.ts';

/** One after the other; what fails or hangs keeps nobody from ending. */
export async function stopAll(
  steps: Readonly<Record<string, () => unknown>>,
  log: Pick<Log, 'error'>,
): Promise<void> {
  for (const [name, stop] of Object.entries(steps)) {
    try {
      const late = Symbol('late');
      const ended = await Promise.race([stop(), wait(STOP_STEP_MS, late, { ref: false })]);
      if (ended === late) log.error('[runtime] a service takes too long to stop', { name });
    } catch (error) {
      log.error('[runtime] a service failed to stop', { name, error });
    }
  }
}
