/*
 * Checks how file names are matched to drivers and numbers, and how the statuses of several
 * pictures depend on each other. Both tests share one list of candidates.
 */
import { expect, test } from 'vitest';
import { type ArtRow, artCandidates, artImportStatuses, matchArtFileName } from './artImport.ts';

/**
 * Driver 1001 is in both lists and so has two names and the number 07 as the track gives it. The
 * car with id -1 gives no candidate.
 */
const candidates = artCandidates(
  [
    { custId: 1001, name: 'Ána Ruiz' },
    { custId: 1002, name: 'Sam Hale' },
  ],
  [
    { custId: 1001, driverName: 'A Ruiz Soler', carNumber: '07' },
    { custId: 1003, driverName: 'Sam Hale', carNumber: '9' },
    { custId: -1, driverName: 'Pace Car', carNumber: '0' },
  ],
);

// Up to three digits are a car number, four or more a customer id. So 0000 is the id 0 and matches
// nobody, while 555555 is a driver without a known number.
test.each([
  ['42.png', '#42'],
  ['#007.webp', '#7'],
  ['Car 12.png', '#12'],
  ['ana_ruiz.png', '1001 #07'],
  ['A Ruiz Soler.png', '1001 #07'],
  ['ID 1001.png', '1001 #07'],
  ['555555.png', '555555 #null'],
  // Two drivers have this name.
  ['Sam Hale.png', null],
  ['0000.png', null],
  ['sponsor.png', null],
  ['.png', null],
])('%s is for %s', (fileName, expected) => {
  const target = matchArtFileName(fileName, candidates);
  const text =
    target?.kind === 'driver' ? `${target.custId} #${target.number}` : target && `#${target.number}`;
  expect(text).toBe(expected);
});

test('of two pictures for one car neither is taken until one is left out', () => {
  const row = (fileName: string, part: Partial<ArtRow> = {}): ArtRow => ({
    fileName,
    check: { state: 'ok' },
    choice: 'auto',
    number: '',
    ...part,
  });
  const statuses = (rows: ArtRow[]) => artImportStatuses(rows, candidates, 'p').map(({ status }) => status);
  // 7 and 07 become the same number and so the same key.
  expect(statuses([row('7.png'), row('07.webp'), row('8.png')])).toEqual(['conflict', 'conflict', 'ready']);
  expect(statuses([row('7.png'), row('07.webp', { choice: 'skip' })])).toEqual(['ready', 'skipped']);
  // Neither has a number, so both keys are null, and a shared null is no conflict.
  expect(statuses([row('555555.png'), row('x.png', { choice: 'number' })])).toEqual([
    'needsNumber',
    'needsNumber',
  ]);
  const [typed] = artImportStatuses([row('555555.png', { number: '031' })], candidates, 'p');
  expect(typed).toMatchObject({ status: 'ready', key: 'p:555555:31' });
});
