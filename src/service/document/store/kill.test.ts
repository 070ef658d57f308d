/*
 * Kills a process in the midst of endless commits and checks that the tables on disk come from a
 * single commit. The child stages and commits in a loop and prints the live revision after each
 * commit that succeeds; the test then opens the same folder and compares. The folder passes from
 * one kill to the next, so a child goes on from what the last one left.
 */
import { readdirSync } from 'node:fs';
import { expect, test } from 'vitest';
import { runAndKill } from '../../../../tests/lib/runAndKill.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { createDataScopeStores } from './createDataScopeStores.ts';

const KILLS = 6;
const ROWS = 2000;

const options = (folder: string) => ({
  folder,
  settings: { getActiveDataScope: () => 'default' } as never,
  documents: () => [],
  warn() {},
  log: { warn() {}, error() {} },
});

/** Puts one number after another on air, in every row of a table, and tells each that is on disk. */
const commitForever = `
import { createDataScopeStores } from ${JSON.stringify(new URL('./createDataScopeStores.ts', import.meta.url).href)};
const { customData } = await createDataScopeStores({
  folder: process.argv.at(-1),
  settings: { getActiveDataScope: () => 'default' },
  documents: () => [],
  log: console,
});
const act = (action) => customData.apply({ ...action, expectedRevision: customData.get().state.revision });
const fields = [{ id: 'cd-n', name: 'Number', type: 'number' }];
for (let number = customData.live().revision; ; number = customData.live().revision) {
  const rows = Object.fromEntries(Array.from({ length: ${ROWS} }, (_, id) => [id + 1, { 'cd-n': number }]));
  await act({ type: 'stage', collections: [{ id: 'cd-t', name: 'Table', scope: 'driver', fields, rows }] });
  const { ok } = await act({ type: 'commit' });
  if (ok) process.stdout.write(customData.live().revision + '\\n');
}`;

test('a service killed during a commit finds the old tables or the new ones, whole', {
  timeout: 60_000,
}, async () => {
  const folder = tempFolder();
  for (let kill = 0; kill < KILLS; kill++) {
    const reported = await runAndKill(commitForever, folder);
    const { customData } = await createDataScopeStores(options(folder));
    const { revision = 0, collections = [] } = customData.live() ?? {};
    // Staging and committing raise the revision by one each, so a kill between the write and the
    // report leaves two more than was told: reported 4, found 6.
    expect([reported, reported + 2]).toContain(revision);
    // A commit puts one number into all 2000 rows; a second distinct number would mean a mix of
    // two commits.
    const numbers = Object.values(collections[0]?.rows ?? {}).map((row) => row['cd-n']);
    expect([numbers.length, new Set(numbers).size]).toEqual([ROWS, 1]);
    expect(readdirSync(folder)).toEqual(['custom-data.json']);
  }
});
