// What the toolbar offers for each kind of selection, from left to right, and what leaves it first when room is short.
import type { SelectionKind } from '../doc/selectionKind.ts';

/**
 * One place in the toolbar, as plain data. The control itself comes from the id, so an id here has
 * to match the name of an item, as 'tickerRows' matches `tickerItems.tickerRows`.
 */
export interface ToolbarEntry {
  /** `toolbarItem` makes the control of it. */
  readonly id: string;
  /** The room that it takes, in px. */
  readonly width: number;
  /**
   * Weighs more than `fold`, which compares entries of one priority. The same id may differ by
   * kind: `ring` is secondary for a driver photo and primary for a camera frame.
   */
  readonly priority: 'primary' | 'secondary';
  /** Among entries of one priority a higher one leaves earlier. */
  readonly fold: number;
  /** Only for a text that shows a live value, or for three elements and more. */
  readonly when?: 'dataConnected' | 'canDistribute';
}

/**
 * All entries made by `icon` have this width, as its options can't set another.
 */
const iconWidth = 32;

/**
 * `id` and `width` are missing on purpose: the helpers spread the options last, and these two must
 * not be overwritten by them.
 */
type Options = Partial<Pick<ToolbarEntry, 'priority' | 'fold' | 'when'>>;
/**
 * An entry with words, primary unless told otherwise. Options win over the defaults:
 * `words('ifEmpty', 96, { ...later, fold: 4 })` ends as secondary with fold 4, and so leaves
 * before the secondary entries with fold 1.
 */
const words = (id: string, width: number, options: Options = {}): ToolbarEntry => ({
  id,
  width,
  priority: 'primary',
  fold: 1,
  ...options,
});
/**
 * An entry without words. Its default is the reverse of `words`: secondary, so an icon that should
 * stay long needs `first`.
 */
const icon = (id: string, options: Options = {}): ToolbarEntry => ({
  id,
  width: iconWidth,
  priority: 'secondary',
  fold: 1,
  ...options,
});
/**
 * The two presets carry nothing but a priority, so they can be spread together with a `fold`.
 */
const first = { priority: 'primary' } as const;
const later = { priority: 'secondary' } as const;

/**
 * From here on come runs that several kinds share. The same entry objects stand in many lists, so
 * they must not be changed in place; a kind that needs another priority or width makes its own
 * entry.
 */
const seen = [icon('opacity'), icon('angle')];
/**
 * `rules` goes before opacity and angle, which makes 76 + 32 + 32 = 140 px. Kinds without the
 * rules key, such as `list` or `chart`, take `seen` instead.
 */
const ruled = [words('rules', 76, later), ...seen];
/**
 * Kept apart from `last` because `none` and `ofMany` need it without the animate key directly
 * before it.
 */
const place = words('position', 84, later);
/**
 * The common end of the lists for a single element: 84 + 84 + 32 = 200 px. `more` is primary, so
 * it outstays `position`, which is secondary.
 */
const last = [words('animate', 84), place, icon('more', first)];
/**
 * With fold 3 these leave before the other secondary entries that have fold 1, so a text loses
 * bold, italic and case before it loses opacity or position.
 */
const letters = ['bold', 'italic', 'case'].map((id) => icon(id, { fold: 3 }));
const paint = [icon('colour', first)];
const effects = words('effects', 76, later);

/**
 * Six primary keys for aligning, 6 × 32 = 192 px, and two secondary ones for distributing, which
 * count just when `canDistribute` holds: then it is 256 px.
 */
const aligned = [
  ...['alignLeft', 'alignHCenter', 'alignRight', 'alignTop', 'alignVMiddle', 'alignBottom'].map((id) =>
    icon(id, first),
  ),
  ...['distributeH', 'distributeV'].map((id) => icon(id, { when: 'canDistribute' })),
];
/**
 * Complete for `multi`, and the tail of `texts`, which puts the font keys before it. It comes to
 * 256 + 64 + 84 + 32 = 436 px, or 372 px when distributing is not offered.
 */
const ofMany = [...aligned, ...seen, place, icon('more', first)];

/**
 * Keys are optional, so a lookup can give undefined, and a kind without a list has to be handled
 * by the reader. The inner spreads only group the source; the result is one flat list whose order
 * is the order on screen. For `sectors` the entries need 560 px: 340 px are primary (128 + 96 + 84
 * + 32) and the other 220 px can go first. Each list ends with `more`; keep it there when adding a
 * kind.
 */
export const toolbarLayout: { readonly [K in SelectionKind]?: readonly ToolbarEntry[] } = {
  none: [
    words('options', 140),
    words('background', 100),
    words('animate', 84),
    words('showWhen', 120),
    place,
    icon('more', first),
  ],
  text: [
    ...[words('font', 148), words('size', 64), ...paint, ...letters, icon('align', first)],
    ...[
      words('data', 176, { when: 'dataConnected' }),
      words('languages', 104, later),
      effects,
      ...ruled,
      ...last,
    ],
  ],
  shape: [
    ...[icon('fill', first), icon('border', first), icon('corners'), icon('shadow'), icon('glass')],
    ...[words('growsWithText', 132, later), ...ruled, ...last],
  ],
  image: [words('replace', 84), words('fit', 72), icon('tint', first), effects, ...ruled, ...last],
  texts: [words('font', 148), words('size', 64), ...paint, ...letters, ...ofMany],
  multi: ofMany,
  dataText: [
    ...[
      words('data', 176),
      words('font', 148),
      words('size', 64),
      ...paint,
      ...letters,
      icon('align', first),
    ],
    ...[
      words('format', 96),
      icon('steadyNumbers'),
      words('ifEmpty', 96, { ...later, fold: 4 }),
      ...ruled,
      ...last,
    ],
  ],
  list: [
    ...[words('rows', 112), words('show', 96), words('rowGap', 136, later), words('altRows', 128, later)],
    ...[words('editRow', 96), words('stagger', 88, later), words('popOut', 88, later), ...seen, ...last],
  ],
  clip: [words('replace', 84), words('fit', 72), ...ruled, ...last],
  icon: [words('iconPick', 96), ...paint, effects, ...ruled, ...last],
  tyre: [
    ...[
      words('follows', 128),
      words('tyreShape', 84, later),
      icon('tyreLabel'),
      words('ifMissing', 104, later),
    ],
    ...[...seen, ...last],
  ],
  sectors: [words('follows', 128), words('segments', 96), words('segmentGap', 72, later), ...seen, ...last],
  carRender: [
    ...[words('follows', 128), words('carSource', 96, later), words('fit', 72), icon('carShadow')],
    ...[words('ifMissing', 104, later), ...ruled, ...last],
  ],
  driverPhoto: [
    ...[
      words('follows', 128),
      words('maskShape', 84),
      words('photoColour', 84),
      words('cropFocus', 96, later),
    ],
    ...[icon('ring'), words('ifMissing', 104, later), ...ruled, ...last],
  ],
  stack: [
    ...[icon('direction', first), words('gap', 64), words('padding', 64, later), words('stackAlign', 84)],
    ...[icon('growsWithText', first), words('items', 76), words('anchor', 84, later), ...ruled, ...last],
  ],
  cameraFrame: [
    ...[words('cameraFollows', 128), words('maskShape', 84), icon('ring', first), words('aspect', 72, later)],
    ...[words('ifDark', 104, later), ...seen, ...last],
  ],
  vector: [
    words('vectorColours', 84),
    words('vectorLine', 72, later),
    words('separate', 132, later),
    ...ruled,
    ...last,
  ],
  chart: [
    ...[
      words('chartType', 96),
      words('chartData', 96),
      words('chartCars', 84),
      words('chartLaps', 72, later),
    ],
    ...[words('chartColours', 84, later), words('chartAxes', 72, later), ...seen, ...last],
  ],
  ticker: [
    ...[words('tickerRows', 84), words('tickerCount', 96), words('tickerSpeed', 72)],
    ...[
      words('tickerSpacing', 84, later),
      words('tickerDirection', 72, later),
      words('tickerHold', 96, later),
    ],
    ...[...seen, ...last],
  ],
  nationFlag: [
    ...[
      words('flagWhose', 112),
      words('flagShape', 96),
      words('flagIfUnknown', 104, later),
      ...seen,
      ...last,
    ],
  ],
};
