// The first three, in a card.
import { accent, entrance, nameStyle, onAir, panelColour, show, title } from '../kit/controls.ts';
import { car } from '../kit/data.ts';
import { dash, laidOut, move, panel, shrink, text, value, words } from '../kit/elements.ts';
import { type Look, linear, mixed } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { medalPlate, medals, teamStrip } from './pieces.ts';

/**
 * Base of the three looks below and of the big place numbers. Those numbers span the whole 320 px
 * of their card, as the medal plates are centred on it: for second place 582 + 48 = 630 = 470 +
 * 160.
 */
const centred: Look = { align: 'center' };
/**
 * Leaves the font out, because the winner's is larger: 60 against 52 and 50. Each use spreads this
 * first and adds its own size.
 */
const code: Look = { ...centred, ink: 'text', letterSpacing: 2 };
/**
 * The padding keeps a long surname off the card's edges, since its box is as wide as the card. Ink
 * is left to each use: accent for the winner, dimmed for the other two.
 */
const name: Look = { ...centred, uppercase: true, padding: 10 };
/**
 * For lap time and gaps. Digits of equal width keep a centred figure from shifting sideways when
 * its value changes.
 */
const figure: Look = { ...centred, numerals: 'tabular' };
/**
 * The radius has to equal the last argument of the teamStrip calls below, which cut the strip to
 * the card's round corners. At the very top the cut is 12 px of 320, or 3.75 % of the width, on
 * either side. With another radius here the strip would stick out of the corner or leave a gap.
 * The winner's card spreads this and then replaces the shadow with a deeper one, so its own shadow
 * must come after the spread.
 */
const card: Look = { radius: 12, shadows: [[0, 8, 24, 'rgba(0,0,0,0.55)', -6]] };
/**
 * Only the cards get this. They differ in height but end on one line, 470 + 340 = 400 + 410 = 500
 * + 310 = 810, so they rise to a common base. The higher the card, the longer it takes: 420 ms for
 * third, 460 for second and 500 for the winner.
 */
const rising = (ms: number) => ({ enter: move('slide bottom', ms, 'ease-out') });

/**
 * Goes to the template and to the three laidOut groups alike. Change it here, not in one of those
 * places, or the groups and the template would work with different steps.
 */
const staggerMs = 60;

// biome-ignore format: one element a line
const podium = template('podiumCard', {
  name: ['Podium', 'Podium', 'Podio', 'Pódio'],
  about: ['The first three side by side, with best lap and gaps', 'Die ersten drei nebeneinander, mit bester Runde und Abständen', 'Los tres primeros lado a lado, con mejor vuelta y diferencias', 'Os três primeiros lado a lado, com melhor volta e diferenças'],
  category: 'results',
  purpose: 'results',
  staggerMs,
  elements: [
    panel('pd-titlebg', [470, 204, 980, 72], { fill: 'panel', radius: 8 }, { name: 'Title plate', enter: move('fade', 420) }),
    text('pd-title', [660, 210, 600, 60], words('PODIUM', 'PODIUM', 'PODIO', 'PÓDIO'), { ink: 'accent', font: [52, 800], letterSpacing: 8, align: 'center', uppercase: true }, { enter: move('fade', 420) }),
    ...laidOut([
      panel('pd-p2card', [470, 470, 320, 340], { ...card, fill: linear(180, mixed('panel', 0.922, '#ffffff'), 'panel') }, rising(460)),
      teamStrip('pd-p2bar', 2, 'top', [470, 470, 320, 8], 12),
    ], [
      panel('pd-p2plate', [582, 500, 96, 96], medalPlate(48), { name: 'Medal plate' }),
      text('pd-p2num', [470, 500, 320, 96], '2', { ...centred, ink: medals.silver, font: [96, 800] }),
      value('pd-p2code', [470, 610, 320, 60], car(2, 'driverName'), { ...code, font: [52, 800] }, { format: 'abbrev3' }),
      value('pd-p2name', [470, 690, 320, 40], car(2, 'driverName'), { ...name, ink: 'textDim', font: [26] }, { format: 'lastName', ...shrink(13) }),
      value('pd-p2time', [470, 740, 320, 40], car(2, 'gapToLeaderSec'), { ...figure, ink: 'accent', font: [30, 800] }, { format: 'raceGap', ...dash, ...shrink(15) }),
    ], staggerMs),
    ...laidOut([
      panel('pd-p1card', [800, 400, 320, 410], { ...card, fill: linear(180, mixed('panel', 0.9, medals.gold), 'panel'), shadows: [[0, 10, 30, 'rgba(0,0,0,0.6)', -6]] }, rising(500)),
      teamStrip('pd-p1bar', 1, 'top', [800, 400, 320, 10], 12),
    ], [
      panel('pd-p1plate', [900, 433, 120, 120], medalPlate(60), { name: 'Medal plate' }),
      text('pd-p1num', [800, 428, 320, 130], '1', { ...centred, ink: medals.gold, font: [120, 800], textShadow: [0, 0, 18, 'rgba(240,192,0,0.5)'] }),
      value('pd-p1code', [800, 566, 320, 66], car(1, 'driverName'), { ...code, font: [60, 800] }, { format: 'abbrev3' }),
      value('pd-p1name', [800, 648, 320, 44], car(1, 'driverName'), { ...name, ink: 'accent', font: [30, 700] }, { format: 'lastName', ...shrink(15) }),
      value('pd-p1best', [800, 742, 320, 40], car(1, 'bestLapTimeSec'), { ...figure, ink: 'textDim', font: [28, 700] }, { format: 'lapTime', decimals: 3, fallback: '—:—', ...shrink(14) }),
    ], staggerMs),
    ...laidOut([
      panel('pd-p3card', [1130, 500, 320, 310], { ...card, fill: linear(180, mixed('panel', 0.9, medals.bronze), 'panel') }, rising(420)),
      teamStrip('pd-p3bar', 3, 'top', [1130, 500, 320, 8], 12),
    ], [
      panel('pd-p3plate', [1244, 527, 92, 92], medalPlate(46), { name: 'Medal plate' }),
      text('pd-p3num', [1130, 528, 320, 90], '3', { ...centred, ink: medals.bronze, font: [90, 800] }),
      value('pd-p3code', [1130, 632, 320, 56], car(3, 'driverName'), { ...code, font: [50, 800] }, { format: 'abbrev3' }),
      value('pd-p3name', [1130, 706, 320, 38], car(3, 'driverName'), { ...name, ink: 'textDim', font: [24] }, { format: 'lastName', ...shrink(12) }),
      value('pd-p3time', [1130, 752, 320, 38], car(3, 'gapToLeaderSec'), { ...figure, ink: 'accent', font: [28, 800] }, { format: 'raceGap', ...dash, ...shrink(14) }),
    ], staggerMs),
  ],
  controls: [
    onAir(accent({ 'pd-title': 'colorStyle', 'pd-p2time': 'colorStyle', 'pd-p3time': 'colorStyle' })),
    onAir(title('pd-title')),
    onAir(nameStyle('surname', 'pd-p1name', 'pd-p2name', 'pd-p3name')),
    entrance(['pd-titlebg', 'pd-title', ...[1, 2, 3].flatMap((place) => [`pd-p${place}card`, `pd-p${place}bar`])]),
    show('gap', 'pd-p2time', 'pd-p3time'),
    show('lap-time', 'pd-p1best'),
    panelColour({ 'pd-titlebg': 'fill' }),
  ],
});

/**
 * A list even for a single template, so that it has the same shape as the lists of the other
 * boards.
 */
export const podiumCards: readonly LibraryTemplate[] = [podium];
