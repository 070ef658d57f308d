// Keeps a service process going for as long as it asks for it.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { constants } from 'node:os';

/** The exit code by which the service asks to be started again. */
const restartCode = 75;

/** npm puts a shell between itself and this process. It ends at a stop signal, and hands none on. Windows has none. */
const npmShell = process.env.npm_lifecycle_event && process.platform !== 'win32' ? process.ppid : null;
const NPM_LOOK_MS = 500;

/**
 * Runs the command until it ends for good, hands stop signals on to it, and returns its exit code. One that fails after
 * it ran for `reviveAfterMs` has crashed, and is started again.
 */
export async function keepRunning(command, args, env, { reviveAfterMs = Number.POSITIVE_INFINITY } = {}) {
  let child;
  let isStopping = false;
  const stop = (signal) => {
    isStopping = true;
    child.kill(signal);
  };
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
    process.on(signal, () => {
      // On Windows the service has the signal already, and `kill` would end it before it saved anything.
      if (process.platform === 'win32') isStopping = true;
      else stop(signal);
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
    const hasCrashed = code !== 0 && !isStopping && Date.now() - startedAt >= reviveAfterMs;
    if (!hasCrashed) return code ?? 128 + constants.signals[signal];
    console.error(`QOR-TV crashed (${code ?? signal}) and starts again.`);
  }
}
