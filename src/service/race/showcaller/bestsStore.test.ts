/*
 * Runs the bests store on real files in a temporary folder: records are saved and read back as
 * JSON, and files that were damaged by hand are opened again. The last table needs no file and
 * checks how earlier practice is merged with a newer record. Both builders give complete records,
 * so that a test states little more than what matters to it.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { mergePractice, type PracticeBests, type SessionBests } from './bests.ts';
import { ShowcallerBestsStore } from './bestsStore.ts';

const log = { warn: () => {} };

function session(key: string, sessionTime: number): SessionBests {
  return {
    key,
    sessionTime,
    trackId: 3,
    bounds: [0, 0.5],
    sectors: 2,
    classBest: [[1, [20, null]]],
    pbSplits: [['4:104', [20, null]]],
    bestLap: [['4:104', { time: 41, cum: null }]],
    sim: [['4:104', { value: null, changedAt: null }]],
  };
}

function practice(patch: Partial<PracticeBests> = {}): PracticeBests {
  return { eventKey: '7', sessionNum: 0, trackId: 3, bounds: [0, 0.5], classBest: [[1, [20, 22]]], ...patch };
}

test('each session is kept once, the newest first, and one damaged record costs no other', async () => {
  const folder = tempFolder();
  const path = join(folder, 'showcaller-bests.json');
  const store = await ShowcallerBestsStore.open(folder, log);
  // The second save of 7:1 replaces the first and moves to the front, so 7:1 with time 3 comes
  // before 8:1.
  for (const [key, time] of [
    ['7:1', 1],
    ['8:1', 2],
    ['7:1', 3],
  ] as const)
    store.save(session(key, time));
  store.savePractice(practice());
  // Writes at once instead of after the delay, so the file can be read on the next line.
  await store.dispose();
  const file = JSON.parse(readFileSync(path, 'utf8'));
  expect(file.sessions).toEqual([session('7:1', 3), session('8:1', 2)]);

  // The file as a whole stays valid; a string in place of the list of pairs fails this record
  // alone.
  file.sessions[0].bestLap = 'none';
  writeFileSync(path, JSON.stringify(file));
  const next = await ShowcallerBestsStore.open(folder, log);
  expect([next.load('7:1'), next.load('8:1')]).toEqual([null, session('8:1', 2)]);
  expect(next.loadPractice()).toEqual([practice()]);
});

test.each(['{"version":0,"sessions":[],"practice":[]}', '{"version":1,"sess'])(
  'a file that can’t be read is set aside: %s',
  async (text) => {
    const folder = tempFolder();
    writeFileSync(join(folder, 'showcaller-bests.json'), text);
    const store = await ShowcallerBestsStore.open(folder, log);
    expect(store.loadPractice()).toEqual([]);
    expect(readdirSync(folder)).toEqual(['showcaller-bests.json.bad']);
  },
);

// `after` holds what differs from the newer record. In the first case class 1 keeps 19 from before
// and gains 22, and class 2 is carried over.
test.each<[what: string, before: PracticeBests, after: Partial<PracticeBests>]>([
  [
    'adds up',
    practice({
      classBest: [
        [1, [19, null]],
        [2, [25, 25]],
      ],
    }),
    {
      classBest: [
        [1, [19, 22]],
        [2, [25, 25]],
      ],
    },
  ],
  ['of other sectors is dropped', practice({ bounds: [0, 0.4], classBest: [[1, [1, 1]]] }), {}],
  ['of a later session names it', practice({ sessionNum: 2 }), { sessionNum: 2 }],
  [
    'of another event is no part of it',
    practice({ eventKey: '6', sessionNum: 2, classBest: [[1, [1, 1]]] }),
    {},
  ],
])('earlier practice %s', (_what, before, after) => {
  expect(mergePractice(before, practice())).toEqual(practice(after));
});
