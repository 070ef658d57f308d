/*
 * Covers the roster from CSV text to the names on air. The first tests take the parser and the
 * roster file alone, with real files in a temporary folder. The long one joins the roster part to
 * a mock race and calls its bridge handlers as a window would. Its steps build on each other: each
 * list is compared with the one before it, so their order matters.
 */
import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { RosterBridge } from '#common/domain/bridge/roster.ts';
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import type { ChampionshipEntry, ChampionshipStore } from '#common/league/points/types.ts';
import { parseRosterCsv } from '#common/league/roster/parseRosterCsv.ts';
import { renameEntries } from '#common/league/roster/renameEntries.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import type { BridgeCaller, BridgeServer, Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { FIRST_CUST_ID } from '../../sim/mock/drivers.ts';
import { identityPart } from '../identity/identityPart.ts';
import { joinLeagueServices } from '../joinLeagueServices.ts';
import { openRosterFile } from './rosterFile.ts';
import { rosterPart } from './rosterPart.ts';

// Each case is a title, the CSV text and the rows expected of it. The spread in the middle makes
// one case for each way of heading the id column, with tabs as separators.
test.each<[string, string, object[]]>([
  ['a spreadsheet of another country', '\uFEFFCUST ID;Team\r\n7;Red; Blue\r\n', [{ custId: 7, team: 'Red' }]],
  ...['Customer ID', 'IRACING ID', 'Member number', 'member_id', 'Mitgliedsnummer'].map(
    (head): [string, string, object[]] => [
      `"${head}"`,
      `No.\tName\t${head}\n1\tKim\t7`,
      [{ custId: 7, displayName: 'Kim' }],
    ],
  ),
  [
    'quotes and line breaks',
    'custId,displayName,team\n7,"Smith, ""Jo"" Ann","Red\nRacing"\n8,Kim,\n',
    [
      { custId: 7, displayName: 'Smith, "Jo" Ann', team: 'Red Racing' },
      { custId: 8, displayName: 'Kim' },
    ],
  ],
  [
    'countries as codes, else as written',
    'custId,country,iRating\n1,GER,0\n\n2,sco,1850\n3,Far Away,x\n',
    [
      { custId: 1, country: 'DE' },
      { custId: 2, country: 'GB-SCT', iRating: 1850 },
      { custId: 3, country: 'Far Away' },
    ],
  ],
  [
    'thousands as tables write them',
    'custId,iRating\n1,2.500\n2,"4,250"\n1.234.567,3 100\n',
    [
      { custId: 1, iRating: 2500 },
      { custId: 2, iRating: 4250 },
      { custId: 1_234_567, iRating: 3100 },
    ],
  ],
  ['lines without an id', 'custId,team\nabc,A\n,B\n-4,C\n5,D', [{ custId: 5, team: 'D' }]],
  ['who has no team', 'custId,team\n7,n/a\n8,–', [{ custId: 7 }, { custId: 8 }]],
  ['a header alone', 'custId,team', []],
])('reads %s', (_, text, rows) => {
  // toEqual passes over properties that are undefined, so a row may carry empty fields that the
  // table doesn't list.
  expect([...parseRosterCsv(text).values()]).toEqual(rows);
});

/**
 * Opening the same path once more reads the file anew, which stands for a restart.
 */
function open(path: string) {
  return openRosterFile({ path, log: { warn() {} } });
}

test('the roster outlasts a restart, a text that is too large changes nothing, a blank one removes it', async () => {
  const path = join(tempFolder(), 'roster.csv');
  const roster = await open(path);
  const text = 'custId,team\n7,Red\n';
  expect(await roster.replace(text)).toBe(1);
  // The length is checked before the disk is touched. The next two lines look at both copies: the
  // file through a second opening, the rows in memory through the first.
  await expect(roster.replace('x'.repeat(1_000_001))).rejects.toThrow('roster too large');
  expect((await open(path)).readText()).toBe(text);
  expect(roster.rows().get(7)).toMatchObject({ team: 'Red' });

  // A text of white space counts as blank: the file is removed, and both the open roster and a new
  // one answer null.
  expect(await roster.replace(' \n')).toBe(0);
  expect([roster.readText(), (await open(path)).readText()]).toEqual([null, null]);
});

// What decides is whether the text has known column heads, not whether it names drivers. A header
// alone is thus kept as it is, while an empty file, which isn't a missing one, counts as damaged.
test.each([
  ['zeros after a power cut', '\0'.repeat(40), true],
  ['nothing', '', true],
  ['a list of nobody', 'custId,team\n', false],
])(
  'a roster of %s is set aside when it is damaged, until there is another one',
  async (_, text, isDamaged) => {
    const folder = tempFolder();
    const path = join(folder, 'roster.csv');
    await writeFile(path, text);
    const roster = await open(path);
    expect([roster.isDamaged(), roster.readText()]).toEqual([isDamaged, isDamaged ? null : text]);
    await roster.replace('custId\n7');
    // Two files when damaged: the one set aside and the new roster. Otherwise the new text
    // replaces the old one in place.
    expect([roster.isDamaged(), (await readdir(folder)).length]).toEqual([false, isDamaged ? 2 : 1]);
  },
);

test('a roster that can not be read is not taken for none, and a new one does not overwrite it', async () => {
  const folder = tempFolder();
  const path = join(folder, 'roster.csv');
  // A folder in the file's place makes reading fail with another error than ENOENT, the only one
  // that means there is no roster.
  await mkdir(path);
  const roster = await open(path);
  expect(() => roster.readText()).toThrow();
  await roster.replace('custId\n7');
  expect(await readFile(path, 'utf8')).toBe('custId\n7');
  // The folder was moved aside, not deleted, and lies beside the new file.
  expect(await readdir(folder)).toHaveLength(2);
});

test('an imported roster names the drivers on air, and the wrong file leaves it alone', async () => {
  const folder = tempFolder();
  const log = { debug() {}, info() {}, warn() {}, error() {} };
  const championships: Record<string, ChampionshipStore> = {};
  let writeError: string | null = null;
  const deps = {
    folders: { roster: join(folder, 'roster.csv') },
    usage: { noteOutcome() {}, feature() {} },
    settings: {
      getChampionship: () => null,
      getProfiles: () => ({ leagueId: '' }),
      // Hands out the object itself, so what the test puts in as "cup" is what the handlers see,
      // and what they save is read back from it.
      getAllChampionships: () => championships,
      saveChampionshipById(id: string, changed: ChampionshipStore) {
        championships[id] = changed;
      },
      flushSave: async () => {},
      lastWriteError: () => writeError,
    },
    log,
    links: {},
  } as unknown as RoomDeps;
  // The part must exist before the runtime, which takes its services. Only then can register give
  // it the runtime whose simulator names it falls back on.
  const part = await rosterPart(deps);
  const league = joinLeagueServices([part.services ?? {}, identityPart(deps).services ?? {}], log);
  const { runtime, mock } = await openRuntime({ race: { start: 'green', cars: 4 }, league });
  let handlers: Handlers<RosterBridge> = {};
  const bridge = {
    register(offered: typeof handlers) {
      handlers = offered;
    },
  };
  part.register?.(bridge as unknown as BridgeServer, runtime);

  // Writes the bytes to a file and answers the file dialog with its path, so the import runs as if
  // an operator had picked it.
  async function choose(bytes: string | Uint8Array) {
    const path = join(folder, 'chosen.csv');
    await writeFile(path, bytes);
    const caller = { window: async () => ({ openFile: async () => ({ path }) }) } as unknown as BridgeCaller;
    return handlers.importRoster?.(caller);
  }
  // The mock moves on by a step first, so that the field read is one made after the last change.
  const nameOnAir = () => {
    mock.advance(1);
    return runtime.lastField()?.cars.find(({ custId }) => custId === FIRST_CUST_ID)?.driverName;
  };
  const simName = nameOnAir() ?? '';
  // One has his name from a race, the other was named in the championship.
  const entry = { carNumber: '1', team: '' };
  const entries = [
    { ...entry, custId: FIRST_CUST_ID, displayName: simName },
    { ...entry, custId: FIRST_CUST_ID + 1, displayName: 'The Boss' },
  ];
  championships.cup = { config: { ...defaultChampionshipConfig(), entries }, rounds: [] };
  const namesInCup = () => championships.cup?.config.entries.map(({ displayName }) => displayName);
  // As a spreadsheet on Windows writes it.
  const text = Buffer.from(
    `custId;displayName\r\n${FIRST_CUST_ID};Jürgen Groß\r\n${FIRST_CUST_ID + 1};Kim`,
    'latin1',
  );
  expect(await choose(text)).toMatchObject({ count: 2, leftOut: 0 });
  // The first entry still had the simulator's name and follows the list. The second had a name of
  // its own, and no earlier list named him, so he keeps it.
  expect(namesInCup()).toEqual(['Jürgen Groß', 'The Boss']);
  expect([nameOnAir(), runtime.hub.meta.rosterLoaded]).toEqual(['Jürgen Groß', true]);
  expect(await choose('pos,driver\n1,Kim')).toMatchObject({ count: 0, lacksIdColumn: true });
  // An empty file has no heads at all, so it isn't said to lack the id column.
  expect(await choose('')).toMatchObject({ count: 0, lacksIdColumn: false });
  expect(nameOnAir()).toBe('Jürgen Groß');
  await choose(`custId,displayName\n${FIRST_CUST_ID},Jürgen Groß-Klein`);
  expect(namesInCup()).toEqual(['Jürgen Groß-Klein', 'The Boss']);
  // Three lines follow the header, the blank one not counted. Two share id 5 and make one driver,
  // the last has no id: 3 - 1 leaves 2 out.
  expect(await choose('custId,displayName,Pseudónimo\n5,Twice,x\n\n5,Again,x\n,Nobody,x')).toEqual({
    count: 1,
    leftOut: 2,
    lacksIdColumn: false,
    passedOver: ['Pseudónimo'],
  });
  // The list names them no more.
  expect([nameOnAir(), namesInCup()]).toEqual([simName, [simName, 'The Boss']]);
  // A list that calls him otherwise than the one before is the owner's last word.
  for (const name of ['Kim', 'Kimi']) await choose(`custId,displayName\n${FIRST_CUST_ID + 1},${name}`);
  // "Kim" alone changed nothing, as the list before didn't name him. "Kimi" differs from the "Kim"
  // of the last list, and that renames him.
  expect(namesInCup()).toEqual([simName, 'Kimi']);
  await choose(`custId,displayName\n${FIRST_CUST_ID},Jürgen Groß`);
  const edit = (roster: string) => handlers.editRoster?.({} as BridgeCaller, roster);
  await edit('');
  expect([nameOnAir(), namesInCup()?.[0]]).toEqual([simName, simName]);

  // Whoever was corrected in the championship is meant by a list that is edited, not by the first one of everybody.
  const boss = { ...entry, custId: FIRST_CUST_ID + 1, displayName: 'The Boss' };
  const corrected: ChampionshipEntry[] = [{ ...boss, corrected: ['displayName'] }];
  championships.cup = { config: { ...defaultChampionshipConfig(), entries: corrected }, rounds: [] };
  const list = `custId,displayName\n${boss.custId},Kim`;
  await choose(list);
  expect(namesInCup()).toEqual(['The Boss']);
  // Emptied first, so that the next edit names him anew. With "Kim" in both lists, old and new
  // would be equal and he would not count as relisted.
  await edit('');
  await edit(list);
  expect(namesInCup()).toEqual(['Kim']);

  // From here the settings report a failed write, and the edit must pass that on instead of
  // answering a count.
  writeError = 'disk full';
  await expect(edit(list)).rejects.toThrow(writeError);
});

test('a name that a race took from the list without its tag goes with the list', () => {
  const entries = [{ custId: 7, displayName: 'Max Power', carNumber: '1', team: '' }];
  const championship = { config: { ...defaultChampionshipConfig(), entries }, rounds: [] };
  // The list's name has a tag that the entry's lacks. The entry still counts as named by the list,
  // and so takes the new name.
  const listed = () => 'Max Power [TTR]';
  const renamed = renameEntries(
    championship,
    () => 'Kim Lee',
    listed,
    () => false,
  );
  expect(renamed.config.entries[0]?.displayName).toBe('Kim Lee');
});
