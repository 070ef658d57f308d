/*
 * Feeds whole graphics to validateGraphicDoc and compares the outcome, mostly by changing one part
 * of a small valid graphic and expecting one error code, or null. The fixtures build on each
 * other: panels go into elements, elements into graphic, and a case spreads its change over that.
 * Since validation stops at the first fault, a case must keep valid whatever is checked before the
 * part it is about. Groups and quick controls have tables of their own, whose ids point into the
 * shared elements.
 */
import { expect, test } from 'vitest';
import { validateGraphicDoc } from './validateGraphicDoc.ts';

type Change = Record<string, unknown>;

const frame = { x: 0, y: 0, w: 100, h: 50 };
const fade = { kind: 'fade', durationMs: 300 };
/**
 * Later fields win, so a case can add to the panel or replace its frame.
 */
const panel = (id: string, more: Change = {}) => ({ id, type: 'panel', frame, ...more });
/**
 * Serves as the binding of an element, as the subject of a condition and as a choice of a
 * dataField control.
 */
const name = { scope: 'car', selector: { type: 'focused' }, field: 'driverName' };
/**
 * The tables below rely on these ids and types: cell and cell-2 exist only inside the repeater
 * rows, a has motion while b has none, and name has no fallback. Changing one of them can turn a
 * case into a test of something else.
 */
const elements = [
  { id: 'title', type: 'text', frame, text: 'Lap' },
  { id: 'name', type: 'dataText', frame, binding: name },
  { id: 'logo', type: 'image', frame, source: 'series:logo' },
  {
    id: 'rows',
    type: 'repeater',
    frame,
    list: { type: 'standingsAll' },
    rowCount: 5,
    rowHeight: 10,
    row: [panel('cell'), panel('cell-2')],
  },
  panel('a', { enter: fade, exit: fade }),
  panel('b'),
];
/**
 * The spaces around the id are deliberate: they show the trimming, and that variantOf is compared
 * with the trimmed id.
 */
const graphic = { id: ' g1 ', slug: 'g', name: 'G', box: { w: 1920, h: 1080 }, elements };
/**
 * Only the signature is real, the rest is zeros. It has to be written as latin1, where \x89 is one
 * byte; UTF-8 would make it two and spoil the signature.
 */
const picture = (bytes: number) => {
  const data = Buffer.alloc(bytes);
  data.write('\x89PNG', 'latin1');
  return `data:image/png;base64,${data.toString('base64')}`;
};
const blurred = (count: number) =>
  Array.from({ length: count }, (_, i) => panel(`p${i}`, { style: { backdropBlur: 4 } }));

/**
 * Turns a valid document into null, so that one table can hold both accepted and refused cases.
 */
const errorOf = (document: unknown) => {
  const result = validateGraphicDoc(document);
  return result.ok ? null : result.error;
};

test('a graphic is stored trimmed and dated, with what is valid of its claims', () => {
  // Each claim has something to be put right: spaces in variantOf, a priority of 500 that comes
  // back as 100, junk keys that are dropped, and a createdAt that isn't text and gives way to the
  // time passed in.
  const result = validateGraphicDoc(
    {
      ...graphic,
      variantOf: ' g0 ',
      region: { region: 'lowerThird', priority: 500, junk: 1 },
      raceDay: { follow: 'pick', junk: 1 },
      begunAs: 'sting',
      createdAt: 7,
      canvas: { w: 1920, h: 1080 },
    },
    new Date(0),
  );
  const time = '1970-01-01T00:00:00.000Z';
  expect(result).toEqual({
    ok: true,
    value: {
      ...graphic,
      id: 'g1',
      variantOf: 'g0',
      schemaVersion: 46,
      region: { region: 'lowerThird', priority: 100 },
      raceDay: { follow: 'pick' },
      begunAs: 'sting',
      canvas: { w: 1920, h: 1080 },
      createdAt: time,
      updatedAt: time,
    },
  });
  // An unusable value in these two fields is left out of the stored graphic instead of being
  // reported.
  const odd = validateGraphicDoc({ ...graphic, raceDay: 'x', begunAs: 'x' });
  for (const field of ['raceDay', 'begunAs']) expect(odd).not.toHaveProperty(`value.${field}`);
});

// Some rows fix an order or an edge. Faulty triggers win over a faulty element, and a blank asset
// id over a bad dataUrl. A box 1921 wide is refused on the default canvas, while 2560 passes with
// a canvas of that width. Five pictures of 250,000 bytes are refused only for their sum of
// 1,250,000. The repeater with 120 cells shows that cells count as elements, though the outer list
// holds just one.
test.each<[string | null, Change]>([
  ['schema_version_invalid', { schemaVersion: '46' }],
  ['schema_too_new', { schemaVersion: 47 }],
  ['id_required', { id: ' ' }],
  ['slug_required', { slug: 5 }],
  ['name_required', { name: '' }],
  ['language_invalid', { language: 'fr' }],
  ['canvas_invalid', { canvas: { w: 1920, h: 1080, d: 1 } }],
  ['box_invalid', { box: { w: '1', h: 1 } }],
  ['box_out_of_range', { box: { w: 1921, h: 1 } }],
  ['box_out_of_range', { box: { w: 0, h: 1 } }],
  [null, { canvas: { w: 2560, h: 1080 }, box: { w: 2560, h: 1080 }, anchor: { x: -2560, y: 0 } }],
  ['anchor_invalid', { anchor: { x: 0 } }],
  ['anchor_out_of_range', { anchor: { x: 0, y: -1081 } }],
  ['stagger_invalid', { stagger: { stepMs: 2001 } }],
  ['motion_invalid', { motion: 'none' }],
  ['variant_of_invalid', { variantOf: 'a'.repeat(201) }],
  ['variant_of_self', { variantOf: 'g1 ' }],
  ['region_rule_invalid', { region: { region: 'middle', priority: 1 } }],
  ['assets_invalid', { assets: {} }],
  ['too_many_assets', { assets: Array(13).fill(null) }],
  ['asset_id_required', { assets: [{ id: ' ', dataUrl: 7 }] }],
  ['asset_not_string', { assets: [{ id: 'a', dataUrl: 7 }] }],
  ['assets_total_too_large', { assets: Array(5).fill({ id: 'a', dataUrl: picture(250_000) }) }],
  ['elements_invalid', { elements: undefined }],
  ['too_many_elements', { elements: Array(121).fill(panel('a')) }],
  ['triggers_invalid', { triggers: 'x', elements: [null] }],
  ['element_invalid', { elements: [null] }],
  ['too_many_elements', { elements: [{ ...elements[3], row: Array(120).fill(panel('a')) }] }],
  [
    'too_many_bindings',
    { elements: [panel('a', { visible: { all: Array(161).fill({ binding: name, op: 'isSet' }) } })] },
  ],
  ['too_many_backdrop_blur', { elements: blurred(5) }],
  ['too_many_animated_instances', { elements: Array(73).fill(panel('a', { enter: fade })) }],
  [
    'intro_cascade_too_long',
    { elements: Array(6).fill(panel('a', { enter: fade })), stagger: { stepMs: 2000 } },
  ],
])('%s: %j', (error, change) => expect(errorOf({ ...graphic, ...change })).toBe(error));

test('what is heavy but allowed is mentioned', () => {
  // Two blurs and 24 moving panels reach the warning marks but stay under the limits that 5 and 73
  // break in the table above. The warnings are expected in this order, as blurs are totalled
  // before motion is counted.
  const heavy = [...blurred(2), ...Array(24).fill(panel('a', { enter: fade }))];
  expect(validateGraphicDoc({ ...graphic, elements: heavy })).toMatchObject({
    ok: true,
    warnings: ['backdrop_blur_high', 'motion_heavy'],
  });
});

const group = (more: Change = {}) => ({ id: 'g', name: 'Group', elementIds: ['a', 'b'], ...more });
/**
 * One slot for each member of the default group. Dropping one makes the link invalid.
 */
const slots = [
  { slotId: 's1', elementId: 'a' },
  { slotId: 's2', elementId: 'b' },
];
const component = { sourceId: 'c', revisionId: 'r1', slots };
/**
 * The property is for text and aims at slot s1, the variant restyles s2. The failing cases use a
 * slot s3, a variant w and a value of true, none of which fit.
 */
const spec = {
  properties: [{ id: 'p', label: 'Text', kind: 'text', targets: [{ slotId: 's1' }] }],
  variants: [{ id: 'v', label: 'Dark', overrides: [{ slotId: 's2', style: { color: 'text' } }] }],
};
// Pairs that differ in little: the same group twice is invalid in itself, but with another id it
// fails for sharing members. A cell is a member only when repeaterId names its repeater. Any
// variant name passes while there is no spec to hold it against, and a spec without a component is
// refused.
test.each<[string | null, unknown[]]>([
  [null, [group({ component: { ...component, variant: 'v', props: { p: 'x' } }, spec })]],
  [null, [group({ component: { ...component, variant: 'any' } })]],
  [null, [group({ elementIds: ['cell', 'cell-2'], repeaterId: 'rows' })]],
  ['group_invalid', [group({ elementIds: ['a'] })]],
  ['group_invalid', [group(), group()]],
  ['group_member_missing', [group({ elementIds: ['a', 'cell'] })]],
  ['group_member_overlap', [group(), group({ id: 'h' })]],
  ['component_link_invalid', [group({ component: { ...component, slots: slots.slice(1) } })]],
  ['component_spec_invalid', [group({ spec })]],
  [
    'component_spec_invalid',
    [group({ component, spec: { variants: [{ ...spec.variants[0], overrides: [{ slotId: 's3' }] }] } })],
  ],
  ['component_link_invalid', [group({ component: { ...component, variant: 'w' }, spec })]],
  ['component_link_invalid', [group({ component: { ...component, props: { p: true } }, spec })]],
])('groups: %s %j', (error, groups) => expect(errorOf({ ...graphic, groups })).toBe(error));

test('two elements of one name are no two members', () => {
  // Two elements for two members, so comparing numbers alone would let this pass, although b isn't
  // there.
  const twice = [panel('a'), panel('a')];
  expect(errorOf({ ...graphic, elements: twice, groups: [group()] })).toBe('group_member_missing');
});

const control = (kind: string, more: Change) => ({ id: 'c', label: 'C', kind, ...more });
const on = (...ids: string[]) => ids.map((elementId) => ({ elementId }));
/**
 * Both options make the same change to one element, so a case is about whether that change is
 * allowed there. The value x names the first option.
 */
const choice = (set: Change, elementId = 'rows') =>
  control('choice', {
    options: ['x', 'y'].map((id) => ({ id, label: id, patches: [{ elementId, set }] })),
    value: 'x',
  });
/**
 * Keeps the scope and the selector, so only the field differs from the binding that the element
 * has.
 */
const field = (key: string) => ({ ...name, field: key });
// The kind constructor is a name that plain objects inherit, so a bare lookup by kind would find
// something. Of the fields offered beside driverName, carNumber fits, position is of another type
// and team may be missing. A rowCount is refused for title because that is a text, and z because
// no option has that id.
test.each<[string | null, unknown]>([
  [null, control('color', { targets: [{ elementId: 'cell', prop: 'fill' }], live: false })],
  [null, control('toggle', { targets: on('a', 'cell') })],
  [null, control('text', { targets: on('title'), maxLength: 60 })],
  [null, control('image', { targets: on('logo') })],
  [null, control('motion', { targets: on('a'), presets: ['pop', 'fade-in'] })],
  [null, control('dataField', { targets: on('name'), fields: [name, field('carNumber')] })],
  [null, choice({ rowCount: 3, frame, style: { radius: 4 }, off: true })],
  ['quick_controls_invalid', control('toggle', { targets: on('a'), live: true })],
  ['quick_controls_invalid', control('toggle', { targets: on('a'), presets: [] })],
  ['quick_control_kind_invalid', control('constructor', {})],
  ['quick_control_target_missing', control('toggle', { targets: on('z') })],
  ['quick_control_target_type', control('text', { targets: on('name') })],
  ['quick_control_target_type', control('color', { targets: [{ elementId: 'a', prop: 'radius' }] })],
  ['quick_control_option_invalid', control('motion', { targets: on('a'), presets: ['pop', 'pop'] })],
  [
    'quick_control_field_type',
    control('dataField', { targets: on('name'), fields: [name, field('position')] }),
  ],
  // A value that may be missing needs a fallback, which the element doesn't have.
  ['quick_control_field_type', control('dataField', { targets: on('name'), fields: [name, field('team')] })],
  ['quick_control_option_invalid', choice({ rowCount: 3 }, 'title')],
  ['quick_control_option_invalid', choice({ visible: {} })],
  ['quick_control_option_invalid', choice({ style: { color: '#fff' } })],
  ['quick_control_option_invalid', { ...choice({ rowCount: 3 }), value: 'z' }],
])('quick control: %s %j', (error, one) => expect(errorOf({ ...graphic, controls: [one] })).toBe(error));

test('a quick control must know which element it changes', () => {
  // The id now stands for a panel of its own and for a cell in rows. The same toggle aimed at cell
  // passes in the table above, where the id is unique.
  const twice = [...elements, panel('cell')];
  expect(
    errorOf({ ...graphic, elements: twice, controls: [control('toggle', { targets: on('cell') })] }),
  ).toBe('quick_control_target_ambiguous');
});
