// Installs what the lock file names and finds the Node.js that everything else runs on.
// Written for the oldest Node.js that may start the system, without packages.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { join, relative } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';

/** The folder of this project. */
export const root = fileURLToPath(new URL('..', import.meta.url));

const modules = join(root, 'node_modules');
const cache = join(root, '.cache');
const LONGEST_INSTALL_MS = 15 * 60_000;
/** Who sees nothing move for longer closes the window. */
const SILENT_AT_MOST_MS = 30_000;

/** A click into Windows' console selects text, and until Enter all that writes there stands still. */
export function sayBusy(what) {
  const hint = process.platform === 'win32' ? " Please don't click into this window meanwhile." : '';
  console.log(`${what} ...${hint}`);
}

/** Installs the packages when some are missing or of another version. Returns the path of the pinned Node.js. */
export async function ensurePackages() {
  try {
    if (needsInstall()) await withLock(join(cache, 'install.lock'), installPackages);
    const node = pinnedNode();
    linkNode(node);
    return node;
  } catch (error) {
    console.error(error.message);
    process.exit(1);
  }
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

/** Beside the old packages, which a running system and a machine without internet still need. */
async function installPackages() {
  // Another start may have installed them while this one waited.
  if (!needsInstall()) return;
  sayBusy('Installing packages');
  const fresh = join(cache, 'packages');
  remove(fresh);
  mkdirSync(fresh, { recursive: true });
  for (const name of ['package.json', 'package-lock.json', '.npmrc'])
    copyFileSync(join(root, name), join(fresh, name));
  // One text for a shell: on Windows npm is a batch file.
  // Without a network it would wait for minutes before it says so.
  const retries = '--fetch-retry-mintimeout=1000 --fetch-retry-maxtimeout=4000';
  const command = `npm ci --include=dev --include=optional --loglevel=error ${retries}`;
  const install = spawn(command, { cwd: fresh, stdio: ['ignore', 'inherit', 'inherit'], shell: true });
  const patience = 'Still installing. Without internet it gives up after some minutes.';
  const reminder = setInterval(() => console.log(patience), SILENT_AT_MOST_MS);
  const [status] = await once(install, 'close').finally(() => clearInterval(reminder));
  if (status !== 0) {
    throw new Error('The packages could not be installed. Is this machine online? Then start again.');
  }
  await replacePackages(join(fresh, 'node_modules'));
}

async function replacePackages(fresh) {
  const old = join(cache, 'old-packages');
  remove(old);
  try {
    if (existsSync(modules)) renameSync(modules, old);
  } catch (error) {
    // Windows moves nothing that a program runs from.
    if (process.platform !== 'win32') throw error;
    throw new Error('QOR-TV was updated while it runs. End it, then start it again.');
  }
  try {
    await moveFresh(fresh, modules);
  } catch (error) {
    if (existsSync(old)) renameSync(old, modules);
    throw new Error(`The new packages could not be moved to their place (${error.message}). Start again.`);
  }
  try {
    for (const folder of [old, join(fresh, '..')]) remove(folder);
  } catch {
    // In use: the next install is rid of it.
  }
}

/**
 * Moves a folder that was just written, and answers false when there is one in its new place already. On Windows a virus
 * scanner may still read it: that is waited for.
 */
export async function moveFresh(from, to) {
  for (let tries = 1; !existsSync(to); tries++) {
    try {
      renameSync(from, to);
      return true;
    } catch (error) {
      if (!['EPERM', 'EACCES', 'EBUSY', 'ENOTEMPTY'].includes(error.code) || tries === 50) throw error;
      await sleep(200);
    }
  }
  return false;
}

function remove(folder) {
  rmSync(folder, { recursive: true, force: true, maxRetries: 10 });
}

/** One install at a time. */
async function withLock(file, run) {
  mkdirSync(join(file, '..'), { recursive: true });
  // The first try clears away what a broken install has left.
  if (!takeLock(file) && !takeLock(file)) {
    console.log('Another start installs the packages ...');
    while (!takeLock(file)) await sleep(200);
  }
  try {
    await run();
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
  if (isLeft(file)) rmSync(file, { force: true });
  return false;
}

/** The number of a process that has ended is given to others, so an old file counts as left as well. */
function isLeft(file) {
  const { mtimeMs = Date.now() } = statSync(file, { throwIfNoEntry: false }) ?? {};
  return Date.now() - mtimeMs > LONGEST_INSTALL_MS || !isRunning(Number(readFileSync(file, 'utf8')));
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
  throw new Error(`There is no Node.js package for this system (${process.platform}, ${process.arch}).`);
}

/** `npx` and npm's scripts run the tools on the Node.js that this names. npm 10 leaves it out. */
function linkNode(node) {
  const folder = join(modules, '.bin');
  if (process.platform === 'win32') {
    // There a start that ran on it could not update it.
    for (const name of ['node', 'node.cmd', 'node.ps1']) {
      try {
        rmSync(join(folder, name), { force: true });
      } catch {
        // In use: the next start is rid of it.
      }
    }
    return;
  }
  const link = join(folder, 'node');
  if (existsSync(link)) return;
  rmSync(link, { force: true });
  symlinkSync(relative(folder, node), link);
}
