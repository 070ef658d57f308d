// The broadcast look: timing boards.
import type { ElementState } from '../../document/format/elements.ts';
import { accent, entrance, nameStyle, panelColour, show } from '../kit/controls.ts';
import { allOf, car, isLivePicture, isNoRace, isRace, session, when } from '../kit/data.ts';
import {
  dash,
  element,
  hide,
  known,
  laidOut,
  move,
  panel,
  shownWhile,
  shrink,
  standings,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, faded, type Look, linear, mixed, style } from '../kit/look.ts';
import { broadcastCard, hairline } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import { gap, place } from '../towers/cells.ts';
import type { LibraryTemplate } from '../types.ts';
import { rowRule } from './cards.ts';

/**
 * A bare move, not wrapped in an exit key, because it is needed under two names: as exit in the
 * option sets of the bottom bar and as rowExit for its rows.
 */
const fadingOut = move('fade', 250, 'ease-in');
/**
 * For names of any length: the series, the track and the drivers around the focused car. They are
 * cut off at full size, where the other texts get smaller instead; each text takes one of the two
 * ways. As const keeps the word a literal type, which a plain object would widen to string.
 */
const ellipsis = { fit: 'ellipsis' } as const;
/**
 * For the two children of the progress stack. Each takes the width of its own text, so the label
 * follows the time at the stack's gap of 6 whether the time is short or long. With fixed widths a
 * short time would leave a hole before the label. Their boxes start at 0, 0 because the stack
 * places them.
 */
const hugging = { item: { hug: true }, ...shrink(12) } as const;
/**
 * Goes to the body panel of the leaderboard and of the relative. The other panels of their frames,
 * such as the head and the accent line, name no move of their own. There is no exit move in it.
 */
const slidingBoard = { enter: move('slide left', 350, 'ease-out') };
/**
 * For the two bands under the head of the leaderboard, one with track and session, one with the
 * column headings. They join without a gap: 159 + 22 = 181 and 181 + 20 = 201, which is where the
 * rows begin. A higher band moves everything below it.
 */
const strip: Look = { fill: faded('panel', 0.5) };
/**
 * Sets no alignment, so the headings of the position and the gap can add theirs after the spread.
 * Each heading has to line up with its cell, whose left is counted from the row's edge at 40: the
 * best lap stands at 336 in the row, so its heading begins at 376. The gap is matched at the right
 * instead: its heading ends at 397.6 + 144.4 = 542, the cell at 40 + 402 + 100 = 542.
 */
const heading: Look = { ink: 'textDim', font: [13, 700], uppercase: true, letterSpacing: 0.4 };
/**
 * Track and air temperature stand side by side in boxes of 46, ending at 490 and 542. Aligned
 * right and with tabular numerals, they keep their right edge when a value gains or loses a digit.
 */
const temperature: Look = { ink: 'textDim', font: [13, 700], align: 'right', numerals: 'tabular' };

/** The rows are the last of eighteen parts: the board would stand empty for long. */
const boardStaggerMs = 20;

// biome-ignore format: one element a line
const leaderboard = template('qorV2Leaderboard', {
  name: ['Broadcast leaderboard', 'Broadcast-Rangliste', 'Torre de tiempos broadcast', 'Torre de tempos broadcast'],
  about: ['The first twelve cars with best laps and gaps, under the track and the time left', 'Die ersten zwölf Autos mit besten Runden und Abständen, darüber Strecke und Restzeit', 'Los doce primeros coches con mejores vueltas y diferencias, con la pista y el tiempo restante', 'Os doze primeiros carros com melhores voltas e diferenças, com a pista e o tempo restante'],
  category: 'qorBroadcastV2',
  purpose: 'timing',
  staggerMs: boardStaggerMs,
  elements: laidOut([
    panel('v2lb-body', [40, 120, 520, 456], { fill: 'panel', radius: 3, shadows: [[0, 18, 44, 'rgba(0,0,0,0.6)']] }, slidingBoard),
    panel('v2lb-accent', [40, 120, 520, 3], { background: 'accent' }),
    panel('v2lb-head', [40, 123, 520, 36], { fill: mixed('panel', 0.977, '#ffffff') }),
    panel('v2lb-rail', [40, 157, 520, 2], { fill: linear(180, [0, mixed('accent', 0.4, '#ffffff')], [0.38, 'accent'], [0.62, mixed('accent', 0.84, '#000000')], [1, mixed('accent', 0.6, '#000000')]) }),
  ], [
    element('stack', 'v2lb-progress', [54, 130, 188, 22], { name: 'Time or laps', direction: 'row', gap: 6, align: 'center', children: [
      value('v2lb-prog', [0, 0, 110, 22], session('statusCountdown'), { ink: 'text', font: [18, 700], letterSpacing: 1, numerals: 'tabular' }, { fallback: '--:--', ...hugging }),
      value('v2lb-prog-label', [0, 0, 90, 18], session('statusCountdownLabel'), { ink: 'textDim', font: [13, 700], uppercase: true, letterSpacing: 0.4 }, { ...hide, ...hugging }),
    ] }),
    value('v2lb-series', [250, 133, 190, 18], session('seriesName'), { ink: 'textDim', font: [13, 700], uppercase: true, letterSpacing: 0.6 }, { ...hide, ...ellipsis }),
    value('v2lb-ttemp', [444, 133, 46, 18], session('trackTempC'), temperature, { format: 'temp', ...dash, ...shrink(12) }),
    value('v2lb-atemp', [496, 133, 46, 18], session('airTempC'), temperature, { format: 'temp', ...dash, ...shrink(12) }),
    panel('v2lb-ctx', [40, 159, 520, 22], strip),
    value('v2lb-ctx-track', [54, 162.5, 300, 17], session('trackName'), { ink: 'text', font: [13, 700], uppercase: true, letterSpacing: 0.5 }, { ...hide, ...ellipsis }),
    value('v2lb-ctx-ses', [466, 162, 76, 18], session('sessionKind'), { background: 'accent', ink: 'panel', font: [13, 800], radius: 2, uppercase: true, align: 'center', letterSpacing: 0.8 }, { format: 'enumLabel', ...hide, ...shrink(12) }),
    panel('v2lb-colhead', [40, 181, 520, 20], strip),
    text('v2lb-ch-pos', [54, 183.5, 30, 17], words('POS', 'POS', 'POS', 'POS'), { ...heading, align: 'center' }, shrink(12)),
    text('v2lb-ch-car', [88, 183.5, 46, 17], words('CAR', 'AUTO', 'COCHE', 'CARRO'), heading, shrink(12)),
    text('v2lb-ch-drv', [138, 183.5, 173.3, 17], words('DRIVER', 'FAHRER', 'PILOTO', 'PILOTO'), heading, shrink(12)),
    text('v2lb-ch-best', [376, 183.5, 80.9, 17], words('BEST', 'BESTE', 'MEJOR', 'MELHOR'), heading, shrink(12)),
    text('v2lb-ch-gap', [397.6, 183.5, 144.4, 17], words('GAP', 'ABST.', 'DIF', 'DIF'), { ...heading, align: 'right' }, shrink(12)),
    standings('v2lb-rows', [40, 201, 520, 372], [12, 31], [
      panel('v2lb-rule', [0, 0, 520, 1], rowRule),
      place('v2lb-pos', [14, 5, 30, 21], { ink: 'accent', font: [17, 800] }),
      value('v2lb-num', [48, 6, 46, 19], car('row', 'carNumber'), { ink: 'text', font: [15, 700] }, shrink(12)),
      value('v2lb-name', [98, 6, 232, 19], car('row', 'driverName'), { ink: 'text', font: [14.5, 500], letterSpacing: 0.2 }, shrink(12)),
      value('v2lb-best', [336, 6, 64, 19], car('row', 'bestLapTimeSec'), { ink: 'textDim', font: [13, 600], numerals: 'tabular' }, { format: 'lapTime', decimals: 3, ...dash, ...shrink(12) }),
      gap('v2lb-gap', [402, 6, 100, 19], { ink: 'textDim', font: [13, 600] }),
    ]),
  ], boardStaggerMs),
  controls: [
    accent({ 'v2lb-accent': 'fill', 'v2lb-rail': 'fill', 'v2lb-ctx-ses': 'fill', 'v2lb-pos': 'colorStyle' }),
    nameStyle('full', 'v2lb-name'),
    show('gap', 'v2lb-gap', 'v2lb-ch-gap'),
    show('number', 'v2lb-num', 'v2lb-ch-car'),
    show('lap-time', 'v2lb-best', 'v2lb-ch-best'),
    panelColour({ 'v2lb-body': 'fill', 'v2lb-head': 'fill', 'v2lb-ctx': 'fill', 'v2lb-ctx-ses': 'colorStyle', 'v2lb-colhead': 'fill' }),
    entrance(['v2lb-body', 'v2lb-accent', 'v2lb-head', 'v2lb-rail']),
  ],
});

/**
 * For the three panels of the bottom bar: body, cap and the accent line beside the cap. It carries
 * the exit too, so panels and words leave by the same fade although they come in differently.
 */
const wipingIn = { enter: move('wipe top', 420, 'ease-out'), exit: fadingOut };
/**
 * For the words, the figures and the rows of the bottom bar. It takes the same 420 ms as the wipe
 * of the panels. The rows use it twice: spread as a whole for the block, and its enter move once
 * more as rowEnter for the single rows, so a change here alters both.
 */
const fadingIn = { enter: move('fade', 420, 'ease-out'), exit: fadingOut };

/**
 * The word for the lap and the label of the countdown share this look and one box. Their
 * conditions, isRace and isNoRace, see to it that one of them is visible at a time; without
 * either, the two words would lie on top of each other in the cap.
 */
const capLabel: Look = {
  ink: 'textDim',
  font: [14, 800],
  uppercase: true,
  align: 'center',
  letterSpacing: 0.6,
};
/**
 * Three figures use it: the leader's lap, the distance completed and the countdown outside races.
 * The first two share one box and hand over by raceDistanceCompleted: while it is empty the
 * leader's lap shows, and once it has a value the lap goes and that value takes its place. If the
 * race ended after 30 laps, the cap stays at 30 while the leader drives on. The accent control
 * lists all three, so a further figure belongs there too.
 */
const lapFigure: Look = { ink: 'accent', font: [30, 900], align: 'center', numerals: 'tabular' };

// biome-ignore format: one element a line
const horizontalLeaderboard = template('qorV2HorizontalLeaderboard', {
  name: ['Broadcast bottom bar', 'Broadcast-Leiste unten', 'Barra inferior broadcast', 'Barra inferior broadcast'],
  about: ['The first eight cars with their gaps, along the bottom of the picture', 'Die ersten acht Autos mit ihren Abständen, am unteren Bildrand', 'Los ocho primeros coches con sus diferencias, en la parte inferior de la imagen', 'Os oito primeiros carros com as diferenças, na parte inferior da imagem'],
  category: 'qorBroadcastV2',
  purpose: 'timing',
  staggerMs: 50,
  elements: [
    panel('v2hlb-body', [210, 940, 1500, 76], { fill: mixed('panel', 0.99, '#ffffff'), radius: 6, shadows: [[0, 14, 38, 'rgba(0,0,0,0.55)'], [0, 0, 0, 'rgba(0,0,0,0.5)', 1]] }, wipingIn),
    panel('v2hlb-cap', [210, 940, 96, 76], { fill: mixed('panel', 0.96, '#000000'), radiusCorners: { tl: 6, bl: 6 } }, wipingIn),
    panel('v2hlb-caprule', [304, 940, 2, 76], { background: 'accent' }, wipingIn),
    // Outside races everybody counts his own laps.
    text('v2hlb-caplabel', [210, 950, 96, 18], words('LAP', 'RUNDE', 'VUELTA', 'VOLTA'), capLabel, { ...shrink(12), ...fadingIn, visible: isRace }),
    value('v2hlb-capvalue', [218, 968, 80, 36], car(1, 'lap'), lapFigure, { format: 'integer', ...dash, ...shrink(15), ...fadingIn, visible: allOf(isRace, when(session('raceDistanceCompleted'), 'isEmpty')) }),
    // After the flag the leader's lap counts on.
    value('v2hlb-capdone', [218, 968, 80, 36], session('raceDistanceCompleted'), lapFigure, { format: 'integer', ...hide, ...shrink(15), ...fadingIn }),
    value('v2hlb-leftlabel', [210, 950, 96, 18], session('statusCountdownLabel'), capLabel, { ...hide, ...shrink(12), ...fadingIn, visible: isNoRace }),
    value('v2hlb-left', [214, 968, 88, 36], session('statusCountdown'), { ...lapFigure, uppercase: true }, { ...hide, ...shrink(12), maxLines: 2, ...fadingIn, visible: isNoRace }),
    standings('v2hlb-rows', [306, 940, 1404, 76], [8, 38], [
      panel('v2hlb-rule', [0, 37, 351, 1], rowRule),
      panel('v2hlb-cls', [0, 0, 3, 38], { fill: bound(car('row', 'classColor')) }),
      place('v2hlb-pos', [10, 7, 30, 24], { ink: 'accent', font: [20, 900], align: 'right' }),
      value('v2hlb-num', [46, 8, 44, 22], car('row', 'carNumber'), { ink: 'textDim', font: [17, 700] }, shrink(12)),
      value('v2hlb-name', [94, 7, 176, 24], car('row', 'driverName'), { ink: 'text', font: [19, 600] }, { format: 'lastName', ...shrink(12) }),
      { ...gap('v2hlb-gap', [272, 9, 70, 20], { ink: 'textDim', font: [16, 700] }), name: 'Gap' },
    ], { columns: 4, columnGap: 0, ...fadingIn, rowEnter: fadingIn.enter, rowExit: fadingOut, rowStagger: { stepMs: 50, from: 'top' } }),
  ],
  controls: [
    accent({ 'v2hlb-caprule': 'fill', 'v2hlb-capvalue': 'colorStyle', 'v2hlb-capdone': 'colorStyle', 'v2hlb-left': 'colorStyle', 'v2hlb-pos': 'colorStyle' }),
    nameStyle('surname', 'v2hlb-name'),
    show('number', 'v2hlb-num'),
    show('gap', 'v2hlb-gap'),
    panelColour({ 'v2hlb-body': 'fill' }),
    entrance(['v2hlb-body', 'v2hlb-cap', 'v2hlb-caprule', 'v2hlb-caplabel', 'v2hlb-capvalue', 'v2hlb-capdone', 'v2hlb-leftlabel', 'v2hlb-left', 'v2hlb-rows']),
  ],
});

/**
 * Makes options with one state that applies in the row of the focused car, since the condition is
 * read from the row. The type keeps id and when out of the change, because it is spread after them
 * and would replace them. In that row the highlight and the word LIVE go from opacity 0 to 1 and
 * the gap is hidden, as it shares its box with LIVE. The opacity of 0 in their base looks is what
 * keeps the other rows plain. A second states key spread into the same options would replace this
 * one, not add to it.
 */
const onFocusedCar = (change: Omit<ElementState, 'id' | 'when'>) => ({
  states: [{ id: 'focused', when: when(car('row', 'isFocusedCar'), 'eq', true), ...change }],
});

// biome-ignore format: one element a line
const relative = template('qorV2Relative', {
  name: ['Broadcast relative', 'Broadcast-Umfeld', 'Relativo broadcast', 'Relativo broadcast'],
  about: ['The cars around the one on screen, with their gaps to it', 'Die Autos rund um das im Bild, mit ihrem Abstand zu ihm', 'Los coches que rodean al que está en pantalla, con su diferencia', 'Os carros em volta do que está na tela, com a diferença para ele'],
  category: 'qorBroadcastV2',
  purpose: 'timing',
  staggerMs: 40,
  // Who has no place yet has nobody around him.
  elements: shownWhile(when(car('focused', 'position'), 'isSet'), laidOut([
    panel('v2rel-body', [32, 379, 520, 316], broadcastCard, slidingBoard),
    panel('v2rel-head', [32, 379, 520, 36], { fill: broadcastCard.fill, radiusCorners: { tl: 6, tr: 6 } }),
    panel('v2rel-edge', [32, 413, 520, 2], { background: 'accent' }),
  ], [
    text('v2rel-title', [60, 389, 216.7, 17], words('RELATIVE', 'UMFELD', 'CERCANOS', 'PRÓXIMOS'), { ink: 'textDim', font: [13, 800], uppercase: true, letterSpacing: 3 }, shrink(12)),
    standings('v2rel-rows', [32, 415, 520, 280], [7, 40], [
      panel('v2rel-hl', [0, 0, 520, 40], { fill: faded('accent', 0.08), opacity: 0 }, { name: 'Focused car', ...onFocusedCar({ style: { opacity: 1 } }) }),
      panel('v2rel-rule', [0, 0, 520, 1], { fill: hairline }),
      panel('v2rel-rail', [0, 0, 3, 40], { fill: bound(car('row', 'classColor')) }),
      value('v2rel-pos', [18, 11, 24, 20], car('row', 'position'), { ink: 'textDim', font: [17, 800], numerals: 'tabular' }, { format: 'integer', ...shrink(12), ...onFocusedCar({ style: style({ ink: 'text' }) }) }),
      value('v2rel-num', [50, 12, 44, 19], car('row', 'carNumber'), { ink: 'text', font: [16, 800] }, { prefix: '#', ...shrink(12) }),
      value('v2rel-name', [100, 12, 240, 19], car('row', 'driverName'), { ink: 'text', font: [16, 700], uppercase: true, letterSpacing: 0.4 }, { format: 'lastName', ...ellipsis }),
      value('v2rel-gap', [420, 12, 86, 19], car('row', 'relativeGap'), { ink: 'text', font: [16, 700], align: 'right', numerals: 'tabular' }, { ...dash, ...shrink(12), ...onFocusedCar({ hide: true }) }),
      text('v2rel-live', [420, 12, 86, 19], known('LIVE', 'overlay.relative.live'), { ink: 'text', font: [16, 800], align: 'right', letterSpacing: 1, opacity: 0 }, { name: 'Live', ...shrink(12), visible: isLivePicture, ...onFocusedCar({ style: { opacity: 1 } }) }),
    ], { list: { type: 'focusedNeighbours', n: 4 } }),
  ])),
  controls: [
    accent({ 'v2rel-edge': 'fill', 'v2rel-hl': 'fill' }),
    nameStyle('surname', 'v2rel-name'),
    show('gap', 'v2rel-gap', 'v2rel-live'),
    show('number', 'v2rel-num'),
    entrance(['v2rel-body', 'v2rel-head', 'v2rel-edge']),
  ],
});

/**
 * The test of the bottom bar finds it in this list by its id. In all three boards the box of the
 * rows is the product of count and size, so they have to change together: 12 rows of 31 make 372,
 * 7 rows of 40 make 280, and the 8 cars of the bottom bar stand in 4 columns of 351, which makes
 * 1404 wide, and 2 lines of 38, which makes 76 high. The panel behind the rows has to follow as
 * well.
 */
export const broadcastTiming: readonly LibraryTemplate[] = [leaderboard, horizontalLeaderboard, relative];
