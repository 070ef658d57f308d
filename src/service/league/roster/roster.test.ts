import { mkdir, readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { parseRosterCsv } from './parseRosterCsv.ts';
import { openRosterFile } from './rosterFile.ts';

test.each<[string, string, object[]]>([
  ['a spreadsheet of another country', '\uFEFFCUST ID;Team\r\n7;Red; Blue\r\n', [{ custId: 7, team: 'Red' }]],
  ['quotes', 'custId,displayName\n7,"Smith, ""Jo"" Ann"\n', [{ custId: 7, displayName: 'Smith, "Jo" Ann' }]],
  [
    'countries as codes, else as written',
    'custId,country,iRating\n1,GER,0\n\n2,sco,1850\n3,Far Away,x\n',
    [
      { custId: 1, country: 'DE' },
      { custId: 2, country: 'GB-SCT', iRating: 1850 },
      { custId: 3, country: 'Far Away' },
    ],
  ],
  ['lines without an id', 'custId,team\nabc,A\n,B\n-4,C\n5,D', [{ custId: 5, team: 'D' }]],
  ['a header alone', 'custId,team', []],
])('reads %s', (_, text, rows) => {
  expect([...parseRosterCsv(text).values()]).toEqual(rows);
});

function open(path: string) {
  const settings = { get: () => ({ classNames: {}, classColors: {} }) };
  return openRosterFile({ path, settings, log: { warn() {} } });
}

test('the roster outlasts a restart, a text that is too large changes nothing, a blank one removes it', async () => {
  const path = join(tempFolder(), 'roster.csv');
  const roster = await open(path);
  const text = 'custId,team\n7,Red\n';
  expect(await roster.replace(text)).toBe(1);
  await expect(roster.replace('x'.repeat(1_000_001))).rejects.toThrow('roster too large');
  expect((await open(path)).readText()).toBe(text);
  expect(roster.rows().get(7)).toMatchObject({ team: 'Red' });

  expect(await roster.replace(' \n')).toBe(0);
  expect([roster.readText(), (await open(path)).readText()]).toEqual([null, null]);
});

test('a roster that can not be read is not taken for none, and a new one does not overwrite it', async () => {
  const folder = tempFolder();
  const path = join(folder, 'roster.csv');
  await mkdir(path);
  const roster = await open(path);
  expect(() => roster.readText()).toThrow();
  await roster.replace('custId\n7');
  expect(await readFile(path, 'utf8')).toBe('custId\n7');
  expect(await readdir(folder)).toHaveLength(2);
});
