import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { CustomTheme } from '../../state/look.ts';
import { graphicChanges } from './graphicChanges.ts';
import { lookChanges } from './lookChanges.ts';

/**
 * Keeps the last part of the key and adds the values in the order they were passed:
 * `control.publish.chg.docName` with the name "Bar" gives "docName Bar". The order of `vars` in
 * the tested code therefore matters here.
 */
const t = (key: string, vars: object = {}) =>
  `${key.split('.').at(-1)} ${Object.values(vars).join(' ')}`.trim();

const frame = { x: 0, y: 0, w: 100, h: 20 };
const element = (id: string, more: object = {}) =>
  ({ id, type: 'panel', name: id, frame, ...more }) as GraphicElement;
const graphic = (elements: readonly GraphicElement[], more: object = {}) =>
  ({
    id: 'g',
    slug: 'g',
    name: 'Card',
    schemaVersion: 999,
    box: { w: 400, h: 100 },
    updatedAt: 'a',
    elements,
    ...more,
  }) as GraphicDoc;
const before = graphic([element('a'), element('b')]);
const texts = (after: GraphicDoc) => graphicChanges(before, after, t).map(({ text }) => text);

test('a graphic says in whole sentences what viewers will see change', () => {
  const words = (text: string, style: object = {}) => element('a', { type: 'text', text, style });
  // Moves a layer 5 to the right of the shared frame. Used on both layers it makes one "docPlace",
  // on one alone it would be "moved".
  const at5 = (id: string, more: object = {}) => element(id, { frame: { ...frame, x: 5 }, ...more });
  // Pairs of the expected sentences and the draft. The first two must stay silent: locking,
  // grouping and the time of saving change nothing that viewers see.
  const cases: readonly (readonly [readonly string[], GraphicDoc])[] = [
    [[], graphic([element('a', { locked: true }), element('b')], { updatedAt: 'b' })],
    [[], graphic([element('a'), element('b')], { groups: [{ id: 'g', name: 'G', elementIds: ['a', 'b'] }] })],
    [['moved a'], graphic([element('a', { frame: { ...frame, x: 5 } }), element('b')])],
    [['docPlace', 'renamed B'], graphic([at5('a'), at5('b', { name: 'B' })])],
    [['resized a'], graphic([element('a', { frame: { ...frame, x: 5, h: 5 } }), element('b')])],
    [['order'], graphic([element('b'), element('a')])],
    [['added c', 'removed a'], graphic([element('b'), element('c')])],
    [
      ['enter a none fade'],
      graphic([element('a', { enter: { kind: 'fade', durationMs: 1 } }), element('b')]),
    ],
    [['docName Bar', 'docOther'], graphic([element('a'), element('b')], { name: 'Bar', triggers: [] })],
  ];
  for (const [expected, after] of cases) expect(texts(after)).toEqual(expected);
  // Without a published graphic there is one line for the whole, none per layer, and it has no
  // group.
  expect(graphicChanges(undefined, before, t)).toEqual([{ id: 'doc:new', text: 'new Card' }]);

  // One layer changed in four ways at once: text, size from 20 to 24, colour by `fill`, and
  // `radius` as the rest of the style.
  const [old, next] = [
    words('Lap', { fontSize: 20, fill: 1 }),
    words('Laps', { fontSize: 24, fill: 2, radius: 3 }),
  ];
  const lines = graphicChanges(graphic([old]), graphic([next]), t);
  expect(lines.map(({ text }) => text)).toEqual(['text a', 'sizeUp a 20 24', 'colour a', 'style a']);
  // All four lines belong to one group, so they can be read as one change of layer "a".
  expect(new Set(lines.map(({ group }) => group))).toEqual(new Set(['layer:a']));
});

const live: ThemeState = { ...defaultThemeState, themeId: 'qor-broadcast' };
/**
 * The same values as on air, so an empty change gives no lines. Its name differs, but a look's
 * name isn't something viewers see.
 */
const asOnAir: CustomTheme = {
  id: 'l',
  name: 'Look',
  base: live.themeId,
  colors: live.colors,
  fontId: live.fontId,
  fontOverride: live.fontOverride,
};
/**
 * Only the id "known" has a name here. Any other graphic takes the sentence for one whose name
 * can't be found.
 */
const lookTexts = (change: Partial<CustomTheme>, onAir = live) =>
  lookChanges(
    { ...asOnAir, ...change },
    onAir,
    defaultSceneConfig,
    { font: () => 'Own font', graphic: (id) => (id === 'known' ? 'Pit board' : undefined) },
    t,
  );

test('a look tells what changes on air, and nothing while it is on air as it is', () => {
  const text = (change: Partial<CustomTheme>, onAir?: ThemeState) =>
    lookTexts(change, onAir).map((line) => line.text);
  expect(text({ name: 'Another name' })).toEqual([]);
  // "#F00" and "red" are the same colour once parsed, so accent gives no line. `text` was set on
  // air and is absent in the look, which makes it a reset from #000000.
  expect(text({ colors: { accent: '#F00' } }, { ...live, colors: { accent: 'red', text: '#000' } })).toEqual([
    'colourReset text #000000',
  ]);
  expect(text({ fontOverride: !live.fontOverride })).toHaveLength(1);
  // The theme's own font stays in front of it.
  expect(text({ fontId: 'inter' })).toEqual([]);
  // With the override on, the font shown goes from the theme's own, Saira, to Inter. This is told
  // as one change of font, without a second line for the override.
  expect(text({ fontId: 'inter', fontOverride: true })).toEqual(['font Saira Inter']);
  expect(text({ logoScale: 1.25 })).toEqual(['logoSize 100 % 125 %']);
  // A difference of 1e-12 is below the tolerance for the logo's size.
  expect(text({ logoScale: 1 + 1e-12 })).toEqual([]);
  expect(text({ brand: { leagueName: 'Harbour Cup', focusTeam: { carNumber: '7' } } })).toEqual([
    'textSet leagueName Harbour Cup',
    'focusSet #7',
  ]);
  expect(text({ sceneVariants: { 'grid.style': 'lanes' } })).toEqual([expect.stringContaining('lanes')]);
  // Pages and rules go on air with the look, too.
  expect(
    lookTexts({
      sceneOverrides: { leaderboard: 'known' },
      pageOverrides: { ticker: 'other' },
      sceneStyles: { leaderboard: { row: { color: 'red' }, gap: { color: 'red' } } },
      slotStates: { leaderboard: { row: [] } },
    }).map(({ id, group }) => [id, group]),
  ).toEqual([
    ['graphic:leaderboard', 'graphic:leaderboard'],
    ['graphic:ticker', 'graphic:ticker'],
    ['parts:leaderboard', 'graphic:leaderboard'],
    ['rules:leaderboard', 'graphic:leaderboard'],
  ]);
});
