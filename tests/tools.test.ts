/*
 * Tests the tools around the program: installing packages, keeping a service running, hashing
 * sources, and summing up reports of tests and types. Plain functions are called here with made-up
 * input. The installer and the keeper run as separate Node processes instead, because their
 * results are an exit status, output and signals. The installer works on a temporary folder that
 * holds a copy of tools/packages.mjs, so the project's own packages stay out of it. The keeper's
 * program is put together as text and imports ./tools/service.mjs, so those tests need the
 * project's root as working directory.
 */
import { spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join, relative } from 'node:path';
import { expect, test } from 'vitest';
import { hashOf } from '../tools/builds.mjs';
import { judgeTypes } from '../tools/checkTypes.ts';
import { countTests } from '../tools/countTests.ts';
import { differs, root } from '../tools/packages.mjs';
import { tempFolder } from './setup/tempFolder.ts';

// The first object holds the wanted packages, the second the installed ones. An optional package
// may be absent, but if it is there its version must match: wanted 2 against installed 1 gives
// true, against nothing false. What is installed beyond the wanted ones doesn't count.
test.each([
  ['the same', { a: { version: '1' } }, { a: { version: '1' } }, false],
  ['another version', { a: { version: '2' } }, { a: { version: '1' } }, true],
  ['one missing', { a: { version: '1' }, b: { version: '1' } }, { a: { version: '1' } }, true],
  ['one for another system missing', { a: { version: '1', optional: true } }, {}, false],
  [
    'an optional one of another version',
    { a: { version: '2', optional: true } },
    { a: { version: '1' } },
    true,
  ],
  ['one installed by hand', {}, { a: { version: '1' } }, false],
])('installs packages only when it must: %s', (_, wanted, installed, expected) => {
  // In npm's lock file the key '' stands for the project itself. It has no counterpart among the
  // installed packages, so `differs` has to pass over it, or even the row "the same" would ask for
  // an install.
  expect(differs({ '': { version: '0.1.0' }, ...wanted }, installed)).toBe(expected);
});

test('a build belongs to what its sources hold, also where they are not read again', () => {
  const folder = tempFolder();
  // Every call gets the same note path, so a later call meets whatever an earlier one left there.
  // That is what could make a hash stale after a change.
  const hash = () => hashOf([relative(root, join(folder, 'sources'))], '', join(folder, 'note'));
  const write = (content: string) => writeFileSync(join(folder, 'sources', 'a.ts'), content);
  mkdirSync(join(folder, 'sources'));
  write('one');
  const first = hash();
  expect(hash()).toBe(first);
  write('other');
  expect(hash()).not.toBe(first);
  // The old content comes back with a new modification time. The hash must equal the first one
  // again, so it may depend on the content but not on the time of writing.
  write('one');
  expect(hash()).toBe(first);
});

test('an install that fails leaves the old packages, and the next start free to try again', async () => {
  const folder = tempFolder();
  const write = (name: string, content: string | object) => {
    mkdirSync(join(folder, name, '..'), { recursive: true });
    writeFileSync(join(folder, name), typeof content === 'string' ? content : JSON.stringify(content));
  };
  write('tools/packages.mjs', readFileSync('tools/packages.mjs', 'utf8'));
  write('package.json', { dependencies: { missing: '1.0.0' } });
  // Offline and with a cache folder that holds nothing, npm can't get the package and fails the
  // same way on machines with and without a network.
  write('.npmrc', 'offline=true\ncache=empty\n');
  const packages = { '': {}, 'node_modules/missing': { version: '1.0.0' } };
  // The lock file wants a package that node_modules lacks, which makes an install due. Without
  // that difference the start would have nothing to do and could not fail.
  write('package-lock.json', { lockfileVersion: 3, packages });
  write('node_modules/old/index.js', '');
  // A start that was killed, and whose number another process has now.
  write('.cache/install.lock', String(process.pid));
  // The number in the lock belongs to this test, which is alive while the child runs. Asking
  // whether the process exists would therefore take the lock for a held one; its age, set back to
  // 1970, is what gives it away.
  utimesSync(join(folder, '.cache', 'install.lock'), 0, 0);

  const start = "import('./tools/packages.mjs').then(({ ensurePackages }) => ensurePackages())";
  const { status, stderr } = spawnSync(process.execPath, ['-e', start], { cwd: folder, encoding: 'utf8' });
  // Status and error output are compared together, so that a wrong status shows the child's
  // message as well.
  expect([status, stderr]).toEqual([1, expect.stringContaining('Is this machine online?')]);
  expect(existsSync(join(folder, 'node_modules', 'old', 'index.js'))).toBe(true);
  expect(existsSync(join(folder, '.cache', 'install.lock'))).toBe(false);
});

test('new packages that can not be moved to their place leave the old ones there', () => {
  const folder = tempFolder();
  for (const part of ['tools', 'bin', 'node_modules/old']) mkdirSync(join(folder, part), { recursive: true });
  writeFileSync(join(folder, 'tools/packages.mjs'), readFileSync('tools/packages.mjs'));
  writeFileSync(join(folder, 'package.json'), '{}');
  writeFileSync(join(folder, '.npmrc'), '');
  writeFileSync(join(folder, 'package-lock.json'), '{"packages":{"a":{"version":"1"}}}');
  // Its packages are gone before they can be moved.
  writeFileSync(join(folder, 'bin/npm'), '#!/bin/sh\n', { mode: 0o755 });
  const start = "import('./tools/packages.mjs').then(({ ensurePackages }) => ensurePackages())";
  // The folder's own `npm` is found before the real one. It exits with 0 but makes no packages, so
  // the install seems to succeed and the failure comes at the move.
  const env = { ...process.env, PATH: `${join(folder, 'bin')}${delimiter}${process.env.PATH}` };
  const { status, stderr } = spawnSync(process.execPath, ['-e', start], {
    cwd: folder,
    env,
    encoding: 'utf8',
  });
  expect([status, stderr]).toEqual([1, expect.stringContaining('Start again')]);
  expect(existsSync(join(folder, 'node_modules/old'))).toBe(true);
});

/** A program that keeps the service going, written in JavaScript. */
const keeperOf = (service: string, options = '{}') => `
  import { keepRunning } from './tools/service.mjs';
  const args = ['-e', ${JSON.stringify(service)}];
  process.exitCode = await keepRunning(process.execPath, args, process.env, ${options});`;

// Each start adds one x to a file. A first run of about 2 s is short against 60 s, so the service
// isn't revived and leaves "x". Against 2000 ms it counts as a long run: the first start and three
// more, after pauses of 0, 10 and 10 ms, give "xxxx".
test.each([
  ['fails at its start ends', 60_000, /^x$/],
  // A busy machine may take a short run for a long one.
  ['crashes in a show runs again, also when it soon crashes once more', 2000, /^x{4,}$/],
])('a service that %s', async (_, reviveAfterMs, starts) => {
  const file = join(tempFolder(), 'starts');
  // The size is read after the x was added, so the first start sees 1 and lives for 2000 ms, while
  // later ones see 2 or more and end at once. Code run with `node -e` has `fs` without an import.
  const keeper = keeperOf(
    `fs.appendFileSync(${JSON.stringify(file)}, 'x');
    setTimeout(() => process.exit(9), fs.statSync(${JSON.stringify(file)}).size < 2 ? 2000 : 0);`,
    `{ reviveAfterMs: ${reviveAfterMs}, pausesMs: [0, 10, 10] }`,
  );
  const { status } = spawnSync(process.execPath, ['--input-type=module', '-e', keeper]);
  // The 9 is the service's own exit status, which the keeper has to hand on.
  expect([status, readFileSync(file, 'utf8')]).toEqual([9, expect.stringMatching(starts)]);
});

// The run of 100 ms is longer than `reviveAfterMs`, so by its length alone it would be revived
// like the crash above. Status 69 must be excepted: it comes through unchanged, and nothing is
// written to the error output.
test('a start that is refused after a long wait is no crash', () => {
  const keeper = keeperOf(
    `setTimeout(() => process.exit(69), 100);`,
    '{ reviveAfterMs: 10, pausesMs: [0, 0] }',
  );
  const { status, stderr } = spawnSync(process.execPath, ['--input-type=module', '-e', keeper], {
    encoding: 'utf8',
  });
  expect([status, stderr]).toEqual([69, '']);
});

test('a service that asks for it runs again, and gets the stop signal', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'qor-service-'));
  // The file "ran" tells the two runs apart: the first creates it and exits with 75, the second
  // finds it and stays. The signal handler is set before "again" is printed, so whoever has read
  // that word can send the signal.
  const keeper = keeperOf(`
    if (!fs.existsSync('${folder}/ran')) { fs.writeFileSync('${folder}/ran', ''); process.exit(75); }
    process.on('SIGTERM', () => process.exit(3));
    setInterval(() => {}, 1000);
    console.log('again');`);
  const child = spawn(process.execPath, ['--input-type=module', '-e', keeper], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  // Listening starts before the signal is sent, since an exit that came earlier would be missed
  // and the test would hang.
  const ended = once(child, 'exit');

  expect(String((await once(child.stdout, 'data'))[0])).toBe('again\n');
  child.kill('SIGTERM');
  // Code 3 and no signal: the keeper waited for the service's own exit and passed its status on,
  // instead of dying of SIGTERM itself.
  expect(await ended).toEqual([3, null]);
  rmSync(folder, { recursive: true });
});

test.skipIf(process.platform === 'win32')(
  "a service ends with npm's shell, which hands no signal on",
  async () => {
    const keeper = keeperOf(`
    process.on('SIGTERM', () => { console.log('stopped'); process.exit(); });
    setInterval(() => {}, 1000);
    console.log('runs');`);
    // The `true` at the end keeps the shell from replacing itself with Node, which would then get
    // the signal directly. Handing the program over in a variable spares quoting it for the shell,
    // and `npm_lifecycle_event` is what npm sets for its start script.
    const shell = spawn('sh', ['-c', '"$NODE" --input-type=module -e "$KEEPER"; true'], {
      env: { ...process.env, NODE: process.execPath, KEEPER: keeper, npm_lifecycle_event: 'start' },
      stdio: ['ignore', 'pipe', 'inherit'],
    });
    expect(String((await once(shell.stdout, 'data'))[0])).toBe('runs\n');
    shell.kill('SIGTERM');
    // The shell is gone by now, but the service inherited its output pipe, so the word still
    // arrives here.
    expect(String((await once(shell.stdout, 'data'))[0])).toBe('stopped\n');
  },
);

test('a test file that breaks before its first test counts as a failure', () => {
  const report = {
    numPassedTests: 4,
    numFailedTests: 1,
    numPendingTests: 2,
    testResults: [
      { status: 'passed', assertionResults: [{ status: 'passed' }] },
      { status: 'failed', assertionResults: [{ status: 'passed' }, { status: 'failed' }] },
      { status: 'failed', assertionResults: [] },
    ],
  };
  // One failed test plus the failed file without any results make 2. The other failed file already
  // counts through its own failed test and must not be added again.
  expect(countTests(report)).toBe('4 passed, 2 failed, 2 skipped');
});

test('the types of a folder fail by its own errors only, and name those elsewhere', () => {
  const elsewhere = 'src/common/lib/text.ts(1,1): error TS1: No.\n  Because.';
  const own = 'src/common/league/a.ts(2,1): error TS2: No.\n  Because.';
  const named = 'In other folders:\n  src/common/lib/text.ts(1,1): error TS1: No.';
  // The same error given twice is named once, and without its indented second line. An error of
  // the folder itself keeps that line, as the next case shows.
  expect(judgeTypes([elsewhere, elsewhere], ['src/common/league'])).toEqual({ passed: true, output: named });
  // Here both errors come in one string, so the output has to be split into errors before they are
  // sorted by folder.
  expect(judgeTypes([`${own}\n${elsewhere}`], ['src/common/league'])).toEqual({
    passed: false,
    output: `${own}\n${named}`,
  });
  // An error that names no file can't be put down to another folder, so it has to fail the check.
  expect(judgeTypes(['error TS5083: Cannot read file.'], ['src/common/league']).passed).toBe(false);
});
