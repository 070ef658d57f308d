// The look of the Tamsar league: silver, navy and blue, in italics.
import { car, session } from '../kit/data.ts';
import { dash, element, hide, move, panel, shrink, standings, text, value, words } from '../kit/elements.ts';
import { bound, type Look, linear } from '../kit/look.ts';
import type { LibraryTemplate } from '../types.ts';
import { leagueTemplate } from './leagueTemplate.ts';

/**
 * `tamsarBoards.ts` reads this and `silverPlate` while it loads, and `rastil.ts` in turn builds on
 * both files. This file must therefore not import from either of them: in such a cycle the
 * constants could be read before they are set. The status strip uses the rule bare, other boards
 * add their own corner radii.
 */
export const silverRule: Look = { fill: linear(90, '#eef2f6', '#9aa6b4', '#eef2f6') };
/**
 * The numbers are positions along the fill, and the two outer colours stand at its ends. The tone
 * falls to its darkest at 0.52 and is lighter again by 0.6, which gives the look of bent metal: on
 * the plate of the lower third, 100 high, that is a dark band around 52. It sets the fill alone,
 * so each user brings its own radius, as the leaderboard does with 2.
 */
export const silverPlate: Look = {
  fill: linear(180, '#fbfcfe', [0.42, '#cfd7e1'], [0.52, '#9aa6b4'], [0.6, '#c4cdd8'], '#eef2f6'),
};
/**
 * The radius of 3 matches the cards below it. The leaderboard spreads this and then sets `fill`
 * again, keeping just the corners. That order matters, since the later key wins: with the spread
 * last, its own gradient would be lost.
 */
const cap: Look = { ...silverRule, radiusCorners: { tl: 3, tr: 3 } };
/**
 * A whole look and not a single shadow, made to be spread into a card. Spreading replaces the
 * `shadows` key and does not add to it, so a card with a second shadow has to list both itself.
 * The leaderboard and the flag banner do not use it and write out their own.
 */
const deepShadow: Look = { shadows: [[0, 14, 38, 'rgba(0,0,0,0.62)']] };

// biome-ignore format: one element a line
export const tamsarLeaderboard = leagueTemplate('Tamsar', 'Leaderboard', [
  panel('talb-body', [40, 120, 340, 458], { fill: '#07090d', radius: 3, borderWidth: 1, border: '#2b3340', shadows: [[0, 16, 44, 'rgba(0,0,0,0.6)']] }, { enter: move('fade', 320) }),
  panel('talb-cap', [40, 120, 340, 2], { ...cap, fill: linear(90, '#fbfcfe', '#9aa6b4', '#eef2f6') }),
  panel('talb-head', [40, 122, 340, 36], { fill: linear(180, '#2f6dff', '#11317e') }, { enter: move('slide left', 320, 'ease-out') }),
  text('talb-title', [40, 130, 340, 20], words('RUNNING ORDER', 'REIHENFOLGE', 'POSICIONES', 'POSIÇÕES'), { ink: '#ffffff', font: [17, 800], italic: true, uppercase: true, align: 'center', letterSpacing: 1.2 }, { enter: move('fade', 320) }),
  standings('talb-rows', [40, 160, 340, 413], [18, 22, 1], [
    panel('talb-card', [0, 0, 340, 22], { fill: '#0a0c11' }, { enter: move('fade', 200) }),
    panel('talb-rail', [0, 0, 3, 22], { fill: bound(car('row', 'classColor')) }),
    value('talb-pos', [6, 1, 24, 20], car('row', 'position'), { ink: '#ffffff', font: [17, 700], italic: true, align: 'center', numerals: 'tabular' }, { format: 'integer', ...shrink(12) }),
    panel('talb-plate', [34, 2, 30, 18], { ...silverPlate, radius: 2 }),
    value('talb-num', [37, 3, 24, 16], car('row', 'carNumber'), { ink: '#10141c', font: [13, 800], align: 'center' }, shrink(12)),
    value('talb-name', [70, 2, 176, 18], car('row', 'driverName'), { ink: '#ffffff', font: [14, 800], italic: true, uppercase: true, letterSpacing: 0.7 }, { format: 'lastName', ...shrink(12) }),
    value('talb-gap', [250, 2, 84, 18], car('row', 'gapToLeaderSec'), { ink: '#d7dde6', font: [14, 700], align: 'right', numerals: 'tabular' }, { format: 'raceGap', ...dash, ...shrink(12) }),
  ], { look: { align: 'center' } }),
]);

// biome-ignore format: one element a line
export const tamsarLowerThird = leagueTemplate('Tamsar', 'LowerThird', [
  panel('talt-card', [120, 860, 720, 104], { fill: linear(180, '#0b0d12', '#06070a'), radius: 3, ...deepShadow }, { enter: move('slide left', 440, 'ease-out'), exit: move('slide left', 280, 'ease-in') }),
  panel('talt-cap', [120, 860, 720, 2], cap),
  panel('talt-plate', [123, 862, 96, 100], silverPlate, { enter: move('wipe left', 460, 'ease-in-out') }),
  value('talt-num', [131, 886, 80, 54], car('focused', 'carNumber'), { ink: '#10141c', font: [46, 800], align: 'center' }, { ...shrink(23), enter: move('scale', 340, 'ease-out') }),
  value('talt-name', [250, 884, 430, 40], car('focused', 'driverName'), { ink: '#ffffff', font: [29, 800], italic: true, uppercase: true, letterSpacing: 0.6 }, { ...shrink(15), enter: move('fade', 380) }),
  value('talt-team', [250, 926, 430, 30], car('focused', 'team'), { ink: '#6ea0ff', font: [16, 700], uppercase: true, letterSpacing: 1 }, { ...hide, ...shrink(12), enter: move('fade', 420) }),
  panel('talt-poscell', [740, 860, 100, 104], { fill: 'rgba(47,109,255,0.18)' }),
  text('talt-poslabel', [730, 888, 120, 16], words('POS', 'POS', 'POS', 'POS'), { ink: '#6ea0ff', font: [12, 800], align: 'center', uppercase: true, letterSpacing: 1.6 }, shrink(12)),
  value('talt-pos', [740, 906, 100, 34], car('focused', 'position'), { ink: '#ffffff', font: [26, 800], italic: true, align: 'center', numerals: 'tabular' }, { format: 'ordinal', ...shrink(13), enter: move('fade', 460) }),
]);

/** The word over what is left of the session. */
export const readoutWord: Look = { font: [12, 800], align: 'center', letterSpacing: 1.6, uppercase: true };
/**
 * Track and air share it so that they read as one block: both boxes end at 1194, and the rows
 * cover 58 to 80 and 82 to 104, inside a strip that ends at 112. Tabular numerals give the digits
 * one width, so a reading that changes from 21 to 38 does not shift.
 */
const temperature: Look = { ink: '#8893a4', font: [18, 700], align: 'right', numerals: 'tabular' };

// biome-ignore format: one element a line
export const tamsarStatusStrip = leagueTemplate('Tamsar', 'StatusStrip', [
  panel('tass-card', [710, 48, 500, 64], { fill: linear(180, '#0a0c11', '#06070a'), ...deepShadow }, { enter: move('slide top', 360, 'ease-out') }),
  panel('tass-cap', [710, 48, 500, 2], silverRule),
  value('tass-flag', [726, 70, 160, 28], session('statusFlagLabel'), { ink: '#6ea0ff', font: [20, 800], italic: true, uppercase: true, letterSpacing: 1 }, shrink(12)),
  value('tass-sub', [892, 55, 180, 12], session('statusCountdownLabel'), { ...readoutWord, ink: '#8893a4' }, { ...hide, ...shrink(12) }),
  value('tass-clock', [902, 67, 160, 42], session('statusCountdown'), { ink: '#b9c4d1', font: [36, 700], align: 'center', letterSpacing: 1, uppercase: true, numerals: 'tabular' }, { ...hide, ...shrink(12), maxLines: 2 }),
  value('tass-track', [1078, 58, 116, 22], session('trackTempC'), temperature, { format: 'temp', ...dash, ...shrink(12) }),
  value('tass-air', [1078, 82, 116, 22], session('airTempC'), temperature, { format: 'temp', ...dash, ...shrink(12) }),
]);

// biome-ignore format: one element a line
export const tamsarFlagBanner = leagueTemplate('Tamsar', 'FlagBanner', [
  panel('tafb-card', [760, 56, 400, 96], { fill: '#07090d', radius: 3, shadows: [[0, 18, 44, 'rgba(0,0,0,0.6)']] }, { enter: move('scale', 380, 'ease-out') }),
  panel('tafb-cap', [760, 56, 400, 2], cap),
  element('flag', 'tafb-flag', [760, 60, 400, 6], { enter: move('scale', 380, 'ease-out') }, { radius: 2 }),
  value('tafb-label', [760, 82, 400, 40], session('statusFlagLabel'), { ink: '#2f6dff', font: [30, 900], italic: true, align: 'center', uppercase: true, letterSpacing: 2 }, { ...shrink(15), enter: move('fade', 340) }),
  text('tafb-sub', [760, 124, 400, 18], 'TAMSAR CUP SERIES', { ink: '#aab4c2', font: [12, 700], align: 'center', uppercase: true, letterSpacing: 3 }, { enter: move('fade', 420) }),
]);

/**
 * The boards of `tamsarBoards.ts` are not in here, they have a list of their own, so the full
 * Tamsar look takes both. When changing the number of rows in the leaderboard, keep its list box
 * in step: 18 rows of 22 with 17 gaps of 1 make 396 + 17 = 413, the height given there, and the
 * body has to reach below 160 + 413 = 573.
 */
export const tamsarLook: readonly LibraryTemplate[] = [
  tamsarLeaderboard,
  tamsarLowerThird,
  tamsarStatusStrip,
  tamsarFlagBanner,
];
