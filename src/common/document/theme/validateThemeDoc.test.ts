/*
 * Runs whole themes through the validator. One test compares the complete stored result, with its
 * dates and the lists of what was left out. The table then lays one change at a time over a small
 * good theme and expects a fault code, or null where the theme must pass. Rows at a limit and just
 * above it pin down where the limits lie.
 */
import { expect, test } from 'vitest';
import { validateThemeDoc } from './validateThemeDoc.ts';

/**
 * The smallest theme that passes. The blanks around the id are there for the trimming test.
 */
const theme = { id: ' t1 ', name: 'Mine', base: 'qor', fontId: 'saira' };
/**
 * Exactly "length" characters, head included, since the limits count the whole data URL. For a PNG
 * the head has 22, so 179,200 leaves 179,178 letters. "A" is valid base64, so only the length is
 * under test.
 */
const picture = (length: number, type = 'png') => {
  const head = `data:image/${type};base64,`;
  return head + 'A'.repeat(length - head.length);
};
/**
 * Keys are just 0, 1, 2 and so on: the validator reads the values of a team table, not its keys.
 */
const logos = (count: number, logo: string) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [i, { logo }]));
const style = { id: 'big', name: 'Big', role: 'display' };
/**
 * Wraps one condition in the least that slot states need around it, so a row can vary the
 * condition alone.
 */
const state = (condition: object) => ({
  status: { row: [{ when: { all: [condition] }, decls: { color: 'red' } }] },
});
const flag = { binding: { scope: 'session', field: 'flag' }, op: 'eq', value: 'green' };

// "ticker" is a page, so it is dropped as a scene override but kept in the page styles. The
// overrides are cleaned before the styles, which gives the order of the dropped keys. A creation
// time of 7 is no text and is replaced, while the unknown field "extra" is kept.
test('a theme is stored trimmed and dated; names of overlays that are unknown here are left out', () => {
  const sceneStyles = {
    leaderboard: { classChip: { display: 'none' }, ' ': {} },
    __proto__x: { row: {} },
  };
  const pageStyles = { ticker: { row: { color: '#fff' } } };
  // A fixed clock, so that both times can be compared exactly.
  const result = validateThemeDoc(
    { ...theme, sceneStyles, pageStyles, sceneOverrides: { ticker: 'a', grid: 'b' }, createdAt: 7, extra: 1 },
    new Date(0),
  );
  const time = '1970-01-01T00:00:00.000Z';
  expect(result).toEqual({
    ok: true,
    value: {
      ...theme,
      id: 't1',
      extra: 1,
      sceneStyles: { leaderboard: { classChip: { display: 'none' } } },
      pageStyles,
      sceneOverrides: { grid: 'b' },
      themeSchemaVersion: 1,
      createdAt: time,
      updatedAt: time,
    },
    droppedSceneKeys: ['sceneOverrides.ticker', 'sceneStyles.__proto__x'],
    droppedSlotIds: ['sceneStyles.leaderboard. '],
  });
});

// The expected code, a name for the row and the change. 175 * 1024 is 179,200, so a team logo of
// that length passes and one character more fails. For the budget of 3,145,728, 18 logos of
// 179,000 make 3,222,000, while 17 would still fit with 3,043,000. "toString" as a motion feel
// shows that names inherited by every object don't count. The chip that may be hidden as a whole
// in the test above may not be hidden in even rows only.
test.each<[string | null, string, object]>([
  [
    null,
    'everything set',
    {
      themeSchemaVersion: 1,
      colors: { accent: '', live: 'red' },
      logoScale: 4,
      numberFontId: '',
      motionFeel: 'calm',
      textStyles: [style],
      derivedFrom: { kind: 'builtin', sourceId: 'qor' },
      sceneVariants: { 'driver-card.style': 'classic' },
      slotStates: state(flag),
      brand: { leagueLogo: picture(700 * 1024, 'svg+xml'), teamLogo: null, website: 'https://example.org' },
    },
  ],
  [null, 'the largest team logo', { teamTable: { byTeam: logos(1, picture(179_200)) } }],
  ['too_large', 'a novel', { notes: 'a'.repeat(4 * 1024 * 1024) }],
  ['theme_schema_version_invalid', 'a version in words', { themeSchemaVersion: '1' }],
  ['theme_schema_too_new', 'a newer version', { themeSchemaVersion: 2 }],
  ['id_required', 'a blank id', { id: ' ' }],
  ['name_required', 'no name', { name: undefined }],
  ['base_required', 'no base', { base: null }],
  ['font_unknown', 'a font of the machine', { fontId: 'Arial' }],
  ['colors_invalid', 'colours in a list', { colors: [] }],
  ['colour_slot_unknown', 'a colour that themes do not set', { colors: { panel2: 'red' } }],
  ['colour_invalid', 'no colour', { colors: { accent: 'url(#x)' } }],
  ['brand_invalid', 'a brand name', { brand: 'QOR' }],
  ['logo_scale_invalid', 'a giant logo', { logoScale: 4.1 }],
  ['logo_too_large', 'a long mark', { brand: { leagueMark: picture(179_201) } }],
  ['brand_logo_invalid', 'a logo from the network', { brand: { leagueLogo: 'https://example.org/x.png' } }],
  ['logo_too_large', 'a long team logo', { teamTable: { byCarNumber: logos(1, picture(179_201)) } }],
  [
    'team_logo_invalid',
    'a team logo from the network',
    { teamTable: { byClassName: logos(1, '//example.org') } },
  ],
  ['images_over_budget', 'many logos', { teamTable: { byTeam: logos(18, picture(179_000)) } }],
  ['brand_field_too_long', 'a long short name', { brand: { leagueShortName: 'a'.repeat(25) } }],
  ['brand_website_invalid', 'plain http', { brand: { website: 'http://example.org' } }],
  ['brand_website_invalid', 'a blank in the address', { brand: { website: 'https://example.org/a b' } }],
  ['motion_feel_invalid', 'another feel', { motionFeel: 'toString' }],
  ['text_style_invalid', 'one style twice', { textStyles: [style, style] }],
  ['session_strip_follows_invalid', 'a word for a switch', { sessionStripFollowsStrip: 'yes' }],
  ['derivedFrom_invalid', 'no source', { derivedFrom: { kind: 'bundle', sourceId: '' } }],
  ['scene_overrides_invalid', 'an override by nothing', { sceneOverrides: { grid: '' } }],
  ['page_styles_invalid', 'styles as text', { pageStyles: { ticker: 'color: red' } }],
  [
    'scene_styles_too_many_slots',
    'slots',
    { sceneStyles: { grid: Object.fromEntries(Array.from({ length: 129 }, (_, i) => [i, {}])) } },
  ],
  [
    'scene_styles_prop_unknown',
    'a property that moves things',
    { sceneStyles: { grid: { row: { position: 'fixed' } } } },
  ],
  [
    'scene_styles_value_invalid',
    'a picture from the network',
    { sceneStyles: { grid: { row: { background: 'url(https://example.org/x' } } } },
  ],
  [
    'scene_styles_slot_not_hideable',
    'every second chip hidden',
    { sceneStyles: { leaderboard: { 'classChip:even': { display: 'none' } } } },
  ],
  ['page_styles_slot_not_hideable', 'a hidden row', { pageStyles: { ticker: { row: { display: 'none' } } } }],
  ['slot_states_invalid', 'an unknown test', { slotStates: state({ ...flag, op: 'is' }) }],
  ['slot_states_invalid', 'a list of lists', { slotStates: state({ ...flag, value: [[]] }) }],
  [
    'slot_states_binding_invalid',
    'a state by car',
    { slotStates: state({ ...flag, binding: { scope: 'car', field: 'position' } }) },
  ],
  [
    'scene_variants_invalid',
    'a design that does not exist',
    { sceneVariants: { 'driver-card.style': 'neon' } },
  ],
])('%s: %s', (error, _name, change) => {
  // The change replaces whole fields of the base theme; a name of undefined therefore counts as
  // missing.
  const result = validateThemeDoc({ ...theme, ...change });
  expect(result.ok ? null : result.error).toBe(error);
});
