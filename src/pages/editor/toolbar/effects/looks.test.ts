/*
 * Applies the ready effects of each target to a small document with one element. Every result has
 * to pass `faultOf`, be recognised by `hasLook` as exactly one look of its group, and be undone by
 * "none".
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { faultOf } from '../../doc/check.ts';
import { activeElement, patchStyle } from '../../doc/elements.ts';
import { hasLook, lookGroups } from './looks.ts';

const typeOf = { text: { type: 'text', text: 'P1' }, shape: { type: 'panel' }, picture: { type: 'image' } };
const selection = { ids: ['e'] };

test('each ready effect can be stored, is shown as chosen, and "None" takes it away again', () => {
  for (const [target, groups] of Object.entries(lookGroups)) {
    // The blur is there from the start to show that removing a picture's drop shadow leaves the
    // other filters as they were.
    const element = { id: 'e', frame: { x: 0, y: 0, w: 90, h: 40 }, style: { filters: { blur: 2 } } };
    const first: GraphicDoc = {
      id: 'd',
      slug: 'd',
      name: 'D',
      box: { w: 100, h: 50 },
      elements: [{ ...element, ...typeOf[target as keyof typeof typeOf] } as GraphicElement],
    };
    const styleIn = (doc: GraphicDoc) => activeElement(doc, selection)?.style ?? {};
    for (const { looks } of groups) {
      const results = looks.map((look) => {
        const doc = patchStyle(look.patch(styleIn(first)))(first, selection);
        expect(faultOf(doc)).toBe(null);
        // Two looks of a group with equal patches would both match and fail here.
        expect(looks.filter((one) => hasLook(styleIn(doc), one))).toEqual([look]);
        return doc;
      });
      // Removal starts from the last look, such as `long` or `thick`, so there is something to
      // take away.
      const last = results.at(-1) ?? first;
      const none = looks.find(({ id }) => id === 'none');
      expect(styleIn(patchStyle(none?.patch(styleIn(last)) ?? {})(last, selection))).toEqual(element.style);
    }
  }
});
