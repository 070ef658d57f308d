/*
 * Checks the ready-made movements on small made-up graphics and on the registered templates. The
 * helpers build graphics with just the fields that the recipes read, which is why they are cast to
 * the document types. The tests then run animateForMe, cascadeEntrances or applyFeel on them and
 * look at the delays, row motions or durations that come out. No state is shared: the edits return
 * a new document, and a test compares it with what went in.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { faultOf } from '../../doc/check.ts';
import { designTypes } from '../../state/designTypes.ts';
import { animateForMe } from './animateForMe.ts';
import { type CascadeOrder, cascadeEntrances } from './cascade.ts';
import { applyFeel, detectFeel } from './feels.ts';

/**
 * Frames differ in y alone, so the order of a cascade follows from that one number. `more` comes
 * last and can replace the type, as the list below does.
 */
const layer = (id: string, y: number, more = {}) =>
  ({ id, type: 'panel', frame: { x: 0, y, w: 50, h: 20 }, ...more }) as GraphicElement;
/**
 * Without an argument the delayMs key is left out altogether, as in a layer that doesn't wait.
 */
const fades = (delayMs?: number) => ({
  enter: { kind: 'fade', durationMs: 300, ...(delayMs !== undefined && { delayMs }) },
});
/**
 * The box is 100 high, so its middle, from which centreOut measures, is at 50.
 */
const graphic = (elements: GraphicElement[], more = {}) =>
  ({ box: { w: 100, h: 100 }, elements, ...more }) as unknown as GraphicDoc;
const delays = ({ elements }: GraphicDoc) => elements.map(({ enter }) => enter?.delayMs);

// Each template is tried without a type and with every design type. Faults are gathered as text
// instead of stopping at the first, so one run names all the pairs that fail.
test('whatever a graphic is, it can be animated, and the service takes it', () => {
  const refused = templateRegistry.flatMap((entry) => {
    const doc = createOverlayFromTemplate(entry, entry.id);
    return [undefined, ...designTypes.map(({ id }) => id)].flatMap((type) => {
      const fault = faultOf(animateForMe(type, 'calm')(doc));
      return fault ? [`${entry.id} as ${type}: ${fault}`] : [];
    });
  });
  expect(refused).toEqual([]);
});

// At 20 rows the list gets all three row motions, at 40 it goes without rowExit. The keys are
// looked up with `in`, so even one set to undefined would count.
test('long lists move as much as the machine of the broadcast can take', () => {
  const list = (rowCount: number) => layer('list', 0, { type: 'repeater', rowCount, row: [] });
  const rowMotions = (count: number) => {
    const [element] = animateForMe('leaderboard', 'broadcast')(graphic([list(count)])).elements;
    return ['rowEnter', 'rowStagger', 'rowExit'].filter((key) => element && key in element);
  };
  expect([20, 40].map(rowMotions)).toEqual([
    ['rowEnter', 'rowStagger', 'rowExit'],
    ['rowEnter', 'rowStagger'],
  ]);
});

// Expected delays are in the order of the layers, not of their entrance. topDown sorts by y: high
// 0, still 20, mid 45, low 80. With a step of 100, low has slot 3 and waits 300, mid has slot 2
// and waits 200. "still" has no entrance but takes slot 1 all the same. bottomUp rounds 12.6 to
// 13, so high in slot 3 waits 39. A step of -5 becomes 0, and 9999 is cut to 2000. A delay of 0 is
// stored as undefined.
test.each<[CascadeOrder, step: number, expected: unknown]>([
  ['layers', 60, [undefined, undefined, undefined, undefined]],
  ['topDown', 100, [300, undefined, undefined, 200]],
  ['bottomUp', 12.6, [undefined, undefined, 39, 13]],
  ['centreOut', -5, [undefined, undefined, undefined, undefined]],
  ['topDown', 9999, [6000, undefined, undefined, 4000]],
])('%s, %i ms', (order, step, expected) => {
  const layers = [
    layer('low', 80, fades(5)),
    layer('still', 20),
    layer('high', 0, fades(7)),
    layer('mid', 45, fades()),
  ];
  // The old stagger of 5 and the old delays of 5 and 7 must not survive next to the new ones, or
  // layers would wait twice.
  const next = cascadeEntrances(order, step)(graphic(layers, { stagger: { stepMs: 5 } }));
  expect(delays(next)).toEqual(expected);
  // Just the order of the layers is kept as a stagger; the others write their waiting into the
  // layers themselves.
  expect(next.stagger).toEqual(order === 'layers' ? { stepMs: step } : undefined);
});

test('another pace changes only what moves', () => {
  // A motion of kind "none" doesn't move, so its 5 ms must neither be changed nor counted by
  // detectFeel.
  const still = layer('still', 0, { enter: { kind: 'none', durationMs: 5 } });
  const doc = graphic([layer('a', 0, fades(50)), still]);
  const next = applyFeel('punchy')(doc);
  expect(next.elements[0]?.enter).toEqual({ kind: 'fade', durationMs: 280, delayMs: 50 });
  // The very same object is expected, not an equal one: an untouched layer keeps its identity.
  expect(next.elements[1]).toBe(still);
  expect(next).not.toHaveProperty('stagger');
  // 300 ms belongs to no pace, so the first is null. Afterwards 280 fits "punchy", and having no
  // exits at all doesn't speak against it.
  expect([doc, next].map(detectFeel)).toEqual([null, 'punchy']);
});
