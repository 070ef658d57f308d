// `npm start`: installs and builds what is missing, then runs the service.
import { join } from 'node:path';
import { buildPages, buildService, hasBuilt, markUsed } from './builds.mjs';
import { ensurePackages, root } from './packages.mjs';
import { keepRunning } from './service.mjs';

// A sentence says more to those who only want to start it.
process.on('uncaughtException', ({ message }) => {
  console.error(message);
  process.exit(1);
});

const dayMs = 24 * 3600_000;

// Virus scanners and companies look into encrypted connections with certificates that only Windows knows.
if (process.platform === 'win32') process.env.NODE_USE_SYSTEM_CA ??= '1';

const node = await ensurePackages();
const [pages, service] = await Promise.all([
  process.env.QOR_PAGES_DIR || buildPages(node),
  buildService(node),
]);
// A later start of another version must not clear away what a system that runs for weeks still loads.
setInterval(() => [pages, service].forEach(markUsed), dayMs).unref();

// The simulator needs the memory more: little room for what lives shortly, and freed memory goes back to the system.
// What runs ten times a second is fast enough when compiled once; the last compiler is for what pages make busy.
// A busy start must not make it take short-lived records for lasting ones: 40 MB of them stayed for good.
// Clearing so little away on four threads wakes four of the simulator's cores for more work than one alone has.
const flags = [
  '--max-semi-space-size=4',
  '--single-threaded-gc',
  '--invocation-count-for-turbofan=30000',
  '--no-allocation-site-pretenuring',
];
const thrift = { MALLOC_ARENA_MAX: '2', MALLOC_TRIM_THRESHOLD_: '131072' };
const env = {
  ...process.env,
  ...thrift,
  NODE_COMPILE_CACHE: join(root, '.cache', 'node'),
  QOR_PAGES_DIR: pages,
  ...(hasBuilt && { QOR_NEW_BUILD: '1' }),
};
// One that ends sooner says why it can't run.
const options = { reviveAfterMs: 10_000 };
process.exitCode = await keepRunning(
  node,
  [...flags, join(service, 'main.js'), ...process.argv.slice(2)],
  env,
  options,
);
