// `npm test`: types, lint, unused files and the page build side by side, then all tests; the build server tries Windows'
// Node.js, too.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildPages } from './builds.mjs';
import { countTests } from './countTests.ts';
import { report, runTool, type ToolResult, toolFiles } from './runTool.ts';
import { ensureTestBrowser } from './testBrowser.ts';
import { testOnWindows } from './windows/testOnWindows.ts';

const node = process.execPath;
// Two type checks at once in one folder report errors that don't exist.
const before = process.platform === 'linux' ? ['flock', 'package.json'] : [];

const unusedHelp =
  'Use such a file, delete it, or list it under "ignoreFiles" in knip.jsonc while it waits for what will use it.';

// It ends the process when there is no browser, so it runs before anything slow starts.
ensureTestBrowser();
/**
 * Each check reports as soon as it ends, but the results keep this order, and so do the failures
 * told again at the end.
 */
const checks = await Promise.all([
  check('types', runTool('tsc', ['-b', '--pretty', 'false'], { before })),
  check('lint', runTool('biome', ['check', '--error-on-warnings'])),
  check('unused files', findUnusedFiles()),
  check('pages', buildPagesQuietly()),
]);

const folder = mkdtempSync(join(tmpdir(), 'qor-tests-'));
const reportFile = join(folder, 'report.json');
const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${reportFile}`];
/**
 * This blocks the process until the tests end, so the checks must be done before. A run that a
 * signal ended has the status null and counts as failed.
 */
const { status } = spawnSync(node, [toolFiles.vitest, 'run', ...reporters], { stdio: 'inherit' });
/**
 * Without a report the count is null, which fails the run even if the status is 0.
 */
const count = existsSync(reportFile) ? countTests(JSON.parse(readFileSync(reportFile, 'utf8'))) : null;
rmSync(folder, { recursive: true });

/**
 * Outside of a build server this is true at once, and testOnWindows isn't called.
 */
const worksOnWindows = !process.env.CI || (await testOnWindows());

const failedChecks = checks.filter((one) => !one.passed);
const passed = status === 0 && count !== null && failedChecks.length === 0 && worksOnWindows;
if (!passed) console.log('\nSomething failed: see above.');
// Told again below thousands of lines of tests: build servers often show only the end.
for (const failed of failedChecks) report(failed.name, failed);
console.log(`\n${count ?? 'The tests did not run.'}`);
process.exitCode = passed ? 0 : 1;

async function check(name: string, result: Promise<ToolResult>): Promise<ToolResult & { name: string }> {
  const done = await result;
  report(name, done);
  return { name, ...done };
}

async function findUnusedFiles(): Promise<ToolResult> {
  const args = ['--include', 'files', '--treat-config-hints-as-errors', '--no-progress'];
  const result = await runTool('knip', args);
  return result.passed ? result : { ...result, output: `${result.output}\n${unusedHelp}` };
}

/**
 * A rejection would end the wait for all checks and skip the tests, so an error becomes a result
 * like that of the other tools.
 */
async function buildPagesQuietly(): Promise<ToolResult> {
  try {
    await buildPages(node);
    return { passed: true, output: '' };
  } catch (error) {
    return { passed: false, output: String(error) };
  }
}
