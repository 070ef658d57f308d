import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout as wait } from 'node:timers/promises';

/** Runs the script, which reports numbers line by line, and kills it at some moment after the first; answers the last. */
export async function runAndKill(script: string, folder: string): Promise<number> {
  const child = spawn(process.execPath, ['--input-type=module', '-e', script, folder], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const closed = once(child, 'close');
  let output = '';
  child.stdout.on('data', (data) => {
    output += data;
  });
  await Promise.race([once(child.stdout, 'data'), closed]);
  await wait(Math.random() * 30);
  child.kill('SIGKILL');
  await closed;
  if (output === '') throw new Error('the writing process did not start');
  return Number(output.trimEnd().split('\n').at(-1));
}
