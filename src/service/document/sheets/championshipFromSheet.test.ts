/*
 * Runs whole snapshots through `championshipFromSheet` and looks at the championship that comes
 * out. The first test mixes good and odd input in one workbook, the others take up shared cars and
 * places within a class. Ids below zero stand for drivers whom the sheet gives no id.
 */
import { expect, test } from 'vitest';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { championshipFromSheet } from './championshipFromSheet.ts';

test('drivers without an id keep apart, rounds are told by their key, and what a sheet doesn’t know stays', () => {
  const before = emptyChampionshipStore();
  const entry = { custId: 4711, displayName: 'K', carNumber: '1', team: 'Red', carClass: 'GT3' };
  // The known store has Kim with his team and class, which his roster row leaves out. "07" and "7"
  // are the same number but must stay two drivers.
  const made = championshipFromSheet(
    {
      name: 'Workbook',
      settings: { name: ' Cup ', qualifyTop: 'Top 10' },
      roster: [
        { custId: 4711, carNumber: 1, driver: 'Kim' },
        { carNumber: '07', driver: 'Lee' },
        { carNumber: '7', driver: 'Max' },
        'nonsense',
      ],
      results: [
        { roundKey: 'a', round: 'Saltmere', carNumber: '07', finishPos: 1, multiplier: 0 },
        { roundKey: 'a', carNumber: '7', finishPos: 'first', multiplier: 2, points: 0 },
        { carNumber: 'X', finishPos: 1 },
        { custId: 5, finishPos: 1, dsq: true },
      ],
      points: [
        ...[1, 2, 4].map((position) => ({ position, points: 26 - position })),
        ...[
          { position: 'fl', points: '0.5' },
          { position: 'drop', points: -2 },
          { position: 1e9, points: 5 },
        ],
      ],
    },
    { ...before, config: { ...before.config, entries: [entry], teamsDeclaredOnly: true } },
  );
  const [kim, lee, max, x, five] = made.config.entries;
  expect(kim).toEqual({ ...entry, displayName: 'Kim' });
  // Lee's id comes from his car, 07. A driver with only an id is shown by it.
  expect([lee?.custId, lee?.displayName, max?.displayName, five?.displayName]).toEqual([
    -7,
    'Lee',
    'Max',
    '#5',
  ]);
  // Max's car would give -7 again, and "X" has no number in it, so both get ids from a range far
  // below.
  for (const id of [max?.custId, x?.custId]) expect(id).toBeLessThanOrEqual(-1_000_000);
  // Place 3 is missing between 2 and 4 and gets 0; the fourth gets 26 - 4 = 22. Place 1e9 is
  // ignored, and -2 dropped results become 0.
  expect(made.config).toMatchObject({
    name: 'Cup',
    qualifyTop: 10,
    teamsDeclaredOnly: true,
    points: { positionPoints: [25, 24, 0, 22], fastestLapPoints: 0.5, dropWorst: 0 },
  });
  // The first multiplier above 0 counts for the round, so 0 gives way to 2. A result without a
  // round gets its number from the rounds so far: one is there, so it is `r2`.
  expect(made.rounds.map(({ roundId, label, multiplier }) => [roundId, label, multiplier])).toEqual([
    ['sheet-a', 'Saltmere', 2],
    ['sheet-r2', 'Round 2', 1],
    ['sheet-r3', 'Round 3', 1],
  ]);
  // Absent points leave the override null, while a 0 in the sheet is kept as 0. "first" is no
  // number, so the place is 0.
  expect(made.rounds[0]?.rows).toMatchObject([
    { custId: -7, finishPos: 1, pointsOverride: null },
    { custId: max?.custId, finishPos: 0, pointsOverride: 0 },
  ]);
});

test('drivers who share a car keep their own results, also without ids', () => {
  const roster = ['Kim', 'Lee'].map((driver) => ({ carNumber: '7', driver }));
  const results = ['Kim', 'Lee', 'K. Im'].map((driver, index) => ({
    carNumber: '7',
    driver,
    round: index + 1,
  }));
  const { config, rounds } = championshipFromSheet({ roster, results });
  const [kim, lee, ...others] = config.entries.map(({ custId }) => custId);
  expect(others).toEqual([]);
  // "K. Im" is in no roster row. His result goes to Lee, the later of the two in car 7, and makes
  // no third entry.
  expect(rounds.map(({ rows }) => rows[0]?.custId)).toEqual([kim, lee, lee]);
  expect(kim).not.toBe(lee);
});

test('where classes race together each has its own winner', () => {
  const { config, rounds } = emptyChampionshipStore();
  const entries = ['GT3', 'GT4', 'GT3', 'GT4'].map((carClass, index) => ({
    custId: index + 1,
    displayName: 'K',
    carNumber: '',
    team: '',
    carClass,
  }));
  // These rows name no class, so it has to come from the known entries.
  const results = entries.map(({ custId }, index) => ({ roundKey: 'a', custId, finishPos: index + 1 }));
  const made = championshipFromSheet({ roster: [], results }, { config: { ...config, entries }, rounds });
  // Places 1 and 3 are GT3 and become 1 and 2 there; 2 and 4 do the same in GT4.
  expect(made.rounds[0]?.rows.map(({ classPos }) => classPos)).toEqual([1, 1, 2, 2]);
});
