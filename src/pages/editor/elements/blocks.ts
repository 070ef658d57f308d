// Ready-made elements that a press adds, by their kind.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { type GraphicElement, iconNames } from '#common/document/format/elements.ts';
import { type ElementType, engineElementTypes } from '#common/document/format/elementTypes.ts';
import { docLimits } from '#common/document/format/limits.ts';
import type { ValueFormat } from '#common/domain/data/formats.ts';
import { matchesSearch } from '#common/lib/searchText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { brand, car, session, telemetry } from '#common/templates/kit/data.ts';
import { dash, element, hide, panel, shrink, standings, value } from '#common/templates/kit/elements.ts';
import type { IconName } from '../../core/ui/icons.ts';
import { carRow, newElement, newText } from '../doc/newElement.ts';
import { newId } from '../doc/newId.ts';
import { typeInfo } from '../doc/typeInfo.ts';
import { walkElements } from '../doc/walk.ts';

/** In the order of the palette. "text" and "data" stand in panels of their own, and are found here by searching. */
export const blockCategories = ['shapes', 'pictures', 'icons', 'cars', 'data', 'text', 'overlays'] as const;
/**
 * Derived from the list above, so a category is added or renamed in one place and the compiler
 * finds blocks that don't fit.
 */
export type BlockCategory = (typeof blockCategories)[number];

/**
 * A recipe and not the elements themselves: `make` runs anew for each addition, so that helpers
 * calling `newId` inside it give every copy its own ids.
 */
export interface Block {
  /**
   * Also the end of the default label key and of the key for further search words, so renaming it
   * means renaming those texts and the entry in `alsoCalled`.
   */
  readonly id: string;
  /**
   * A key and not the words: `isBlockMeant` translates it at the time of the search, so a query is
   * compared with the language in use.
   */
  readonly labelKey: string;
  readonly category: BlockCategory;
  readonly icon: IconName;
  /** The name of the drawing that it adds. */
  readonly drawing?: string;
  /**
   * Gives a list even for a single element, since some blocks, such as a value on a panel, consist
   * of several. The translator is for blocks whose elements begin with words of their own, such as
   * the plain text.
   */
  readonly make: (t: Translate) => readonly GraphicElement[];
  /** The graphic can't have another one. */
  readonly capReached?: (doc: GraphicDoc) => boolean;
}

/**
 * Fills in what most blocks share. `more` is spread last, so it can replace any of the defaults,
 * even `make`: the icons use it to take their labels from other keys, and the camera frame to add
 * its cap.
 */
const block = (
  category: BlockCategory,
  id: string,
  icon: IconName,
  make: () => GraphicElement | readonly GraphicElement[],
  more: Partial<Block> = {},
): Block => ({
  id,
  labelKey: `control.builder.block.${id}`,
  category,
  icon,
  // Wrapping and then flattening by one level accepts both forms: a single element becomes a list
  // of one, and a list of two stays a list of two. The translator isn't passed on here, so a block
  // that needs it must bring its own `make` in `more`, as the plain text does.
  make: () => [make()].flat(),
  ...more,
});

/** One of the usual elements, as it begins by itself. */
const plain = (category: BlockCategory, type: ElementType, more: Partial<Block> = {}): Block => {
  // Label and icon come from what the editor knows of the type, so the palette names the element
  // as `typeInfo` does. The type serves as the block's id too.
  const { labelKey, icon } = typeInfo(type);
  // `more` follows the label, so a caller may still replace it. `newElement` is wrapped in a
  // function to run on each addition, not once when the list of blocks is built.
  return block(category, type, icon, () => newElement(type), { labelKey, ...more });
};

/**
 * For values that are words. `live` takes it whenever the format is "plain", which includes the
 * car number, as that is shown as it comes.
 */
const bold = { font: [32, 700], ink: 'text' } as const;
/**
 * For values that count or run: tabular digits are equally wide, so a clock or a gap doesn't shift
 * sideways as it changes. `live` takes it for each format other than "plain", such as "lapTime".
 */
const figures = { ...bold, numerals: 'tabular' } as const;

/** One live value as a text of its own. */
const live = (
  id: string,
  binding: Parameters<typeof value>[2],
  w: number,
  format: ValueFormat = 'plain',
  more = {},
) =>
  block('text', id, 'database', () =>
    value(newId('dataText'), [0, 0, w, 44], binding, format === 'plain' ? bold : figures, {
      format,
      ...dash,
      ...shrink(14),
      ...more,
    }),
  );

/**
 * The list is compared with `docLimits.cameraFrames` by "at least", so the cap is reached as soon
 * as the last allowed frame is there, before one too many is added. The inner name `one` keeps the
 * imported helper `element` from being shadowed.
 */
const cameras = (doc: GraphicDoc) =>
  walkElements(doc).filter(({ element: one }) => one.type === 'cameraFrame');

/** A value on a panel. */
const onPanel = (id: string, icon: IconName, w: number, make: () => GraphicElement) =>
  block('data', id, icon, () => [panel(newId('panel'), [0, 0, w, 64], { fill: 'panel', radius: 6 }), make()]);

// biome-ignore format: one block a line
export const blocks: readonly Block[] = [
  plain('shapes', 'panel'),
  block('shapes', 'circle', 'circle', () => panel(newId('panel'), [0, 0, 160, 160], { fill: 'panel', radius: 80 })),
  block('shapes', 'line', 'line', () => panel(newId('panel'), [0, 0, 480, 4], { fill: 'accent', radius: 2 })),
  block('shapes', 'triangle', 'triangle', () => newElement('vector')),

  block('pictures', 'leagueLogo', 'trophy', () => newElement('image')),
  block('pictures', 'teamLogo', 'users-group', () => ({ ...newElement('image'), source: 'brand:teamLogo' }) as GraphicElement),
  plain('pictures', 'driverPhoto'),
  plain('pictures', 'cameraFrame', { capReached: (doc) => cameras(doc).length >= docLimits.cameraFrames }),

  ...iconNames.map((drawing) => block('icons', `icon-${drawing}`, 'sun', () => element('icon', newId('icon'), [0, 0, 48, 48], { icon: drawing }, { ink: 'text' }), { labelKey: `control.builder.icon.${drawing}`, drawing })),

  plain('cars', 'carRender'),
  plain('cars', 'tyre'),
  plain('cars', 'sectors'),
  plain('cars', 'trackMap'),

  // Where several classes race the place is that in the class, as on the driver's card: it says so.
  onPanel('positionAndName', 'id-badge-2', 480, () => element('stack', newId('stack'), [16, 12, 448, 40], { direction: 'row', gap: 12, align: 'center', children: [
    value(newId('dataText'), [0, 0, 48, 40], car('focused', 'classPosition'), { ...figures, ink: 'accent', align: 'center' }, { format: 'integer', ...dash }),
    value(newId('dataText'), [0, 0, 312, 40], car('focused', 'driverName'), bold, { ...dash, ...shrink(14), item: { hug: true } }),
    value(newId('dataText'), [0, 0, 64, 40], car('focused', 'className'), { ink: 'textDim', font: [20, 700] }, { ...hide, ...shrink(12), item: { hug: true } }),
  ] })),
  onPanel('clock', 'clock', 200, () => value(newId('dataText'), [16, 10, 168, 44], session('sessionTimeRemainingSec'), { ...figures, align: 'center' }, { format: 'clock', ...dash, ...shrink(14) })),
  onPanel('lapsToGo', 'flag', 140, () => value(newId('dataText'), [16, 10, 108, 44], session('sessionLapsRemaining'), { ...figures, align: 'center' }, { format: 'integer', ...dash, ...shrink(14) })),
  plain('data', 'repeater'),
  block('data', 'topFive', 'list-details', () => standings(newId('repeater'), [0, 0, 420, 216], [5, 40, 4], carRow(420, 40), { list: { type: 'topN', n: 5 } })),
  block('data', 'around', 'arrows-vertical', () => standings(newId('repeater'), [0, 0, 420, 216], [5, 40, 4], carRow(420, 40, 'relativeGap'), { list: { type: 'focusedNeighbours', n: 2 } })),
  block('data', 'throttle', 'gauge', () => newElement('progress')),
  block('data', 'brake', 'gauge', () => element('progress', newId('progress'), [0, 0, 320, 12], { binding: telemetry('brake') }, { ink: 'live' })),
  block('data', 'flagBand', 'flag-2', () => newElement('flag')),
  block('data', 'weather', 'sun', () => element('icon', newId('icon'), [0, 0, 64, 64], { icon: { weatherFrom: 'trackWetness' } }, { ink: 'text' })),

  plain('text', 'text', { make: (t) => [newText(t)] }),
  live('driverName', car('focused', 'driverName'), 360),
  live('carNumber', car('focused', 'carNumber'), 96, 'plain', { prefix: '#' }),
  live('team', car('focused', 'team'), 360),
  // As the driver's card and the tower count it, also where several classes race.
  live('position', car('focused', 'classPosition'), 64, 'integer'),
  live('gapToLeader', car('focused', 'gapToLeaderSec'), 120, 'raceGap'),
  live('lastLap', car('focused', 'lastLapTimeSec'), 160, 'lapTime'),
  live('bestLap', car('focused', 'bestLapTimeSec'), 160, 'lapTime'),
  live('trackName', session('trackName'), 400),
  live('leagueName', brand('leagueName'), 400, 'plain', hide),

  ...engineElementTypes.map((type) => plain('overlays', type)),
];

/**
 * Ids that have a text under `control.builder.find.` with further words to search by. An id
 * belongs here only together with such a text; one that isn't listed is found by its label alone.
 * "clock", for instance, is also looked up as `control.builder.find.clock`.
 */
const alsoCalled: ReadonlySet<string> = new Set([
  ...['panel', 'circle', 'line', 'triangle', 'leagueLogo', 'teamLogo', 'driverPhoto', 'cameraFrame'],
  ...['trackMap', 'clock', 'lapsToGo', 'repeater', 'topFive', 'around', 'throttle', 'brake', 'weather'],
]);

/** By its name, or by another word that people look for. */
export const isBlockMeant = ({ id, labelKey }: Block, query: string, t: Translate): boolean =>
  matchesSearch(query, t(labelKey), ...(alsoCalled.has(id) ? [t(`control.builder.find.${id}`)] : []));
