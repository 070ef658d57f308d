// Builds the pages and the service once for each state of their sources, so that several copies of the system can run
// side by side.
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { moveFresh, root, sayBusy } from './packages.mjs';

const weekMs = 7 * 24 * 3600_000;

/** "development" adds what only developers open, such as the kit of building blocks. */
const pagesMode = process.env.QOR_PAGES_MODE || 'production';
const pages = {
  name: 'pages',
  sources: ['src/pages', 'src/common', 'assets', 'vite.config.ts', 'package-lock.json'],
  mode: pagesMode,
  args: ['--mode', pagesMode],
};
const service = {
  name: 'service',
  sources: ['src/service', 'src/common', 'vite.service.config.ts', 'package-lock.json'],
  mode: 'production',
  args: ['--config', 'vite.service.config.ts'],
  // It goes on finding what lies beside its sources.
  place: root,
};

/** Returns the folder of the built pages. Throws when they don't build. */
export const buildPages = (node) => buildOnce(node, pages);

/** Returns the folder of the built service, whose "main.js" starts it. Throws when it doesn't build. */
export const buildService = (node) => buildOnce(node, service);

/** Keeps the folder from being cleared away for another week. */
export function markUsed(folder) {
  const now = new Date();
  if (existsSync(folder)) utimesSync(folder, now, now);
}

/** Whether the sources have changed since the last start. */
export let hasBuilt = false;

async function buildOnce(node, { name, sources, mode, args, place = '' }) {
  const builds = join(root, 'build', name);
  const hash = hashOf(sources, place, join(root, '.cache', `${name}-sources`));
  const folder = join(builds, mode === 'production' ? hash : `${hash}-${mode}`);
  if (!existsSync(folder)) {
    await build(node, name, folder, args);
    hasBuilt = true;
  }
  markUsed(folder);
  removeUnused(builds);
  return folder;
}

async function build(node, name, folder, ownArgs) {
  sayBusy(`Preparing the ${name}`);
  const unfinished = `${folder}.${process.pid}`;
  const vite = join(root, 'node_modules', 'vite', 'bin', 'vite.js');
  const args = [vite, 'build', '--bypass-lock', '--logLevel', 'error', '--outDir', unfinished, ...ownArgs];
  // Vite takes over a NODE_ENV that it finds, and tests set one.
  const env = { ...process.env, NODE_ENV: 'production' };
  const [code] = await once(spawn(node, args, { cwd: root, env, stdio: 'inherit' }), 'exit');
  if (code !== 0) {
    rmSync(unfinished, { recursive: true, force: true });
    throw new Error(`The ${name} could not be built.`);
  }
  // Another start may have finished the same build first.
  if (!(await moveFresh(unfinished, folder))) rmSync(unfinished, { recursive: true, maxRetries: 10 });
}

/**
 * Of what the files hold. With a virus scanner it takes long to read thousands of them, so `note` keeps the answer until
 * the size or a time of one has changed.
 */
export function hashOf(paths, place, note) {
  const files = paths.flatMap(filesIn);
  const stamp = createHash('sha256').update(place);
  for (const path of files) {
    const { size, mtimeMs, ctimeMs } = statSync(join(root, path));
    stamp.update(`${path}\n${size} ${mtimeMs} ${ctimeMs}\n`);
  }
  const state = stamp.digest('hex');
  const [knownState, known] = existsSync(note) ? readFileSync(note, 'utf8').split(' ') : [];
  if (knownState === state && known) return known;

  const hash = createHash('sha256').update(place);
  for (const path of files) {
    const content = readFileSync(join(root, path));
    hash.update(`${path}\n${content.length}\n`).update(content);
  }
  const answer = hash.digest('hex').slice(0, 16);
  mkdirSync(join(note, '..'), { recursive: true });
  writeFileSync(note, `${state} ${answer}`);
  return answer;
}

function filesIn(path) {
  const entry = statSync(join(root, path), { throwIfNoEntry: false });
  if (!entry) return [];
  if (!entry.isDirectory()) return /\.test\.tsx?$/.test(path) ? [] : [path];
  return readdirSync(join(root, path))
    .sort()
    .flatMap((name) => filesIn(`${path}/${name}`));
}

function removeUnused(builds) {
  for (const name of readdirSync(builds)) {
    const folder = join(builds, name);
    // It may be gone: other starts finish and clear away builds at the same time.
    const age = Date.now() - (statSync(folder, { throwIfNoEntry: false })?.mtimeMs ?? 0);
    if (age <= weekMs) continue;
    try {
      rmSync(folder, { recursive: true, force: true, maxRetries: 10 });
    } catch {
      // In use: the next start is rid of it.
    }
  }
}
