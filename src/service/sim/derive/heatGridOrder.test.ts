/*
 * Checks two things that build on each other: the starting grid that heatGridOrder derives from
 * earlier heats, and the identity lookup it uses to match a result row to a car of the current
 * session. The rows are partial objects cast to ResultRow, so they carry just the fields set here.
 */
import { expect, test } from 'vitest';
import type { ResultRow, RoundResult } from '#common/domain/live/raceRecords.ts';
import { buildCarIdentityLookup } from '#common/race/carIdentity.ts';
import { heatGridOrder } from './heatGridOrder.ts';

const row = (position: number, carIdx: number, patch: Partial<ResultRow> = {}) =>
  ({
    position,
    carIdx,
    custId: 100 + carIdx,
    classId: 1,
    dsq: false,
    disconnected: false,
    ...patch,
  }) as ResultRow;
const heat = (sessionNum: number, ...rows: ResultRow[]): RoundResult => ({
  sessionNum,
  roundLabel: `HEAT ${sessionNum}`,
  current: false,
  rows,
});

test('lines up the heat winners first and leaves out who was disqualified', () => {
  // The heats stand out of session order on purpose. Car 5 finishes third in session 2 and second
  // in session 3, and the later finish counts. Car 6 loses its fourth place through the
  // disqualification in session 4, and car 9 has position 0, which is no finish.
  const rounds = [
    heat(3, row(1, 3), row(2, 5), row(3, 8, { disconnected: true }), row(0, 9)),
    heat(2, row(1, 7), row(2, 4, { classId: 2 }), row(3, 5), row(4, 6)),
    heat(4, row(9, 6, { dsq: true })),
  ];
  const cars = [3, 4, 5, 6, 7, 8].map((carIdx) => ({ carIdx, custId: 100 + carIdx }));
  const grid = heatGridOrder(rounds, 5, cars, { teamRacing: false });
  expect([...grid.keys()]).toEqual([7, 3, 4, 5, 8]);
  // Third overall behind the two heat winners, yet first in class, being the only car of class 2.
  expect(grid.get(4)).toEqual({ position: 3, classPosition: 1 });
  expect(heatGridOrder(rounds, 2, cars, { teamRacing: false }).size, 'no earlier heat').toBe(0);
  expect([...heatGridOrder(rounds, 5, new Set([7]), { teamRacing: false }).keys()]).toEqual([7]);
});

test('a car is found again by its driver, in team racing by its team', () => {
  const cars = [
    { carIdx: 1, custId: 11, teamName: 'Blue ' },
    { carIdx: 2, custId: 12, teamName: 'Red' },
  ];
  const byDriver = buildCarIdentityLookup(cars, { teamRacing: false });
  expect(byDriver({ carIdx: 1, custId: 12 }), 'moved').toEqual({ carIdx: 2, loaded: true });
  // Slot 1 now belongs to driver 11, so falling back to the index would credit the wrong car.
  expect(byDriver({ carIdx: 1, custId: 99 }), 'left, slot taken').toBeNull();
  expect(byDriver({ carIdx: 5, custId: 99 }), 'left, slot free').toEqual({ carIdx: 5, loaded: false });
  const byTeam = buildCarIdentityLookup(cars, { teamRacing: true });
  expect(byTeam({ carIdx: 7, custId: 99, teamName: 'blue' })).toEqual({ carIdx: 1, loaded: true });
});
