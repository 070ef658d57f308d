/*
 * Feeds lists of sector times into one memory and checks the states that come out.
 * stepSectorStates changes that memory, so the calls within a test depend on their order.
 */
import { expect, test } from 'vitest';
import { freshSectorMemory, sectorDisplayState, stepSectorStates } from './sectorTiming.ts';

test('a sector is judged once against the best of its car', () => {
  const memory = freshSectorMemory();
  const judge = (...sectorTimes: (number | null)[]) =>
    stepSectorStates(memory, [{ carIdx: 4, sectorTimes }]).get(4);
  expect(judge(30.1, null)).toEqual(['pb', 'none']);
  expect(judge(29.9, 41)).toEqual(['pb', 'pb']);
  const slower = judge(30.5, 41);
  expect(slower).toEqual(['down', 'pb']);
  const states = memory.states;
  // judge builds a new list each time, so the shortcut for an unchanged list does not apply; the
  // same object comes back because keepSame holds on to equal states.
  expect(judge(30.5, 41)).toBe(slower);
  expect(memory.states).toBe(states);
  // The next lap begins; sectors that the list no longer has stay as they were.
  expect(judge(0)).toEqual(['none', 'pb']);
  // The best stays 29.9 through the empty sector, and 0.00005 above it still counts as equal, but
  // 0.0002 does not.
  expect(judge(29.90005)).toEqual(['pb', 'pb']);
  expect(judge(29.9002)).toEqual(['down', 'pb']);
});

test('the times that a new session finds count for nothing', () => {
  const old = [{ carIdx: 4, sectorTimes: [28] }];
  const memory = freshSectorMemory(old);
  // The list already seen is skipped, so its 28 is not recorded as a best and 30 can be one.
  expect(stepSectorStates(memory, old).size).toBe(0);
  expect(stepSectorStates(memory, [{ carIdx: 4, sectorTimes: [30] }]).get(4)).toEqual(['pb']);
});

test('the best of the field shows as such, an empty sector never', () => {
  expect([sectorDisplayState('down', true), sectorDisplayState('pb', false)]).toEqual(['overall', 'pb']);
  expect(sectorDisplayState('none', true)).toBe('none');
});
