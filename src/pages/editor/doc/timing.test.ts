/*
 * Checks when the layers of a graphic begin after a change of timing, and how long its whole
 * motion lasts. Each row of the table builds a small graphic, sends one change through retimeLayer
 * and reads the result back as the start times from layerTimings, or as the last part of the
 * refusal followed by its values. The delays are thus seen only together with the stagger, here
 * 100 ms for each layer. The last test asks docMotionLength directly.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { docMotionLength, layerTimings, type RetimeChange, retimeLayer } from './timing.ts';

const frame = { x: 0, y: 0, w: 10, h: 10 };
/**
 * Without delayMs there is no enter, so the layer counts as not moving and starts at 0 whatever
 * its index. A delay of 0 is an entrance, and begins at index times stagger.
 */
const layer = (id: string, delayMs?: number, more = {}) =>
  ({
    id,
    type: 'panel',
    frame,
    ...(delayMs !== undefined && { enter: { kind: 'slide', durationMs: 300, delayMs } }),
    ...more,
  }) as GraphicElement;
const graphic = (elements: GraphicElement[], stepMs = 100) =>
  ({ box: { w: 100, h: 100 }, stagger: { stepMs }, elements }) as unknown as GraphicDoc;

/** When each layer begins; or the reason why not. */
function starts(doc: GraphicDoc, id: string, change: RetimeChange) {
  const edited = retimeLayer(id, change)(doc, { ids: [] });
  if ('refused' in edited) return [edited.refused.split('.').at(-1), ...Object.values(edited.vars ?? {})];
  return layerTimings('doc' in edited ? edited.doc : edited).map(({ start }) => start);
}

const three = [layer('a', 0), layer('b', 0), layer('c', 0)];

// For the swap of a and b: b takes the slot at 0 but can't begin before its turn at 100, a follows
// 100 ms later at 200, and that pushes c from 200 to 300.
test.each<[what: string, layers: GraphicElement[], id: string, change: RetimeChange, expected: unknown[]]>([
  ['a layer can’t begin before its turn', three, 'c', { type: 'start', value: 150 }, ['minimumStart', 0.2]],
  ['but at any moment after it', three, 'c', { type: 'start', value: 900 }, [0, 100, 900]],
  ['nor in the past', three, 'a', { type: 'start', value: -1 }, ['negative']],
  ['nor take for ever', three, 'a', { type: 'duration', value: 10_001 }, ['tooLong']],
  ['two change places, at least 100 ms apart', three, 'a', { type: 'order', direction: 1 }, [200, 100, 300]],
  ['the first can’t come earlier', three, 'a', { type: 'order', direction: -1 }, [0, 100, 200]],
  ['one that didn’t move fades in', [layer('a')], 'a', { type: 'start', value: 500 }, [500]],
  [
    'what is locked keeps its time',
    [layer('a', 0), layer('b', 200, { locked: true })],
    'a',
    { type: 'order', direction: 1 },
    ['locked'],
  ],
  ['what is gone has none', three, 'x', { type: 'start', value: 0 }, ['missingLayer']],
])('%s', (_, layers, id, change, expected) => {
  expect(starts(graphic(layers), id, change)).toEqual(expected);
});

test('a list is in when its last row is', () => {
  const list = layer('list', undefined, {
    type: 'repeater',
    list: { type: 'standingsAll' },
    rowCount: 5,
    rowHeight: 10,
    row: [],
    rowEnter: { kind: 'fade', durationMs: 300 },
    rowStagger: { stepMs: 80 },
    exit: { kind: 'fade', durationMs: 200, delayMs: 50 },
  });
  // The fifth row begins after 4 × 80 ms and takes 300, so 620. The hold of 20,000 is cut to
  // 10,000, and the exit adds 50 + 200.
  expect(docMotionLength(graphic([list]), 20_000)).toMatchObject({
    enterEnd: 620,
    exitStart: 10_620,
    total: 10_870,
  });
  expect(docMotionLength(graphic([layer('still')]), 0).total).toBe(1);
});
