// What a car's record says in a roundabout way has one function that reads it. A graphic that reads it by itself forgets a
// case: who is home already, or had raced before anybody counted.
import { globSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';

const readers = {
  gapToLeaderSec: 'gapToLeader',
  pitStopCount: 'stopCount',
  bestLapFromQual: 'shownRace, which leaves the lap out',
  lastLapDeleted: 'isDeletedLap',
};
/** They write such records, or compare one car's with what it was before. */
const mayReadThem = [
  ...['resultRowsAsStandings.ts', 'gapHistory.ts', 'raceReport.ts', 'reportText.ts'],
  ...['pitCards.ts', 'usePitDisplay.ts'],
];

const files = globSync('src/pages/{overlays,logic,control}/**/*.{ts,tsx}').filter(
  (file) => !/\.test\.tsx?$/.test(file) && !file.includes('samples'),
);

test.each(Object.entries(readers))('graphics and desks ask for %s through %s', (field, reader) => {
  const reads = new RegExp(`\\b${field}\\b`);
  const raw = files.filter((file) => reads.test(readFileSync(file, 'utf8').replace(/'[^'\n]*'/g, '')));
  expect(
    raw.filter((file) => !mayReadThem.includes(basename(file))),
    reader,
  ).toEqual([]);
});
