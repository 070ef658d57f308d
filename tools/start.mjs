// `npm start`: installs and builds what is missing, then runs the service.
import { join } from 'node:path';
import { ensurePackages, root } from './packages.mjs';
import { buildPages, markUsed } from './pages.mjs';
import { keepRunning } from './service.mjs';

const dayMs = 24 * 3600_000;

const node = await ensurePackages();
const pages = process.env.QOR_PAGES_DIR || (await buildPages(node));
// A later start of another version must not clear the pages of a system that runs for weeks.
setInterval(() => markUsed(pages), dayMs).unref();

const service = join(root, 'src', 'service', 'shell', 'main.ts');
// The simulator needs the memory more: little room for what lives shortly, and freed memory goes back to the system.
const flags = ['--max-semi-space-size=4'];
const thrift = { MALLOC_ARENA_MAX: '2', MALLOC_TRIM_THRESHOLD_: '131072' };
process.exitCode = await keepRunning(node, [...flags, service, ...process.argv.slice(2)], {
  ...process.env,
  ...thrift,
  NODE_COMPILE_CACHE: join(root, '.cache', 'node'),
  QOR_PAGES_DIR: pages,
});
