// Bundles come from strangers: whatever they hold, the checks answer, and in time that grows with the size alone.
import { expect, test } from 'vitest';
import { validateThemeDoc } from '../theme/validateThemeDoc.ts';
import { validateGraphicDoc } from './validateGraphicDoc.ts';

const frame = { x: 0, y: 0, w: 100, h: 50 };
/**
 * Spread into each graphic here, so a case only has to state what it adds.
 */
const head = { id: 'a', slug: 'a', name: 'A', box: { w: 100, h: 100 } };
/**
 * Later fields win, so the helpers below turn this panel into other types while it keeps the id p
 * and the frame.
 */
const panel = (more = {}) => ({ id: 'p', type: 'panel', frame, ...more });
const cars = { type: 'standingsAll' };
const focused = { type: 'focused' };
/**
 * Serves both as the binding of the name element and as the first choice of the control that
 * targets it.
 */
const name = { scope: 'car', selector: { type: 'row' }, field: 'driverName' };
/**
 * One condition reused for visibility, emphasis, a state and an armed trigger, so mutations can
 * hit conditions in several places.
 */
const inPits = {
  all: [{ binding: { scope: 'car', selector: focused, field: 'onPitRoad' }, op: 'eq', value: true }],
};

/** Uses most of what a graphic can have. */
const graphic = {
  ...head,
  stagger: { stepMs: 50 },
  region: { region: 'topLeft', priority: 5 },
  triggers: [
    {
      id: 'stop',
      scope: 'car',
      source: { scope: 'car', field: 'onPitRoad' },
      snapshot: [{ key: 'who', binding: { scope: 'car', field: 'carNumber' } }],
    },
    { id: 'flag', source: { scope: 'session', field: 'flag' }, armedWhile: inPits },
  ],
  elements: [
    panel({
      visible: inPits,
      enter: { kind: 'slide', durationMs: 300 },
      emphasis: { kind: 'glow', when: inPits },
      keyframes: [
        {
          prop: 'clip',
          keys: [
            { t: 0, v: { t: 0, r: 0, b: 0, l: 0 } },
            { t: 9, v: { t: 1, r: 0, b: 0, l: 0 }, ease: [0, 0, 1, 1] },
          ],
        },
      ],
      states: [{ when: inPits, style: { color: 'accent' } }],
      mask: {
        kind: 'polygon',
        points: [
          { x: 0, y: 0 },
          { x: 9, y: 0 },
          { x: 9, y: 9 },
        ],
      },
      style: {
        fill: {
          kind: 'linear',
          stops: [
            { at: 0, color: { token: 'accent' } },
            { at: 1, color: { raw: '#fff' } },
          ],
        },
        boxShadow: [{ x: 0, y: 1, blur: 2, spread: 0, color: { raw: 'red' } }],
      },
    }),
    {
      id: 'rows',
      type: 'repeater',
      frame,
      list: cars,
      rowCount: 5,
      rowHeight: 9,
      row: [{ id: 'name', type: 'dataText', frame, binding: name }],
      groupBy: 'class',
      groupHeader: [panel()],
      popout: {
        style: 'column',
        stats: ['gap'],
        card: { w: 100, h: 50, row: [panel()], show: 'trigger', trigger: 'stop' },
      },
    },
    {
      id: 'crawl',
      type: 'ticker',
      frame,
      list: { type: 'triggered', trigger: 'stop' },
      itemWidth: 99,
      speedPxPerSec: 60,
      maxItems: 9,
      row: [
        {
          id: 's',
          type: 'stack',
          frame,
          direction: 'row',
          children: [{ id: 'w', type: 'text', frame, text: 'x' }],
        },
      ],
    },
    {
      id: 'v',
      type: 'vector',
      frame,
      viewBox: { w: 9, h: 9 },
      paths: [{ d: 'M0 0L9 9', fill: { kind: 'none' } }],
    },
    {
      id: 'c',
      type: 'chart',
      frame,
      chart: 'line',
      metric: 'lapTime',
      cars: { type: 'chosen', carNumbers: ['7'] },
    },
  ],
  controls: [
    {
      id: 'rows',
      label: 'Rows',
      kind: 'choice',
      options: [3, 5].map((rowCount) => ({
        id: `r${rowCount}`,
        label: 'x',
        patches: [{ elementId: 'rows', set: { rowCount } }],
      })),
    },
    {
      id: 'field',
      label: 'F',
      kind: 'dataField',
      targets: [{ elementId: 'name' }],
      fields: [name, { ...name, field: 'carNumber' }],
    },
  ],
  groups: [
    {
      id: 'g',
      name: 'G',
      elementIds: ['v', 'c'],
      component: {
        sourceId: 'x',
        revisionId: 'y',
        slots: [
          { slotId: '1', elementId: 'v' },
          { slotId: '2', elementId: 'c' },
        ],
      },
      spec: { variants: [] },
    },
  ],
  sequence: { steps: [{ id: '1', targets: ['g'], holdMs: 1000 }], startOn: { trigger: 'flag' } },
};

/**
 * The counterpart for themes, filled in broadly for the same reason: mutate can only break what is
 * there.
 */
const theme = {
  id: 'a',
  name: 'A',
  base: 'qor',
  fontId: 'saira',
  colors: { accent: '#fff' },
  brand: { leagueLogo: 'data:image/png;base64,AAAA', website: 'https://example.org' },
  teamTable: { byTeam: { x: { color: 'red', logo: '' } } },
  textStyles: [{ id: 'a', name: 'A', role: 'data' }],
  sceneOverrides: { grid: 'g' },
  sceneStyles: { grid: { row: { color: 'red' } } },
  slotStates: {
    grid: {
      row: [
        {
          when: { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'in', value: ['red'] }] },
          glow: { color: 'red' },
        },
      ],
    },
  },
  sceneVariants: { 'grid.style': 'cards' },
};

/**
 * Both validations of a mutant get this one time, so the clock can't make the second answer differ
 * from the first.
 */
const now = new Date(0);

/** The same numbers in every run. */
let seed = 1;
/**
 * A multiplicative generator. The product stays below 2 ** 53, so it is exact, and as the modulus
 * is prime the seed never becomes 0, where it would stay. Results lie strictly between 0 and 1.
 * The seed is shared by the whole file, so an additional call anywhere shifts all the mutants that
 * follow.
 */
const random = () => {
  seed = (seed * 48_271) % 2_147_483_647;
  return seed / 2_147_483_647;
};
/**
 * Random is below 1, so the index stays within the list. The cast hides that an empty list would
 * give undefined; callers pass lists with something in them.
 */
const pick = <T>(items: readonly T[]): T => items[Math.floor(random() * items.length)] as T;

/**
 * JSON.parse makes __proto__ an ordinary own key, whereas writing it in an object literal would
 * set the prototype instead.
 */
const oddKey = JSON.parse('{"__proto__": {"type": "panel"}, "constructor": 1, "toString": 1}');
/**
 * Besides empty, huge and non-finite values, this holds words and parts that are valid elsewhere
 * in a document, which get past simple type checks.
 */
const odd = [
  undefined,
  null,
  true,
  0,
  -1,
  1e308,
  Number.NaN,
  Number.POSITIVE_INFINITY,
  '',
  ' ',
  'x',
  '__proto__',
  'toString',
  [],
  [null],
  {},
  oddKey,
  [oddKey],
  graphic.elements,
  focused,
  'row',
  'car',
  'trigger',
];

/** A copy with one part, however deep, exchanged for something odd or for another part. */
function mutate(value: unknown, parts: readonly unknown[]): unknown {
  // Plain values are always exchanged; an object or list is exchanged whole with a chance of 0.15,
  // and otherwise the walk goes one level down. As this applies at the top too, the entire
  // document can be replaced.
  if (typeof value !== 'object' || value === null || random() < 0.15)
    return random() < 0.5 ? pick(odd) : pick(parts);
  const keys = Object.keys(value);
  // With no key to follow, something is added instead. An empty list thereby turns into an object.
  if (keys.length === 0) return { [pick(['__proto__x', 'type', 'id'])]: pick(odd) };
  const key = pick(keys);
  // Only the path to the change is copied. The input stays untouched, which matters because every
  // round starts from the same document.
  const changed = mutate((value as Record<string, unknown>)[key], parts);
  // Object.keys gives the indexes of a list as strings, so the index is converted before
  // comparing.
  if (Array.isArray(value)) return value.map((item, i) => (String(i) === key ? changed : item));
  // A computed key defines an own property even when it is __proto__, so odd keys survive the
  // copy.
  return { ...value, [key]: changed };
}

/**
 * Lists the value itself, then everything below it, containers as well as leaves. A mutant may
 * thus hold a copy of the whole document somewhere inside itself.
 */
function partsOf(value: unknown): unknown[] {
  return [
    value,
    ...(typeof value === 'object' && value !== null ? Object.values(value).flatMap(partsOf) : []),
  ];
}

test.each([
  ['graphic', graphic, validateGraphicDoc],
  ['theme', theme, validateThemeDoc],
])('a %s with anything in any place gets an answer', (_name, document, validate) => {
  // The unchanged document has to pass first. If it didn't, most mutants could fail for that same
  // reason and the loop would show little.
  expect(validate(document)).toMatchObject({ ok: true });
  const parts = partsOf(document);
  const answers = new Set<string>();
  for (let i = 0; i < 5000; i++) {
    // About three in ten mutants are changed twice, so that two faults can meet in one document.
    const mutant = mutate(random() < 0.3 ? mutate(document, parts) : document, parts);
    // No catch around this call: a check that throws on a mutant fails the test, as it should give
    // an error code instead.
    const result = validate(mutant, now);
    answers.add(result.ok ? 'ok' : result.error);
    // What is stored can be stored again, and stays what it is.
    if (result.ok) expect(validate(result.value, now)).toMatchObject({ ok: true, value: result.value });
  }
  // Many different checks were reached, not one at the door.
  expect(answers.size).toBeGreaterThan(15);
});

/**
 * Wraps from the inside out: nested(2, stack) is a stack in a stack around one panel. The loop
 * keeps ten thousand levels from overflowing the call stack while building.
 */
const nested = (depth: number, wrap: (inner: unknown) => unknown) => {
  let element: unknown = panel();
  for (let i = 0; i < depth; i++) element = wrap(element);
  return element;
};
const stack = (inner: unknown) => panel({ type: 'stack', direction: 'row', children: [inner] });
/**
 * Has no row count or height, so the case that uses it is about depth.
 */
const repeater = (inner: unknown) => panel({ type: 'repeater', list: cars, row: [inner] });
/**
 * Forty rows at each level multiply: two levels make 40 * 40 = 1,600 inner panels and are
 * accepted, three make 64,000 and are too many.
 */
const lists = (inner: unknown) => ({ ...(repeater(inner) as object), rowCount: 40, rowHeight: 9 });
/**
 * The nesting runs through the card of the popout, while the list's own row holds just a panel.
 * This shows that cards are counted as rows are.
 */
const cards = (inner: unknown) => ({
  ...lists(panel()),
  popout: { style: 'column', stats: ['gap'], card: { w: 100, h: 50, row: [inner] } },
});
/**
 * The default length stays under the size that gives too_large, so those cases reach the check
 * they are named after. Repeat drops fractions, so the result is never longer than asked for: 'M0
 * 0' is repeated 725,000 times.
 */
const long = (text: string, length = 2_900_000) => text.repeat(length / text.length);
const fields = (length: number) => Object.fromEntries(Array.from({ length }, (_, i) => [`k${i}`, 1]));
/**
 * Few enough fields to be accepted, whereas the case with 200,000 expects too_large.
 */
const many = fields(40_000);
/**
 * Makes 20 controls with 12 options each, 240 in all. Every option patches the element p, the id
 * that panel gives, so checking the whole large element anew for each option would show in the
 * time.
 */
const everyOption = (set: object) =>
  Array.from({ length: 20 }, (_, i) => ({
    id: `c${i}`,
    label: 'x',
    kind: 'choice',
    options: Array.from({ length: 12 }, (_, j) => ({
      id: `o${j}`,
      label: 'x',
      patches: [{ elementId: 'p', set }],
    })),
  }));

// Each case has a name, the expected error and the fields laid over head; null means that the
// document has to pass. The accepted cases matter as much as the refused ones, since they keep the
// limits from becoming too tight.
test.each<[string, string | null, object]>([
  ['lists in lists', 'element_too_deep', { elements: [nested(20, repeater)] }],
  ['a row of each car for each car for each car', 'too_many_elements', { elements: [nested(3, lists)] }],
  ['the same in cards', 'too_many_elements', { elements: [nested(3, cards)] }],
  ['a hundred towers', 'too_many_elements', { elements: Array(100).fill(panel({ type: 'leaderboard' })) }],
  [
    'a text that no picture holds',
    'element_field_invalid',
    { elements: [panel({ type: 'text', text: long('a', 5000) })] },
  ],
  [
    'a hundred long texts',
    'too_many_elements',
    { elements: Array(100).fill(panel({ type: 'text', text: long('a', 4000) })) },
  ],
  [
    'a hundred glowing pictures',
    'too_many_elements',
    {
      elements: Array(100).fill(
        panel({
          frame: { x: 0, y: 0, w: 1920, h: 1080 },
          style: { glow: { color: { token: 'accent' }, blur: 64 } },
        }),
      ),
    },
  ],
  ['two lists in each other', null, { elements: [nested(2, lists)] }],
  ['stacks ten thousand deep', 'too_large', { elements: [nested(10_000, stack)] }],
  [
    'a field nested deeper than a file can be written',
    'too_large',
    { notes: nested(100, (inner) => [inner]) },
  ],
  ['4 MB of one text', 'too_large', { elements: [panel({ type: 'text', text: long('a', 4_000_000) })] }],
  [
    'a colour that never ends',
    'style_colour_invalid',
    { elements: [panel({ style: { colorRaw: `rgb(${long(' ')}` } })] },
  ],
  [
    'a fill from the network',
    'asset_missing',
    {
      elements: [
        panel({ style: { fill: { kind: 'image', assetId: 'https://example.org', mode: 'cover' } } }),
      ],
    },
  ],
  [
    'part styles from the network',
    'part_styles_invalid',
    { elements: [panel({ type: 'grid', partStyles: { row: { background: 'u\\72l(//example.org)' } } })] },
  ],
  [
    'a path of 2.9 MB',
    'vector_data_too_large',
    { elements: [panel({ type: 'vector', viewBox: { w: 9, h: 9 }, paths: [{ d: long('M0 0') }] })] },
  ],
  [
    'five thousand cells',
    'too_many_elements',
    {
      elements: [
        panel({
          type: 'repeater',
          list: cars,
          row: Array(5000).fill({ id: 'a', type: 'flag', frame: { x: 0, y: 0, w: 1, h: 1 } }),
        }),
      ],
    },
  ],
  ['an element of 200,000 fields', 'too_large', { elements: [panel(fields(200_000))] }],
  [
    '240 options for an element of 40,000 fields',
    null,
    { elements: [panel(many)], controls: everyOption({ off: true }) },
  ],
  [
    '240 options for a style of 40,000 fields',
    null,
    { elements: [panel({ style: many })], controls: everyOption({ style: { radius: 1 } }) },
  ],
  [
    '240 options for a long path',
    null,
    {
      elements: [panel({ type: 'vector', viewBox: { w: 9, h: 9 }, paths: [{ d: long('M0 0', 240_000) }] })],
      controls: everyOption({ off: true }),
    },
  ],
])('%s: %s, within seconds', (_name, error, change) => {
  // The document was built when the table was made, so the time covers the validation and not the
  // building of long texts.
  const start = performance.now();
  const result = validateGraphicDoc({ ...head, ...change });
  // Naming the exact error shows which limit stopped the document; a fast refusal for some other
  // reason would fail.
  expect(result.ok ? null : result.error).toBe(error);
  expect(performance.now() - start).toBeLessThan(5000);
});
