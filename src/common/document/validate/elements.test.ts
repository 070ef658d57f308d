/*
 * Runs validateElement over a valid sample of each listed element type, then over small changes to
 * those samples, and pins the code that each change gives. Since a change is laid over a sample
 * that passes, the code can be put down to the change or to the place it is checked in. That place
 * is by default the top level of a document with one asset and two triggers; some rows stand
 * inside a list instead. The tests at the end build nested stacks and read the warnings of a
 * context.
 */
import { expect, test } from 'vitest';
import { type DocContext, docContext, rowContext } from './context.ts';
import { validateElement } from './validateElement.ts';

/**
 * Any field may hold any value, so the rows can describe elements that the real types would
 * refuse.
 */
type Change = Record<string, unknown>;

/**
 * Children in the stack rows are measured against this size: a cell as wide as its stack fits, but
 * one with w 101 or x 4 gives stack_child_position.
 */
const frame = { x: 0, y: 0, w: 100, h: 50 };
const red = { raw: '#f00' };
/**
 * Needs no row around it, unlike `row`, so samples that name a car are valid at the top level too.
 */
const focused = { type: 'focused' };
const ofCar = (field: string) => ({ scope: 'car', selector: focused, field });
/**
 * Stands only in rows where a colour bound to data must be refused: in colour keyframes, duotones
 * and the ring of a photo.
 */
const boundColour = { bind: ofCar('classColor') };
/**
 * The operand has to be a boolean like the field; otherwise the states below would fail on their
 * condition and not on what they test.
 */
const inPits = { all: [{ binding: ofCar('onPitRoad'), op: 'eq', value: true }] };
const key = (t: number, v: unknown = 0) => ({ t, v });
/**
 * `more` replaces fields of the single track, not of the element. A row that changes only `prop`
 * keeps the keys at 0 and 100.
 */
const track = (more: Change) => ({ keyframes: [{ prop: 'x', keys: [key(0), key(100)], ...more }] });

const cell = { id: 'cell', type: 'panel', frame };
/**
 * Fits only in a list whose items have a `lap`, such as the `carLaps` of the ticker sample; at the
 * top level the binding would give item_binding_outside_list.
 */
const textCell = { ...cell, type: 'dataText', binding: { scope: 'item', field: 'lap' } };
/**
 * Passes with the asset source of the image sample, but is refused in a row, with a `series:`
 * source and on an image within a stack.
 */
const clip = { id: `clip-${'0'.repeat(64)}`, playback: 'loop' };

/** A valid element of each type that has fields of its own. */
const valid: Record<string, Change> = {
  panel: {},
  text: { text: 'Lap' },
  dataText: { binding: ofCar('driverName') },
  image: { source: 'asset:a1' },
  progress: { binding: ofCar('lapDistPct'), range: { min: 0, max: 1 } },
  flag: {},
  repeater: { list: { type: 'topN', n: 3 }, row: [cell], rowCount: 3, rowHeight: 20 },
  carRender: { car: focused },
  tyre: { car: focused, shape: 'square', labelInk: 'readable' },
  sectors: { car: focused },
  icon: { icon: 'trophy' },
  trackMap: { showCars: true },
  leaderboard: {},
  stack: { direction: 'row', children: [cell] },
  vector: { viewBox: { w: 10, h: 10 }, paths: [{ d: 'M0 0L10 10', stroke: { color: red, width: 1 } }] },
  driverPhoto: { car: focused },
  chart: { chart: 'lapChart', metric: 'position', cars: { type: 'topN', n: 10 } },
  cameraFrame: { source: { kind: 'car', car: focused } },
  nationFlag: { binding: ofCar('country') },
  ticker: {
    list: { type: 'carLaps', car: focused },
    itemWidth: 200,
    speedPxPerSec: 60,
    maxItems: 10,
    row: [textCell],
  },
  builtinScene: { scene: 'leaderboard' },
};

/**
 * Neither trigger keeps any values; they differ in that only `stop` is car-scoped. A popout card
 * therefore passes with `stop`, while `yellow` is refused there and as the list of a ticker. `a1`
 * is the only asset, so `a2` is the missing one in the rows below.
 */
const top = docContext(
  { assets: [{ id: 'a1' }] },
  {
    snapshots: new Map([
      ['stop', new Map()],
      ['yellow', new Map()],
    ]),
    carScoped: new Set(['stop']),
  },
);
/**
 * Shares assets and triggers with `top`. It serves the elements that a row refuses: charts, camera
 * frames, built-in scenes, tickers and animated images.
 */
const inRow = rowContext(top, { type: 'standingsAll' });
/**
 * Later spreads win, so a change replaces whole fields of the sample, even `id` and `type`, and a
 * nested record must be given in full. Setting a field to undefined takes it away, as the image
 * row with a binding does with `source`. Each call gets new counts, so no row adds to those of
 * another; `warnings` and `known` are still the sets of the shared context.
 */
const check = (type: string, change: Change = {}, place: DocContext = top) =>
  validateElement(
    { id: 'a', type, frame, ...valid[type], ...change },
    { ...place, counts: docContext({}).counts },
  );

// The rows further down rest on this: were a sample itself faulty, the code of a change to it
// would prove nothing. A sample added to `valid` is tested here without further work.
test.each(Object.keys(valid))('a plain %s is valid', (type) => expect(check(type)).toBeNull());

/**
 * `more` comes last and may replace `when` too, which is how the row with an empty `all` reaches
 * state_when_empty.
 */
const states = (more: Change) => ({ states: [{ when: inPits, ...more }] });
const card = { w: 100, h: 50, row: [cell] };
/**
 * `more` is spread inside the popout, so a row can change one of its fields and keep the others.
 */
const popout = (more: Change) => ({ popout: { style: 'column', stats: ['gap'], ...more } });

// Each row gives the sample, the expected code, the change and, if not `top`, the place. Rows with
// null often sit beside a faulty twin and mark the border: looped opacity keys up to 500 pass, up
// to 499 they are too fast; the team binding passes with a fallback and fails without.
// `constructor`, `toString` and `__proto__` are names that plain objects inherit, and they must be
// refused like any other unknown word. Where an element has two faults, as with `off` and `style`,
// the expected code also pins the order of the checks.
test.each<[string, string | null, Change, DocContext?]>([
  ['panel', 'element_type_unknown', { type: 'constructor' }],
  ['panel', 'element_id_invalid', { id: '_a' }],
  ['panel', 'element_id_invalid', { id: 'a'.repeat(121) }],
  ['panel', 'element_name_invalid', { name: 'a'.repeat(81) }],
  ['panel', 'element_frame_invalid', { frame: { ...frame, w: null } }],
  ['panel', 'condition_invalid', { visible: {} }],
  ['panel', 'anim_duration_invalid', { exit: { kind: 'fade' } }],
  ['panel', 'element_off_invalid', { off: 1 }],
  ['panel', 'element_locked_invalid', { locked: false }],
  // The features of an element come before its style.
  ['panel', 'element_off_invalid', { off: 1, style: { color: '#fff' } }],
  ['panel', 'style_slot_unknown', { style: { color: '#fff' } }],

  [
    'panel',
    null,
    states({ id: 's', style: { color: 'accent' }, hide: false, transitionEasing: [0, -1, 1, 2] }),
  ],
  ['panel', 'states_invalid', { states: {} }],
  ['panel', 'states_too_many', { states: Array(9).fill({ when: inPits }) }],
  [
    'panel',
    'states_invalid',
    {
      states: [
        { id: 's', when: inPits },
        { id: 's', when: inPits },
      ],
    },
  ],
  ['panel', 'state_when_empty', states({ when: { all: [] } })],
  ['panel', 'state_style_prop_unsupported', states({ style: { backdropBlur: 4 } })],
  ['panel', 'style_invalid', states({ style: 'red' })],
  ['panel', 'states_invalid', states({ transitionMs: 10_001 })],
  ['panel', 'easing_invalid', states({ transitionEasing: [2, 0, 1, 1] })],

  ['panel', null, track({ prop: 'color', keys: [key(0, red), key(1, { token: 'accent', alpha: 0 })] })],
  ['panel', 'keyframes_invalid', { keyframes: [...track({}).keyframes, ...track({}).keyframes] }],
  ['panel', 'keyframes_invalid', track({ prop: 'toString' })],
  ['panel', 'keyframes_invalid', track({ keys: [key(0), key(200), key(200)] })],
  ['panel', 'keyframe_value_invalid', track({ prop: 'color', keys: [key(0, boundColour), key(1, red)] })],
  [
    'panel',
    'keyframe_value_invalid',
    track({ prop: 'clip', keys: [key(0, { t: 60, r: 0, b: 40, l: 0 }), key(1)] }),
  ],
  ['panel', 'easing_invalid', track({ keys: [key(0), { ...key(1), ease: 'bounce' }] })],
  ['panel', 'keyframe_loop_too_fast', track({ prop: 'opacity', repeat: 'loop', keys: [key(0), key(499)] })],
  ['panel', null, track({ prop: 'opacity', repeat: 'loop', keys: [key(0), key(500)] })],

  ['panel', null, { mask: { kind: 'image', assetId: 'a1', fit: 'stretch' } }],
  ['panel', 'asset_missing', { mask: { kind: 'image', assetId: 'a2' } }],
  ['panel', 'mask_invalid', { mask: { kind: 'polygon', points: Array(13).fill({ x: 0, y: 0 }) } }],
  ['panel', 'mask_invalid', { mask: { kind: 'circle', radiusPct: 1 } }],
  ['panel', 'mask_with_clip_path', { mask: { kind: 'circle' }, style: { clipPath: {} } }],
  ['panel', 'max_lines_invalid', { maxLines: 2 }],
  [
    'panel',
    'text_animator_invalid',
    { textAnimator: { by: 'word', kind: 'fade', durationMs: 1, staggerMs: 1 } },
  ],

  [
    'text',
    null,
    {
      versions: { de: 'Runde' },
      maxLines: 2,
      textAnimator: { by: 'word', kind: 'fade', durationMs: 1, staggerMs: 1 },
    },
  ],
  ['text', 'element_field_invalid', { text: { toString: 1 } }],
  ['text', 'text_version_with_i18n_key', { versions: {}, i18nKey: 'overlay.lap' }],
  ['text', 'text_version_primary', { versions: { en: 'Lap' } }],
  ['text', 'text_version_invalid', { versions: { de: ' ' } }],

  ['dataText', null, { binding: ofCar('team'), fallback: { mode: 'hide' } }],
  ['dataText', 'fallback_required', { binding: ofCar('team') }],
  ['dataText', 'fallback_required', { binding: ofCar('team'), fallback: { mode: 'text', text: '' } }],
  ['dataText', 'fallback_invalid', { fallback: { mode: 'blank' } }],
  ['dataText', null, { formatWords: { lapsDown: '+{n} laps', leader: 'Leader' } }],
  ['dataText', 'format_words_invalid', { formatWords: { lapsDown: '{n}{n}' } }],
  ['dataText', 'format_words_invalid', { formatWords: { leader: 'a'.repeat(25) } }],
  ['dataText', 'element_field_invalid', { format: 'hex' }],

  ['image', null, { source: undefined, binding: ofCar('teamLogo') }],
  ['image', 'image_binding_not_image', { binding: ofCar('driverName') }],
  ['image', 'asset_missing', { source: 'asset:a2' }],
  ['image', 'image_source_invalid', { source: 'https://example.org/x.png' }],
  ['image', 'image_tint_invalid', { tintMode: 'tinted' }],
  ['image', null, { animation: clip }],
  ['image', 'image_animation_invalid', { animation: clip }, inRow],
  ['image', 'image_animation_invalid', { animation: clip, source: 'series:logo' }],

  ['progress', 'progress_not_numeric', { binding: ofCar('driverName') }],
  ['progress', 'progress_range_invalid', { range: { min: 1, max: 1 } }],
  ['progress', 'fallback_invalid', { fallback: 2 }],
  ['carRender', 'car_render_sources_invalid', { sources: ['livery', 'livery'] }],
  ['carRender', 'selector_row_outside_repeater', { car: { type: 'row' } }],
  ['tyre', 'element_field_invalid', { shape: 'star' }],
  ['icon', 'element_field_invalid', { icon: 'skull' }],
  ['icon', null, { icon: { weatherFrom: 'trackWetness', images: { sun: 'asset:a1' } } }],
  [
    'icon',
    'element_field_invalid',
    { icon: { weatherFrom: 'trackWetness', images: { sun: '//example.org' } } },
  ],
  ['leaderboard', null, { partStyles: { row: { color: '#fff' } } }],
  [
    'leaderboard',
    'part_styles_invalid',
    { partStyles: { row: { background: 'url(https://example.org/x.png)' } } },
  ],

  ['repeater', 'repeater_list_invalid', { list: { type: 'topN' } }],
  ['repeater', 'trigger_ref_unknown', { list: { type: 'triggered', trigger: 'none' } }],
  ['repeater', 'element_field_invalid', { row: undefined }],
  ['repeater', 'element_field_invalid', { columns: 13 }],
  ['repeater', 'group_header_without_group_by', { groupHeader: [cell] }],
  ['repeater', 'anim_kind_invalid', { rowEnter: {} }],
  ['repeater', 'element_id_invalid', { row: [{ ...cell, id: '' }] }],
  ['repeater', 'repeater_popout_invalid', popout({ style: 'swap', width: 100 })],
  ['repeater', 'repeater_popout_invalid', popout({ stats: ['gap', 'gap'] })],
  ['repeater', 'repeater_popout_invalid', popout({ stats: ['fuel'] })],
  ['repeater', null, popout({ card: { ...card, show: 'trigger', trigger: 'stop' } })],
  [
    'repeater',
    'repeater_popout_card_invalid',
    popout({ card: { ...card, show: 'trigger', trigger: 'yellow' } }),
  ],
  ['repeater', 'repeater_popout_card_invalid', popout({ card: { ...card, w: 99 } })],
  ['repeater', 'too_many_row_children', popout({ card: { ...card, row: Array(13).fill(cell) } })],

  ['stack', 'stack_invalid', { children: [] }],
  ['stack', 'stack_invalid', { minW: 101 }],
  ['stack', 'stack_child_type_unsupported', { children: [{ ...cell, type: 'chart' }] }],
  ['stack', 'stack_child_type_unsupported', { children: [{ ...cell, type: 'image', animation: clip }] }],
  ['stack', 'stack_child_position', { children: [cell, { ...cell, frame: { ...frame, x: 4 } }] }],
  ['stack', 'stack_child_position', { children: [{ ...cell, frame: { ...frame, w: 101 } }] }],
  ['stack', 'stack_item_invalid', { children: [{ ...cell, item: { grow: 1 } }] }],

  ['vector', 'vector_path_invalid', { paths: [{ d: 'url(#x)' }] }],
  ['vector', 'vector_path_invalid', { paths: [{ d: 'M0 0R1 1 2 2' }] }],
  ['vector', 'vector_invalid', { viewBox: { w: 0, h: 10 } }],
  ['vector', 'vector_fill_invalid', { paths: [{ d: 'M0 0L1 1', fill: { kind: 'none', color: red } }] }],
  [
    'vector',
    'vector_invalid',
    { paths: [{ d: 'M0 0L1 1', stroke: { color: red, width: 1, dash: [0, 0] } }] },
  ],

  [
    'driverPhoto',
    'photo_treatment_invalid',
    { treatment: { kind: 'duotone', dark: boundColour, light: red } },
  ],
  ['driverPhoto', 'driver_photo_invalid', { ring: { width: 2, color: boundColour } }],
  ['driverPhoto', 'mask_invalid', { shape: { kind: 'image', assetId: 'a1' } }],
  ['chart', 'chart_in_repeater', {}, inRow],
  ['chart', 'chart_invalid', {}, { ...top, stackDepth: 1 }],
  ['chart', 'chart_invalid', { showAverage: true }],
  ['chart', 'chart_points_over_cap', { lapWindow: 20, maxPoints: 199 }],
  ['cameraFrame', 'camera_in_repeater', {}, inRow],
  ['cameraFrame', 'camera_source_invalid', { source: { kind: 'crew', memberId: '' } }],
  ['cameraFrame', 'camera_frame_invalid', { fallback: 'image' }],
  ['nationFlag', 'nation_flag_binding_not_country', { binding: ofCar('driverName') }],
  ['nationFlag', 'nation_flag_invalid', { shape: 'wave' }],
  ['builtinScene', 'builtin_scene_in_repeater', {}, inRow],
  ['builtinScene', 'builtin_scene_unknown', { scene: '__proto__' }],

  ['ticker', 'ticker_in_repeater', {}, inRow],
  ['ticker', 'ticker_invalid', { maxItems: 41 }],
  [
    'ticker',
    'too_many_row_children',
    { row: [...Array(10).fill(cell), { ...cell, type: 'stack', children: Array(3).fill(cell) }] },
  ],
  ['ticker', 'item_field_wrong_kind', { row: [{ ...textCell, binding: { scope: 'item', field: 'stint' } }] }],
  ['ticker', 'trigger_ref_not_car_scoped', { list: { type: 'triggered', trigger: 'yellow' } }],
  ['ticker', 'item_list_car_row', { list: { type: 'recentForm', car: { type: 'row' } } }],
  ['ticker', 'item_list_invalid', { list: { type: 'stageResults', stage: 0 } }],
  ['ticker', 'item_list_invalid', { list: { type: 'sessionResults', session: { sessionNum: 1000 } } }],
  ['ticker', 'championship_list_invalid', { list: { type: 'championshipStandings', fromRank: 0 } }],
  [
    'ticker',
    'championship_list_invalid',
    { list: { type: 'championshipStandings', carClass: 'a'.repeat(81) } },
  ],
  ['ticker', 'repeater_custom_binding_invalid', { list: { type: 'customData' } }],
])('%s %s: %j', (type, error, change, place) => expect(check(type, change, place)).toBe(error));

// The built stack is passed as the change, so it replaces the sample's `id` and `children`, and
// the outermost stack counts as the first level. All parts carry the id `cell`, and the first case
// passes nonetheless, so repeated ids are no fault at this level.
test('stacks nest three deep and hold 24 elements', () => {
  const stack = (children: unknown[]): Change => ({ ...cell, type: 'stack', direction: 'row', children });
  expect(check('stack', stack([stack([stack([cell])])]))).toBeNull();
  expect(check('stack', stack([stack([stack([stack([cell])])])]))).toBe('stack_too_deep');
  // Stacks count as elements too: 2 inner stacks with 12 and 11 cells make 25, one more than
  // allowed, though the cells alone are only 23. The nesting is just two deep, so the depth limit
  // can't be what fails.
  expect(check('stack', stack([stack(Array(12).fill(cell)), stack(Array(11).fill(cell))]))).toBe(
    'stack_too_many_descendants',
  );
});

test('a movement that ends away from rest is only mentioned, once', () => {
  // Goes to validateElement directly and not through `check`, because the warnings are read
  // afterwards and those of `top` may hold entries from other rows.
  const context = docContext({});
  const ends = (v: number) => ({ id: 'a', type: 'panel', frame, ...track({ keys: [key(0), key(9, v)] }) });
  // A warning is no fault, so the result stays null for each value. Two runs end at 12, yet one
  // entry is expected, since the warnings are a Set and the same code goes in only once.
  for (const v of [0, 12, 12]) expect(validateElement(ends(v), context)).toBeNull();
  expect([...context.warnings]).toEqual(['keyframes_end_not_rest']);
});
