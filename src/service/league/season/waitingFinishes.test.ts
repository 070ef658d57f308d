/*
 * Checks the waiting list through its file: what one instance adds and dismisses, a later one on
 * the same folder must restore. The file is written in the background, so the first test polls
 * with fresh instances until the saved state is there.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { createWaitingFinishes } from './waitingFinishes.ts';

const log = { warn: () => {} };
const finish = (roundKey: string) => ({
  championshipId: 'cup',
  race: { roundKey, finish: { label: roundKey, capturedAt: '', subSessionId: 1, rows: [] } },
});
const keys = (waiting: ReturnType<typeof createWaitingFinishes>) =>
  waiting.all().map(({ race }) => race.roundKey);

test('each race of an evening waits until it is counted, also for the next day', async () => {
  const folder = tempFolder();
  const evening = createWaitingFinishes(folder, log, () => false);
  for (const key of ['one', 'two', 'one', 'three']) evening.add(finish(key));
  // The second 'one' replaces the first and moves to the end; the dismissal then removes 'two',
  // the oldest.
  expect(keys(evening)).toEqual(['two', 'one', 'three']);
  evening.dismiss(evening.all()[0]?.race);

  const nextDay = async () => {
    const day = createWaitingFinishes(folder, log, () => true);
    expect((await day.restore())?.roundKey).toBe('three');
    // Rehearsed all day long.
    for (let race = 1; race <= 20; race += 1) day.add(finish(`made up ${race}`));
    // Twelve of each kind are kept, so 9 to 20 remain of the twenty made-up races, behind both
    // real ones.
    return keys(day).slice(0, 3);
  };
  await expect.poll(nextDay).toEqual(['one', 'three', 'made up 9']);
  // A further instance finds the same list, so the made-up races of the previous one never reached
  // the file.
  expect(await nextDay()).toEqual(['one', 'three', 'made up 9']);
});

test('the one race that an older version kept is still there', async () => {
  const folder = tempFolder();
  writeFileSync(join(folder, 'waiting-finish.json'), JSON.stringify({ version: 1, waiting: finish('old') }));
  const waiting = createWaitingFinishes(folder, log, () => false);
  await waiting.restore();
  expect(keys(waiting)).toEqual(['old']);
});
