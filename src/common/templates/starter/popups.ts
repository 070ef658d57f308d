// Pop-ups, a tower and results to start with.
import { accent, entrance, nameStyle, onAir, panelColour, rows, show, title } from '../kit/controls.ts';
import { car, when } from '../kit/data.ts';
import {
  element,
  hide,
  leagueLogo,
  move,
  onCard,
  panel,
  shownWhile,
  shrink,
  standings,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, linear, mixed } from '../kit/look.ts';
import { accentChip, carbon } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * The order is English, German, Spanish, Portuguese, as in the name and about lists; swapping two
 * would show the wrong language without a type error. Both fastest lap pop-ups use these words.
 * They are written in capitals because the plain pop-up does not set uppercase on its title, while
 * the coloured one does, so small letters here would make the two differ. Neither title has a
 * shrink setting, so a longer translation must fit 420 units at size 32 and 412 at size 30. In the
 * coloured one the icon follows at 1804, just 12 units after the title box ends at 1792.
 */
const fastestLapWords = words('FASTEST LAP', 'SCHNELLSTE RUNDE', 'VUELTA RÁPIDA', 'VOLTA MAIS RÁPIDA');
/** Until somebody has set a lap there is nothing to tell. */
const isSet = when(car('fastestLapHolder', 'bestLapTimeSec'), 'gt', 0);
/**
 * Spread into the options of the plain pop-up and the results, where order matters because the
 * later key wins. The panel of the plain pop-up spreads it first and then sets its own enter, so
 * it grows in over 420 ms and still fades out over 250. With the spread last, the fade would
 * replace the growing. The results also take the exit alone for their rows, so rows and frame
 * leave in the same way and time. A change here reaches all those places, and also risingIn below,
 * which is built from it.
 */
const fading = { enter: move('fade', 420, 'ease-out'), exit: move('fade', 250, 'ease-in') };

// biome-ignore format: one element a line
const fastestLap = template('fastestLap', {
  name: ['Fastest lap', 'Schnellste Runde', 'Vuelta rápida', 'Volta mais rápida'],
  about: ['Who holds the fastest lap, and its time', 'Wer die schnellste Runde hält, und ihre Zeit', 'Quién tiene la vuelta rápida, y su tiempo', 'Quem tem a volta mais rápida, e o tempo'],
  category: 'popups',
  purpose: 'events',
  staggerMs: 50,
  elements: shownWhile(isSet, [
    panel('fl-1', [1352, 646, 520, 180], { background: 'panel', radius: 12 }, { ...fading, enter: move('scale', 420, 'ease-out') }),
    text('fl-2', [1382, 666, 420, 40], fastestLapWords, { ink: 'accent', font: [32, 800], letterSpacing: 2 }, fading),
    value('fl-3', [1382, 716, 460, 48], car('fastestLapHolder', 'driverName'), { ink: 'text', font: [40, 700], uppercase: true }, { ...shrink(20), ...fading }),
    value('fl-4', [1382, 770, 460, 44], car('fastestLapHolder', 'bestLapTimeSec'), { ink: 'accent', font: [40, 700], numerals: 'tabular' }, { format: 'lapTime', decimals: 3, fallback: '—:—.—', ...shrink(20), ...fading }),
  ]),
  controls: [
    onAir(accent({ 'fl-2': 'colorStyle', 'fl-4': 'colorStyle' })),
    onAir(nameStyle('full', 'fl-3')),
    onAir(title('fl-2')),
    entrance(['fl-1', 'fl-2', 'fl-3', 'fl-4']),
    panelColour({ 'fl-1': 'fill' }),
  ],
});

/**
 * Shared by the name and the time of the coloured pop-up, so both lines come from the same side at
 * the same pace. It lasts 360 ms, as long as the panel takes to grow behind them; change one and
 * the text may arrive at a different moment from its background. It is a bare move for the enter
 * key and sets no exit, unlike the pairs above and below, so it cannot be spread into the options
 * in their place. Both lines share x 1380 and width 464, which leaves 28 units to each side of the
 * panel, 1352 to 1872.
 */
const slidingIn = move('slide right', 360, 'ease-out');

// biome-ignore format: one element a line
const fastestLapSting = template('fastestLapSting', {
  name: ['Fastest lap in colour', 'Schnellste Runde in Farbe', 'Vuelta rápida a color', 'Volta mais rápida em cores'],
  about: ['Celebrates a new fastest lap with its driver and time', 'Feiert eine neue schnellste Runde mit Fahrer und Zeit', 'Celebra una nueva vuelta rápida con su piloto y su tiempo', 'Celebra uma nova volta mais rápida com piloto e tempo'],
  category: 'popups',
  purpose: 'events',
  staggerMs: 60,
  elements: shownWhile(isSet, [
    panel('fs-panel', [1352, 656, 520, 170], { fill: linear(135, 'accent', mixed('accent', 0.85, '#000000')), radius: 6, insets: [[0, 1, 0, 'rgba(255,255,255,0.4)']] }, { enter: move('scale', 360, 'ease-out'), exit: move('scale', 240, 'ease-in') }),
    text('fs-label', [1380, 678, 412, 36], fastestLapWords, { ink: 'panel', font: [30, 800], letterSpacing: 3, uppercase: true, textStroke: [1, 'rgba(255,255,255,0.4)'] }, { enter: move('fade', 350), emphasis: { kind: 'glow', durationMs: 1600 } }),
    element('icon', 'fs-icon', [1804, 674, 44, 44], { name: 'Stopwatch', icon: 'stopwatch', enter: move('fade', 350) }, { ink: 'panel', opacity: 0.9 }),
    value('fs-name', [1380, 722, 464, 46], car('fastestLapHolder', 'driverName'), { ink: 'panel', font: [40, 700], uppercase: true }, { ...hide, ...shrink(20), enter: slidingIn }),
    value('fs-time', [1380, 772, 464, 44], car('fastestLapHolder', 'bestLapTimeSec'), { ink: 'panel', font: [40, 800], numerals: 'tabular', textStroke: [1, 'rgba(0,0,0,0.3)'] }, { format: 'lapTime', decimals: 3, fallback: '—:—.—', ...shrink(20), enter: slidingIn }),
  ]),
  controls: [
    nameStyle('full', 'fs-name'),
    panelColour({ 'fs-label': 'colorStyle', 'fs-name': 'colorStyle', 'fs-time': 'colorStyle', 'fs-icon': 'colorStyle' }),
    title('fs-label', 60),
    entrance(['fs-panel', 'fs-label', 'fs-icon', 'fs-name', 'fs-time']),
  ],
});

// biome-ignore format: one element a line
const towerElements = onCard([
  panel('tt-header', [48, 120, 520, 46], carbon, { enter: move('slide left', 350, 'ease-out') }),
  text('tt-title', [64, 132, 320, 24], words('RUNNING ORDER', 'REIHENFOLGE', 'POSICIONES', 'POSIÇÕES'), { ink: '#eef2f6', font: [22, 800], letterSpacing: 2, uppercase: true }, { enter: move('fade', 350) }),
  standings('tt-rows', [48, 174, 520, 516], [12, 40, 3], [
    panel('tt-card', [0, 0, 520, 40], { fill: 'panel', radius: 6, shadows: [[0, 1, 3, 'rgba(0,0,0,0.45)']] }, { enter: move('fade', 350) }),
    panel('tt-stripe', [0, 0, 6, 40], { fill: bound(car('row', 'classColor')), radius: 3 }),
    value('tt-pos', [12, 5, 46, 30], car('row', 'position'), { ...accentChip, ink: 'panel', font: [22, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', flashOnChange: true, ...shrink(12) }),
    value('tt-name', [66, 6, 242, 28], car('row', 'driverName'), { ink: 'text', font: [22, 600], uppercase: true }, shrink(12)),
    value('tt-gap', [312, 6, 88, 28], car('row', 'gapToLeaderSec'), { ink: 'textDim', font: [20], align: 'right', numerals: 'tabular', textStroke: [0.5, 'rgba(0,0,0,0.6)'] }, { format: 'raceGap', fallback: '—', flashOnChange: true, ...shrink(12) }),
    value('tt-last', [412, 6, 100, 28], car('row', 'lastLapTimeSec'), { ink: 'text', font: [20], align: 'right', numerals: 'tabular' }, { format: 'lapTime', decimals: 3, fallback: '—:—', ...shrink(12) }),
  ]),
]);

// biome-ignore format: one control a line
const timingTower = template('timingTower', {
  name: ['Timing tower', 'Timing-Tower', 'Torre con tiempos de vuelta', 'Torre com tempos de volta'],
  about: ['The running order with gaps and lap times, throughout the session', 'Die Reihenfolge mit Abständen und Rundenzeiten, die ganze Session lang', 'Las posiciones con diferencias y tiempos de vuelta, durante toda la sesión', 'As posições com diferenças e tempos de volta, durante toda a sessão'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: towerElements,
  controls: [
    onAir(title('tt-title')),
    onAir(nameStyle('full', 'tt-name')),
    { id: 'lap-time', label: 'Lap time', kind: 'dataField', targets: [{ elementId: 'tt-last' }], fields: [car('row', 'lastLapTimeSec'), car('row', 'bestLapTimeSec')] },
    entrance(['tt-header', 'tt-title']),
    rows(towerElements, 'tt-rows', [6, 8, 10, 12, 15, 18]),
    show('gap', 'tt-gap'),
    show('lap-time', 'tt-last'),
    panelColour({ 'tt-card': 'fill', 'tt-pos': 'colorStyle' }),
  ],
});

/**
 * Takes the fade pair and replaces its enter, so title and rows rise from below but leave with the
 * shared 250 ms fade. The spread has to come first, or the fade would win again. The row list adds
 * its own row moves on top: with a step of 50 ms from the top, the tenth row starts 9 × 50 = 450
 * ms after the first and, at 420 ms a move, ends 870 ms after the first began. A longer step or
 * more rows stretches that, so weigh both when changing either.
 */
const risingIn = { ...fading, enter: move('slide bottom', 420, 'ease-out') };

// biome-ignore format: one element a line
const resultsElements = [
  panel('cr-panel', [610, 178, 700, 656], carbon, fading),
  panel('cr-base', [624, 192, 672, 628], { fill: 'panel', radius: 4 }, { name: 'Base colour', ...fading }),
  text('cr-title', [640, 202, 480, 44], words('RESULTS', 'ERGEBNIS', 'RESULTADOS', 'RESULTADO'), { ink: 'accent', font: [40, 800], letterSpacing: 3, uppercase: true }, risingIn),
  leagueLogo('cr-logo', [1120, 202, 160, 44], fading),
  text('cr-hbest', [1086, 262, 190, 22], words('BEST LAP', 'BESTE RUNDE', 'MEJOR VUELTA', 'MELHOR VOLTA'), { ink: 'textDim', font: [16, 800], letterSpacing: 2, align: 'right', uppercase: true }, { ...shrink(13), ...fading }),
  standings('cr-rows', [640, 290, 640, 520], [10, 48, 4], [
    value('cr-pos', [0, 8, 60, 32], car('row', 'position'), { ink: 'accent', font: [28, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', ...shrink(14) }),
    value('cr-name', [76, 8, 360, 32], car('row', 'driverName'), { ink: 'text', font: [26, 600], uppercase: true }, shrink(13)),
    value('cr-best', [446, 8, 190, 32], car('row', 'bestLapTimeSec'), { ink: 'textDim', font: [24], align: 'right', numerals: 'tabular' }, { format: 'lapTime', decimals: 3, fallback: '—:—', ...shrink(12) }),
  ], { ...risingIn, rowEnter: move('slide left', 420, 'ease-out'), rowExit: fading.exit, rowStagger: { stepMs: 50, from: 'top' } }),
];

// biome-ignore format: one control a line
const carbonResults = template('carbonResults', {
  name: ['Results on carbon', 'Ergebnis auf Carbon', 'Resultados sobre carbono', 'Resultado sobre carbono'],
  about: ['The first cars with their best laps, for after the session', 'Die ersten Autos mit ihren besten Runden, für nach der Session', 'Los primeros coches con sus mejores vueltas, para después de la sesión', 'Os primeiros carros com as melhores voltas, para depois da sessão'],
  category: 'results',
  purpose: 'results',
  staggerMs: 50,
  elements: resultsElements,
  controls: [
    accent({ 'cr-title': 'colorStyle', 'cr-pos': 'colorStyle' }),
    nameStyle('full', 'cr-name'),
    rows(resultsElements, 'cr-rows', [3, 5, 6, 8, 10, 12], { grow: ['cr-base', 'cr-panel'] }),
    show('lap-time', 'cr-best', 'cr-hbest'),
    show('logo', 'cr-logo'),
    panelColour({ 'cr-base': 'fill' }),
    title('cr-title', 60),
    entrance(['cr-base', 'cr-panel', 'cr-title', 'cr-logo', 'cr-hbest', 'cr-rows']),
  ],
});

/**
 * The two pop-ups are wrapped in the isSet condition, the tower and the results are not. Rows read
 * count, height and gap: the tower needs 12 × 40 + 11 × 3 = 513 of its 516, the results 10 × 48 +
 * 9 × 4 = 516 of 520. The results frame keeps 14 units around its base on each side, so the rows
 * control names both panels under grow; with one missing, that border would no longer hold.
 * Positions inside a row count from the row's corner: the best lap ends at 640 + 446 + 190 = 1276,
 * right under its heading, 1086 + 190.
 */
export const starterPopups: readonly LibraryTemplate[] = [
  fastestLap,
  fastestLapSting,
  timingTower,
  carbonResults,
];
