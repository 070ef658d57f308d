// The grid and the podium, in the whole picture.
import { accent, entrance, nameStyle, panelColour, show, title } from '../kit/controls.ts';
import { car, session, unlessClockEndsRace } from '../kit/data.ts';
import {
  type Box,
  dash,
  exactLap,
  hide,
  leagueLogo,
  move,
  panel,
  shrink,
  standings,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, faded, type Look, linear, mixed, type Paint, radial, type Shadow } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { carPicture, chequered, glowing, halo, shadowInk } from './pieces.ts';

/**
 * Shared by the headline of the asphalt grid and the small line above the driver on the grid, so a
 * change of wording reaches both. The order is English, German, Spanish, Portuguese.
 */
const startingGrid = words('STARTING GRID', 'STARTAUFSTELLUNG', 'PARRILLA DE SALIDA', 'GRID DE LARGADA');
/**
 * Spread first into a look, so that whatever follows it can still override the alignment.
 */
const centred: Look = { align: 'center' };
/**
 * Options, not a look: it goes into the last argument of an element. Rule, track and logo fade in
 * over the same 460 ms that the headline takes to slide in, so the block arrives as one.
 */
const headlineIn = { enter: move('fade', 460, 'ease-out') };

// biome-ignore format: one element a line
const asphaltGrid = template('gridAsphalt', {
  name: ['Grid on asphalt', 'Startaufstellung auf Asphalt', 'Parrilla sobre asfalto', 'Grid no asfalto'],
  about: ['The first six on the grid, before the start', 'Die ersten sechs der Startaufstellung, vor dem Start', 'Los seis primeros de la parrilla, antes de la salida', 'Os seis primeiros do grid, antes da largada'],
  category: 'moments',
  purpose: 'results',
  staggerMs: 60,
  elements: [
    panel('ga-sky', [0, 0, 1920, 400], { fill: linear(180, [0, mixed('panel', 0.8, '#000000')], [0.7, mixed('panel', 0.968, '#ffffff')], [1, mixed('panel', 0.918, '#ffffff')]) }, { enter: move('fade', 400) }),
    panel('ga-glow', [0, 0, 1920, 400], { fill: radial('accent2', 'rgba(10,14,20,0)'), ...glowing, opacity: 0.22 }, { enter: move('fade', 500) }),
    panel('ga-road', [0, 400, 1920, 680], { fill: linear(180, [0, mixed('panel', 0.772, '#ffffff')], [0.12, mixed('panel', 0.814, '#ffffff')], [1, mixed('panel', 0.899, '#ffffff')]) }, { enter: move('fade', 400) }),
    panel('ga-edge', [0, 394, 1920, 6], { fill: faded('text', 0.55) }, { enter: move('fade', 400) }),
    chequered('ga-sfline', [0, 428, 1920, 44], 4, 0.9, move('wipe left', 500, 'ease-out')),
    panel('ga-tag', [64, 62, 128, 42], { background: 'accent', skewX: -12 }, { enter: move('slide left', 360, 'ease-out') }),
    text('ga-taglabel', [72, 70, 112, 26], words('GRID', 'STARTFELD', 'PARRILLA', 'GRID'), { ...centred, ink: 'panel', font: [22, 800], letterSpacing: 3, uppercase: true, skewX: -12 }, { ...shrink(12), enter: move('fade', 360) }),
    value('ga-title', [214, 66, 760, 34], session('seriesName'), { ink: 'text', font: [30, 800], letterSpacing: 2, uppercase: true }, { ...hide, ...shrink(15), enter: move('fade', 420) }),
    panel('ga-topline', [64, 116, 910, 2], { fill: faded('text', 0.35) }, { enter: move('wipe left', 480, 'ease-out') }),
    text('ga-headline', [64, 168, 1100, 110], startingGrid, { ink: 'text', font: [100, 900], letterSpacing: 2, uppercase: true }, { name: 'Headline', ...shrink(50), enter: move('slide left', 460, 'ease-out') }),
    panel('ga-headrule', [64, 290, 120, 6], { fill: 'accent' }, { name: 'Accent rule', ...headlineIn }),
    value('ga-headtrack', [204, 276, 960, 40], session('trackName'), { ink: 'textDim', font: [32, 700], letterSpacing: 3, uppercase: true }, { name: 'Track', ...shrink(16), ...headlineIn }),
    leagueLogo('ga-logo', [1496, 150, 360, 170], { name: 'League logo', ...headlineIn }),
    standings('ga-grid', [155, 500, 1610, 450], [6, 98, 50], [
      panel('ga-box', [0, 12, 398, 78], { fill: faded('text', 0.06), borderWidth: 3, border: faded('text', 0.85), skewX: -14 }, { enter: move('fade', 350) }),
      value('ga-slot', [18, 20, 72, 62], car('row', 'startPosition'), { ...centred, ink: 'text', font: [52, 800], opacity: 0.9, skewX: -14, numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(26) }),
      carPicture('ga-car', [96, 13, 286, 77], 'row', { enter: move('slide left', 420, 'ease-out') }),
      panel('ga-plate', [414, 12, 336, 78], { background: 'panel', radius: 4 }),
      panel('ga-plate-bar', [414, 12, 8, 78], { fill: bound(car('row', 'classColor')), radius: 2 }),
      value('ga-plate-name', [436, 31, 302, 40], car('row', 'driverName'), { ink: 'text', font: [34, 700], letterSpacing: 1, uppercase: true }, { format: 'lastName', ...shrink(17) }),
    ], { sort: 'startPosition', columns: 2, columnGap: 110, columnStagger: 56, rowEnter: move('fade', 400, undefined, 350) }),
    panel('ga-wedge', [0, 984, 340, 48], { background: 'accent', skewX: -30 }, { enter: move('slide left', 420, 'ease-out') }),
    panel('ga-footer', [0, 994, 1920, 38], { fill: linear(90, [0, 'rgba(0,0,0,0)'], [0.19, 'rgba(0,0,0,0)'], [0.19, faded('panel', 0.92)], [1, faded('panel', 0.92)]) }, { enter: move('fade', 420) }),
    text('ga-footer-label', [48, 1001, 420, 24], words('GRID START', 'START', 'SALIDA', 'LARGADA'), { ink: 'panel', font: [20, 800], letterSpacing: 4, uppercase: true }, { enter: move('fade', 460) }),
    value('ga-footer-track', [1372, 1001, 500, 24], session('sessionLapsTotal'), { ink: 'textDim', font: [18, 700], align: 'right', letterSpacing: 2, uppercase: true, numerals: 'tabular' }, { name: 'Race distance', format: 'integer', suffix: ' LAPS', ...unlessClockEndsRace, ...hide, ...shrink(12), enter: move('fade', 460) }),
  ],
  controls: [
    accent({ 'ga-tag': 'fill', 'ga-wedge': 'fill', 'ga-headrule': 'fill' }),
    nameStyle('surname', 'ga-plate-name'),
    panelColour({ 'ga-taglabel': 'colorStyle', 'ga-plate': 'fill', 'ga-footer-label': 'colorStyle' }),
    show('logo', 'ga-logo'),
    title('ga-taglabel', 60),
    entrance(['ga-sky', 'ga-glow', 'ga-road', 'ga-sfline', 'ga-tag', 'ga-taglabel', 'ga-title', 'ga-topline', 'ga-wedge', 'ga-footer', 'ga-footer-label', 'ga-footer-track']),
  ],
});

/**
 * A paint bound to data, not a fixed colour: it follows the car that is focused or in that place.
 * Rows of a standings aren't among the choices; the asphalt grid binds their class colour
 * directly.
 */
const teamColour = (which: 'focused' | 1 | 2 | 3) => bound(car(which, 'teamColor'));

// biome-ignore format: one element a line
const gridIntro = template('gridIntroCard', {
  name: ['Driver on the grid', 'Fahrer in der Startaufstellung', 'Piloto en la parrilla', 'Piloto no grid'],
  about: ['Introduces the driver on screen before the start, with place and qualifying time', 'Stellt vor dem Start den Fahrer im Bild vor, mit Startplatz und Qualifying-Zeit', 'Presenta al piloto en pantalla antes de la salida, con su puesto y su tiempo de clasificación', 'Apresenta o piloto na tela antes da largada, com posição e tempo de classificação'],
  category: 'moments',
  purpose: 'driver',
  elements: [
    panel('gi-strap', [0, 660, 1920, 420], { fill: linear(180, [0, 'panel'], [0.68, 'panel'], [1, mixed('panel', 0.8, '#000000')]) }, { enter: move('wipe bottom', 500, 'ease-out') }),
    chequered('gi-chequer', [0, 660, 1920, 12], 2, 0.75, move('wipe left', 500, 'ease-out', 150)),
    panel('gi-edge', [0, 1068, 1920, 12], { fill: teamColour('focused') }, { enter: move('wipe left', 500, 'ease-out', 300) }),
    text('gi-eyebrow', [84, 692, 400, 26], startingGrid, { ink: 'accent', font: [20, 800], letterSpacing: 7, uppercase: true }, { enter: move('wipe left', 420, undefined, 300) }),
    value('gi-slot', [80, 722, 300, 160], car('focused', 'startPosition'), { ink: 'text', font: [130, 800], textShadow: [0, 4, 18, shadowInk(0.6)], numerals: 'tabular' }, { format: 'ordinal', flashOnChange: true, ...dash, ...shrink(65), enter: move('flip top', 500, 'ease-out', 380) }),
    text('gi-quallabel', [84, 906, 300, 22], words('QUALIFYING', 'QUALIFYING', 'CLASIFICACIÓN', 'CLASSIFICAÇÃO'), { ink: 'textDim', font: [16, 800], letterSpacing: 4, uppercase: true }, { enter: move('fade', 350, undefined, 750) }),
    value('gi-qual', [84, 930, 300, 56], car('focused', 'bestQualLapTimeSec'), { ink: 'accent', font: [44, 800], numerals: 'tabular' }, { ...exactLap, ...dash, ...shrink(22), enter: move('fade', 350, undefined, 850) }),
    value('gi-name', [420, 730, 660, 96], car('focused', 'driverName'), { ink: 'text', font: [80, 800], letterSpacing: 2, uppercase: true }, { format: 'lastName', ...shrink(40), enter: move('flip left', 500, 'ease-out', 500) }),
    value('gi-fullname', [424, 834, 660, 38], car('focused', 'driverName'), { ink: 'textDim', font: [28, 600] }, { ...shrink(14), enter: move('fade', 380, undefined, 700) }),
    value('gi-team', [424, 884, 660, 34], car('focused', 'team'), { ink: 'textDim', font: [24, 700], letterSpacing: 3, uppercase: true }, { ...hide, ...shrink(12), enter: move('fade', 380, undefined, 800) }),
    panel('gi-teambar', [424, 938, 220, 6], { fill: teamColour('focused'), radius: 3 }, { enter: move('wipe left', 420, undefined, 900) }),
    carPicture('gi-car', [1080, 692, 760, 296], 'focused', { replayEnter: true, enter: move('slide right', 500, 'ease-out', 450) }),
    value('gi-carnum', [1080, 998, 760, 34], car('focused', 'carNumber'), { ...centred, ink: 'textDim', font: [26, 800], letterSpacing: 2 }, { prefix: '#', ...shrink(13), enter: move('fade', 380, undefined, 900) }),
  ],
  controls: [
    accent({ 'gi-eyebrow': 'colorStyle', 'gi-qual': 'colorStyle' }),
    nameStyle('surname', 'gi-name'),
    show('number', 'gi-carnum'),
    title('gi-eyebrow', 60),
    // A control changes twelve elements at most.
    entrance(['gi-strap', 'gi-chequer', 'gi-edge', 'gi-eyebrow', 'gi-slot', 'gi-quallabel', 'gi-qual', 'gi-name', 'gi-fullname', 'gi-team', 'gi-teambar', 'gi-car']),
  ],
});

/**
 * The higher the step, the smaller the number: 0.916 for third, 0.889 for second, 0.851 for first.
 * The gradient ends in the plain panel colour, so a change of theme carries all three along. The
 * steps also rely on their delays: the third starts at 700 ms and takes 480, so it stands at 1180,
 * before the second starts at 1300. That one stands at 1800, just when its edge wipes in, and the
 * first follows at 2000. Whoever lengthens one step has to move all that comes after it.
 */
const stepFill = (light: number) => ({ fill: linear(180, mixed('panel', light, '#ffffff'), 'panel') });
/**
 * For the second and third step only. The first is taller and has a deeper shadow of its own, with
 * 22 and 44 in place of 18 and 34.
 */
const stepShadow: Shadow = [0, 18, 34, 'rgba(0,0,0,0.7)', -12];
/**
 * For the numerals 2 and 3. The 1 is written out on its own, as it takes the accent colour and a
 * glow. The size is left to each use: 96 for third, 110 for second.
 */
const stepNumeral: Look = { ...centred, ink: 'textDim' };
/**
 * Has no font, since the names grow with the step: 30, 32 and 40. The winner also widens the
 * letter spacing from 2 to 3, which works only because this is spread before it.
 */
const stepName: Look = { ...centred, ink: 'text', letterSpacing: 2, uppercase: true };

// The steps are built in this order: third, second, first.
// biome-ignore format: one element a line
const podiumCeremony = template('podiumCeremony', {
  name: ['Podium ceremony', 'Siegerehrung', 'Ceremonia del podio', 'Cerimônia do pódio'],
  about: ['Builds up the podium step by step, from third to first', 'Baut das Podium Stufe um Stufe auf, vom Dritten zum Ersten', 'Construye el podio paso a paso, del tercero al primero', 'Monta o pódio degrau por degrau, do terceiro ao primeiro'],
  category: 'moments',
  purpose: 'results',
  elements: [
    panel('py-bg', [0, 0, 1920, 1080], { fill: radial(mixed('panel', 0.966, '#ffffff'), mixed('panel', 0.451, '#000000')) }, { enter: move('fade', 420) }),
    panel('py-floor', [0, 940, 1920, 140], { fill: linear(180, 'rgba(255,255,255,0.05)', 'rgba(255,255,255,0)') }, { enter: move('fade', 500, undefined, 300) }),
    chequered('py-chequer', [460, 236, 1000, 14], 2, 0.8, move('wipe left', 500, 'ease-out', 200)),
    text('py-title', [460, 130, 1000, 96], words('PODIUM', 'PODIUM', 'PODIO', 'PÓDIO'), { ...centred, ink: 'text', font: [84, 800], letterSpacing: 20, uppercase: true, textShadow: [0, 4, 22, shadowInk(0.65)] }, { enter: move('flip top', 500, 'ease-out', 300) }),
    panel('py-step3', [1130, 800, 300, 140], { ...stepFill(0.916), shadows: [stepShadow] }, { enter: move('slide bottom', 480, 'ease-out', 700) }),
    panel('py-edge3', [1130, 800, 300, 6], { fill: teamColour(3) }, { enter: move('wipe left', 350, undefined, 1150) }),
    text('py-num3', [1130, 816, 300, 110], '3', { ...stepNumeral, font: [96, 800], opacity: 0.85 }, { enter: move('fade', 350, undefined, 1150) }),
    carPicture('py-car3', [1115, 686, 330, 108], 3, { enter: move('blur', 500, 'ease-out', 1000) }),
    value('py-name3', [1115, 640, 330, 40], car(3, 'driverName'), { ...stepName, font: [30, 800] }, { format: 'lastName', ...shrink(15), enter: move('fade', 350, undefined, 1200) }),
    panel('py-step2', [490, 760, 300, 180], { ...stepFill(0.889), shadows: [stepShadow] }, { enter: move('slide bottom', 500, 'ease-out', 1300) }),
    panel('py-edge2', [490, 760, 300, 6], { fill: teamColour(2) }, { enter: move('wipe left', 350, undefined, 1800) }),
    text('py-num2', [490, 782, 300, 130], '2', { ...stepNumeral, font: [110, 800], opacity: 0.9 }, { enter: move('fade', 350, undefined, 1800) }),
    carPicture('py-car2', [475, 644, 330, 110], 2, { enter: move('blur', 500, 'ease-out', 1650) }),
    value('py-name2', [475, 596, 330, 42], car(2, 'driverName'), { ...stepName, font: [32, 800] }, { format: 'lastName', ...shrink(16), enter: move('fade', 350, undefined, 1850) }),
    panel('py-step1', [810, 690, 300, 250], { ...stepFill(0.851), shadows: [[0, 22, 44, 'rgba(0,0,0,0.75)', -12]] }, { enter: move('slide bottom', 500, 'ease-out', 2000) }),
    panel('py-edge1', [810, 690, 300, 8], { fill: teamColour(1) }, { enter: move('wipe left', 360, undefined, 2550) }),
    text('py-num1', [810, 716, 300, 190], '1', { ...centred, ink: 'accent', font: [160, 800], textShadow: [0, 0, 26, halo] }, { enter: move('scale', 420, 'ease-out', 2550), emphasis: { kind: 'glow', durationMs: 2200, color: halo } }),
    carPicture('py-car1', [790, 560, 340, 122], 1, { enter: move('blur', 500, 'ease-out', 2300) }),
    value('py-name1', [760, 500, 400, 50], car(1, 'driverName'), { ...stepName, font: [40, 800], letterSpacing: 3, textShadow: [0, 2, 14, shadowInk(0.7)] }, { format: 'lastName', ...shrink(20), enter: move('flip top', 500, 'ease-out', 2650) }),
  ],
  controls: [
    accent({ 'py-num1': 'colorStyle' }),
    nameStyle('surname', 'py-name3', 'py-name2', 'py-name1'),
    title('py-title', 60),
    // A control changes twelve elements at most.
    entrance(['py-bg', 'py-floor', 'py-chequer', 'py-title', 'py-step3', 'py-edge3', 'py-num3', 'py-car3', 'py-name3', 'py-step2', 'py-edge2', 'py-num2']),
  ],
});

/**
 * What differs between the three columns of the victory wall; all they have in common is in
 * wallColumn. The panels cover 140 to 620, 660 to 1260 and 1300 to 1780, which leaves gaps of 40
 * and a margin of 140 on both sides, with the winner centred on 960. A change to one panel has to
 * be balanced in the others.
 */
interface Column {
  /**
   * Picks the car whose data is shown, ends each element id of the column, and gives the winner
   * its special treatment. Two columns with the same place would therefore clash in their ids.
   */
  readonly place: 1 | 2 | 3;
  /** Left edge and width. */
  readonly panel: readonly [x: number, w: number];
  /** Colour at the top. */
  readonly top: Paint;
  /** When its panel comes in; all else follows. */
  readonly delayMs: number;
  /**
   * The look may set ink, font and shadow, but not the letter spacing, which wallColumn puts at 6
   * after it.
   */
  readonly code: readonly [y: number, h: number, look: Look];
  /**
   * Top edge only; the height is fixed at 44. It has to clear the code above: for the runners-up
   * that ends at 470 + 96 = 566, and the name starts at 574.
   */
  readonly nameY: number;
  readonly gapY: number;
  /**
   * A whole box in the coordinates of the picture, not of the column. It keeps 30 from both sides
   * of the panel: 140 + 30 = 170, and 480 - 60 = 420 wide. Moving the panel doesn't move the car
   * with it.
   */
  readonly car: Box;
}

/**
 * Shared by second and third, so that they stay level. Without "as const" this would be a plain
 * array of mixed values and no longer fit the tuple that Column asks for. In the list below the
 * winner stands last and so lies in front, although its panel comes in first: at 100 ms, against
 * 350 for second and 500 for third.
 */
const runnerUpCode = [470, 96, { ink: 'text', font: [84, 800] }] as const;

// The order of the layers.
// biome-ignore format: one column a line
const columns: readonly Column[] = [
  { place: 2, panel: [140, 480], top: mixed('panel', 0.985, '#ffffff'), delayMs: 350, code: runnerUpCode, nameY: 574, gapY: 626, car: [170, 830, 420, 140] },
  { place: 3, panel: [1300, 480], top: mixed('panel', 0.985, '#ffffff'), delayMs: 500, code: runnerUpCode, nameY: 574, gapY: 626, car: [1330, 830, 420, 140] },
  { place: 1, panel: [660, 600], top: mixed('panel', 0.927, '#ffffff'), delayMs: 100, code: [400, 120, { ink: 'accent', font: [108, 800], textShadow: [0, 0, 24, halo] }], nameY: 530, gapY: 586, car: [690, 780, 540, 170] },
];

/**
 * Turns one column into its seven elements, from back to front, with the panel first so that all
 * else lies on it. The parameters panel and car are taken apart or renamed because the helpers of
 * those names are called in the body. Place 1 differs in two ways: its code glows, through a
 * spread that adds nothing when the condition is false, and the gap gives way to a fixed word.
 */
function wallColumn({
  place,
  panel: [x, w],
  top,
  delayMs,
  code: [codeY, codeHeight, codeLook],
  nameY,
  gapY,
  car: carBox,
}: Column) {
  // Makes ids such as vw-code1. The controls of victoryWall spell the same ids out, so a part that
  // is renamed here must be renamed there too. Its entrance control takes the backdrop, the seven
  // parts of column 2 and four of column 3, which makes exactly the twelve it may change; another
  // part would need one of them to go.
  const id = (part: string) => `vw-${part}${place}`;
  // A box across the column, 20 in from each side. For second place, within(574, 44) gives [160,
  // 574, 440, 44].
  const within = (y: number, h: number): Box => [x + 20, y, w - 40, h];
  // Times in a column count from the start of its panel, so one delayMs shifts the whole column.
  // The gap line comes at 850: that is 950 ms for the winner, 1200 for second and 1350 for third.
  const after = (ms: number) => delayMs + ms;
  // One look for both forms of this line, the word and the time. The time adds tabular numerals,
  // so that its digits keep their width while it changes.
  const gapLook: Look = { ...centred, ink: 'textDim', font: [26, 700], letterSpacing: 4, uppercase: true };
  // The last entrance of a column. It holds nothing but enter, so it can be spread beside the
  // format and fallback of the time without touching them.
  const gapIn = { enter: move('fade', 400, undefined, after(850)) };
  // biome-ignore format: one element a line
  return [
    panel(id('panel'), [x, 0, w, 1080], { fill: linear(180, top, [0.64, mixed('panel', 0.95, '#000000')], [1, mixed('panel', 0.515, '#000000')]), shadows: [[0, 0, 60, 'rgba(0,0,0,0.8)', -20]] }, { enter: move('wipe bottom', 500, 'ease-out', delayMs) }),
    text(id('ghost'), within(60, 420), String(place), { ...centred, ink: 'text', font: [380, 800], opacity: 0.08, skewX: -8 }, { enter: move('fade', 500, undefined, after(400)) }),
    panel(id('bar'), [x, 1064, w, 16], { fill: teamColour(place) }, { enter: move('wipe left', 450, undefined, after(500)) }),
    value(id('code'), within(codeY, codeHeight), car(place, 'driverName'), { ...centred, ...codeLook, letterSpacing: 6 }, { format: 'abbrev3', enter: move('flip left', 500, 'ease-out', after(550)), ...(place === 1 && { emphasis: { kind: 'glow', durationMs: 2400, color: halo } }) }),
    value(id('name'), within(nameY, 44), car(place, 'driverName'), { ...centred, ink: 'text', font: [34, 700], letterSpacing: 3, uppercase: true }, { format: 'lastName', ...shrink(17), enter: move('fade', 400, undefined, after(750)) }),
    place === 1
      ? text(id('gap'), within(gapY, 36), words('WINNER', 'SIEGER', 'GANADOR', 'VENCEDOR'), gapLook, gapIn)
      : value(id('gap'), within(gapY, 36), car(place, 'gapToLeaderSec'), { ...gapLook, numerals: 'tabular' }, { format: 'raceGap', ...dash, ...shrink(13), ...gapIn }),
    carPicture(id('car'), carBox, place, { enter: move('blur', 500, 'ease-out', after(700)) }),
  ];
}

// biome-ignore format: one element a line
const victoryWall = template('victoryWall', {
  name: ['Victory wall', 'Siegerwand', 'Muro de la victoria', 'Mural da vitória'],
  about: ['The first three side by side, the winner in the middle', 'Die ersten drei nebeneinander, der Sieger in der Mitte', 'Los tres primeros lado a lado, el ganador en el centro', 'Os três primeiros lado a lado, o vencedor no centro'],
  category: 'moments',
  purpose: 'results',
  elements: [
    panel('vw-bg', [0, 0, 1920, 1080], { fill: mixed('panel', 0.336, '#000000') }, { enter: move('fade', 350) }),
    ...columns.flatMap(wallColumn),
    chequered('vw-chequer', [0, 0, 1920, 12], 2, 0.7, move('wipe left', 500, 'ease-out', 900)),
    text('vw-title', [660, 260, 600, 40], words('FINAL PODIUM', 'PODIUM', 'PODIO', 'PÓDIO'), { ...centred, ink: 'textDim', font: [26, 800], letterSpacing: 12, uppercase: true }, { enter: move('blur', 500, undefined, 1100) }),
  ],
  controls: [
    accent({ 'vw-code1': 'colorStyle' }),
    nameStyle('code', 'vw-code2', 'vw-code3', 'vw-code1'),
    show('gap', 'vw-gap2', 'vw-gap3'),
    panelColour({ 'vw-bg': 'fill' }),
    title('vw-gap1', 60),
    // A control changes twelve elements at most.
    entrance(['vw-bg', ...['panel', 'ghost', 'bar', 'code', 'name', 'gap', 'car'].map((part) => `vw-${part}2`), 'vw-panel3', 'vw-ghost3', 'vw-bar3', 'vw-code3']),
  ],
});

/**
 * The order here is the order in the gallery, where library.ts puts this list right after the
 * winner moments. Some sums inside these templates have to be kept by hand. In the asphalt grid,
 * two rows side by side are 750 wide each and 110 apart, which fills the 1610 of the standings,
 * and the name plate ends exactly there: 414 + 336 = 750. Its race distance needs
 * unlessClockEndsRace, as library.test.ts refuses a number of laps that still shows when the clock
 * ends the race.
 */
export const ceremonyMoments: readonly LibraryTemplate[] = [
  asphaltGrid,
  gridIntro,
  podiumCeremony,
  victoryWall,
];
