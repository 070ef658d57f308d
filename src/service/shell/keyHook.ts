// Listens to the keys of the whole machine, in a process of its own: without a display that answers, the system's
// library aborts whatever runs it.
import { fork } from 'node:child_process';
import { join } from 'node:path';
import type { KeyHook } from './hotkeys.ts';
import type { KeyMessage } from './keyHookProcess.ts';

const START_TIMEOUT_MS = 10_000;

export const systemKeyHook: KeyHook = (onKey, onEnd) =>
  new Promise((resolve, reject) => {
    const child = fork(join(import.meta.dirname, 'keyHookProcess.ts'), { stdio: 'ignore' });
    const late = setTimeout(() => child.kill('SIGKILL'), START_TIMEOUT_MS);
    const fail = () => {
      clearTimeout(late);
      reject(new Error('the system gives no keys'));
    };
    child.once('error', fail);
    child.once('exit', fail);
    child.on('message', (message: KeyMessage) => {
      if (message !== 'ready') return onKey(message);
      clearTimeout(late);
      child.off('exit', fail);
      child.once('exit', onEnd);
      resolve(() => {
        child.off('exit', onEnd);
        child.disconnect();
      });
    });
  });
