import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { leaveTogether } from './exits.ts';

const wipes = (delayMs?: number) => ({
  enter: { kind: 'wipe', from: 'left', durationMs: 400, ...(delayMs && { delayMs }) },
});
const delays = (doc: object, choice: Parameters<typeof leaveTogether>[0]) =>
  leaveTogether(choice, 200)(doc as GraphicDoc).elements.map(({ exit }) => exit && (exit.delayMs ?? 0));

test('a graphic that leaves as it came takes its letters away before their plate', () => {
  const late = { elements: [{ id: 'plate', ...wipes() }, { id: 'name', ...wipes(100) }, { id: 'still' }] };
  expect(delays(late, 'match')).toEqual([50, 0, undefined]);
  expect(delays(late, 'fade')).toEqual([0, 0, 0]);
  const staggered = { stagger: { stepMs: 60 }, elements: ['a', 'b', 'c'].map((id) => ({ id, ...wipes() })) };
  expect(delays(staggered, 'match')).toEqual([60, 30, 0]);
});
