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
  if (missing.length > 0 && !installPackages(missing))
    console.error(
      `That needs root. Let it type: apt-get install -y --no-install-recommends ${missing.join(' ')}`,
    );
  if (testBrowser()) return;
  console.error('No browser was found. Install Chromium, Chrome or Edge, or name one in QOR_BROWSER.');
  process.exit(1);
}

/** False when the system refuses, or has no such package manager. */
function installPackages(names: readonly string[]): boolean {
  console.log(`Installing ${names.join(' and ')} for the tests ...`);
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo'];
  const run = (...command: readonly string[]) => {
    const [file = '', ...args] = [...asRoot, ...command];
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    return spawnSync(file, args, { stdio: 'inherit', env }).status === 0;
  };
  run('apt-get', 'update', '-qq');
  return run('apt-get', 'install', '-y', '-qq', '--no-install-recommends', ...names);
}
