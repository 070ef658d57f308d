import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { textRuler } from '../../doc/place/textRuler.ts';
import type { PreflightFix } from '../findings.ts';
import { applyPreflightFix } from './applyFix.ts';

const texts = textRuler({
  styles: [],
  widthOf: (words) => words.length * 10,
  sampleOf: (element) => (element.type === 'text' ? element.text : 'Sample'),
});
const frame = { x: 100, y: 100, w: 200, h: 40 };
const text = (id: string, more: object = {}) =>
  ({ id, type: 'text', text: 'Lap', frame, style: { fontSize: 20 }, ...more }) as GraphicElement;
const graphic = (elements: readonly GraphicElement[], more: Partial<GraphicDoc> = {}): GraphicDoc => ({
  id: 'g',
  slug: 'g',
  name: 'G',
  box: { w: 400, h: 300 },
  elements,
  ...more,
});
const when = { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'caution' }] } as const;
const ruled = Array.from({ length: 8 }, (_, n) => ({ id: `rule-${n}`, when: { all: [] } }));

test.each<[string, GraphicDoc, PreflightFix, object | 'same']>([
  ['a move of less than a pixel', graphic([text('a')]), { kind: 'moveClear', dx: 0.4, dy: -0.3 }, 'same'],
  [
    'a move within the graphic',
    graphic([text('a')]),
    { kind: 'moveClear', dx: 50, dy: 0 },
    { elements: [{ frame: { x: 150 } }] },
  ],
  [
    'a move out of the graphic',
    graphic([text('a')]),
    { kind: 'moveInMargin', dx: 150, dy: 0 },
    { anchor: { x: 150, y: 0 }, elements: [{ frame }] },
  ],
  [
    'a colour of the look before one of its own',
    graphic([text('a', { style: { colorRaw: '#000000' } })]),
    { kind: 'textContrast', colours: { a: '#ffffff' }, tokens: { a: 'text' } },
    { elements: [{ style: { color: 'text' } }] },
  ],
  [
    'a colour while a rule holds',
    graphic([text('a')]),
    { kind: 'ruleTextContrast', fixes: [{ id: 'a', when, colour: '#ffffff' }] },
    { elements: [{ states: [{ when, style: { colorStyle: { raw: '#ffffff' } } }] }] },
  ],
  [
    'a ninth rule',
    graphic([text('a', { states: ruled })]),
    { kind: 'ruleTextContrast', fixes: [{ id: 'a', when, colour: '#ffffff' }] },
    'same',
  ],
  [
    'a text in a stack',
    graphic([{ id: 's', type: 'stack', direction: 'row', frame, children: [text('a')] }]),
    { kind: 'panelBehind', backs: { a: 'text' }, radius: 6 },
    { elements: [{ children: [{ style: { textShadow: { color: { raw: '#ffffff' } } } }] }] },
  ],
  [
    'texts that stand together',
    graphic([
      text('a'),
      text('b', { frame: { ...frame, y: 150 }, style: { fontSize: 30 } }),
      text('far', { frame: { ...frame, y: 250, h: 20 } }),
    ]),
    { kind: 'panelBehind', backs: { a: 'panel', b: 'panel' }, radius: 6 },
    { elements: [{ type: 'panel', frame: { x: 86, y: 92, w: 228, h: 106 } }, {}, {}, {}] },
  ],
  [
    'a text of several lines, which keeps them',
    graphic([text('a', { text: 'Championship standings after round nine' })]),
    { kind: 'shrinkText', ids: ['a'] },
    { elements: [{ fit: 'shrink', maxLines: 3 }] },
  ],
  ['a popup that is gone', graphic([text('a')]), { kind: 'popupShowWhen', trigger: 'gone' }, 'same'],
])('%s', (_, doc, fix, expected) => {
  const mended = applyPreflightFix(doc, fix, texts);
  if (expected === 'same') expect(mended).toBe(doc);
  else expect(mended).toMatchObject(expected);
});
