// `npm run check -- FOLDER ...`: types, lint and tests of some folders. It writes no built files that others read,
// so several people can check their work in one tree at the same time.
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { join, relative, sep } from 'node:path';
import { checkTypes } from './checkTypes.ts';
import { report, runTool } from './runTool.ts';

const folders = process.argv.slice(2).map((folder) => relative('.', folder).replaceAll(sep, '/'));
const missing = folders.filter((folder) => !existsSync(folder));
if (folders.length === 0 || missing.length > 0) {
  console.error(
    missing.length > 0 ? `Not found: ${missing.join(', ')}` : 'Usage: npm run check -- FOLDER ...',
  );
  process.exit(2);
}

// Vite leaves what it finds in there as it is.
const scratch = mkdtempSync(join('node_modules', '.check-'));
// Only that one knows whether pages ask for texts that exist.
const texts = folders.some((folder) => folder.startsWith('src/pages')) ? ['tests/texts.test.ts'] : [];
const testFiles = [...folders.map((folder) => `${folder}/`), ...texts];
const testArgs = ['run', '--maxWorkers=1', '--passWithNoTests', ...testFiles];
const lintArgs = ['check', '--error-on-warnings', '--no-errors-on-unmatched', ...folders];
try {
  const passed = await Promise.all([
    checkTypes(folders, scratch).then((result) => report('types', result)),
    runTool('biome', lintArgs).then((result) => report('lint', result)),
    runTool('vitest', testArgs, { env: { QOR_TEST_CACHE: join(scratch, 'vite') } }).then((result) =>
      report('tests', result),
    ),
  ]);
  process.exitCode = passed.every(Boolean) ? 0 : 1;
} finally {
  rmSync(scratch, { recursive: true, force: true });
}
