/*
 * Checks how ways out follow from entrances: when each layer starts to leave, and whether an exit
 * goes along with a changed entrance. The first test reduces a graphic to its exit delays, with
 * undefined for a layer without an exit and 0 for one without a delay. Exits here take 200 ms.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { exitFor, leaveTogether, withEnter } from './exits.ts';

const wipes = (delayMs?: number) => ({
  enter: { kind: 'wipe', from: 'left', durationMs: 400, ...(delayMs && { delayMs }) },
});
const delays = (doc: object, choice: Parameters<typeof leaveTogether>[0]) =>
  leaveTogether(choice, 200)(doc as GraphicDoc).elements.map(({ exit }) => exit && (exit.delayMs ?? 0));

test('a graphic that leaves as it came takes its letters away before their plate', () => {
  const late = { elements: [{ id: 'plate', ...wipes() }, { id: 'name', ...wipes(100) }, { id: 'still' }] };
  // The entrances end at 400 and 500 ms, and an exit of 200 for an entrance of 400 halves the gap:
  // (500 - 400) * 0.5 = 50 for the plate.
  expect(delays(late, 'match')).toEqual([50, 0, undefined]);
  expect(delays(late, 'fade')).toEqual([0, 0, 0]);
  // Steps of 60 ms put the ends at 400, 460 and 520, so gaps of 120, 60 and 0 are halved.
  const staggered = { stagger: { stepMs: 60 }, elements: ['a', 'b', 'c'].map((id) => ({ id, ...wipes() })) };
  expect(delays(staggered, 'match')).toEqual([60, 30, 0]);
});

// A fade that leaves by fading fits both `match` and `fade`; the pick decides, so the last row
// keeps its exit.
test.each([
  ['slide', 'match', undefined, 'flip'],
  ['slide', 'drop', undefined, 'slide'],
  ['slide', 'none', undefined, undefined],
  ['fade', 'match', undefined, 'flip'],
  ['fade', 'fade', 'fade', 'fade'],
] as const)(
  'what comes in by "%s" and leaves by "%s" has the same way out with another entrance only if it left as it came',
  (kind, choice, picked, expected) => {
    const enter = { kind, durationMs: 400 };
    const element = { enter, exit: exitFor(enter, choice, 200) } as GraphicElement;
    const { exit } = withEnter(element, { kind: 'flip', from: 'top', durationMs: 500 }, picked);
    // The exit keeps its own 200 ms, not the 500 of the new entrance.
    expect([exit?.kind, exit?.durationMs]).toEqual([expected, expected && 200]);
  },
);
