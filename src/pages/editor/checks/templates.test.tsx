/*
 * Runs the preflight checks on graphics and compares the findings with what is expected: on the
 * ready templates, on templates whose list is altered, and on small graphics that have one fault
 * each. The tests share one context, built while the module loads, so the cases differ in their
 * graphic alone. Small builders make the elements, and findings are compared as short strings of
 * ids. Where a finding offers mends, each is applied and the result is checked again.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { costLimits } from '#common/document/format/limits.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { loadTemplateElements } from '../graphic/templateElements.ts';
import { pageRuler } from '../graphic/textRuler.ts';
import type { PreflightFinding } from './findings.ts';
import { runPreflight } from './preflight.ts';
import type { PreflightContext } from './rules/types.ts';

const texts = pageRuler();
/**
 * The empty set says that no font is uploaded, which is how 'font-my-own' comes to be missing
 * below; null would stand for fonts not known yet. The elements of the templates are awaited here
 * because the tests themselves run without waiting.
 */
const context: PreflightContext = {
  fontIds: new Set(),
  screen: { w: 1920, h: 1080, safeAreas: false },
  tables: null,
  draftTables: [],
  colours: resolveThemeColours({}),
  texts,
  templates: await loadTemplateElements(),
  onAir: { championship: null, profiles: null },
};
/**
 * The id goes in as the key of the graphic too, and the expected finding ids end with it, as in
 * 'blink-g'.
 */
const found = (doc: GraphicDoc) => runPreflight(doc.id, doc, context).findings;
/**
 * A finding about a text reads 'text-contrast-g t'; one without items is its id alone, as
 * 'assets-orphaned-g'.
 */
const brief = ({ id, items = [] }: PreflightFinding) => [id, ...items.map((item) => item.id)].join(' ');

test('nothing is said about ready templates', () => {
  const said = templateRegistry.flatMap((entry) => {
    const doc = createOverlayFromTemplate(entry, entry.id);
    // With the id of its entry in place of its own, a finding points to the template it came from
    // when the comparison fails.
    return found({ ...doc, id: entry.id }).map(brief);
  });
  expect(said).toEqual([]);
});

test('a ready list stays where it stands when it is made shorter, and is warned of once it is moved', () => {
  const towers = templateRegistry.flatMap((entry) => {
    const doc = createOverlayFromTemplate(entry, entry.id);
    // Only the first repeater whose left edge lies strictly between 0 and 54 is taken. Graphics
    // with an anchor are passed over in the next step.
    const list = doc.elements.find(({ type, frame }) => type === 'repeater' && frame.x > 0 && frame.x < 54);
    return list && !doc.anchor ? [{ doc, list }] : [];
  });
  // Without a single tower both filters below would yield empty arrays, and the test would pass
  // without having checked anything.
  expect(towers.length).toBeGreaterThan(0);
  // The list is found by identity, so it has to be the very object out of doc.elements. The count
  // covers the titleSafe findings of the whole graphic, not those of the list alone.
  const nearEdge = ({ doc, list }: (typeof towers)[number], change: Partial<GraphicElement['frame']>) => {
    const changed = { ...list, frame: { ...list.frame, ...change } };
    const elements = doc.elements.map((element) => (element === list ? changed : element));
    return found({ ...doc, elements }).filter(({ check }) => check === 'titleSafe').length;
  };
  // Both filters collect the towers that break the rule, so a failure shows which ones they are. A
  // list at x 40 is first tried 20 lower in height where it stands, then at x 33 with its height
  // unchanged.
  expect(towers.filter((tower) => nearEdge(tower, { h: tower.list.frame.h - 20 }) > 0)).toEqual([]);
  expect(towers.filter((tower) => nearEdge(tower, { x: tower.list.frame.x - 7 }) === 0)).toEqual([]);
});

const box = { w: 1920, h: 1080 };
/**
 * The card below spans 100 to 700 across and 100 to 400 down, so a text of this size at (130, 130)
 * lies wholly on it.
 */
const at = (x: number, y: number, w = 300, h = 40) => ({ x, y, w, h });
const card: GraphicElement = {
  id: 'card',
  type: 'panel',
  frame: at(100, 100, 600, 300),
  style: { background: 'panel' },
};
/**
 * The style is merged last: a case that gives only a colour keeps the font size of 24, while its
 * frame or text replaces the default.
 */
const text = (id: string, more: object): GraphicElement =>
  ({
    id,
    type: 'text',
    text: 'Fastest lap',
    frame: at(130, 130),
    ...more,
    style: { fontSize: 24, ...Reflect.get(more, 'style') },
  }) as GraphicElement;
/**
 * The field serves as the id too, hence 'overflow-names-g driverName'.
 */
const live = (field: string, more: object): GraphicElement =>
  ({
    id: field,
    type: 'dataText',
    frame: at(130, 180),
    fallback: '—',
    binding: { scope: 'car', selector: { type: 'focused' }, field },
    ...more,
    style: { fontSize: 24, ...Reflect.get(more, 'style') },
  }) as GraphicElement;
/**
 * Order matters: a layer counts as ground only for those after it, so the card comes before its
 * texts.
 */
const graphic = (...elements: GraphicElement[]): GraphicDoc => ({
  id: 'g',
  slug: 'g',
  name: 'G',
  box,
  elements,
});
const doc = (one: GraphicDoc, more: Partial<GraphicDoc>): GraphicDoc => ({ ...one, ...more });
const picture = {
  id: 'old',
  dataUrl:
    'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==',
};

const long = 'Championship standings after round nine';

// What it finds, and whether one press mends it.
test.each<[string, GraphicDoc, string[], boolean]>([
  ['nothing', graphic(card, text('t', {})), [], false],
  ['dark letters', graphic(card, text('t', { style: { color: 'strip' } })), ['text-contrast-g t'], true],
  ['letters on the race', graphic(text('t', {})), ['text-on-race-g t'], true],
  [
    'a chart on the race',
    graphic({
      id: 'c',
      type: 'chart',
      chart: 'lapChart',
      metric: 'position',
      cars: { type: 'topN', n: 10 },
      frame: at(100, 100, 600, 300),
    }),
    ['chart-on-race-g c'],
    true,
  ],
  [
    'a text beside its panel',
    graphic(card, text('t', { frame: at(900, 500) })),
    ['outside-panels-g t'],
    true,
  ],
  [
    'a fast blink',
    graphic(card, text('t', { emphasis: { kind: 'blink', durationMs: 200 } })),
    ['blink-g t'],
    true,
  ],
  ['tiny letters', graphic(card, text('t', { style: { fontSize: 9 } })), ['small-text-g t'], false],
  [
    'a picture that nobody shows',
    doc(graphic(card, text('t', {})), { assets: [picture] }),
    ['assets-orphaned-g'],
    true,
  ],
  [
    'a font that is gone',
    graphic(card, text('t', { style: { fontId: 'font-my-own' } })),
    ['font-missing-g-font-my-own t'],
    false,
  ],
  [
    'lines that run out of their panel',
    graphic(
      { ...card, frame: at(130, 130, 200, 30) },
      text('t', { frame: at(130, 130, 120, 30), text: long }),
    ),
    ['text-on-race-g t'],
    true,
  ],
  [
    'a text half on its panel',
    graphic({ ...card, frame: at(100, 100, 105, 100) }, text('t', { frame: at(130, 130, 140) })),
    ['text-on-race-g t'],
    true,
  ],
  [
    'lines that run out of the picture',
    graphic(
      { ...card, frame: at(100, 700, 600, 380) },
      text('t', { frame: at(130, 1000, 60, 26), text: long, style: { fontSize: 40 } }),
    ),
    ['text-off-canvas-g t'],
    false,
  ],
  ['a text that is cut', graphic(card, text('t', { fit: 'ellipsis', text: long })), ['text-cut-g t'], false],
  [
    'a name without room',
    graphic(card, live('driverName', { frame: at(130, 180, 120) })),
    ['overflow-names-g driverName'],
    true,
  ],
  [
    'at the edge',
    graphic({ ...card, frame: at(0, 0, 600, 300) }, text('t', { frame: at(10, 10) })),
    ['safe-margin-g t'],
    true,
  ],
])('%s', (_, faulty, expected, isMended) => {
  const findings = found(faulty);
  // The whole list is compared, so a case also fails when its fault sets off a second finding.
  expect(findings.map(brief)).toEqual(expected);
  for (const { mends = [], onAir } of findings) {
    expect(onAir).toBeDefined();
    expect(mends.length > 0).toBe(isMended);
    // Each mend is applied by itself to the faulty graphic and must leave no findings at all, not
    // merely remove its own.
    for (const { apply } of mends) expect(found(apply(faulty)).map(brief)).toEqual([]);
  }
});

test('what is warned of for all that moves is not called light work', () => {
  const fades = { enter: { kind: 'fade', durationMs: 300 } };
  // Exactly as many as the limit, so reaching it must already be enough for the warning.
  const moving = Array.from({ length: costLimits.animated.warn }, (_, n) => text(`t${n}`, fades));
  const { findings, costs } = runPreflight('g', graphic(card, ...moving), context);
  expect(findings.map(({ id }) => id)).toContain('animated-g');
  expect(costs).toMatchObject([{ level: 'medium' }]);

  // Under two flags only half of them are there at once.
  const under = (value: string) => ({
    visible: { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value }] },
  });
  // Even ones show under green and odd ones under red. Of 8 texts, 4 could be seen at a time,
  // which stays below a limit of 8.
  const turns = moving.map((one, n) => ({ ...one, ...under(n % 2 ? 'red' : 'green') }) as GraphicElement);
  expect(found(graphic(card, ...turns)).map(({ id }) => id)).not.toContain('animated-g');
});
