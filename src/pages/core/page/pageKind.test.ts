import { expect, test } from 'vitest';
import { hasAirNumbers, isBroadcastOutputPage, sourceKind } from './pageKind.ts';

test.each([
  ['', 'app', false],
  ['#/control', 'app', false],
  ['#/program', 'obs-program', true],
  ['#/program?control=1', 'preview', false],
  ['#/program?monitor=1', 'obs-program', true],
  ['#/program?ndi=1', 'app', true],
  ['#/overlay/ticker?x=1&control=1', 'preview', false],
  ['#/overlay/custom/ab_9', 'obs-overlay', true],
])('"%s" is a page of the kind %s, on air: %s', (hash, kind, output) => {
  expect(sourceKind(hash)).toBe(kind);
  expect(isBroadcastOutputPage(hash)).toBe(output);
});

test('commentators read the numbers that viewers see, operators those that the simulator obeys', () => {
  const pages = ['#/program', '#/overlay/ticker', '#/commentator', '#/control', '#/live-timing'];
  expect(pages.map((hash) => hasAirNumbers(hash))).toEqual([true, true, true, false, false]);
});
