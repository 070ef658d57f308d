/*
 * Checks which quick settings are suggested, both for the finished templates and for small designs
 * built here. The helpers make elements with just the frame, size and field a rule looks at, and
 * `suggested` runs the suggestion and keeps what is new. Most tests then look up one setting by
 * its id and compare its targets or patches, so those ids are part of what is tested.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { templateRecords } from '#common/templates/library.ts';
import { faultOf } from '../../doc/check.ts';
import { newElement } from '../../doc/newElement.ts';
import { suggestQuickSettings } from './suggestQuickSettings.ts';

const at = (x: number, y: number, w: number, h: number) => ({ x, y, w, h });
const text = (id: string, words: string, fontSize: number): GraphicElement => ({
  id,
  type: 'text',
  text: words,
  frame: at(0, 0, 300, 40),
  style: { fontSize },
});
/**
 * Size and width are parameters since they decide which text is the largest and which name is the
 * widest.
 */
const value = (id: string, field: string, fontSize = 20, w = 200): GraphicElement => ({
  id,
  type: 'dataText',
  frame: at(0, 0, w, 40),
  style: { fontSize },
  binding: { scope: 'car', selector: { type: 'focused' }, field },
});
const panel = (id: string, y: number, h: number): GraphicElement => ({
  id,
  type: 'panel',
  frame: at(0, y, 400, h),
});
/**
 * Rows of 40 with gaps of 4 make 44 for each row, so ten rows from 100 reach 540. `more` is spread
 * last and can replace any of this.
 */
const list = (rowCount: number, more: object = {}): GraphicElement =>
  ({
    ...newElement('repeater'),
    id: 'list',
    rowCount,
    rowHeight: 40,
    rowGap: 4,
    columns: 1,
    list: { type: 'classOrder' },
    frame: at(0, 100, 400, rowCount * 44),
    ...more,
  }) as object as GraphicElement;

/**
 * The suggestion hands back the existing settings first; they are cut off here so that a test sees
 * just the new ones.
 */
const suggested = (elements: readonly GraphicElement[], existing: readonly QuickControl[] = [], more = {}) =>
  suggestQuickSettings(elements, more, existing).slice(existing.length);
const idsOf = (controls: readonly QuickControl[]) => controls.map(({ id }) => id);

test('what is suggested for any finished design leaves it valid, whatever is chosen', () => {
  // The templates' own controls are dropped first. A template counts as wrong only if it is valid
  // without the suggested settings and faulty with them.
  const wrong = templateRecords.flatMap(({ id, doc }) => {
    const { controls: _, ...bare } = doc as GraphicDoc;
    const graphic = { ...bare, id: 'a', slug: 'a', name: 'A' };
    const controls = suggestQuickSettings(graphic.elements, { canvas: graphic.canvas });
    const fault = faultOf({ ...graphic, controls });
    return fault && !faultOf(graphic) ? `${id}: ${fault}` : [];
  });
  expect(wrong).toEqual([]);
});

test('the class is hidden with its chip and the colour on it', () => {
  const card = templateRecords.find(({ id }) => id === 'qorLowerThird')?.doc.elements ?? [];
  // The targets are compared in order: the text, then its plate, then the marks on the plate.
  const shown = suggested(card).find(({ id }) => id === 'show-class');
  expect(shown).toMatchObject({
    targets: ['chiptx', 'chipbg', 'chipsw'].map((part) => ({ elementId: `qorlt-${part}` })),
  });
});

test('a column is hidden with the words above it, and a title over several columns stays', () => {
  const head = (id: string, x: number, w: number) => ({ ...text(id, id, 14), frame: at(x, 78, w, 20) });
  const cell = (id: string, size: number, x: number) => ({
    ...value(id, id, size),
    frame: at(x, 0, 100, 40),
  });
  // The name is larger than the gap, as the largest text would not be offered for hiding.
  const row = [cell('driverName', 30, 0), cell('gapToLeaderSec', 20, 200)];
  // The heads end at 98, just above the list at 100. `Report` spans both columns and so belongs to
  // neither, while `Gap`, from 240 to 300, lies over the second column alone, which runs from 200
  // to 300.
  const heads = [head('Report', 0, 400), head('Driver', 0, 100), head('Gap', 240, 60)];
  const shown = suggested([...heads, list(5, { row })]).find(({ id }) => id === 'show-gap');
  expect(shown).toMatchObject({ targets: [{ elementId: 'gapToLeaderSec' }, { elementId: 'Gap' }] });
});

test('a value is hidden with the small words that name it, not with a title over several', () => {
  const below = (id: string, x: number) => ({ ...value(id, id, 44), frame: at(x, 60, 300, 56) });
  // Larger than both values, so that these may be hidden.
  const name = { ...value('name', 'driverName', 80), frame: at(0, 200, 600, 96) };
  const label = (id: string, y: number, w: number) => ({ ...text(id, id, 16), frame: at(0, y, w, 24) });
  // `Title` is 700 wide and covers the lap time and the car number, so it names neither alone.
  // `Qualifying` ends at 58 and is 300 wide, which leaves it the lap time at 60 only.
  const elements = [label('Title', 35, 700), label('Qualifying', 34, 300), below('bestQualLapTimeSec', 0)];
  const shown = suggested([...elements, below('carNumber', 400), name]);
  expect(shown.find(({ id }) => id === 'show-lap-time')).toMatchObject({
    targets: [{ elementId: 'bestQualLapTimeSec' }, { elementId: 'Qualifying' }],
  });
});

test.each<[template: string, setting: string, words: string[]]>([
  ['qorLowerThird', 'show-lap-time', ['BEST', 'LAST']],
  ['qorLowerThird', 'show-number', ['#', 'CAR']],
  ['qorV2BattleCard', 'show-lap-time', ['LAST', 'BEST', 'LAST', 'BEST']],
  ['tickerNameBar', 'show-gap', ['GAP']],
  ['qorV2Podium', 'show-number', []],
])('%s: %s takes along the words %j', (template, setting, words) => {
  const elements = templateRecords.find(({ id }) => id === template)?.doc.elements ?? [];
  const shown = suggested(elements).find(({ id }) => id === setting);
  const targets = shown && 'targets' in shown ? shown.targets.map(({ elementId }) => elementId) : [];
  // Follows the order of the targets and keeps plain texts, so the values themselves and their
  // plates drop out. An empty result means that no words go along.
  const found = targets.flatMap((id) => elements.filter((one) => one.id === id && one.type === 'text'));
  expect(found.map((one) => 'text' in one && one.text)).toEqual(words);
});

test('more rows make the surface behind them taller, and move what stands below', () => {
  // The list fills 100 to 540, the panel behind it 90 to 550, and the foot starts below both at
  // 560.
  const elements = [panel('behind', 90, 460), list(10), panel('foot', 560, 40)];
  const rows = suggested(elements).find(({ id }) => id === 'rows');
  if (rows?.kind !== 'choice') throw new Error('none');
  expect(rows.value).toBe('rows-10');
  // Two more rows add 88: the list grows from 440 to 528 and the panel from 460 to 548, while the
  // foot keeps its height and moves from 560 to 648.
  const more = rows.options.find(({ id }) => id === 'rows-12');
  expect(more?.patches.map(({ elementId, set }) => [elementId, set.frame])).toEqual([
    ['list', at(0, 100, 400, 528)],
    ['behind', at(0, 90, 400, 548)],
    ['foot', at(0, 648, 400, 40)],
  ]);
});

test.each<[why: string, elements: readonly GraphicElement[]]>([
  ['with two columns', [list(10, { columns: 2 })]],
  ['of two rows', [list(2)]],
  ['that is switched off', [list(10, { off: true })]],
])('a list %s has no choice of rows', (_, elements) => {
  expect(idsOf(suggested(elements))).not.toContain('rows');
});

test('rows end above the foot of the picture', () => {
  // Twenty rows end at 100 + 880 = 980, so the present count is also the last one on offer.
  const rows = suggested([list(20)]).find(({ id }) => id === 'rows');
  // 22 rows would end at 1068, and 16 px have to stay.
  expect(rows?.kind === 'choice' && rows.options.at(-1)?.id).toBe('rows-20');
});

// Values are 20 px unless told otherwise, so in the last case the team at 30 px is the largest
// text.
test.each<[what: string, elements: readonly GraphicElement[], isOffered: boolean]>([
  ['the team beside a larger name', [value('name', 'driverName', 30), value('team', 'team')], true],
  ['the only text', [value('team', 'team')], false],
  ['the largest text', [value('name', 'driverName'), value('team', 'team', 30)], false],
])('hiding %s', (_, elements, isOffered) => {
  expect(idsOf(suggested(elements)).includes('show-team')).toBe(isOffered);
});

// 18 px is the least size of a title. A time has no three letters in a row, and letters outside
// ASCII count like any others.
test.each<[words: string, size: number, isTitle: boolean]>([
  ['Lap chart', 18, true],
  ['Lap chart', 17, false],
  ['1:23.4', 40, false],
  ['ŽŠČ', 20, true],
])('"%s" of %d px as a title', (words, size, isTitle) => {
  expect(idsOf(suggested([text('a', words, size)])).includes('title')).toBe(isTitle);
});

test('only names written alike change together', () => {
  // The wider name decides which style counts as the present one. The plain name is written
  // differently and must not appear in any patch.
  const wide = { ...value('wide', 'driverName', 20, 400), format: 'lastName' } as GraphicElement;
  const style = suggested([value('plain', 'driverName'), wide]).find(({ id }) => id === 'name-style');
  if (style?.kind !== 'choice') throw new Error('none');
  expect(style.value).toBe('surname');
  expect(new Set(style.options.flatMap(({ patches }) => patches.map(({ elementId }) => elementId)))).toEqual(
    new Set(['wide']),
  );
});

test('the entrance comes last, also when there is room for one setting only', () => {
  const elements = [text('a', 'Lap chart', 30), value('name', 'driverName')];
  expect(idsOf(suggested(elements)).at(-1)).toBe('entrance');
  // 19 settings leave room for one more. Title and name style would both qualify here, yet the
  // place goes to the entrance.
  const existing = Array.from(
    { length: 19 },
    (_, index): QuickControl => ({
      id: `own-${index}`,
      label: `Own ${index}`,
      kind: 'toggle',
      targets: [{ elementId: 'a' }],
    }),
  );
  expect(idsOf(suggested(elements, existing))).toEqual(['entrance']);
  expect(idsOf(suggested(elements, [], { social: true }))).not.toContain('entrance');
});
