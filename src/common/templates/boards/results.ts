// The order at the end of a session.
import { accent, entrance, nameStyle, onAir, panelColour, rows, show, title } from '../kit/controls.ts';
import { car } from '../kit/data.ts';
import { dash, laidOut, move, panel, shrink, standings, text, value, words } from '../kit/elements.ts';
import { type Look, linear, mixed, type Paint } from '../kit/look.ts';
import { glass } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import { code, gap, place, teamBar } from '../towers/cells.ts';
import type { LibraryTemplate } from '../types.ts';
import { medalPlate, medals, teamStrip } from './pieces.ts';

/**
 * Options for a best lap, shared by the classification and the winner's card. A car without a time
 * shows the dashes instead of an empty cell. The constant type keeps the format a literal instead
 * of any string. Each use adds its own shrink after it, as the two figures differ in size.
 */
const noLap = { format: 'lapTime', decimals: 3, fallback: '—:—' } as const;
/**
 * Alignment is left to the single heading, because it follows the cells below. Cells count from
 * the left edge of the rows at 608: the best lap ends at 608 + 436 + 130 = 1174, just where its
 * heading ends with 1044 + 130, and the gap at 608 + 576 + 128 = 1312, like 1184 + 128. Moving a
 * column therefore means moving its heading too. The controls that hide a column name both ids for
 * the same reason.
 */
const columnHead: Look = { ink: 'textDim', font: [20, 800], uppercase: true, letterSpacing: 1 };

// biome-ignore format: one element a line
const boardElements = [
  ...laidOut([
    panel('cb-panel', [584, 150, 752, 850], { fill: 'panel', radius: 14, shadows: [[0, 14, 40]] }, { enter: move('scale', 420, 'ease-out') }),
  ], [
    panel('cb-headbar', [584, 150, 752, 76], { fill: linear(180, 'rgba(0,0,0,0.18)', 'rgba(0,0,0,0.05)'), radius: 14 }),
    panel('cb-accent', [584, 224, 752, 3], { fill: 'accent' }),
    text('cb-title', [608, 168, 560, 44], words('FINAL CLASSIFICATION', 'ENDERGEBNIS', 'RESULTADO FINAL', 'RESULTADO FINAL'), { ink: 'text', font: [38, 800], uppercase: true, letterSpacing: 3 }, { enter: move('fade', 420, undefined, 120) }),
    text('cb-hpos', [608, 240, 56, 26], words('POS', 'POS', 'POS', 'POS'), { ...columnHead, align: 'center' }),
    text('cb-hdrv', [742, 240, 298, 26], words('DRIVER', 'FAHRER', 'PILOTO', 'PILOTO'), columnHead),
    text('cb-hbest', [1044, 240, 130, 26], words('BEST', 'BESTE', 'MEJOR', 'MELHOR'), { ...columnHead, align: 'right' }),
    text('cb-hgap', [1184, 240, 128, 26], words('GAP', 'ABST.', 'DIF', 'DIF'), { ...columnHead, align: 'right' }),
  ]),
  standings('cb-rows', [608, 280, 704, 702], [16, 42, 2], [
    panel('cb-card', [0, 0, 704, 42], { fill: mixed('panel', 0.985, '#ffffff'), radius: 5 }, { enter: move('fade', 350) }),
    teamBar('cb-bar', [0, 0, 5, 42], { radius: 3 }),
    place('cb-pos', [8, 7, 48, 28], { ink: 'text', font: [24, 800] }),
    code('cb-code', [68, 7, 72, 28], { ink: 'accent', font: [24, 800], letterSpacing: 1 }),
    value('cb-name', [146, 8, 282, 28], car('row', 'driverName'), { ink: 'text', font: [23, 600], uppercase: true }, shrink(12)),
    value('cb-best', [436, 8, 130, 28], car('row', 'bestLapTimeSec'), { ink: 'textDim', font: [22], align: 'right', numerals: 'tabular' }, { ...noLap, ...shrink(12) }),
    gap('cb-gap', [576, 8, 128, 28], { ink: 'textDim', font: [22, 700] }),
  ], { rowEnter: move('slide left', 350, 'ease-out', 200), rowStagger: { stepMs: 45 } }),
];

// biome-ignore format: one text a line
const classification = template('classificationBoard', {
  name: ['Final classification', 'Endergebnis', 'Resultado final', 'Resultado final'],
  about: ['The first sixteen cars with best laps and gaps, for after the finish', 'Die ersten sechzehn Autos mit besten Runden und Abständen, für nach dem Ziel', 'Los dieciséis primeros con mejores vueltas y diferencias, para después de la meta', 'Os dezesseis primeiros com melhores voltas e diferenças, para depois da chegada'],
  category: 'results',
  purpose: 'results',
  staggerMs: 40,
  elements: boardElements,
  controls: [
    onAir(accent({ 'cb-accent': 'fill', 'cb-code': 'colorStyle' })),
    onAir(title('cb-title')),
    onAir(nameStyle('full', 'cb-name')),
    entrance(['cb-panel', 'cb-title']),
    rows(boardElements, 'cb-rows', [6, 8, 10, 12, 15, 16], { grow: ['cb-panel'] }),
    show('gap', 'cb-gap', 'cb-hgap'),
    show('lap-time', 'cb-best', 'cb-hbest'),
    panelColour({ 'cb-panel': 'fill', 'cb-card': 'fill' }),
  ],
});

/**
 * This and the three looks below have to stand above the spotlight template. Its element list
 * calls runnerUp while the module loads, and that function reads them. The function itself may
 * stand further down, since a function declaration is hoisted, but a constant read before its line
 * throws.
 */
const podiumStaggerMs = 60;
/**
 * The radius is repeated in the call of teamStrip for the winner, whose strip runs down the left
 * edge. There the corner is cut along the height: 16 px of 240, or about 6.7 %, at the outermost
 * edge, and only about half a pixel at the strip's inner side, 12 px further in. Both numbers must
 * change together.
 */
const winnerCard: Look = { radius: 16, shadows: [[0, 12, 34]] };
/**
 * Its radius of 14 returns as the last argument of teamStrip in runnerUp, for the strip along the
 * top. The fill is missing here because each of the two cards has its own tint.
 */
const smallCard: Look = { radius: 14, shadows: [[0, 8, 24]] };
/**
 * Has no ink, since silver and bronze are added per card. The number is centred in a box of 120 by
 * 96 px around a plate of 92 by 92: both have their centre at x + 72 and 596, so moving one means
 * moving the other.
 */
const smallMedal: Look = { font: [92, 800], align: 'center' };

// biome-ignore format: one element a line
const spotlight = template('podiumSpotlight', {
  name: ['Winner and podium', 'Sieger und Podium', 'Ganador y podio', 'Vencedor e pódio'],
  about: ['The winner large, second and third below', 'Der Sieger groß, darunter der Zweite und der Dritte', 'El ganador en grande, con el segundo y el tercero debajo', 'O vencedor em destaque, com o segundo e o terceiro abaixo'],
  category: 'results',
  purpose: 'results',
  staggerMs: podiumStaggerMs,
  elements: [
    panel('sp-titlebg', [584, 182, 752, 66], { fill: 'panel', radius: 8 }, { name: 'Title plate', enter: move('fade', 420) }),
    text('sp-title', [584, 190, 752, 54], words('PODIUM', 'PODIUM', 'PODIO', 'PÓDIO'), { ink: 'accent', font: [46, 800], uppercase: true, letterSpacing: 10, align: 'center', padding: 24 }, { enter: move('fade', 420) }),
    ...laidOut([
      panel('sp-p1card', [584, 260, 752, 240], { ...winnerCard, fill: linear(120, mixed('panel', 0.88, medals.gold), 'panel') }, { enter: move('slide bottom', 500, 'ease-out') }),
      teamStrip('sp-p1bar', 1, 'left', [584, 260, 12, 240], 16),
    ], [
      panel('sp-p1plate', [618, 290, 180, 180], medalPlate(90), { name: 'Medal plate' }),
      text('sp-p1medal', [618, 290, 180, 180], '1', { ink: medals.gold, font: [150, 800], align: 'center', textShadow: [0, 0, 22, 'rgba(240,192,0,0.55)'] }),
      value('sp-p1code', [832, 300, 480, 84], car(1, 'driverName'), { ink: 'text', font: [78, 800], letterSpacing: 3 }, { format: 'abbrev3' }),
      value('sp-p1name', [836, 392, 476, 42], car(1, 'driverName'), { ink: 'accent', font: [32, 700], uppercase: true }, { format: 'lastName', ...shrink(16) }),
      value('sp-p1best', [836, 438, 476, 36], car(1, 'bestLapTimeSec'), { ink: 'textDim', font: [26, 700], numerals: 'tabular' }, { ...noLap, ...shrink(13) }),
    ], podiumStaggerMs),
    ...runnerUp(2, 584, mixed('panel', 0.922, '#ffffff'), medals.silver, 440),
    ...runnerUp(3, 970, mixed('panel', 0.9, medals.bronze), medals.bronze, 400),
  ],
  controls: [
    accent({ 'sp-title': 'colorStyle', 'sp-p2gap': 'colorStyle', 'sp-p3gap': 'colorStyle' }),
    nameStyle('code', 'sp-p1code', 'sp-p2code', 'sp-p3code'),
    show('gap', 'sp-p2gap', 'sp-p3gap'),
    show('lap-time', 'sp-p1best'),
    panelColour({ 'sp-titlebg': 'fill' }),
    title('sp-title', 60),
    entrance(['sp-titlebg', 'sp-title', ...[1, 2, 3].flatMap((place) => [`sp-p${place}card`, `sp-p${place}bar`])]),
  ],
});

/**
 * Builds second and third from one layout, so a change here reaches both cards. Everything
 * sideways counts from x, while the heights are fixed. With 584 and 970 and a width of 366, the
 * cards end at 950 and 1336: a gap of 20 px between them, and flush with the winner's card, which
 * runs from 584 to 584 + 752 = 1336. The tint starts the card's gradient, and the metal colours
 * only the number. Unlike the winner, who shows a best lap, these two show their gap to the
 * leader.
 */
function runnerUp(position: 2 | 3, x: number, tint: Paint, metal: Paint, ms: number) {
  // For position 2 and the part "card" this gives sp-p2card. The controls of the spotlight address
  // the elements by exactly these ids: the entrance builds card and bar from the same pattern,
  // while the accent, the gap switch and the name style spell theirs out. A part renamed here has
  // to be renamed there as well.
  const id = (part: string) => `sp-p${position}${part}`;
  // biome-ignore format: one element a line
  return laidOut([
    panel(id('card'), [x, 520, 366, 250], { ...smallCard, fill: linear(180, tint, 'panel') }, { enter: move('slide bottom', ms, 'ease-out') }),
    teamStrip(id('bar'), position, 'top', [x, 520, 366, 8], 14),
  ], [
    panel(id('plate'), [x + 26, 550, 92, 92], medalPlate(46), { name: 'Medal plate' }),
    text(id('medal'), [x + 12, 548, 120, 96], String(position), { ...smallMedal, ink: metal }),
    value(id('code'), [x + 130, 560, 224, 60], car(position, 'driverName'), { ink: 'text', font: [54, 800], letterSpacing: 2 }, { format: 'abbrev3' }),
    value(id('name'), [x + 130, 626, 224, 34], car(position, 'driverName'), { ink: 'textDim', font: [24], uppercase: true }, { format: 'lastName', ...shrink(12) }),
    value(id('gap'), [x + 20, 700, 326, 42], car(position, 'gapToLeaderSec'), { ink: 'accent', font: [32, 800], align: 'center', numerals: 'tabular' }, { format: 'raceGap', ...dash, ...shrink(16) }),
  ], podiumStaggerMs);
}

/** Once the panel is nearly there. */
const fadingIn = { enter: move('fade', 400, undefined, 120) };

// biome-ignore format: one element a line
const topTenElements = [
  panel('ts-panel', [80, 126, 440, 720], glass, { enter: move('slide left', 400, 'ease-out') }),
  text('ts-title', [108, 152, 300, 40], 'TOP 10', { ink: 'accent', font: [34, 800], uppercase: true, letterSpacing: 4 }, fadingIn),
  panel('ts-rule', [108, 200, 384, 2], { fill: 'line', opacity: 0.4 }, fadingIn),
  standings('ts-rows', [104, 220, 392, 600], [10, 56, 4], [
    panel('ts-card', [0, 0, 392, 56], { fill: 'rgba(255,255,255,0.05)', radius: 8 }, { enter: move('fade', 350) }),
    teamBar('ts-bar', [0, 0, 6, 56], { radius: 4 }),
    place('ts-pos', [16, 12, 52, 34], { ink: 'text', font: [30, 800] }, 15),
    code('ts-code', [84, 13, 150, 32], { ink: 'text', font: [28, 700], letterSpacing: 1 }),
    gap('ts-gap', [236, 15, 148, 30], { ink: 'accent', font: [24, 700] }),
  ], { rowEnter: move('blur', 380, 'ease-out', 160), rowStagger: { stepMs: 60, from: 'bottom' } }),
];

// biome-ignore format: one text a line
const topTen = template('topTenSummary', {
  name: ['Top ten', 'Die ersten zehn', 'Los diez primeros', 'Os dez primeiros'],
  about: ['The first ten at the edge of the picture, for after the finish', 'Die ersten zehn am Bildrand, für nach dem Ziel', 'Los diez primeros al borde de la imagen, para después de la meta', 'Os dez primeiros na borda da imagem, para depois da chegada'],
  category: 'results',
  purpose: 'results',
  staggerMs: 40,
  elements: topTenElements,
  controls: [
    accent({ 'ts-title': 'colorStyle', 'ts-gap': 'colorStyle' }),
    nameStyle('code', 'ts-code'),
    rows(topTenElements, 'ts-rows', [3, 5, 6, 8, 10, 12], { grow: ['ts-panel'], also: (count) => ({ 'ts-title': { text: `TOP ${count}` } }) }),
    show('gap', 'ts-gap'),
    panelColour({ 'ts-panel': 'fill' }),
    title('ts-title', 60),
    entrance(['ts-panel', 'ts-title']),
  ],
});

/**
 * The elements of the first and last template are constants of their own, because their rows
 * control needs the same list that the template gets. The classification is built with its largest
 * choice, sixteen rows, and can only get shorter. The top ten starts with ten and also offers
 * twelve, so its panel must be able to grow. Its title follows the count: twelve rows make it "TOP
 * 12".
 */
export const resultsBoards: readonly LibraryTemplate[] = [classification, spotlight, topTen];
