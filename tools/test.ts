// `npm test`: types, lint and the page build side by side, then all tests.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { countTests } from './countTests.ts';
import { ensureBrowser } from './ensureBrowser.ts';
import { buildPages } from './pages.mjs';
import { runTool, tools } from './runTool.ts';

const node = process.execPath;
// Two type checks at once in one folder report errors that don't exist.
const alone = process.platform === 'linux' ? ['flock', 'package.json'] : [];

ensureBrowser();
const checks = await Promise.all([
  runTool('types', [...alone, node, tools.types, '-b']),
  runTool('lint', [node, tools.lint, 'check', '--error-on-warnings']),
  buildPages(node).then(
    () => true,
    (error) => {
      console.error(error);
      return false;
    },
  ),
]);

const folder = mkdtempSync(join(tmpdir(), 'qor-tests-'));
const report = join(folder, 'report.json');
const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${report}`];
const { status } = spawnSync(node, [tools.tests, 'run', ...reporters], { stdio: 'inherit' });
const count = existsSync(report)
  ? countTests(JSON.parse(readFileSync(report, 'utf8')))
  : 'The tests did not run.';
rmSync(folder, { recursive: true });

const passed = status === 0 && checks.every(Boolean);
if (!passed) console.log('\nSomething failed: see above.');
console.log(`\n${count}`);
process.exitCode = passed ? 0 : 1;
