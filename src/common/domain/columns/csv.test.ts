import { expect, test } from 'vitest';
import {
  csvColumns,
  resultHeaders,
  rosterHeaders,
  standingsHeaders,
  writtenResultHeaders,
  writtenStandingsHeaders,
} from './csv.ts';

test('headers are found by any of their names, the left-most first', () => {
  expect(csvColumns(['Pos', ' Driver ', 'CAR', 'number', 'class', 'id', 'notes'], resultHeaders)).toEqual({
    finishPos: 0,
    driver: 1,
    carNumber: 2,
    classPos: 4,
    carClass: 4,
    custId: 5,
  });
});

test.each<[string, readonly string[], Parameters<typeof csvColumns>[1]]>([
  ['results', writtenResultHeaders, resultHeaders],
  ['standings', writtenStandingsHeaders, standingsHeaders],
])('the program finds every column of the %s that it writes', (_, written, headers) => {
  expect(Object.values(csvColumns(written, headers)).sort()).toEqual([...written.keys()].sort());
});

test('one list of drivers serves the broadcast and the championship', () => {
  for (const head of [
    ['custId', 'displayName'],
    ['custId', 'Name'],
    ['cust_id', 'Name'],
  ]) {
    expect(csvColumns(head, rosterHeaders)).toEqual({ custId: 0, displayName: 1 });
    expect(csvColumns(head, standingsHeaders)).toEqual({ custId: 0, driver: 1 });
  }
});
