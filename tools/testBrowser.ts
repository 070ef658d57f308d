import { spawnSync } from 'node:child_process';
import { hasDisplay } from '../src/service/shell/host/createHost.ts';
import { findBrowser } from '../src/service/shell/host/findBrowser.ts';

/** The browser that tests and screenshots drive. */
export function testBrowser(): string | undefined {
  return findBrowser(process.env.QOR_BROWSER?.trim() ?? '') ?? undefined;
}

/** Asks the system's package manager for the browser of the tests, and for a virtual display where there is none. */
export function ensureTestBrowser(): void {
  const hasVirtualDisplay = () => !spawnSync('Xvfb', ['-help']).error;
  const missing = [
    ...(testBrowser() ? [] : ['chromium']),
    ...(hasDisplay() || hasVirtualDisplay() ? [] : ['xvfb', 'xdotool']),
  ];
  if (missing.length > 0) installPackages(missing);
  if (testBrowser()) return;
  console.error('No browser was found. Install Chromium, Chrome or Edge, or name one in QOR_BROWSER.');
  process.exit(1);
}

function installPackages(names: readonly string[]): void {
  console.log(`Installing ${names.join(' and ')} for the tests ...`);
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo'];
  for (const command of [
    ['apt-get', 'update', '-qq'],
    ['apt-get', 'install', '-y', '-qq', '--no-install-recommends', ...names],
  ]) {
    const [file = '', ...args] = [...asRoot, ...command];
    spawnSync(file, args, { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } });
  }
}
