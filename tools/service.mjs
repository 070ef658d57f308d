// Keeps a service process going for as long as it asks for it.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { constants } from 'node:os';
import { setTimeout as sleep } from 'node:timers/promises';

/** The exit code by which the service asks to be started again. */
const restartCode = 75;
/** That with which it ends while another program holds its files. */
const heldCode = 69;

/** npm puts a shell between itself and this process. It ends at a stop signal, and hands none on. Windows has none. */
const npmShell = process.env.npm_lifecycle_event && process.platform !== 'win32' ? process.ppid : null;
const NPM_LOOK_MS = 500;

/**
 * Runs the command until it ends for good, hands stop signals on to it, and returns its exit code. One that fails after
 * it ran for `reviveAfterMs` has crashed, and is started again. What crashed it may do so again soon: it then has a few
 * more tries, ever later.
 */
export async function keepRunning(
  command,
  args,
  env,
  { reviveAfterMs = Number.POSITIVE_INFINITY, pausesMs = [0, 1000, 2000, 5000, 10_000, 20_000, 30_000] } = {},
) {
  let child;
  /** Since it last ran long enough; null until it first did. */
  let crashes = null;
  let isStopping = false;
  const stopped = new AbortController();
  const stop = (signal) => {
    isStopping = true;
    stopped.abort();
    child.kill(signal);
  };
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
    process.on(signal, () => {
      // On Windows the service has the signal already, and `kill` would end it before it saved anything.
      if (process.platform === 'win32') {
        isStopping = true;
        stopped.abort();
      } else stop(signal);
    });
  }
  // A program that started this one with a channel, such as a test, takes it along however it ends.
  process.on('disconnect', () => stop('SIGTERM'));
  process.channel?.unref();
  if (npmShell) {
    // The system's first process takes over those whose parent has gone.
    const isLeft = () => process.ppid !== npmShell || process.ppid === 1;
    setInterval(() => isLeft() && stop('SIGTERM'), NPM_LOOK_MS).unref();
  }
  for (;;) {
    const startedAt = Date.now();
    child = spawn(command, args, { env, stdio: 'inherit' });
    const [code, signal] = await once(child, 'exit');
    if (code === restartCode) continue;
    // It may have waited long for a file: it says itself what is in the way.
    const isHeld = code === heldCode;
    if (!isHeld && Date.now() - startedAt >= reviveAfterMs) crashes = 0;
    const pauseMs = code === 0 || crashes === null ? undefined : pausesMs[crashes++];
    if (pauseMs !== undefined && !isStopping) {
      console.error(isHeld ? 'QOR-TV tries again.' : `QOR-TV crashed (${code ?? signal}) and starts again.`);
      await sleep(pauseMs, undefined, { signal: stopped.signal }).catch(() => {});
    }
    if (pauseMs === undefined || isStopping) return code ?? 128 + constants.signals[signal];
  }
}
