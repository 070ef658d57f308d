import { spawnSync } from 'node:child_process';
import { findBrowser } from './findBrowser.mjs';

/** Tests drive a browser: where none is found, the system's package manager is asked for one. */
export function ensureBrowser(): void {
  if (findBrowser()) return;
  console.log('Installing Chromium for the tests ...');
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo'];
  for (const command of [
    ['apt-get', 'update', '-qq'],
    ['apt-get', 'install', '-y', '-qq', '--no-install-recommends', 'chromium'],
  ]) {
    const [file = '', ...args] = [...asRoot, ...command];
    spawnSync(file, args, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } });
  }
  if (findBrowser()) return;
  console.error('No browser was found. Install Chromium, Chrome or Edge, or name one in QOR_BROWSER.');
  process.exit(1);
}
