// Installs what the lock file names and finds the Node.js that everything else runs on.
// Written for the oldest Node.js that may start the system, without packages.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';

/** The folder of this project. */
export const root = fileURLToPath(new URL('..', import.meta.url));

const modules = join(root, 'node_modules');

/** Installs the packages when some are missing or of another version. Returns the path of the pinned Node.js. */
export async function ensurePackages() {
  if (needsInstall()) await withLock(join(root, '.cache', 'install.lock'), installPackages);
  const node = pinnedNode();
  linkNode(node);
  return node;
}

/** Compares the `packages` of the lock file with those of the installed tree; what is only installed may stay. */
export function differs(wanted, installed) {
  return Object.entries(wanted).some(([path, { version, optional }]) => {
    if (path === '') return false;
    return installed[path] ? installed[path].version !== version : !optional;
  });
}

function needsInstall() {
  const installed = join(modules, '.package-lock.json');
  return (
    !existsSync(installed) || differs(readPackages(join(root, 'package-lock.json')), readPackages(installed))
  );
}

function readPackages(file) {
  return JSON.parse(readFileSync(file, 'utf8')).packages;
}

function installPackages() {
  // Another start may have installed them while this one waited.
  if (!needsInstall()) return;
  console.log('Installing packages ...');
  const args = ['ci', '--include=dev', '--include=optional', '--loglevel=error'];
  // On Windows npm is a batch file, which only a shell can run.
  const { status, error } = spawnSync('npm', args, {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  });
  if (status !== 0) fail(`The packages could not be installed${error ? `: ${error.message}` : '.'}`);
}

/** One install at a time: a second one would empty the folder under the first. */
async function withLock(file, run) {
  mkdirSync(join(file, '..'), { recursive: true });
  while (!takeLock(file)) await sleep(200);
  try {
    run();
  } finally {
    rmSync(file, { force: true });
  }
}

function takeLock(file) {
  try {
    writeFileSync(file, String(process.pid), { flag: 'wx' });
    return true;
  } catch (error) {
    if (error.code !== 'EEXIST') throw error;
  }
  if (!isRunning(Number(readFileSync(file, 'utf8')))) rmSync(file, { force: true });
  return false;
}

function isRunning(pid) {
  try {
    return process.kill(pid, 0);
  } catch (error) {
    return error.code === 'EPERM';
  }
}

/** One package for each system holds the runtime; npm installs the one that fits. */
function pinnedNode() {
  const { optionalDependencies } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));
  for (const name of Object.keys(optionalDependencies)) {
    const manifest = join(modules, name, 'package.json');
    const path = existsSync(manifest) && JSON.parse(readFileSync(manifest, 'utf8')).bin?.node;
    if (path) return join(modules, name, path);
  }
  return fail(`There is no Node.js package for this system (${process.platform}, ${process.arch}).`);
}

/** npm 10 leaves this link out, and `npx` would then run the tools on the machine's own Node.js. */
function linkNode(node) {
  const link = join(modules, '.bin', 'node');
  if (process.platform === 'win32' || existsSync(link)) return;
  rmSync(link, { force: true });
  symlinkSync(relative(join(modules, '.bin'), node), link);
}

function fail(message) {
  console.error(message);
  process.exit(1);
}
