// The look of the Rastil dirt series: night black, blue and chrome.
import type { GraphicElement } from '../../document/format/elements.ts';
import { car, session } from '../kit/data.ts';
import { derive } from '../kit/derive.ts';
import {
  dash,
  element,
  hide,
  move,
  panel,
  shownWhile,
  shrink,
  standings,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, type Look, linear, type Paint } from '../kit/look.ts';
import type { LibraryTemplate } from '../types.ts';
import { leagueTemplate } from './leagueTemplate.ts';
import { readoutWord } from './tamsar.ts';
import { isFighting, tamsarBattle, tamsarCornerBug } from './tamsarBoards.ts';

/**
 * Light at both ends and darker in the middle. The status strip and the corner bug use it as it
 * is, and `cap` builds on it, so a change of colour here reaches the thin top line of every board
 * but the leaderboard, which uses `chromeBar(90)`.
 */
const chromeRule: Look = { fill: linear(90, '#eef2fb', '#98a6b8', '#eef2fb') };
const chromeBar = (angle: number): Look => ({
  fill: linear(angle, '#eaf2fb', [0.45, '#c2cedc'], [0.55, '#98a6b8'], '#61707f'),
});
/**
 * The radius of 4 repeats the `radius: 4` of the cards it lies on (lower third, flag banner,
 * battle). If one changes without the other, the line sticks out past the rounded corner or leaves
 * a gap there. The status strip card sets no radius and so takes plain `chromeRule`.
 */
const cap: Look = { ...chromeRule, radiusCorners: { tl: 4, tr: 4 } };
/**
 * Card fill of the lower third, the flag banner and the battle board.
 */
const night = linear(180, '#0a0f1a', '#050912');
/**
 * For the two slim boards, the status strip and the corner bug. It starts a touch darker than
 * `night` and ends in the same colour.
 */
const nightStrip = linear(180, '#090e19', '#050912');
/**
 * Shadow colour of the four boards laid out in this file. The battle and corner bug patches name
 * no shadow for their cards, so changing this value does not touch those two.
 */
const shade = 'rgba(0,0,0,0.62)';
/**
 * No offset and no blur, only the fifth number 1, so it reads as a thin line round the number
 * plates and not as a drop shadow. `as const` keeps the fixed order of offsets, blur, colour and
 * last number; without it the type would widen to a plain array of strings and numbers.
 */
const outline = [0, 0, 0, 'rgba(0,0,0,0.4)', 1] as const;
/**
 * Builds the light upper edge of a plate, for use in `insets`: `highlight(0.75)` gives `[0, 1, 0,
 * 'rgba(255,255,255,0.75)']`. The cast is there because a template string with a number in it has
 * the type `string`. Nothing checks `alpha`, so callers must keep it between 0 and 1.
 */
const highlight = (alpha: number) => [0, 1, 0, `rgba(255,255,255,${alpha})` as Paint] as const;

// biome-ignore format: one corner after the other
const fivePointed: Look['clip'] = [[50, 0], [61.8, 34.5], [98, 34.5], [68.7, 57], [79.4, 91], [50, 70], [20.6, 91], [31.3, 57], [2, 34.5], [38.2, 34.5]];

/**
 * Offsets run right and down from the first star, which is why each list begins with `[0, 0]`.
 * `small` is `large` times 0.8, rounded to tenths: 7.8 becomes 6.24 and then 6.2, 15.6 becomes
 * 12.48 and then 12.5. A large cluster reaches from 5.4 left of its anchor to 11.4 right of it and
 * 21.6 down, a small one from 4.3 left to 9.1 right and 17.3 down. Check these reaches before
 * moving an anchor near an edge.
 */
const clusters = {
  large: {
    px: 6,
    places: [
      [0, 0],
      [-5.4, 7.8],
      [5.4, 6],
      [-1.2, 15.6],
    ],
  },
  small: {
    px: 4.8,
    places: [
      [0, 0],
      [-4.3, 6.2],
      [4.3, 4.8],
      [-1, 12.5],
    ],
  },
} as const;

/** The mark of the series: four small stars, the first one at `x`, `y`. */
function stars(prefix: string, size: keyof typeof clusters, x: number, y: number): GraphicElement[] {
  // `size` is typed from the keys of `clusters`, so a new entry there can be used here at once,
  // and a misspelt size does not compile.
  const { px, places } = clusters[size];
  // Sums of decimal fractions can carry binary noise such as a long tail of nines. Rounding keeps
  // the stored boxes at one decimal, which is as fine as the offsets themselves: 1132.8 + 4.3 is
  // stored as 1137.1.
  const tenths = (length: number) => Math.round(length * 10) / 10;
  // The ids run from `star1` to `star4` behind the prefix, so the prefix must bring its own hyphen
  // and differ between boards. For the leaderboard, anchored at 357, 126, the second star gets the
  // box `[351.6, 133.8, 6, 6]` and the fourth `[355.8, 141.6, 6, 6]`, all inside the head that
  // ends at 160.
  return places.map(([right, down], index) =>
    panel(`${prefix}star${index + 1}`, [tenths(x + right), tenths(y + down), px, px], {
      fill: '#e2452d',
      clip: fivePointed,
    }),
  );
}

// biome-ignore format: one element a line
export const rastilLeaderboard = leagueTemplate('Rastil', 'Leaderboard', [
  panel('rastillb-body', [40, 120, 340, 460], { fill: '#050912', radius: 4, borderWidth: 1, border: '#1b2a44', shadows: [[0, 16, 44, shade]] }, { enter: move('fade', 320) }),
  panel('rastillb-cap', [40, 120, 340, 2], { ...chromeBar(90), radiusCorners: { tl: 4, tr: 4 } }),
  panel('rastillb-head', [40, 122, 340, 38], { fill: linear(180, '#12265c', '#04123a'), border: 'rgba(197,208,224,0.22)', borderSides: { bottom: 1 } }, { enter: move('slide left', 320, 'ease-out') }),
  text('rastillb-title', [40, 131, 340, 20], words('RUNNING ORDER', 'REIHENFOLGE', 'POSICIONES', 'POSIÇÕES'), { ink: '#ffffff', font: [17, 800], uppercase: true, align: 'center', letterSpacing: 1.4 }, { enter: move('fade', 320) }),
  standings('rastillb-rows', [40, 162, 340, 413], [18, 22, 1], [
    panel('rastillb-card', [0, 0, 340, 22], { fill: '#090e19' }, { enter: move('fade', 200) }),
    panel('rastillb-rail', [0, 0, 3, 22], { fill: bound(car('row', 'classColor')) }),
    panel('rastillb-postab', [7, 2, 26, 18], { ...chromeBar(180), radius: 3, shadows: [outline], insets: [highlight(0.7)] }),
    value('rastillb-pos', [9, 3, 22, 16], car('row', 'position'), { ink: '#0a0f1a', font: [14, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', ...shrink(12) }),
    value('rastillb-num', [39, 3, 30, 16], car('row', 'carNumber'), { ink: '#eaf1fb', font: [14, 800], align: 'center' }, shrink(12)),
    value('rastillb-name', [75, 2, 171, 18], car('row', 'driverName'), { ink: '#eaf1fb', font: [14, 700], uppercase: true, letterSpacing: 0.3 }, { format: 'lastName', ...shrink(12) }),
    value('rastillb-gap', [250, 2, 84, 18], car('row', 'gapToLeaderSec'), { ink: '#eaf1fb', font: [14, 700], align: 'right', numerals: 'tabular' }, { format: 'raceGap', ...dash, ...shrink(12) }),
  ], { look: { align: 'center' } }),
  ...stars('rastillb-', 'large', 357, 126),
]);

// biome-ignore format: one element a line
export const rastilLowerThird = leagueTemplate('Rastil', 'LowerThird', [
  panel('rastillt-card', [120, 860, 720, 104], { fill: night, radius: 4, clip: [[0, 0], [100, 0], [96.9, 100], [0, 100]], shadows: [[0, 14, 38, shade]] }, { enter: move('slide left', 440, 'ease-out'), exit: move('slide left', 280, 'ease-in') }),
  panel('rastillt-cap', [120, 860, 720, 2], cap),
  panel('rastillt-plate', [123, 862, 96, 100], { fill: linear(180, '#fbfcfe', [0.42, '#cfd7e1'], [0.52, '#98a6b8'], [0.6, '#c4cdd8'], '#eef2fb'), insets: [highlight(0.75), [0, -2, 3, 'rgba(0,0,0,0.28)']] }, { enter: move('wipe left', 460, 'ease-in-out') }),
  value('rastillt-num', [131, 886, 80, 54], car('focused', 'carNumber'), { ink: '#0a0f1a', font: [46, 800], align: 'center', textShadow: [0, 1, 0, 'rgba(255,255,255,0.45)'] }, { ...shrink(23), enter: move('scale', 340, 'ease-out') }),
  value('rastillt-name', [250, 884, 430, 40], car('focused', 'driverName'), { ink: '#ffffff', font: [29, 800], uppercase: true, letterSpacing: 0.6 }, { ...shrink(15), enter: move('fade', 380) }),
  value('rastillt-team', [250, 926, 430, 30], car('focused', 'team'), { ink: '#7fa6ff', font: [16, 700], uppercase: true, letterSpacing: 1 }, { ...hide, ...shrink(12), enter: move('fade', 420) }),
  panel('rastillt-poscell', [740, 860, 100, 104], { fill: 'rgba(69,121,242,0.18)', clip: [[0, 0], [100, 0], [78, 100], [0, 100]] }),
  text('rastillt-poslabel', [731, 888, 108, 16], words('POS', 'POS', 'POS', 'POS'), { ink: '#7fa6ff', font: [12, 800], align: 'center', uppercase: true, letterSpacing: 1.6 }, shrink(12)),
  value('rastillt-pos', [740, 906, 90, 34], car('focused', 'position'), { ink: '#ffffff', font: [26, 800], align: 'center', numerals: 'tabular' }, { format: 'ordinal', ...shrink(13), enter: move('fade', 460) }),
  ...stars('rastillt-', 'large', 706, 866),
]);

/**
 * Shared by track and air so that the two stacked readings look alike. Their boxes end at 1184,
 * ten short of the Tamsar strip, because the small stars begin at 1195.8 - 4.3 = 1191.5. Wider
 * boxes would run the right-aligned text into them.
 */
const temperature: Look = { ink: '#8ea0b8', font: [18, 700], align: 'right', numerals: 'tabular' };

// biome-ignore format: one element a line
export const rastilStatusStrip = leagueTemplate('Rastil', 'StatusStrip', [
  panel('rastilss-card', [710, 48, 500, 64], { fill: nightStrip, shadows: [[0, 14, 38, shade]] }, { enter: move('slide top', 360, 'ease-out') }),
  panel('rastilss-cap', [710, 48, 500, 2], chromeRule),
  value('rastilss-flag', [726, 70, 160, 28], session('statusFlagLabel'), { ink: '#7fa6ff', font: [20, 800], uppercase: true, letterSpacing: 1.3 }, shrink(12)),
  value('rastilss-sub', [892, 55, 180, 12], session('statusCountdownLabel'), { ...readoutWord, ink: '#8ea0b8' }, { ...hide, ...shrink(12) }),
  value('rastilss-clock', [902, 67, 160, 42], session('statusCountdown'), { ink: '#b9c4d1', font: [36, 700], align: 'center', letterSpacing: 1, textShadow: [0, 1, 2, 'rgba(0,0,0,0.5)'], uppercase: true, numerals: 'tabular' }, { ...hide, ...shrink(12), maxLines: 2 }),
  value('rastilss-track', [1078, 58, 106, 22], session('trackTempC'), temperature, { format: 'temp', ...dash, ...shrink(12) }),
  value('rastilss-air', [1078, 82, 106, 22], session('airTempC'), temperature, { format: 'temp', ...dash, ...shrink(12) }),
  ...stars('rastilss-', 'small', 1195.8, 53),
]);

// biome-ignore format: one element a line
export const rastilFlagBanner = leagueTemplate('Rastil', 'FlagBanner', [
  panel('rastilfb-card', [760, 56, 400, 96], { fill: night, radius: 4, shadows: [[0, 18, 44, shade]] }, { enter: move('scale', 380, 'ease-out') }),
  panel('rastilfb-cap', [760, 56, 400, 2], cap),
  element('flag', 'rastilfb-flag', [760, 60, 400, 6], { enter: move('scale', 380, 'ease-out') }, { radius: 2 }),
  value('rastilfb-label', [760, 82, 400, 40], session('statusFlagLabel'), { ink: '#4579f2', font: [30, 900], align: 'center', uppercase: true, letterSpacing: 2 }, { ...shrink(15), enter: move('fade', 340) }),
  text('rastilfb-sub', [760, 124, 400, 18], 'RASTIL DIRT SERIES', { ink: '#b9c4d1', font: [12, 700], align: 'center', uppercase: true, letterSpacing: 3 }, { enter: move('fade', 420) }),
  ...stars('rastilfb-', 'small', 1132.8, 70),
]);

/**
 * Each key is the id of a Tamsar element without `tmbt-`, so renaming a part in `tamsarBattle` or
 * `battleRow` means renaming it here too. An empty `look` beside `without` changes nothing but the
 * italics. The Tamsar elements were wrapped in `shownWhile` when their board was built; the stars
 * are new and need the same wrapping, or they would stay on screen with no fight going on.
 */
export const rastilBattle = leagueTemplate('Rastil', 'Battle', [
  ...derive(tamsarBattle.doc.elements, ['tmbt-', 'rastilbt-'], {
    card: { look: { fill: night, radius: 4 } },
    cap: { look: cap },
    head: { look: { border: 'rgba(69,121,242,0.35)' } },
    tag: { look: { ink: '#7fa6ff' }, without: ['italic'] },
    for: { box: [144, 897.5, 140, 15], look: { ink: '#8ea0b8' } },
    'l-name': { look: {}, without: ['italic'] },
    'l-cls': { look: { ink: '#8ea0b8' } },
    gaptint: { look: { fill: 'rgba(69,121,242,0.14)' } },
    'c-name': { look: {}, without: ['italic'] },
    'c-cls': { look: { ink: '#8ea0b8' } },
  }),
  ...shownWhile(isFighting, stars('rastilbt-', 'large', 404, 894)),
]);

/**
 * The plate shrinks from 72 to 66 wide and so ends at 1888. The stars begin at 1896.8 - 4.3 =
 * 1892.5, and at the old width, ending at 1894, the plate would touch them. `pos` must keep the
 * same left edge and width as `plate`, or the centred number drifts off the middle. The stars
 * carry no condition of their own.
 */
export const rastilCornerBug = leagueTemplate('Rastil', 'CornerBug', [
  ...derive(tamsarCornerBug.doc.elements, ['tmcb-', 'rastilcb-'], {
    card: { look: { fill: nightStrip } },
    rule: { look: chromeRule },
    mark: {
      look: { ink: '#7fa6ff' },
      without: ['italic'],
      fields: { fallback: { mode: 'text', text: 'RASTIL' } },
    },
    // They leave the stars their corner.
    plate: {
      box: [1822, 44, 66, 34],
      look: {
        ...chromeBar(180),
        radius: 3,
        shadows: [outline],
        insets: [highlight(0.75), [0, -2, 3, 'rgba(0,0,0,0.3)']],
      },
    },
    pos: {
      box: [1822, 47, 66, 28],
      look: { ink: '#0a0f1a', font: [26, 800] },
      fields: shrink(13),
    },
  }),
  ...stars('rastilcb-', 'small', 1896.8, 41),
]);

/**
 * Holds all six boards, unlike the Tamsar look, which is split over two lists. The leaderboard
 * rows here start at 162, two lower than in Tamsar, because the head is 38 high and not 36, and
 * the body grows by the same two to 460.
 */
export const rastilLook: readonly LibraryTemplate[] = [
  rastilLeaderboard,
  rastilLowerThird,
  rastilStatusStrip,
  rastilFlagBanner,
  rastilBattle,
  rastilCornerBug,
];
