import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { hasDisplay } from '../../src/service/shell/host/createHost.ts';

/**
 * Sees to a display for real windows: the machine's own, else a virtual one while the tests run.
 * Answers what is missing, null when all is well.
 */
export async function openDisplay(): Promise<{ missing: string | null; close(): void }> {
  if (hasDisplay()) return { missing: null, close: () => {} };
  const server = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '1920x1080x24', '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  const number = await Promise.race([
    once(server.stdio[3] as NodeJS.ReadableStream, 'data').then(([data]) => String(data).trim()),
    once(server, 'error').then(
      () => null,
      () => null,
    ),
    once(server, 'exit').then(() => null),
  ]);
  if (number === null) return { missing: 'no display, and no Xvfb to make one', close: () => {} };
  process.env.DISPLAY = `:${number}`;
  return {
    missing: null,
    close() {
      delete process.env.DISPLAY;
      server.kill();
    },
  };
}
