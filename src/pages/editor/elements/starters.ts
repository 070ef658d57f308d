// Pieces that are whole from the start: a press adds all that belongs to them.

import { elementDefaults } from '#common/document/format/defaults.ts';
import type { ChartElement, GraphicElement } from '#common/document/format/elements.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { car, standing } from '#common/templates/kit/data.ts';
import { type Box, dash, element, hide, shrink, value } from '#common/templates/kit/elements.ts';
import type { IconName } from '../../core/ui/icons.ts';
import { newElement } from '../doc/newElement.ts';
import { newId } from '../doc/newId.ts';
import { championshipTowerStarter, raceTowerStarter, type TowerWords } from './towers.ts';

export interface Starter {
  readonly id: string;
  readonly icon: IconName;
  readonly labelKey: string;
  readonly hintKey: string;
  /**
   * Texts are translated when this is called, so the elements hold plain words in the language of
   * that moment.
   */
  readonly make: (t: Translate) => readonly GraphicElement[];
  /** It has a usual place on the picture, and takes it. */
  readonly hasPlace?: true;
}

export interface StarterGroup {
  /** None: a key alone needs no heading. */
  readonly titleKey?: string;
  /** Other words by which all of them are found. */
  readonly keywordsKey?: string;
  readonly starters: readonly Starter[];
}

/**
 * The id is part of the text keys. `raceOrder` needs the four texts `name`, `hint`, `title` and
 * `empty` below `control.studio.towerStarter.raceOrder`, so a new tower or a changed id needs them
 * too.
 */
const tower = (
  id: string,
  icon: IconName,
  make: (words: TowerWords) => readonly GraphicElement[],
): Starter => {
  const key = `control.studio.towerStarter.${id}`;
  return {
    id,
    icon,
    labelKey: `${key}.name`,
    hintKey: `${key}.hint`,
    hasPlace: true,
    // `title` and `empty` go into the tower itself, while `name` and `hint` are only for the tile.
    make: (t) => make({ title: t(`${key}.title`), empty: t(`${key}.empty`) }),
  };
};

/**
 * Leaves out what `chart` fills in itself, and also `style`, which a chart tile therefore cannot
 * set.
 */
type ChartFields = Omit<ChartElement, 'id' | 'type' | 'frame' | 'name' | 'style'>;

/**
 * Charts share their left edge, top and width and differ in height: `lapChart` with 360 reaches
 * from 120 down to 480. They have no `hasPlace`.
 */
const chart = (id: string, icon: IconName, h: number, fields: ChartFields): Starter => {
  const labelKey = `control.studio.chart.tile.${id}`;
  return {
    id,
    icon,
    labelKey,
    hintKey: `control.studio.chart.tileHint.${id}`,
    make: (t) => [element('chart', newId('chart'), [80, 120, 720, h], { name: t(labelKey), ...fields })],
  };
};

/**
 * For a starter of exactly one element, which gets the translated label as its name. `more` is
 * spread last, so it could replace any of the other fields; here it only adds `hasPlace`.
 */
const single = (
  id: string,
  icon: IconName,
  [labelKey, hintKey]: readonly [string, string],
  make: (name: string, t: Translate) => GraphicElement,
  more: Partial<Starter> = {},
): Starter => ({ id, icon, labelKey, hintKey, make: (t) => [make(t(labelKey), t)], ...more });

const topTen = { type: 'topN', n: 10 } as const;

// biome-ignore format: one chart a line
const charts: readonly Starter[] = [
  chart('lapChart', 'trending-up', 360, { chart: 'lapChart', metric: 'position', cars: topTen, palette: 'team', axes: { x: true, y: true, labels: true, grid: true } }),
  chart('gapTrend', 'trending-up', 260, { chart: 'line', metric: 'gapToFirst', cars: { type: 'focusedRivals', ahead: 1, behind: 0 }, lapWindow: 20, palette: 'brand', lineWidth: 4 }),
  chart('lapBars', 'chart-bar', 280, { chart: 'bars', metric: 'lapTime', cars: topTen, lapWindow: 2, palette: 'team', axes: { x: true, labels: true } }),
];

/**
 * Exported on its own and also part of `starterGroups`; both are the same object, so a change here
 * shows in both.
 */
export const tickers: StarterGroup = {
  titleKey: 'control.studio.ticker.tiles',
  starters: [
    single(
      'ticker',
      'carousel-horizontal',
      ['control.studio.ticker.tile', 'control.studio.ticker.tileHint'],
      (name) => ({ ...pointsTickerTile(), name }),
      { hasPlace: true },
    ),
  ],
};

/**
 * `growingPanel` is handed over while this list is being built, above its own definition. That
 * works because function declarations are hoisted; as a `const` it would throw when the module
 * loads. The arrow functions look up what they call only when a starter is made.
 */
export const starterGroups: readonly StarterGroup[] = [
  {
    titleKey: 'control.studio.towerStarter.tiles',
    keywordsKey: 'control.studio.towerStarter.keywords',
    starters: [
      tower('standings', 'trophy', championshipTowerStarter),
      tower('raceOrder', 'list-details', raceTowerStarter),
    ],
  },
  {
    starters: [
      single(
        'stack',
        'rectangle',
        ['control.studio.stack.tile', 'control.studio.stack.tileHint'],
        growingPanel,
      ),
    ],
  },
  { titleKey: 'control.studio.chart.tiles', starters: charts },
  tickers,
  {
    titleKey: 'control.studio.flag.tiles',
    starters: [
      single('flag', 'flag', ['control.studio.flag.tile', 'control.studio.flag.tileHint'], (name) => ({
        ...newElement('nationFlag'),
        name,
      })),
    ],
  },
];

/**
 * A panel as wide as the words on it, up to a third of the picture. It begins with the name of whoever is in the picture:
 * words that only stand for one would go on air.
 */
function growingPanel(name: string, t: Translate): GraphicElement {
  // The height of 40 is what the padding leaves free in the panel: 56 less 8 above and 8 below.
  const words = value(
    newId('text'),
    [0, 0, 260, 40],
    car('focused', 'driverName'),
    { ink: 'text', font: [28, 700] },
    { name: t('control.studio.stack.sampleName'), ...hide, ...shrink(14) },
  );
  // The frame's 640 px is a third of a picture 1920 wide. `hug` lets the panel be narrower, down
  // to `minW`: of those 80 px the side padding takes 48, so 32 remain for the words.
  return element(
    'stack',
    newId('stack'),
    [0, 0, 640, 56],
    {
      name,
      direction: 'row',
      align: 'center',
      sizeW: 'hug',
      minW: 80,
      padding: { t: 8, r: 24, b: 8, l: 24 },
      children: [words],
    },
    { fill: 'panel', radius: 8 },
  );
}

/** The championship, as a strip along the lower edge of the picture. */
function pointsTickerTile(): GraphicElement {
  // Numbers get digits of equal width and no decimals. With `isNumber` false both spreads add
  // nothing, which the name needs.
  const cell = (
    id: string,
    box: Box,
    field: 'rank' | 'displayName' | 'points',
    look: Parameters<typeof value>[3],
    isNumber = true,
  ) =>
    value(
      id,
      box,
      standing('row', field),
      { ...look, ...(isNumber && { numerals: 'tabular' }) },
      { ...(isNumber && { format: 'integer' }), ...dash, ...shrink(10) },
    );
  // From 1016 the strip ends at 1064, 16 px above the edge of a picture 1080 high. The cells are
  // placed within one item: rank 0 to 56, name 60 to 228, points 228 to 292, so all fit into
  // `itemWidth`. A wider cell needs a wider item.
  return element('ticker', newId('ticker'), [0, 1016, 1920, 48], {
    list: { type: 'championshipStandings' },
    itemWidth: 300,
    gap: 16,
    speedPxPerSec: 80,
    direction: 'left',
    maxItems: 20,
    pageHoldMs: elementDefaults.ticker.pageHoldMs,
    row: [
      cell('ptk-rank', [0, 8, 56, 32], 'rank', { ink: 'accent', font: [24, 800], align: 'center' }),
      cell(
        'ptk-name',
        [60, 8, 168, 32],
        'displayName',
        { ink: 'text', font: [22, 700], uppercase: true },
        false,
      ),
      cell('ptk-pts', [228, 8, 64, 32], 'points', { ink: 'text', font: [22, 800], align: 'right' }),
    ],
  });
}
