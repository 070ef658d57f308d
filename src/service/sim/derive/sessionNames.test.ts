/*
 * Checks the label made from a session's name and sub-type, and whether that name means a heat
 * event.
 */
import { expect, test } from 'vitest';
import { isHeatEventName, parseSessionName } from './sessionNames.ts';

// The sub-type helps only when the name is empty: "Open  Qualify" ignores "Heat 1". A label alone
// doesn't make a heat event, as "G MAIN" shows.
test.for([
  ['heat race 2', '', 'HEAT 2', true],
  ['Heat Race', '', 'HEAT', true],
  ['HEAT3b', '', 'HEAT 3B', true],
  ['', 'Heat 1', 'HEAT 1', true],
  ['Open  Qualify', 'Heat 1', null, false],
  ['  race ', '', null, false],
  ['', '', null, false],
  ['a main', '', 'A-MAIN', true],
  ['B-Main 2', '', 'B-MAIN 2', true],
  ['CMAIN', '', 'C-MAIN', true],
  ['G Main', '', 'G MAIN', false],
  ['LCQ', '', 'LAST CHANCE', true],
  ['The last chance race', '', 'LAST CHANCE', true],
  ['Consi 2', '', 'CONSOLATION 2', true],
  ['Feature', '', 'FEATURE', true],
  ['Sunday Sprint', '', 'SUNDAY SPRINT', false],
] as const)('"%s" (%s) is %s', ([name, subType, label, isHeatEvent]) => {
  expect(parseSessionName(name, subType, true)).toBe(label);
  expect(isHeatEventName(name, subType)).toBe(isHeatEvent);
});
