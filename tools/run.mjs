// `node tools/run.mjs FILE.ts ...`: installs what is missing, then runs a TypeScript file on the pinned Node.js.
import { ensurePackages } from './packages.mjs';
import { keepRunning } from './service.mjs';

process.exitCode = await keepRunning(await ensurePackages(), process.argv.slice(2), process.env);
