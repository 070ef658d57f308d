/*
 * Checks how a design drawn on the full picture is cut down to a smaller overlay, and when it is
 * left alone.
 */
import { expect, test } from 'vitest';
import { fitElementBounds } from './fitElementBounds.ts';

const doc = {
  id: 'x',
  box: { w: 1920, h: 1080 },
  elements: [{ frame: { x: 100, y: 900, w: 200, h: 100 } }, { frame: { x: 400, y: 950, w: 300, h: 50 } }],
};

// The content spans x 100 to 700 and y 900 to 1000, so 600 × 100. The width stays and the height
// is raised to 380.
test('a design is cut down to its content, but not below the size of the overlay', () => {
  // The overlay is 560 × 380.
  expect(fitElementBounds(doc, 'relative')).toEqual({
    id: 'x',
    box: { w: 600, h: 380 },
    anchor: { x: 100, y: 900 },
    elements: [{ frame: { x: 0, y: 0, w: 200, h: 100 } }, { frame: { x: 300, y: 50, w: 300, h: 50 } }],
  });
});

test.each(['program', 'no-such-overlay'])('for "%s" it stays as it is', (key) => {
  // `toBe` asks for the very same object, not an equal copy.
  expect(fitElementBounds(doc, key)).toBe(doc);
  expect(fitElementBounds({ ...doc, elements: [] }, 'relative')).toMatchObject({ box: doc.box });
});

test('a choice that places elements does so inside the new box', () => {
  const frame = { x: 100, y: 900, w: 200, h: 50 };
  // No element has the id "cell", so its frame must stay as it was, while that of "top" moves by
  // 100 and 900 to 0, 0.
  const patches = ['top', 'cell'].map((elementId) => ({ elementId, set: { rowCount: 3, frame } }));
  const fitted = fitElementBounds(
    {
      ...doc,
      elements: doc.elements.map((element, index) => ({ ...element, id: ['top', 'foot'][index] })),
      controls: [
        { id: 'rows', label: 'Rows', kind: 'choice', options: [{ id: 'rows-3', label: '3 rows', patches }] },
      ],
    },
    'relative',
  );
  expect(fitted.controls).toMatchObject([
    {
      options: [
        { patches: [{ set: { rowCount: 3, frame: { x: 0, y: 0, w: 200, h: 50 } } }, { set: { frame } }] },
      ],
    },
  ]);
});
