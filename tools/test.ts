// `npm test`: types, lint, unused files and the page build side by side, then all tests; the build server tries Windows'
// Node.js, too.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildPages } from './builds.mjs';
import { countTests } from './countTests.ts';
import { report, runTool, toolFiles } from './runTool.ts';
import { ensureTestBrowser } from './testBrowser.ts';
import { testOnWindows } from './windows/testOnWindows.ts';

const node = process.execPath;
// Two type checks at once in one folder report errors that don't exist.
const before = process.platform === 'linux' ? ['flock', 'package.json'] : [];

const unusedHelp =
  'Use such a file, delete it, or list it under "ignoreFiles" in knip.json while it waits for what will use it.';

ensureTestBrowser();
const checks = await Promise.all([
  runTool('tsc', ['-b', '--pretty', 'false'], { before }).then((result) => report('types', result)),
  runTool('biome', ['check', '--error-on-warnings']).then((result) => report('lint', result)),
  runTool('knip', ['--include', 'files', '--treat-config-hints-as-errors', '--no-progress']).then((result) =>
    report('unused files', result.passed ? result : { ...result, output: `${result.output}\n${unusedHelp}` }),
  ),
  buildPages(node).then(
    () => report('pages', { passed: true, output: '' }),
    (error) => report('pages', { passed: false, output: String(error) }),
  ),
]);

const folder = mkdtempSync(join(tmpdir(), 'qor-tests-'));
const reportFile = join(folder, 'report.json');
const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${reportFile}`];
const { status } = spawnSync(node, [toolFiles.vitest, 'run', ...reporters], { stdio: 'inherit' });
const count = existsSync(reportFile) ? countTests(JSON.parse(readFileSync(reportFile, 'utf8'))) : null;
rmSync(folder, { recursive: true });

const worksOnWindows = !process.env.CI || (await testOnWindows());

const passed = status === 0 && count !== null && checks.every(Boolean) && worksOnWindows;
if (!passed) console.log('\nSomething failed: see above.');
console.log(`\n${count ?? 'The tests did not run.'}`);
process.exitCode = passed ? 0 : 1;
