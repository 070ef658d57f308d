import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { resolveThemeColours } from '../../../core/theme/resolveThemeColours.ts';
import { paintAll, paintPatch } from './applyBrand.ts';

const frame = { x: 0, y: 0, w: 100, h: 40 };
/**
 * The id is the type, so a second element of one type needs its own id through `more`.
 */
const element = (type: GraphicElement['type'], more: object = {}) =>
  ({ id: type, type, frame, text: 'Lap', ...more }) as unknown as GraphicElement;
const [panel, text, map] = [element('panel'), element('text'), element('trackMap')];

test.each([
  [[panel, element('stack')], { fill: { kind: 'solid', color: { token: 'accent' } } }],
  [[text, element('icon')], { colorStyle: { token: 'accent' } }],
  [[panel, text], 'oneKind'],
  [[panel, map], 'colour'],
  [[], 'colour'],
])('a colour for %j', (elements, patch) => {
  const found = paintPatch(elements, 'accent');
  // The round trip through JSON drops keys that are undefined, so the table lists only what a
  // patch sets; the two refusals are plain strings and skip it.
  expect(typeof found === 'string' ? found : JSON.parse(JSON.stringify(found))).toEqual(patch);
});

test('all surfaces take a colour but locked ones, and the texts on them can still be read', () => {
  const locked = element('panel', { id: 'locked', locked: true });
  const doc = { elements: [locked, panel, text] } as unknown as GraphicDoc;
  const next = paintAll('surfaces', 'text', resolveThemeColours({}))(doc);
  // `toBe` asks for the same object: `mapFree` hands a locked element back without a copy.
  expect(next.elements[0]).toBe(locked);
  expect(next.elements[1]?.style?.fill).toEqual({ kind: 'solid', color: { token: 'text' } });
  // The panel now has the token that unstyled texts use, so the text would vanish on it and must
  // move to another ink.
  expect(next.elements[2]?.style?.colorStyle).toMatchObject({ token: expect.stringMatching(/panel|strip/) });
});
