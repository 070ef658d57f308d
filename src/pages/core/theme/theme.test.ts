/*
 * Checks the path of a theme from the operator's choice to the CSS on the page: colours and brand
 * as variables, the change that is sent for a new look, the drawing that a graphic shows, and the
 * rules for its parts. The functions are called directly and their objects and strings compared,
 * without a page. Where legibility matters, the tests measure a contrast ratio of at least 4.5,
 * the WCAG minimum for normal text, so the exact shade may change. Each test stands by itself and
 * shares only constants.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import { mergeBrand } from '#common/domain/themes/mergeBrand.ts';
import { changeColours, changeTheme, customThemeChange } from '#common/domain/themes/themeChanges.ts';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import { contrastRatio } from './colour.ts';
import { themeColourRule } from './loadThemeSheet.ts';
import { themedCssRules, themedSelectors } from './sceneRules.ts';
import { slotStateDecls, slotStateRules } from './slotStateRules.ts';
import { designSurface, designSurfaceIds } from './surfaces/designSurfaces.ts';
import { activeSurface, overlaySurface, overlaySurfaceChoices } from './surfaces/overlaySurface.ts';
import texts from './surfaces/texts.en.json' with { type: 'json' };
import { brandVariables, colourVariables, onAirSelector, sessionStripColour } from './themeVariables.ts';

/**
 * Stands for an uploaded logo: mergeBrand takes over an image in a data URL but not one behind an
 * http address.
 */
const png = 'data:image/png;base64,AAAA';

test("an operator's colours become variables, and what is no colour gives back the theme's", () => {
  // The accent has spaces around it and must come out trimmed. `url(x)` is no colour, so the
  // panel's variables are null and not simply absent.
  expect(colourVariables({ accent: ' #ff0000 ', panel: 'url(x)' })).toMatchObject({
    '--qor-yellow': '#ff0000',
    '--bc-accent': '#ff0000',
    '--accent-ink': '#0c1016',
    '--panel': null,
    '--panel-2': null,
  });
  // White plates need a dark one.
  expect(['#ffdd00', '#8a1020'].map((accent) => colourVariables({ accent })['--paper-accent'])).toEqual([
    '#10151c',
    '#8a1020',
  ]);
  expect(colourVariables({ panel: '#0c1016' })).toMatchObject({
    '--panel-low': '#000000',
    '--panel-high': '#ffffff',
  });
  // Lines are seen on panels that are as bright as the theme's are dark.
  const lines = (colours: Parameters<typeof colourVariables>[0], themeId?: string) => {
    // Both values in one pair, so that a null, which leaves the theme's own line in place, shows
    // up in the comparison.
    const { '--line': line, '--trough': trough } = colourVariables(colours, themeId);
    return [line, trough];
  };
  const [onLight, onDark] = ['rgb(16 21 28 / 14%)', 'rgb(255 255 255 / 24%)'];
  expect(lines({ panel: '#ffffff' })).toEqual(['var(--ink)', onLight]);
  expect(lines({ panel: '#ffffff', line: '#4b1d6b' })).toEqual(['#4b1d6b', onLight]);
  // The same dark panel needs nothing under the default theme but new lines under `qor-daylight`,
  // whose own are made for light paper.
  expect(lines({ panel: '#102030' })).toEqual([null, null]);
  expect(lines({ panel: '#102030' }, 'qor-daylight')).toEqual(['var(--ink)', onDark]);
  const strip = { colors: { strip: ' navy ' } };
  // The strip's colour counts only with the flag set: without it the result is null although a
  // colour is given.
  expect(sessionStripColour({ ...strip, sessionStripFollowsStrip: true })).toBe('navy');
  expect(sessionStripColour(strip)).toBeNull();
  // The logo's text tries to close the quotes and add a second address. Its quotes must come out
  // as `%22`, so that all of it stays within one `url("...")`.
  const brand = { focusTeam: null, leagueLogo: `${png}"), url("http://x`, placeGainColor: ' lime ' };
  expect(brandVariables('road', brand)).toMatchObject({
    '--league-logo': `url("${png}%22), url(%22http://x")`,
    '--place-gain': 'lime',
    '--place-loss': null,
  });
  // The same logo under another theme: whether the variable is set depends on the theme too.
  expect(brandVariables('qor', brand)['--league-logo']).toBeNull();
});

// Two extremes, a strong red and a middle grey; the grey is hard because neither dark nor light
// ink stands out much from it.
test.each(['#0c1016', '#f4f5f7', '#8a1020', '#7d8794'])(
  'gains, losses and best laps can be read on %s',
  (panel) => {
    const inks = ['--green-ink', '--red-ink', '--best-ink'].map(
      (name) => colourVariables({ panel })[name] ?? '',
    );
    // The weakest of the three inks decides. A ratio that can't be worked out counts as 0, so a
    // missing ink fails here.
    expect(Math.min(...inks.map((ink) => contrastRatio(ink, panel) ?? 0))).toBeGreaterThanOrEqual(4.5);
  },
);

// The second value is the ground to measure on; the first row sets no panel, so its ground is
// written out.
test.each([
  [{ accent: '#14255c' }, '#0c1016'],
  [{ accent: '#14255c', panel: '#14255c' }, '#14255c'],
  [{ panel: '#f4f5f7' }, '#f4f5f7'],
])('letters in the accent of %j can be read on the panel and on black plates', (colors, panel) => {
  const { '--accent-text': text, '--accent-on-black': onBlack } = colourVariables(colors, 'qor');
  expect(contrastRatio(text ?? '', panel)).toBeGreaterThanOrEqual(4.5);
  // The last row changes only the panel, so there is no new accent to measure on black.
  if ('accent' in colors) expect(contrastRatio(onBlack ?? '', '#0c1016')).toBeGreaterThanOrEqual(4.5);
});

// Null means that the theme's own ink stays. In the last row only the panel changes, and that
// alone is enough for the ink to be set.
test.each([
  ['qor-broadcast', {}, null],
  ['qor-broadcast', { live: '#ff9f2e' }, '#ff9f2e'],
  ['qor-daylight', { panel: '#ffffff' }, '#0b7a45'],
])('letters of %s with %j tell gains in the colour of "live"', (themeId, colors, ink) => {
  expect(colourVariables(colors, themeId)['--green-ink']).toBe(ink);
});

test('a theme brings its own colours, and the ink that can be read on them', () => {
  const daylight = findTheme('qor-daylight');
  // An unknown theme gives an empty text, so the test fails at the first match below.
  const rule = daylight ? themeColourRule(daylight) : '';
  // `:where()` adds nothing to the specificity, so the rule weighs no more than its one class.
  expect(rule).toMatch(/^:where\(\[data-theme="qor-daylight"\]\)\.lay-themed\{/);
  expect(rule).toContain('--accent-ink:#ffffff');
  // Nothing can be set above light paper with white.
  expect(rule).toContain('--panel-high:#10151c');
  expect(rule).toContain('--qor-font:"Plus Jakarta Sans Variable"');
});

test('a look is laid over the brand on air', () => {
  const live = {
    leagueName: 'Harbour League',
    teamName: 'Kestering',
    season: '12',
    leagueLogo: png,
    focusTeam: { carNumber: '7' },
  };
  // A look without a brand changes nothing. In the next case an empty league name, season or logo
  // takes the field away, while an empty team name keeps the one on air.
  expect(mergeBrand(live, undefined)).toEqual(live);
  expect(
    mergeBrand(live, { leagueName: '', teamName: '', season: '', leagueLogo: null, focusTeam: null }),
  ).toEqual({
    teamName: 'Kestering',
    focusTeam: null,
  });
  expect(mergeBrand(live, { leagueLogo: 'http://elsewhere/logo.png' }).leagueLogo).toBe(png);
  expect(mergeBrand(undefined, undefined)).toEqual({ focusTeam: null });
});

test('what is sent when the operator chooses a look', () => {
  expect(changeTheme('road')).toEqual({ themeId: 'road', customThemeId: '', motionFeel: 'broadcast' });
  // An empty colour removes its key, a new one is added, and `text`, which the change doesn't
  // name, stays.
  expect(changeColours({ accent: 'red', text: 'white' }, { accent: '', panel: '#000' })).toEqual({
    text: 'white',
    panel: '#000',
  });
  // A look that has nothing but an id still sends a theme, a font and empty colours. States are
  // left out, since the state before had none to clear.
  const bare = customThemeChange(defaultThemeState, { id: 'mine' });
  expect(bare).toMatchObject({ themeId: 'qor-broadcast', fontId: 'saira', fontOverride: true, colors: {} });
  expect(bare).not.toHaveProperty('slotStates');
  expect(bare).not.toHaveProperty('teamTable');
  // The number font and the states of the look before must not stay on air.
  const before = {
    ...defaultThemeState,
    numberFontId: 'anton',
    slotStates: {},
    sessionStripFollowsStrip: true,
  };
  // What the new look doesn't name is sent as empty or false, because a field left out would keep
  // its old value. The scale of 9 is cut to 4.
  expect(customThemeChange(before, { id: 'mine', logoScale: 9 })).toMatchObject({
    numberFontId: '',
    slotStates: {},
    sessionStripFollowsStrip: false,
    logoScale: 4,
  });
});

test('a look takes along the colours and fonts that it brought; those of a built-in theme stay', () => {
  const set = { ...defaultThemeState, colors: { panel: 'navy' }, numberFontId: 'anton', fontOverride: true };
  // The two calls differ only in `customThemeId`: with `mine` the colours and fonts count as the
  // look's and go, with an empty one they stay.
  const after = (customThemeId: string) =>
    applyThemePatch({ ...set, customThemeId }, changeTheme('qor-mono'));
  expect(after('mine')).toMatchObject({ colors: {}, numberFontId: '', fontOverride: false });
  expect(after('')).toMatchObject({ colors: { panel: 'navy' }, numberFontId: 'anton', fontOverride: true });
});

test.each([
  ['leaderboard', 'road', {}, 'leaderboard.road'],
  ['leaderboard', 'road', { leaderboard: { roadStyle: 'imsa' } }, 'leaderboard.roadImsa'],
  ['leaderboard', 'road', { overlayThemes: { leaderboard: 'kelp-road' } }, 'leaderboard.pylon'],
  ['leaderboard', 'f1-2026', {}, 'leaderboard.openWheel'],
  ['telemetry', 'qor', {}, 'telemetry.sweep'],
  ['driver-card', 'zeb', { driverCard: { style: 'road' } }, 'driver-card.zeb'],
  ['grid', 'ferro-signal', { grid: { style: 'lanes' } }, 'grid.lanes'],
  ['grid', 'ferro-signal', { grid: { style: 'asphalt' } }, 'grid.ferro'],
  ['movers', 'qor', { movers: { style: 'blade' } }, 'movers.blade'],
  ['movers', 'qor', {}, 'movers'],
  ['ticker', 'road', {}, 'ticker.road'],
  ['track-map', 'qor', {}, undefined],
])('%s under %s with %j draws %s', (scene, theme, patch, id) => {
  // Without a drawing activeSurface gives null, and `?.id` makes that undefined, as the row for
  // `track-map` expects.
  expect(activeSurface(scene, theme, mergeSceneConfig(defaultSceneConfig, patch))?.id).toBe(id);
});

test('the editor offers what the theme may show', () => {
  const ids = (scene: string, theme: string, config: typeof defaultSceneConfig | null) =>
    overlaySurfaceChoices(scene, theme, config).map((surface) => surface.id);
  expect(ids('leaderboard', 'road', null)).toEqual(['leaderboard.road', 'leaderboard.roadImsa']);
  expect(ids('driver-card', 'zeb', null)).toEqual(['driver-card.zeb']);
  const rake = mergeSceneConfig(defaultSceneConfig, { driverCard: { style: 'rake' } });
  expect(ids('driver-card', 'qor', rake)).toEqual(['driver-card.rake', 'driver-card']);
  expect(overlaySurface('track-map', 'qor', null)).toBeNull();
});

test('every part has a name', () => {
  const keys = designSurfaceIds
    .map((id) => designSurface(id))
    .flatMap((surface) => [surface.labelKey, ...surface.slots.map((slot) => slot.labelKey)]);
  // Compares the list of missing keys with an empty one, so a failure names each of them.
  expect(keys.filter((key) => !Object.hasOwn(texts, key))).toEqual([]);
});

const themeId = 'qor-broadcast';

test('a theme restyles the parts that a graphic has, and hides only what may go', () => {
  expect(themedSelectors('leaderboard', 'row:even', { themeId })).toEqual([
    expect.stringMatching(/^:is\(\[data-overlay="leaderboard"\] \*\)\[data-slot="row"\]:nth-child/),
  ]);
  // Only parts with the `stripe` prop can have every other one styled; `driverName` is plain text.
  // `punchline` below gives nothing because no drawing of the leaderboard has that part.
  expect(themedSelectors('leaderboard', 'driverName:even', { themeId })).toEqual([]);
  expect(themedSelectors('leaderboard', 'punchline', { themeId })).toEqual([]);
  const rules = themedCssRules(
    {
      leaderboard: {
        classChip: { display: 'none', color: 'red; } body { display: none' },
        row: { display: 'none' },
        header: { display: 'block', position: 'fixed' },
      },
    },
    { themeId },
  );
  // One declaration is left of five: the colour that would break out of its rule, the hidden row,
  // `display: block` and the fixed position all drop out.
  expect(rules).toEqual([
    [`${onAirSelector} :is([data-overlay="leaderboard"] *)[data-slot="classChip"]`, { display: 'none' }],
  ]);
});

test.each([
  ['flag-banner', 'card'],
  ['status', 'flagBar'],
  ['sector-info', 'sectorCell'],
])("one colour can't paint over what %s tells by that of its %s", (scene, slot) => {
  const styles = { [scene]: { [slot]: { 'background-color': 'orange', 'border-radius': '4px' } } };
  const declared = themedCssRules(styles, { themeId }).map(([, declarations]) => declarations);
  // The radius has to survive, which shows that only the ground is dropped and not the whole part.
  expect(declared).toContainEqual({ 'border-radius': '4px' });
  expect(JSON.stringify(declared)).not.toContain('orange');
});

test.each([
  ['dark', '#143c32', '#ffffff'],
  ['light', '#f5f7fa', '#0c1016'],
  ['middling', '#767676', '#ffffff'],
])('second texts can be read on the %s ground that a part was given', (_, ground, color) => {
  const style = { color, 'background-color': ground };
  const [, declared] = themedCssRules({ leaderboard: { header: style } }, { themeId })[0] ?? [];
  // If `--soft` is missing, the ground is compared with itself, which gives a ratio of 1 and
  // fails.
  expect(contrastRatio(declared?.['--soft'] ?? ground, ground)).toBeGreaterThanOrEqual(4.5);
});

test('where several states hold, the first of the list wins', () => {
  // The condition only fills the type here: slotStateRules leaves it to the `holds` callback to
  // say which rules count.
  const when = (field: string) => ({
    all: [{ binding: { scope: 'session' as const, field }, op: 'isSet' }],
  });
  const rules = [
    { when: when('a'), decls: { color: 'red' } },
    { when: when('b'), decls: { color: 'blue', opacity: '0.5' } },
    { when: when('c'), decls: { opacity: '0' } },
  ];
  const states = { leaderboard: { row: rules } };
  // The third rule doesn't hold. The first two are merged from the back, so `color` comes from the
  // first and `opacity`, which only the second sets, remains.
  expect(slotStateRules(states, (rule) => rule !== rules[2], { themeId })).toEqual([
    [
      expect.stringContaining(`[data-theme]${onAirSelector} `),
      { color: 'red', '--soft': 'rgb(255 0 0 / 0.8)', opacity: '0.5' },
    ],
  ]);
  // Where nothing holds, the part gets no rule at all, not an empty one.
  expect(slotStateRules(states, () => false, { themeId })).toEqual([]);
  // The size of 100 is cut to 40, and a third of that, 13.3, is rounded to a spread of 13.
  expect(slotStateDecls({ when: when('a'), glow: { color: 'gold', size: 100 } })).toEqual({
    'box-shadow': '0 0 40px 13px gold',
  });
  // Without a size the glow takes 14, and 14 / 3 = 4.67 rounds to 5. The part's own shadow stays
  // and comes first.
  expect(
    slotStateDecls({ when: when('a'), decls: { 'box-shadow': '0 1px red' }, glow: { color: 'gold' } }),
  ).toEqual({ 'box-shadow': '0 1px red, 0 0 14px 5px gold' });
});
