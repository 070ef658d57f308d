import { spawnSync } from 'node:child_process';
import { findBrowser } from '../src/service/shell/host/findBrowser.ts';

/** The browser that tests and screenshots drive. */
export function testBrowser(): string | undefined {
  return findBrowser(process.env.QOR_BROWSER?.trim() ?? '') ?? undefined;
}

/** Where there is none, the system's package manager is asked for one. */
export function ensureTestBrowser(): void {
  if (testBrowser()) return;
  console.log('Installing Chromium for the tests ...');
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo'];
  for (const command of [
    ['apt-get', 'update', '-qq'],
    ['apt-get', 'install', '-y', '-qq', '--no-install-recommends', 'chromium'],
  ]) {
    const [file = '', ...args] = [...asRoot, ...command];
    spawnSync(file, args, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } });
  }
  if (testBrowser()) return;
  console.error('No browser was found. Install Chromium, Chrome or Edge, or name one in QOR_BROWSER.');
  process.exit(1);
}
