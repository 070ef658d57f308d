/*
 * Checks how the outcome of a test run under Wine is judged, and how that outcome is written. For
 * the first part a small shell script takes the place of `flock`, the program the Wine script
 * begins with, and plays each ending without Wine. For the second, the real reporter runs in a
 * Vitest of its own.
 */
import { spawnSync } from 'node:child_process';
import { readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join, resolve } from 'node:path';
import { expect, test, vi } from 'vitest';
import { toolFiles } from '../tools/runTool.ts';
import { testOnWindows } from '../tools/windows/testOnWindows.ts';
import { tempFolder } from './setup/tempFolder.ts';

/**
 * Goes through the arguments for the one that names the report, cuts it after "Z:", Wine's drive
 * for the root folder, and writes there: "--outputFile=Z:/tmp/a.json" becomes "/tmp/a.json".
 */
const outcome = (names: object) =>
  `for last; do case $last in --outputFile=Z:*) echo '${JSON.stringify({ passed: 3, failed: [], late: [], ...names })}' >"\${last#*Z:}";; esac; done`;

// The exit status alone decides nothing: "a fault" and "a slow machine" both exit with 1, but only
// the row whose report lists a failed test expects false.
test.each([
  ['all passes', outcome({}), true, /^✓ Windows: 3 passed$/],
  ['a fault', `${outcome({ failed: ['the start'] })}; echo reason; exit 1`, false, /1 failed\nreason/],
  [
    'a slow machine',
    `${outcome({ late: ['the start'] })}; exit 1`,
    true,
    /not tested, because .*\nthe start/,
  ],
  ['no Wine', 'echo no network >&2; exit 69', true, /not tested, because .*\nno network/],
  ['a Wine that breaks', 'echo broken; exit 1', true, /not tested, because .*\nbroken/],
  ['half a report', `${outcome({}).replace('"}', '')}; exit 1`, true, /Windows/],
  ['no end', 'sleep 60 & wait', true, /not tested, because it took more than 1 s/],
])('only a fault on Windows holds up a change: %s', async (_, script, passes, said) => {
  // The script for Wine begins with this program.
  const folder = tempFolder();
  writeFileSync(join(folder, 'flock'), `#!/bin/bash\n${script}\n`, { mode: 0o755 });
  // Put in front, so that this `flock` is found before the system's.
  vi.stubEnv('PATH', `${folder}${delimiter}${process.env.PATH}`);
  vi.stubEnv('QOR_WINE', folder);
  const lines: string[] = [];
  vi.spyOn(console, 'log').mockImplementation((line) => void lines.push(line));
  // A busy machine needs a moment for the others.
  expect(await testOnWindows(script.startsWith('sleep') ? 1000 : 30_000)).toBe(passes);
  vi.unstubAllEnvs();
  expect(lines.join('\n').trim()).toMatch(said);
});

test('waiting in vain is told from a fault', () => {
  const folder = tempFolder();
  writeFileSync(
    join(folder, 'a.test.js'),
    `test('passes', () => {});
     test('fails', () => expect(1).toBe(2));
     test('polls', () => expect.poll(() => 1, { timeout: 50 }).toBe(2));
     test('hangs', () => new Promise(() => {}), 50);`,
  );
  const file = join(folder, 'outcome.json');
  const reporter = resolve('tools/windows/faultReporter.ts');
  // The file lies outside the project and imports nothing, hence `--globals` and a root of its
  // own.
  const args = ['run', '--globals', `--root=${folder}`, `--reporter=${reporter}`, `--outputFile=${file}`];
  spawnSync(process.execPath, [resolve(toolFiles.vitest), ...args]);
  // A test that runs out of time and a poll that does so both count as late. The poll ends in a
  // failed expectation too, so the reporter has to tell it from "fails".
  expect(JSON.parse(readFileSync(file, 'utf8'))).toEqual({
    passed: 1,
    failed: ['fails'],
    late: ['polls', 'hangs'],
  });
});
