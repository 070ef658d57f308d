// The broadcast look: results and recaps.
import type { GraphicElement } from '../../document/format/elements.ts';
import { rowRule } from '../broadcast/cards.ts';
import { accent, entrance, nameStyle, panelColour, show, title } from '../kit/controls.ts';
import {
  car,
  director,
  raceIsOn,
  raceIsOver,
  session,
  telemetry,
  unlessClockEndsRace,
  when,
} from '../kit/data.ts';
import {
  type Box,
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
  type Words,
  words,
} from '../kit/elements.ts';
import { bound, type Look, linear, mixed } from '../kit/look.ts';
import { broadcastCard, hairline } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { backdrop, heading, leagueMark, trackName } from './board.ts';

/**
 * Driver and team names are cut when they are too long, where the numbers and heads of this board
 * shrink instead. So names keep their font size from row to row, and a long one doesn't look less
 * important than its neighbours.
 */
const ellipsis = { fit: 'ellipsis' } as const;
/**
 * The heads are placed on the screen, the cells below them within a row that starts at x 56, so
 * moving a column means changing both. The head of the best lap ends at 1428 + 140 = 1568 and its
 * cell at 56 + 1372 + 140 = 1568. That head and the one of the gap set align to right after the
 * spread, to stand flush with their figures.
 */
const columnHead: Look = { ink: 'textDim', font: [16, 800], uppercase: true, letterSpacing: 2 };
/**
 * Digits of equal width and a common right edge keep the figures of one row under those of the
 * next. It is spread last where it is used, so an align written before it would be overridden. The
 * rows fill their box exactly: 24 rows of 35 with 23 gaps of 2 make 840 + 46 = 886, so a taller
 * row needs fewer rows or a higher box.
 */
const figure: Look = { align: 'right', numerals: 'tabular' };

// biome-ignore format: one element a line
const results = template('qorV2Results', {
  name: ['Broadcast results', 'Broadcast-Ergebnis', 'Resultados broadcast', 'Resultados broadcast'],
  about: ['The first 24 cars with best laps and gaps, over the whole screen', 'Die ersten 24 Autos mit besten Runden und Abständen, über das ganze Bild', 'Los primeros 24 coches con mejores vueltas y diferencias, a pantalla completa', 'Os primeiros 24 carros com melhores voltas e diferenças, em tela cheia'],
  category: 'qorBroadcastV2',
  purpose: 'results',
  staggerMs: 40,
  elements: [
    backdrop('v2rs-bg', 'panel'),
    leagueMark('v2rs-mark', [56, 26, 240, 40]),
    heading('v2rs-title', [320, 32, 700, 32], words('CLASSIFICATION', 'ERGEBNIS', 'RESULTADOS', 'RESULTADOS'), 24, 8),
    trackName('v2rs-track', [1100, 36, 764, 26], 17),
    text('v2rs-hpos', [70, 89, 70, 21], words('POS', 'POS', 'POS', 'POS'), columnHead, shrink(12)),
    text('v2rs-hnum', [154, 89, 70, 21], '#', columnHead, shrink(12)),
    text('v2rs-hname', [228, 89, 400, 21], words('DRIVER', 'FAHRER', 'PILOTO', 'PILOTO'), columnHead, shrink(12)),
    text('v2rs-htime', [1428, 89, 140, 21], words('BEST', 'BESTE', 'MEJOR', 'MELHOR'), { ...columnHead, align: 'right' }, shrink(12)),
    text('v2rs-hgap', [1592, 89, 120, 21], words('GAP', 'ABST.', 'DIF', 'DIF'), { ...columnHead, align: 'right' }, shrink(12)),
    panel('v2rs-hrule', [56, 114, 1808, 1], { fill: hairline }),
    standings('v2rs-rows', [56, 126, 1808, 886], [24, 35, 2], [
      panel('v2rs-card', [0, 0, 1808, 35], { fill: linear(90, [0, mixed('panel', 0.93, '#ffffff')], [0.42, mixed('panel', 0.98, '#ffffff')], [1, mixed('panel', 0.985, '#ffffff')]), radius: 6, shadows: [[0, 4, 12, 'rgba(0,0,0,0.3)']] }),
      value('v2rs-pos', [14, 4, 52, 27], car('row', 'position'), { ink: 'accent', font: [23, 900], ...figure }, { format: 'integer', ...shrink(12) }),
      panel('v2rs-rail', [80, 7, 4, 21], { fill: bound(car('row', 'classColor')), radius: 2 }),
      value('v2rs-num', [98, 5, 60, 25], car('row', 'carNumber'), { ink: 'text', font: [21, 900] }, shrink(12)),
      value('v2rs-name', [172, 4, 600, 27], car('row', 'driverName'), { ink: 'text', font: [21, 700] }, ellipsis),
      value('v2rs-team', [800, 8, 440, 19], car('row', 'team'), { ink: 'textDim', font: [16, 600], uppercase: true, letterSpacing: 1 }, { ...hide, ...ellipsis }),
      value('v2rs-time', [1372, 5, 140, 25], car('row', 'bestLapTimeSec'), { ink: 'text', font: [20, 700], ...figure }, { format: 'lapTime', decimals: 3, ...dash, ...shrink(12) }),
      value('v2rs-gap', [1528, 5, 128, 25], car('row', 'gapToLeaderSec'), { ink: 'textDim', font: [20, 700], ...figure }, { format: 'raceGap', ...dash, ...shrink(12) }),
    ], { emptyText: 'waiting for results…' }),
  ],
  controls: [
    accent({ 'v2rs-pos': 'colorStyle' }),
    nameStyle('full', 'v2rs-name'),
    show('gap', 'v2rs-gap', 'v2rs-hgap'),
    show('number', 'v2rs-num', 'v2rs-hnum'),
    show('lap-time', 'v2rs-time', 'v2rs-htime'),
    show('logo', 'v2rs-mark'),
    title('v2rs-title', 60),
    entrance(['v2rs-bg', 'v2rs-mark']),
  ],
});

/**
 * Shared by place, number and name in the bottom line of the telemetry card; the name replaces the
 * font after the spread to get a lighter weight. The fields there follow each other 4 apart: 1420
 * + 44 + 4 = 1468, 1468 + 62 + 4 = 1534, 1534 + 220 + 4 = 1758. Widening one means moving those to
 * its right.
 */
const tag: Look = { ink: 'text', font: [14, 900] };

// biome-ignore format: one element a line
const telemetryHud = template('qorV2TelemetryHud', {
  name: ['Broadcast telemetry', 'Broadcast-Telemetrie', 'Telemetría broadcast', 'Telemetria broadcast'],
  about: ['Speed, gear and revs of the car on screen', 'Tempo, Gang und Drehzahl des Autos im Bild', 'Velocidad, marcha y revoluciones del coche en pantalla', 'Velocidade, marcha e rotações do carro na tela'],
  category: 'qorBroadcastV2',
  purpose: 'driver',
  staggerMs: 40,
  elements: shownWhile(when(director('focusedCarIdx'), 'gte', 0), laidOut([
    panel('v2th-card', [1392, 880, 480, 140], { fill: broadcastCard.fill, radius: 10, borderWidth: 1, border: hairline, shadows: [[0, 16, 40, 'rgba(0,0,0,0.55)'], [0, 0, 0, 'rgba(0,0,0,0.5)', 1]] }, { enter: move('slide right', 350, 'ease-out'), exit: move('fade', 240, 'ease-in') }),
  ], [
    value('v2th-speed', [1408, 902, 124, 48], telemetry('speedKph'), { ink: 'text', font: [42, 800], letterSpacing: -1, numerals: 'tabular' }, { format: 'speed', ...dash, ...shrink(21) }),
    panel('v2th-gearbox', [1548, 892, 76, 76], { fill: 'rgba(255,255,255,0.05)', radius: 10, borderWidth: 1, border: hairline }),
    value('v2th-gear', [1548, 900, 76, 60], telemetry('gear'), { ink: 'accent', font: [56, 900], align: 'center', numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(28) }),
    value('v2th-rpm', [1640, 906, 168, 34], telemetry('rpm'), { ink: 'text', font: [30, 800], ...figure }, { format: 'integer', ...dash, ...shrink(15) }),
    text('v2th-rpmu', [1814, 918, 44, 18], words('RPM', 'U/MIN', 'RPM', 'RPM'), { ink: 'textDim', font: [13, 800], letterSpacing: 1.2 }, shrink(12)),
    panel('v2th-rail', [1408, 980, 3, 22], { fill: bound(car('focused', 'classColor')), radius: 2 }),
    value('v2th-pos', [1420, 983, 44, 18], car('focused', 'position'), { ...tag, numerals: 'tabular' }, { format: 'ordinal', ...hide, ...shrink(12) }),
    value('v2th-num', [1468, 983, 62, 18], car('focused', 'carNumber'), tag, { prefix: '#', ...shrink(12) }),
    value('v2th-name', [1534, 983, 220, 18], car('focused', 'driverName'), { ...tag, font: [14, 700], uppercase: true }, { format: 'lastName', ...shrink(12) }),
    value('v2th-cls', [1758, 983.5, 98, 17], car('focused', 'className'), { ink: 'textDim', font: [13, 800], uppercase: true, align: 'right', letterSpacing: 0.5 }, { ...hide, ...shrink(12) }),
  ])),
  controls: [
    accent({ 'v2th-gear': 'colorStyle' }),
    nameStyle('surname', 'v2th-name'),
    show('class', 'v2th-cls'),
    show('number', 'v2th-num'),
    entrance(['v2th-card']),
  ],
});

/**
 * Goes on the large panel of the recap and of the laps led. The recap's cap lies within its card,
 * and the title tab of the laps led ends at 827 + 26 = 853, just above the panel at 858, so a
 * shadow of its own would fall on the panel.
 */
const deepShadow: Look = { shadows: [[0, 14, 38, 'rgba(0,0,0,0.55)']] };
/**
 * Sets the way in and leaves the way out open, unlike the telemetry card, which names both. It
 * belongs in the options of a panel, not in its look, and so stays apart from deepShadow.
 */
const slidingIn = { enter: move('slide left', 350, 'ease-out') };
/**
 * Values are as large as their labels and share their middle line: a value box is 34 high and
 * starts 13 below the rule, a label box is 32 high and starts 14 below it, so both are centred 30
 * below. The right edge at 400 + 316 = 716 leaves 24 to the edge of the card, as the labels do on
 * the left.
 */
const recapValue: Look = { ink: 'text', font: [29, 900], align: 'right' };
/**
 * Inside a pair the text sets the width, so that 12 and OF 40 stand 10 apart at the right edge
 * rather than in two columns. The frames of the laps add up to 130 + 10 + 174 = 314 of the 316 in
 * the stack. That counts one lap number, because v2rr-lapv needs an empty raceDistanceCompleted,
 * while v2rr-lapdone shows that very value or hides.
 */
const hugging = { item: { hug: true }, ...shrink(15) } as const;

/**
 * Also used for the winner label, which takes the place of the leader label once the race is over.
 * Its box has to repeat what recapLine works out, 241 + 14 = 255 at x 64, or the word would jump
 * when raceIsOver takes over from raceIsOn. The name beside them has no such condition and stays.
 */
const recapLabel: Look = { ink: 'textDim', font: [29, 600], uppercase: true, letterSpacing: 0.6 };

/** The rule and the label of a line; the value follows. */
function recapLine(part: string, y: number, label: Words, shown: Pick<GraphicElement, 'visible'> = {}) {
  // y is the top of the line, where its rule lies. Callers go in steps of 55 from the bottom of
  // the cap, 120 + 66 = 186, and the fourth line ends at 351 + 55 = 406, the bottom of the card.
  // shown is spread last and reaches the label alone, so the rule stays when a label is swapped.
  // part goes into the ids and has to differ from line to line.
  return [
    panel(`v2rr-${part}-rule`, [40, y, 700, 1], rowRule),
    text(`v2rr-${part}-k`, [64, y + 14, 330, 32], label, recapLabel, { ...shrink(15), ...shown }),
  ];
}

/** Two values side by side, at the right edge. */
const pair = (id: string, box: Box, children: readonly ReturnType<typeof value | typeof text>[]) =>
  element('stack', id, box, {
    name: 'Value',
    direction: 'row',
    gap: 10,
    justify: 'end',
    align: 'center',
    anchor: 'right',
    children,
  });

// biome-ignore format: one element a line
const raceRecap = template('qorV2RaceRecap', {
  name: ['Broadcast race recap', 'Broadcast-Rennrückblick', 'Resumen de carrera broadcast', 'Resumo da corrida broadcast'],
  about: ['The lap, the leader, the cautions and the lead changes so far', 'Runde, Führender, Gelbphasen und Führungswechsel bis hierher', 'Vuelta, líder, amarillas y cambios de líder hasta ahora', 'Volta, líder, amarelas e trocas de liderança até aqui'],
  category: 'qorBroadcastV2',
  purpose: 'results',
  staggerMs: 40,
  elements: laidOut([
    panel('v2rr-card', [40, 120, 700, 286], { background: 'panel', radius: 8, ...deepShadow }, slidingIn),
    panel('v2rr-cap', [40, 120, 700, 66], { fill: mixed('panel', 0.97, '#ffffff'), radiusCorners: { tl: 8, tr: 8 }, border: 'accent', borderSides: { bottom: 2 } }),
  ], [
    text('v2rr-title', [40, 134, 700, 42], words('RACE RECAP', 'RENNRÜCKBLICK', 'RESUMEN DE CARRERA', 'RESUMO DA CORRIDA'), { ink: 'text', font: [38, 900], uppercase: true, align: 'center', letterSpacing: 2.2 }, shrink(19)),
    ...recapLine('lap', 186, known('LAP', 'overlay.raceRecap.lap')),
    pair('v2rr-lapval', [400, 199, 316, 34], [
      value('v2rr-lapv', [0, 0, 130, 34], car(1, 'lap'), recapValue, { format: 'integer', ...dash, ...hugging, visible: when(session('raceDistanceCompleted'), 'isEmpty') }),
      // After the flag the leader's lap counts on.
      value('v2rr-lapdone', [0, 0, 130, 34], session('raceDistanceCompleted'), recapValue, { format: 'integer', ...hide, ...hugging }),
      value('v2rr-lapt', [0, 0, 174, 34], session('sessionLapsTotal'), recapValue, { format: 'integer', prefix: 'OF ', ...hide, ...hugging, ...unlessClockEndsRace }),
    ]),
    ...recapLine('ldr', 241, known('LEADER', 'overlay.raceRecap.leader'), { visible: raceIsOn }),
    text('v2rr-won-k', [64, 255, 330, 32], words('WINNER', 'SIEGER', 'GANADOR', 'VENCEDOR'), recapLabel, { ...shrink(15), visible: raceIsOver }),
    value('v2rr-ldrv', [400, 254, 316, 34], car(1, 'driverName'), { ...recapValue, uppercase: true }, { ...dash, ...shrink(15) }),
    ...recapLine('cau', 296, known('CAUTIONS', 'overlay.raceRecap.cautions')),
    pair('v2rr-cauval', [400, 309, 316, 34], [
      value('v2rr-cauv', [0, 0, 110, 34], session('cautionCount'), recapValue, { format: 'integer', ...dash, ...hugging }),
      value('v2rr-caul', [0, 0, 194, 34], session('raceLapsUnderCaution'), recapValue, { format: 'integer', prefix: 'FOR ', suffix: ' LAPS', ...hide, ...hugging, visible: when(session('raceLapsUnderCaution'), 'gte', 2) }),
      text('v2rr-caul-one', [0, 0, 194, 34], words('FOR 1 LAP', 'FÜR 1 RUNDE', 'POR 1 VUELTA', 'POR 1 VOLTA'), recapValue, { ...hugging, visible: when(session('raceLapsUnderCaution'), 'eq', 1) }),
    ]),
    ...recapLine('lc', 351, known('LEAD CHANGES', 'overlay.raceRecap.leadChanges')),
    value('v2rr-lcv', [400, 364, 316, 34], session('raceLeadChanges'), recapValue, { format: 'integer', ...dash, ...shrink(15) }),
  ]),
  controls: [
    accent({ 'v2rr-cap': 'borderColorStyle' }),
    nameStyle('full', 'v2rr-ldrv'),
    panelColour({ 'v2rr-card': 'fill', 'v2rr-cap': 'fill' }),
    title('v2rr-title', 60),
    entrance(['v2rr-card', 'v2rr-cap']),
  ],
});

/**
 * For the words on both sides of the number. Singular and plural share the box at x 560 and
 * exclude each other: 1 shows LAP, 2 and more show LAPS, and below 1 shownWhile holds back the
 * whole graphic. The word LED ends at 458 + 54 = 512, exactly where the number begins, so neither
 * box can grow towards the other.
 */
const ledWord: Look = { ink: 'textDim', font: [24, 700], uppercase: true, letterSpacing: 1 };

// biome-ignore format: one element a line
const lapsLed = template('qorV2LapsLed', {
  name: ['Broadcast laps led', 'Broadcast-Führungsrunden', 'Vueltas lideradas broadcast', 'Voltas lideradas broadcast'],
  about: ['Who has led the most laps, once somebody has led one', 'Wer die meisten Runden geführt hat, sobald jemand eine geführt hat', 'Quién ha liderado más vueltas, en cuanto alguien lidera una', 'Quem liderou mais voltas, assim que alguém lidera uma'],
  category: 'qorBroadcastV2',
  purpose: 'results',
  staggerMs: 40,
  elements: shownWhile(when(session('raceTopLapsLed'), 'gte', 1), laidOut([
    panel('v2ll-panel', [40, 858, 600, 72], { background: 'panel', radius: 8, ...deepShadow }, slidingIn),
    panel('v2ll-titlebg', [40, 827, 168, 26], { fill: 'panel', radiusCorners: { tl: 4, tr: 4 } }),
  ], [
    text('v2ll-title', [50, 832, 148, 18], words('LAPS LED', 'FÜHRUNGSRUNDEN', 'VUELTAS LIDERADAS', 'VOLTAS LIDERADAS'), { ink: 'accent', font: [15, 800], uppercase: true, letterSpacing: 1.8 }, shrink(12)),
    value('v2ll-num', [56, 868, 116, 52], session('raceTopLapsLedNumber'), { ink: 'accent', font: [46, 900], italic: true, align: 'center', letterSpacing: -1 }, { ...dash, ...shrink(23) }),
    value('v2ll-last', [188, 878, 232, 36], session('raceTopLapsLedDriver'), { ink: 'text', font: [32, 900], italic: true, uppercase: true }, { format: 'lastName', ...dash, ...shrink(16) }),
    panel('v2ll-div', [436, 870, 1, 48], { fill: 'rgba(255,255,255,0.1)' }),
    text('v2ll-ledk', [458, 882, 54, 28], words('LED', 'FÜHRT', 'LIDERÓ', 'LIDEROU'), ledWord, shrink(12)),
    value('v2ll-ledv', [512, 880, 46, 30], session('raceTopLapsLed'), { ink: 'text', font: [26, 900], align: 'center', numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(13) }),
    text('v2ll-ledl', [560, 882, 64, 28], words('LAPS', 'RUNDEN', 'VUELTAS', 'VOLTAS'), ledWord, { ...shrink(12), visible: when(session('raceTopLapsLed'), 'gte', 2) }),
    text('v2ll-ledl-one', [560, 882, 64, 28], words('LAP', 'RUNDE', 'VUELTA', 'VOLTA'), ledWord, { ...shrink(12), visible: when(session('raceTopLapsLed'), 'eq', 1) }),
  ])),
  controls: [
    accent({ 'v2ll-title': 'colorStyle', 'v2ll-num': 'colorStyle' }),
    panelColour({ 'v2ll-titlebg': 'fill', 'v2ll-panel': 'fill' }),
    title('v2ll-ledk', 60),
    entrance(['v2ll-panel', 'v2ll-titlebg']),
  ],
});

/**
 * Templates are reached through this list by their id, as raceEnd.test.ts does. Within a template
 * the controls name elements by plain strings, so an id such as v2rr-cap has to be renamed in
 * accent, panelColour and entrance along with the element.
 */
export const broadcastResults: readonly LibraryTemplate[] = [results, telemetryHud, raceRecap, lapsLed];
