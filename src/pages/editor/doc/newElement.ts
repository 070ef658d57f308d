/*
 * Builds the elements that the editor adds, each with a fresh id and ready content. `newElement`
 * looks the type up in `starts`, whose entries use the template kit; a type without an entry gets
 * just an id, a type and a frame. `carRow` supplies the rows of the lists and may be used by
 * itself, and `newText` starts from the usual text and puts a translated word in it.
 */
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ElementType } from '#common/document/format/elementTypes.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { car, telemetry } from '#common/templates/kit/data.ts';
import {
  type Box,
  dash,
  element,
  leagueLogo,
  panel,
  shrink,
  standings,
  text,
  value,
} from '#common/templates/kit/elements.ts';
import type { Look } from '#common/templates/kit/look.ts';
import { engineTypeInfo } from '../../overlays/custom/engine/engineTypes.ts';
import { newId } from './newId.ts';
import { typeInfo } from './typeInfo.ts';

/**
 * Takes the id of the outer element only; a maker whose element holds others calls `newId` for
 * each of them.
 */
type Make = (id: string) => GraphicElement;

const focused = { type: 'focused' } as const;
/** Of the usual picture: overlays are drawn for it. */
const picture: Box = [0, 0, 1920, 1080];

/**
 * The keys serve twice: as the field of the car that the gap cell reads, and to find the format
 * that goes with it.
 */
const gapFormats = { gapToLeaderSec: { format: 'raceGap' }, relativeGap: {} } as const;

/** The place, name and gap of a car, for lists of cars. */
export function carRow(
  width: number,
  height: number,
  gap: keyof typeof gapFormats = 'gapToLeaderSec',
): GraphicElement[] {
  // Reads from the car of the row, not the focused one, so the cells belong inside a list. They
  // stand 7 px from the top and bottom, and `look` may replace the default ink.
  const cell = (x: number, w: number, field: Parameters<typeof car>[1], look: Look, more: object) =>
    value(newId('dataText'), [x, 7, w, height - 14], car('row', field), { ink: 'text', ...look }, more);
  const figures = { align: 'center', numerals: 'tabular' } as const;
  // The name takes the width that the fixed cells leave. At 420 the place covers 8 to 48, the name
  // 60 to 300 and the gap 316 to 412. At 180 or less nothing would be left for the name.
  return [
    panel(newId('panel'), [0, 0, width, height], { fill: 'panel', radius: 4 }),
    cell(8, 40, 'position', { ...figures, font: [20, 800], ink: 'accent' }, { format: 'integer' }),
    cell(60, width - 180, 'driverName', { font: [20, 700] }, shrink(12)),
    cell(
      ...([width - 104, 96, gap] as const),
      { ...figures, font: [18, 600], align: 'right' },
      { ...gapFormats[gap], ...dash },
    ),
  ];
}

/**
 * Keyed by plain strings, so the compiler doesn't tell when a type has no entry here or when a key
 * is misspelt; such a type falls through to the bare element of `newElement`.
 */
const starts: Readonly<Record<string, Make>> = {
  text: (id) => text(id, [0, 0, 320, 48], 'Text', { font: [32, 700], ink: 'text' }, shrink(14)),
  dataText: (id) =>
    value(
      id,
      [0, 0, 320, 48],
      car('focused', 'driverName'),
      { font: [32, 700], ink: 'text' },
      { ...shrink(14), ...dash },
    ),
  panel: (id) => panel(id, [0, 0, 480, 120], { fill: 'panel', radius: 8 }),
  image: (id) => leagueLogo(id, [0, 0, 160, 160]),
  progress: (id) =>
    element('progress', id, [0, 0, 320, 12], { binding: telemetry('throttle') }, { ink: 'accent' }),
  flag: (id) => element('flag', id, [0, 0, 320, 12], {}),
  // The row is made as wide as the list, 420; change both together.
  repeater: (id) => standings(id, [0, 0, 420, 438], [10, 40, 4], carRow(420, 40)),
  carRender: (id) => element('carRender', id, [0, 0, 480, 200], { car: focused, fallback: 'numberBadge' }),
  tyre: (id) => element('tyre', id, [0, 0, 40, 40], { car: focused, showLabel: true }),
  sectors: (id) => element('sectors', id, [0, 0, 256, 14], { car: focused, gap: 6 }),
  icon: (id) => element('icon', id, [0, 0, 48, 48], { icon: 'trophy' }, { ink: 'text' }),
  trackMap: (id) =>
    element('trackMap', id, [0, 0, 360, 360], { showCars: true, highlightFocused: true }, { ink: 'text' }),
  // The children and the gap need 64 + 12 + 320 = 396 px, which fits the width of 420.
  stack: (id) =>
    element('stack', id, [0, 0, 420, 48], {
      direction: 'row',
      gap: 12,
      align: 'center',
      children: [
        value(
          newId('dataText'),
          [0, 0, 64, 40],
          car('focused', 'carNumber'),
          { font: [28, 800], ink: 'accent' },
          { prefix: '#' },
        ),
        value(
          newId('dataText'),
          [0, 0, 320, 40],
          car('focused', 'driverName'),
          { font: [28, 700], ink: 'text' },
          shrink(14),
        ),
      ],
    }),
  // The path is written in units of the `viewBox`, not of the frame: a triangle with corners at
  // 50,5 and 95,90 and 5,90.
  vector: (id) =>
    element('vector', id, [0, 0, 120, 120], {
      viewBox: { w: 100, h: 100 },
      paths: [{ d: 'M50 5L95 90H5Z', fill: { kind: 'solid', color: { token: 'accent' } } }],
    }),
  driverPhoto: (id) => element('driverPhoto', id, [0, 0, 160, 160], { car: focused, fallback: 'initials' }),
  chart: (id) =>
    element('chart', id, [0, 0, 640, 320], {
      chart: 'lapChart',
      metric: 'position',
      cars: { type: 'topN', n: 5 },
      lapWindow: 20,
      axes: { x: true, y: true, labels: true, grid: true },
    }),
  cameraFrame: (id) =>
    element('cameraFrame', id, [0, 0, 480, 270], {
      source: { kind: 'car', car: focused },
      aspect: '16:9',
      fallback: 'card',
    }),
  nationFlag: (id) =>
    element('nationFlag', id, [0, 0, 45, 30], { binding: car('focused', 'country'), fallback: 'hide' }),
  // `itemWidth` and the width given to `carRow` are the same 420, so that a row fills its item.
  ticker: (id) =>
    element('ticker', id, [0, 0, 1200, 40], {
      list: { type: 'standingsAll' },
      itemWidth: 420,
      gap: 16,
      speedPxPerSec: 80,
      maxItems: 20,
      row: carRow(420, 40),
    }),
  builtinScene: (id) => element('builtinScene', id, picture, { scene: 'leaderboard' }),
};

/** A text to write over: it begins with a word that whoever adds it understands. */
export function newText(t: Translate): GraphicElement {
  // The label of the type, translated, replaces the fixed word that the entry in `starts` puts in.
  return { ...newElement('text'), text: t(typeInfo('text').labelKey) } as GraphicElement;
}

/** How one begins: at the corner, in the colours of the theme, and with a value that most races have. */
export function newElement(type: ElementType): GraphicElement {
  const id = newId(type);
  const make = starts[type];
  // An entry decides its own size, so the box below is only for types without one.
  if (make) return make(id);
  // Some overlays are as large as they are, others are drawn on a picture of their own.
  const box: Box = engineTypeInfo(type)?.frame === 'position' ? [0, 0, 480, 600] : picture;
  // The cast hides from the compiler any field that the type needs beyond these three. A type that
  // can't be saved without more needs an entry in `starts`.
  return { id, type, frame: { x: box[0], y: box[1], w: box[2], h: box[3] } } as GraphicElement;
}
