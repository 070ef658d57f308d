/*
 * Checks that the age of kept lists is measured from their newest row, by writing them once and
 * reopening the folder at different hours.
 */
import { expect, test } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { openRaceListStore } from './raceListStore.ts';

const HOUR_MS = 3_600_000;

test('a restart late in a long race keeps what happened in its first hours, the next week’s race nothing', async () => {
  const folder = tempFolder();
  const event = '1|Ring';
  const events = [1, 20].map((hour) => ({
    ...{ sessionKey: '7:2:0', carNumber: '7' },
    ...{ sessionTime: 3600 * hour, wallTime: HOUR_MS * hour },
  })) as never;
  const before = await openRaceListStore(folder, console);
  before.keep({ event, incidents: [], events });
  await before.dispose();

  // Opens a new store each time, as one gives its lists only once. At hour 21 the newest row is an
  // hour old; at 188, a week.
  const recalledAt = async (hour: number) => {
    const store = await openRaceListStore(folder, console, () => HOUR_MS * hour);
    return store.recall({ event, sessionKey: '7:2:0', sessionTime: 3600 * hour });
  };
  expect((await recalledAt(21))?.events).toHaveLength(2);
  expect(await recalledAt(188)).toBeNull();
});
