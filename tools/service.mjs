// Keeps a service process going for as long as it asks for it.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { constants } from 'node:os';

/** The exit code by which the service asks to be started again. */
const restartCode = 75;

/** npm puts a shell between itself and this process. It ends at a stop signal, and hands none on. */
const npmShell = process.env.npm_lifecycle_event ? process.ppid : null;
const NPM_LOOK_MS = 500;

/** Runs the command until it ends for good, hands stop signals on to it, and returns its exit code. */
export async function keepRunning(command, args, env) {
  let child;
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
    process.on(signal, () => {
      // On Windows the service has the signal already, and `kill` would end it before it saved anything.
      if (process.platform !== 'win32') child.kill(signal);
    });
  }
  // A program that started this one with a channel, such as a test, takes it along however it ends.
  process.on('disconnect', () => child.kill('SIGTERM'));
  process.channel?.unref();
  if (npmShell) {
    // The system's first process takes over those whose parent has gone.
    const isLeft = () => process.ppid !== npmShell || process.ppid === 1;
    setInterval(() => isLeft() && child.kill('SIGTERM'), NPM_LOOK_MS).unref();
  }
  for (;;) {
    child = spawn(command, args, { env, stdio: 'inherit' });
    const [code, signal] = await once(child, 'exit');
    if (code !== restartCode) return code ?? 128 + constants.signals[signal];
  }
}
