// Whole towers to begin with: a header, and the list below it.
import type { ElementState, GraphicElement } from '#common/document/format/elements.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { brand, car, championship, session, standing, when } from '#common/templates/kit/data.ts';
import {
  type Box,
  dash,
  hide,
  leagueLogo,
  move,
  panel,
  shrink,
  standings,
  text,
  value,
} from '#common/templates/kit/elements.ts';
import { type Look, style } from '#common/templates/kit/look.ts';

/** Where the tower stands on the picture, px. */
const X = 64;
const Y = 120;
const W = 460;
/**
 * Height of the header. The logo ends at 54, the subtitle at 56 and the rule fills the last 3 px,
 * so a lower header would make them overlap.
 */
const H = 64;
const PADDING = 12;
const ROWS = 10;
const ROW = 44;
/**
 * Counted between rows only, so ten rows need nine gaps.
 */
const ROW_GAP = 4;

const comesIn = { enter: move('wipe left', 420, 'ease-out') };
const fadesIn = { enter: move('fade', 350, undefined, 120) };
/**
 * Digits of equal width keep a figure from shifting sideways as its value changes.
 */
const figures: Look = { numerals: 'tabular' };

export interface TowerWords {
  readonly title: string;
  /** Shown while the list has no rows. */
  readonly empty: string;
}

/** `instead`: stands below the title while there is no subtitle. */
function towerHeader(title: string, subtitle: DataBinding, instead?: DataBinding): GraphicElement[] {
  // The 82 px are the logo's 72 and a gap of 10. That leaves 460 - 24 - 82 = 354 for the words,
  // which end at 512, 12 px before the tower's right edge.
  const w = W - 2 * PADDING - 82;
  // Both lines below the title use this same box. `more` comes last, so that the second one can
  // bring its own condition for being visible.
  const below = (id: string, binding: DataBinding, more: Pick<GraphicElement, 'visible'> = {}) =>
    value(
      id,
      [X + PADDING + 82, Y + 36, w, 20],
      binding,
      { ink: 'textDim', font: [14, 600], uppercase: true, letterSpacing: 1 },
      { ...hide, ...shrink(12), ...fadesIn, ...more },
    );
  // Later elements lie in front of earlier ones, so the panel has to come first and the rule last.
  // The `instead` line shows only while the subtitle is empty; without that condition two texts
  // would lie over each other.
  return [
    panel(
      'st-header',
      [X, Y, W, H],
      { fill: 'panel', radius: 10, border: 'line', borderWidth: 1 },
      { name: title, ...comesIn },
    ),
    leagueLogo('st-logo', [X + PADDING, Y + 10, 72, 44], fadesIn),
    text(
      'st-title',
      [X + PADDING + 82, Y + 8, w, 28],
      title,
      { ink: 'text', font: [22, 800], uppercase: true, letterSpacing: 2 },
      { ...shrink(12), ...fadesIn },
    ),
    below('st-subtitle', subtitle),
    ...(instead ? [below('st-instead', instead, { visible: when(subtitle, 'isEmpty') })] : []),
    panel('st-rule', [X + PADDING, Y + H - 3, W - 2 * PADDING, 3], { fill: 'accent', radius: 2 }, fadesIn),
  ];
}

/** The car in the picture, in the colour that stands out. */
const inPicture: ElementState = {
  when: when(car('row', 'isFocusedCar'), 'eq', true),
  style: style({ ink: 'accent' }),
};

/**
 * The list starts 8 px below the header, at 192, and is 10 * 48 - 4 = 476 high, so it ends at 668.
 * Boxes inside a row count from the row's own corner. The ground and the team stripe come before
 * the cells, which have to lie in front of them.
 */
const list = (cells: readonly GraphicElement[], more: Parameters<typeof standings>[4]) =>
  standings(
    'st-rows',
    [X, Y + H + 8, W, ROWS * (ROW + ROW_GAP) - ROW_GAP],
    [ROWS, ROW, ROW_GAP],
    [
      panel('st-row', [0, 0, W, ROW], { fill: 'panel', radius: 6 }, { enter: move('fade', 350) }),
      panel('st-team', [0, 0, 5, ROW], { fill: { bind: car('row', 'teamColor') }, radius: 2 }),
      ...cells,
    ],
    more,
  );

/**
 * The columns leave 6 px between them: 12 to 56, 62 to 122, 128 to 338, 344 to 448. The last ends
 * 12 px before the row's edge. Each box is centred in the row of 44, such as 7 + 30 + 7, so a new
 * `ROW` needs new boxes.
 */
const cells: Readonly<Record<'place' | 'number' | 'name' | 'end', Box>> = {
  place: [12, 7, 44, 30],
  number: [62, 10, 60, 24],
  name: [128, 8, 210, 28],
  end: [344, 10, 104, 24],
};
const place: Look = { ink: 'accent', font: [24, 800], align: 'center', ...figures };
const number: Look = { ink: 'textDim', font: [18, 700], ...figures };
const name: Look = { ink: 'text', font: [22, 700], uppercase: true };
const small = shrink(12);
/** The leader's place says so itself. */
const leads = (binding: DataBinding): ElementState => ({
  when: when(binding, 'eq', 1),
  style: style({ ink: 'text' }),
});

// biome-ignore format: one element a line
export function raceTowerStarter({ title, empty }: TowerWords): readonly GraphicElement[] {
  // The track name stands in for the league name while there is none.
  return [
    ...towerHeader(title, brand('leagueName'), session('trackName')),
    list([
      value('st-pos', cells.place, car('row', 'position'), place, { format: 'integer', ...small, states: [leads(car('row', 'position')), inPicture] }),
      value('st-num', cells.number, car('row', 'carNumber'), number, { prefix: '#', ...small, states: [inPicture] }),
      value('st-name', cells.name, car('row', 'driverName'), name, small),
      value('st-gap', cells.end, car('row', 'gapToLeaderSec'), { ink: 'text', font: [18, 600], align: 'right', ...figures }, { format: 'raceGap', ...dash, ...small }),
    ], { name: title, emptyText: empty }),
  ];
}

// biome-ignore format: one element a line
export function championshipTowerStarter({ title, empty }: TowerWords): readonly GraphicElement[] {
  // Only left edge and width are taken over. The points have a larger font and get a box of their
  // own height, 9 + 26 + 9 = 44, which is centred again.
  const [x, , w] = cells.end;
  // The rows are those of the championship, so the cells read `standing` where the race tower
  // reads `car`. `sort` is written out as undefined on purpose of effect: in a spread such a key
  // replaces an earlier value, which a missing key does not.
  return [
    ...towerHeader(title, championship('championshipName')),
    list([
      value('st-pos', cells.place, standing('row', 'rank'), place, { format: 'integer', ...dash, ...small, states: [leads(standing('row', 'rank')), inPicture] }),
      value('st-num', cells.number, standing('row', 'carNumber'), number, { prefix: '#', ...hide, ...small, states: [inPicture] }),
      value('st-name', cells.name, standing('row', 'displayName'), name, { ...dash, ...small }),
      value('st-pts', [x, 9, w, 26], standing('row', 'points'), { ink: 'text', font: [20, 800], align: 'right', ...figures }, { ...dash, ...small }),
    ], { name: title, emptyText: empty, list: { type: 'championshipStandings' }, sort: undefined }),
  ];
}
