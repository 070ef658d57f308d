/*
 * Checks what pages are by their fragment alone, passed in as an argument, so no window or
 * location has to be stubbed.
 */
import { expect, test } from 'vitest';
import { hasAirNumbers, isBroadcastOutputPage, sourceKind } from './pageKind.ts';

// The flag control=1 outweighs the route, also behind another parameter. With ndi=1 the program
// calls itself an app and still counts as output.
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

test('previews and commentators have the numbers that viewers see, operators those that the simulator obeys', () => {
  const onAir = ['#/program', '#/program?control=1', '#/overlay/ticker', '#/commentator'];
  expect([...onAir, '#/control', '#/live-timing'].filter((hash) => hasAirNumbers(hash))).toEqual(onAir);
});
