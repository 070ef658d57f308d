/*
 * Pins down three helpers of the canvas: how a key press becomes the name of a shortcut, which
 * gaps around an element are measured, and which waiting elements are held back so that they don't
 * cover others. The cases are plain data, apart from one that builds a real template.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { createOverlayFromTemplate, findTemplate } from '#common/templates/registry.ts';
import { pressedKeys } from './pressedKeys.ts';
import { spacingToNeighbours } from './spacing.ts';
import { keptBack } from './standIns.ts';

const press = { key: '', code: '', ctrlKey: false, metaKey: false, altKey: false, shiftKey: false };

// Ctrl and Meta both give Mod. A Latin letter goes by `key`, so Z wins over the code KeyW, while ψ
// falls back to KeyC; brackets go by `code`, whatever Shift or the layout makes of them.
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

// The frame spans 100 to 200 both ways. The first neighbour ends at 70 beside it, a gap of 30. The
// second shares neither rows nor columns with it, so to the right the edge at 500 counts. The
// third touches it from below, and no gap of zero is reported.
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

test('of what takes turns in one place, one is seen: what is on air, what is edited', () => {
  const template = findTemplate('qorFlagBanner');
  if (!template) throw new Error('The template is gone');
  const doc = createOverlayFromTemplate(template, 'flags');
  const labels = doc.elements.filter(({ id }) => id.endsWith('-label')).map(({ id }) => id);
  const [first = '', second = '', ...others] = labels;
  const seen = (onAir: readonly string[], selected: readonly string[] = []) => {
    // Whatever isn't on air counts as waiting, bars as well as labels.
    const waiting = doc.elements.map(({ id }) => id).filter((id) => !onAir.includes(id));
    const back = keptBack(doc, waiting, selected);
    return labels.filter((id) => !back.has(id));
  };
  // With nothing on air the first label stands in; a selected one shows beside the one on air.
  expect([seen([]), seen([second]), seen([second], others.slice(0, 1))]).toEqual([
    [first],
    [second],
    [second, others[0]],
  ]);
  const ids = doc.elements.map(({ id }) => id);
  const back = keptBack(doc, ids, []);
  // With its bars, which have a place of their own beside each name.
  expect(ids.filter((id) => !back.has(id))).toEqual(ids.filter((id) => id.startsWith('qorfb-green-')));
});

test('what waits for its moment isn’t written over letters that always show', () => {
  const text = { type: 'text', text: 'A', frame: { x: 0, y: 0, w: 90, h: 20 } };
  const visible = { all: [{ binding: { scope: 'brand', field: 'leagueName' }, op: 'isEmpty' }] };
  // Spans 80 to 170 and so shares only 10 of its 90 pixels with the league's text: too little to
  // be kept back.
  const beside = { ...text.frame, x: 80 };
  const doc = {
    elements: [
      { ...text, id: 'league' },
      { ...text, id: 'track', visible },
      { ...text, id: 'beside', visible, frame: beside },
    ],
  } as unknown as GraphicDoc;
  expect([...keptBack(doc, ['track', 'beside'], [])]).toEqual(['track']);
  expect(keptBack(doc, ['beside'], []).size).toBe(0);
  // Selecting the track alone brings it into sight, but not when the league under it is selected
  // too.
  const selecting = (...ids: string[]) => keptBack(doc, ['track'], ids).has('track');
  expect([selecting('track'), selecting('league', 'track')]).toEqual([false, true]);
});
