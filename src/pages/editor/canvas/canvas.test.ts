import { expect, test } from 'vitest';
import { pressedKeys } from './pressedKeys.ts';
import { spacingToNeighbours } from './spacing.ts';

const press = { key: '', code: '', ctrlKey: false, metaKey: false, altKey: false, shiftKey: false };

test.each([
  ['Mod+Shift+]', { key: '}', code: 'BracketRight', metaKey: true, shiftKey: true }],
  // A German keyboard has its brackets elsewhere, a Greek one no C.
  ['Mod+]', { key: '+', code: 'BracketRight', ctrlKey: true }],
  ['Mod+Alt+C', { key: 'ψ', code: 'KeyC', ctrlKey: true, altKey: true }],
  // On a French one Z stands where others have W.
  ['Mod+Z', { key: 'z', code: 'KeyW', ctrlKey: true }],
  ['Delete', { key: 'Backspace', code: 'Backspace' }],
])('%s', (keys, event) => {
  expect(pressedKeys({ ...press, ...event })).toBe(keys);
});

test('only neighbours that face the element are measured, and the edges of the picture', () => {
  const frame = { x: 100, y: 100, w: 100, h: 100 };
  const others = [
    { x: 20, y: 120, w: 50, h: 20 },
    { x: 230, y: 300, w: 50, h: 20 },
    { x: 100, y: 200, w: 20, h: 20 },
  ];
  const gaps = spacingToNeighbours(frame, others, { w: 500, h: 400 });
  expect(gaps.map(({ axis, from, to, gap }) => [axis, from, to, gap])).toEqual([
    ['h', 70, 100, 30],
    ['h', 200, 500, 300],
    ['v', 0, 100, 100],
  ]);
});
