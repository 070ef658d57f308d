// Two packs: "aurora" with rounded cards and a ribbon, "editorial" like a printed page.
import { accent, accent2, entrance, nameStyle, panelColour, rows, show, title } from '../kit/controls.ts';
import { car, session, when } from '../kit/data.ts';
import {
  type Box,
  dash,
  hide,
  move,
  panel,
  shrink,
  standings,
  text,
  value,
  type Words,
  words,
} from '../kit/elements.ts';
import { bound, faded, type Look, linear, mixed } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { fades, softShadow, wideCapitals } from './cards.ts';

// Panels and rules come first, then fixed texts, then values, and last the one that the graphic is about.
const first = fades();
/**
 * For texts that do not depend on the session: headings, labels and footers. They are there before
 * the values, so that a figure does not appear without its meaning. Like the other three steps it
 * is spread into an element's settings.
 */
const second = fades(100);
/**
 * For live values such as the driver, the venue and the temperatures. The rows of the two boards
 * do not use it: they bring their own delay of 160 ms and then a step per row, 45 ms in the tower
 * and 40 in the report.
 */
const third = fades(180);
/**
 * Kept for a single value in a graphic: the best lap on the driver card and the countdown on the
 * session card. Giving it to more elements would take away the emphasis.
 */
const last = fades(280);
/**
 * For figures that are compared down a column. Aligned to the right with digits of equal width,
 * the decimal places stand below each other and do not shift when a value changes. It is spread
 * last, so its alignment wins over one set before it.
 */
const figure: Look = { align: 'right', numerals: 'tabular' };
/**
 * Lap times with thousandths, the same on the driver card and in the report. `as const` keeps
 * `'lapTime'` and `3` as literal types; without it they would widen to `string` and `number`.
 */
const lapTime = { format: 'lapTime', decimals: 3, ...dash } as const;
/**
 * Choices for both boards, so the list has to hold the count each is built with: 8 in the tower,
 * 10 in the report. The highest one must also fit the picture. Ten tower rows of 62 px with nine
 * gaps of 7 take 683 px, 138 more than eight rows, and end at 218 + 683 = 901.
 */
const rowCounts = [3, 5, 6, 8, 10];

/**
 * Corners and shadow of the cards in this pack. Whatever covers a corner has to follow it: the
 * tower's header repeats the radius of 18 at the top and squares its lower corners, where the edge
 * line meets it. The driver card cuts its upper corners to 2, because a straight ribbon runs along
 * that side.
 */
const auroraCard: Look = { radius: 18, ...softShadow };
/**
 * Runs from one accent to the other at the angle that the cards and the number plate use too, so
 * the light seems to fall from one side. It follows the theme; the accent controls of the two
 * aurora graphics change texts and leave it alone.
 */
const ribbon = linear(115, 'accent', 'accent2');

// biome-ignore format: one element a line
const auroraDriverElements = [
  panel('ad-body', [64, 846, 1016, 170], { fill: linear(115, mixed('panel', 0.975, '#ffffff'), 'panel'), ...auroraCard, radiusCorners: { tl: 2, tr: 2 } }, { name: 'Midnight card', ...first }),
  panel('ad-ribbon', [64, 846, 1016, 5], { fill: ribbon, radius: 2 }, { name: 'Aurora accent ribbon', ...first }),
  panel('ad-number-plate', [82, 864, 112, 134], { fill: linear(115, 'accent', mixed('accent', 0.62, '#ffffff')), radius: 12 }, { name: 'Car number plate', ...first }),
  value('ad-number', [88, 880, 100, 90], car('focused', 'carNumber'), { ink: 'panel', font: [70, 800], align: 'center' }, { name: 'Car number', ...dash, ...shrink(35), ...third }),
  text('ad-kicker', [220, 868, 460, 24], words('ON BOARD', 'ONBOARD', 'ONBOARD', 'ONBOARD'), { ink: 'accent', ...wideCapitals, font: [19, 700] }, { name: 'Top label', ...shrink(18), ...second }),
  value('ad-driver', [216, 896, 580, 60], car('focused', 'driverName'), { ink: 'text', font: [46, 700], uppercase: true }, { name: 'Driver name', ...dash, ...shrink(23), ...third }),
  value('ad-team', [220, 962, 550, 28], car('focused', 'team'), { ink: 'textDim', font: [23, 600] }, { name: 'Team name', ...dash, ...shrink(12), ...third }),
  panel('ad-rule', [816, 876, 1, 110], { fill: faded('text', 0.16) }, { name: 'Stats divider', ...first }),
  text('ad-best-label', [844, 878, 200, 24], words('BEST LAP', 'BESTE RUNDE', 'MEJOR VUELTA', 'MELHOR VOLTA'), { ink: 'textDim', ...wideCapitals }, { name: 'Best lap label', ...shrink(18), ...second }),
  value('ad-best', [840, 912, 204, 48], car('focused', 'bestLapTimeSec'), { ink: 'accent', font: [38, 600], ...figure }, { name: 'Best lap', ...lapTime, ...shrink(19), ...last }),
  value('ad-class', [844, 965, 200, 24], car('focused', 'className'), { ink: 'textDim', font: [20, 600], align: 'right' }, { name: 'Class name', ...hide, ...shrink(12), ...third }),
];

// biome-ignore format: one text a line
const auroraDriver = template('auroraDriver', {
  name: ['Aurora driver', 'Aurora-Fahrer', 'Piloto Aurora', 'Piloto Aurora'],
  about: ['Names the driver on screen, with the best lap', 'Nennt den Fahrer im Bild, mit der besten Runde', 'Presenta al piloto en pantalla, con su mejor vuelta', 'Apresenta o piloto na tela, com a melhor volta'],
  category: 'lowerThirds',
  purpose: 'driver',
  pack: 'aurora',
  elements: auroraDriverElements,
  controls: [
    accent({ 'ad-kicker': 'colorStyle', 'ad-best': 'colorStyle' }),
    nameStyle('full', 'ad-driver'),
    show('class', 'ad-class'),
    show('lap-time', 'ad-best', 'ad-best-label'),
    panelColour({ 'ad-number': 'colorStyle' }),
    title('ad-kicker', 60),
    entrance(auroraDriverElements.map(({ id }) => id)),
  ],
});

// biome-ignore format: one element a line
const auroraTowerElements = [
  panel('at-shell', [64, 112, 516, 692], { background: 'panel', ...auroraCard }, { name: 'Timing tower backing', ...first }),
  panel('at-head', [64, 112, 516, 90], { fill: linear(115, [0, 'panel'], [0.55, 'panel'], [1, faded('accent2', 0.5)]), radius: 18, radiusCorners: { bl: 0, br: 0 } }, { name: 'Aurora header', ...first }),
  text('at-title', [90, 131, 440, 34], words('RUNNING ORDER', 'REIHENFOLGE', 'POSICIONES', 'POSIÇÕES'), { ink: 'text', font: [28, 700], letterSpacing: 2 }, { name: 'Board heading', ...shrink(18), ...second }),
  text('at-sub', [92, 170, 440, 22], words('TOP 8  /  GAP TO LEADER', 'TOP 8  /  ABST. ZUR SPITZE', 'TOP 8  /  DIF CON EL LÍDER', 'TOP 8  /  DIF PARA O LÍDER'), { ink: 'accent', font: [16, 600], letterSpacing: 2 }, { name: 'Board subtitle', ...shrink(16), ...second }),
  text('at-sub-any', [92, 170, 440, 22], words('GAP TO LEADER', 'ABST. ZUR SPITZE', 'DIF CON EL LÍDER', 'DIF PARA O LÍDER'), { ink: 'accent', font: [16, 600], letterSpacing: 2 }, { name: 'Board subtitle for other row counts', off: true, ...shrink(16), ...second }),
  panel('at-edge', [64, 201, 516, 4], { fill: ribbon }, { name: 'Aurora header edge', ...first }),
  standings('at-rows', [80, 218, 484, 552], [8, 62, 7], [
    panel('at-row', [0, 0, 484, 62], { fill: 'panel', radius: 8, borderWidth: 1, border: faded('line', 0.2) }, { name: 'Row background' }),
    panel('at-class', [0, 10, 4, 42], { fill: bound(car('row', 'classColor')), radius: 2 }, { name: 'Live class stripe' }),
    value('at-pos', [12, 10, 42, 40], car('row', 'position'), { ink: 'accent', font: [32, 800], align: 'center', numerals: 'tabular' }, { name: 'Position', format: 'integer', ...dash, ...shrink(16) }),
    value('at-name', [70, 5, 278, 30], car('row', 'driverName'), { ink: 'text', font: [25, 700] }, { name: 'Driver name', ...dash, ...shrink(13) }),
    value('at-num', [72, 36, 262, 20], car('row', 'carNumber'), { ink: 'textDim', font: [16, 600] }, { name: 'Car number', prefix: '#', ...dash, ...shrink(12) }),
    value('at-gap', [350, 17, 118, 28], car('row', 'gapToLeaderSec'), { ink: 'text', font: [24, 600], ...figure }, { name: 'Gap to leader', format: 'raceGap', ...dash, ...shrink(12) }),
  ], { name: 'Live timing rows', rowEnter: move('fade', 350, undefined, 160), rowStagger: { stepMs: 45 }, emptyText: 'Waiting for drivers' }),
  text('at-footer', [92, 776, 444, 20], words('LIVE TIMING', 'LIVE-TIMING', 'TIEMPOS EN VIVO', 'TEMPOS AO VIVO'), { ink: 'textDim', font: [15, 600], letterSpacing: 3 }, { name: 'Board footer', ...shrink(15), ...second }),
];

// biome-ignore format: one text a line
const auroraTower = template('auroraTimingTower', {
  name: ['Aurora timing tower', 'Aurora-Tower', 'Torre de tiempos Aurora', 'Torre de tempos Aurora'],
  about: ['The first eight cars on rounded rows, with their gaps to the leader', 'Die ersten acht Autos in abgerundeten Zeilen, mit ihrem Rückstand zur Spitze', 'Los ocho primeros coches en filas redondeadas, con su diferencia con el líder', 'Os oito primeiros carros em linhas arredondadas, com a diferença para o líder'],
  category: 'towers',
  purpose: 'timing',
  pack: 'aurora',
  elements: auroraTowerElements,
  controls: [
    accent({ 'at-sub': 'colorStyle', 'at-sub-any': 'colorStyle', 'at-pos': 'colorStyle' }),
    nameStyle('full', 'at-name'),
    rows(auroraTowerElements, 'at-rows', rowCounts, {
      grow: ['at-shell'],
      follow: ['at-footer'],
      // Two subtitles share one box, and exactly one of them is on. With 8 rows it is the one that
      // says `TOP 8`; with 5 rows `at-sub` goes off and `at-sub-any`, which names no number, comes
      // on. The elements start out in the state for 8, so a different initial row count means
      // changing the text, both conditions and the `off` flag together.
      also: (count) => ({ 'at-sub': { off: count !== 8 }, 'at-sub-any': { off: count === 8 } }),
    }),
    show('gap', 'at-gap'),
    show('number', 'at-num'),
    panelColour({ 'at-shell': 'fill', 'at-row': 'fill' }),
    title('at-title', 60),
    entrance(['at-shell', 'at-head', 'at-title', 'at-sub', 'at-sub-any', 'at-edge', 'at-footer']),
  ],
});

// The page is light whatever the theme, so its ink is too dark for any other ground.
const ink = '#070a0d';
/**
 * For what matters less on the page: column heads, labels, class names and the footer. Being
 * translucent, it takes on some of the paper: over the page colour it comes out at about 86, 87,
 * 89, a dark grey. Like `ink`, it is fixed because the page is.
 */
const softInk = 'rgba(12,16,22,0.68)';
/**
 * Thin lines on the page, about 210, 208, 202 over the paper, just darker than it. In the report
 * the line is the last pixel of a row, at 51 in a height of 52, so it moves with its row.
 */
const pageRule: Look = { fill: 'rgba(12,16,22,0.14)' };
/**
 * The sheet beneath both editorial graphics. Its colour does not come from the theme, so texts on
 * it need the fixed inks or a colour darkened with black, as `accent2` is in the report. The clock
 * tile on the session card is filled with the panel colour instead, and there the theme's own text
 * colours are right.
 */
const page: Look = { fill: '#f2efe7', radius: 4, ...softShadow };
/**
 * Complete settings for the coloured strip on the left edge of a sheet. The strip has the height
 * of its sheet and enters with it. In the report it is also in the `grow` list beside the sheet,
 * since otherwise the two would differ in height after a change of the row count.
 */
const spine = { name: 'Vermilion spine', ...first };
/**
 * Used by both titles of the report, so that swapping one for the other changes the words and not
 * their look. The session card spreads it and then sets 78 px for the name of the track; the other
 * order would bring back 76. Large letters look loose, hence the negative spacing.
 */
const headline: Look = { ink, font: [76, 800], letterSpacing: -2 };

/**
 * Heading above a column of the report. Its box must match the values in the rows, which count
 * from the left edge of the list at 352: the driver is at 80 there, so the heading is at 432. For
 * columns aligned to the right the right edges have to agree, as 1194 + 152 and 352 + 836 + 158
 * both give 1346. Without `align` nothing is spread, so no undefined value enters the look. With
 * five headings, the elements outside the rows number twelve, the most that the entrance control
 * takes.
 */
const columnHead = (id: string, box: Box, name: string, says: Words, align?: 'right') =>
  text(
    id,
    box,
    says,
    { ink: softInk, ...wideCapitals, font: [16, 600], ...(align && { align }) },
    { name, ...shrink(16), ...second },
  );

// biome-ignore format: one element a line
const reportElements = [
  panel('er-sheet', [300, 116, 1320, 848], page, { name: 'Ivory results sheet', ...first }),
  panel('er-bar', [300, 116, 16, 848], { background: 'accent' }, spine),
  text('er-label', [354, 151, 750, 26], words('THE RACE REPORT', 'DER RENNBERICHT', 'EL INFORME DE CARRERA', 'O RELATÓRIO DA CORRIDA'), { ink: mixed('accent2', 0.45, '#000000'), ...wideCapitals }, { name: 'Section heading', ...shrink(18), ...second }),
  text('er-title', [350, 188, 740, 92], words('TOP TEN', 'TOP ZEHN', 'TOP DIEZ', 'TOP DEZ'), headline, { name: 'Title', ...shrink(38), ...second }),
  text('er-title-count', [350, 188, 740, 92], 'TOP 8', headline, { name: 'Title for other row counts', off: true, ...shrink(38), ...second }),
  value('er-venue', [1080, 211, 482, 38], session('trackName'), { ink, font: [28, 600], align: 'right' }, { name: 'Venue', ...dash, ...shrink(14), ...third }),
  columnHead('er-pos-head', [352, 310, 60, 24], 'Position heading', words('POS', 'POS', 'POS', 'POS')),
  columnHead('er-driver-head', [432, 310, 500, 24], 'Driver heading', words('DRIVER', 'FAHRER', 'PILOTO', 'PILOTO')),
  { ...columnHead('er-class-head', [956, 310, 198, 24], 'Class heading', words('CLASS', 'KLASSE', 'CLASE', 'CLASSE')), visible: when(car(1, 'className'), 'isSet') },
  columnHead('er-gap-head', [1194, 310, 152, 24], 'Gap heading', words('GAP', 'ABST.', 'DIF', 'DIF'), 'right'),
  columnHead('er-best-head', [1378, 310, 176, 24], 'Best lap heading', words('BEST LAP', 'BESTE RUNDE', 'MEJOR VUELTA', 'MELHOR VOLTA'), 'right'),
  standings('er-rows', [352, 350, 1212, 560], [10, 52, 4], [
    panel('er-line', [0, 51, 1212, 1], pageRule, { name: 'Row rule' }),
    value('er-pos', [0, 6, 60, 38], car('row', 'position'), { ink: mixed('accent2', 0.5, '#000000'), font: [29, 800], numerals: 'tabular' }, { name: 'Position', format: 'integer', ...dash, ...shrink(15) }),
    value('er-name', [80, 7, 500, 36], car('row', 'driverName'), { ink, font: [27, 700] }, { name: 'Driver name', ...dash, ...shrink(14) }),
    value('er-class', [604, 11, 198, 28], car('row', 'className'), { ink: softInk, font: [21, 600] }, { name: 'Class name', ...hide, ...shrink(12) }),
    value('er-gap', [836, 8, 158, 34], car('row', 'gapToLeaderSec'), { ink, font: [25, 600], ...figure }, { name: 'Gap to leader', format: 'raceGap', ...dash, ...shrink(13) }),
    value('er-best', [1026, 8, 176, 34], car('row', 'bestLapTimeSec'), { ink, font: [25, 600], ...figure }, { name: 'Best lap', ...lapTime, ...shrink(13) }),
  ], { name: 'Top ten classification', rowEnter: move('fade', 350, undefined, 160), rowStagger: { stepMs: 40 }, emptyText: 'Waiting for classification' }),
  text('er-footer', [356, 926, 1180, 20], words('CLASSIFICATION UPDATES WITH THE SESSION', 'STAND ÄNDERT SICH MIT DER SESSION', 'EL ORDEN CAMBIA CON LA SESIÓN', 'A ORDEM MUDA COM A SESSÃO'), { ink: softInk, font: [14, 600], letterSpacing: 2 }, { name: 'Footer note', ...shrink(14), ...second }),
];

// biome-ignore format: one text a line
const raceReport = template('editorialResults', {
  name: ['Editorial results', 'Magazin-Ergebnis', 'Resultados editoriales', 'Resultados editoriais'],
  about: ['The first ten with gaps and best laps, set like a page of a magazine', 'Die ersten zehn mit Abständen und besten Runden, gesetzt wie eine Magazinseite', 'Los diez primeros con diferencias y mejores vueltas, como una página de revista', 'Os dez primeiros com diferenças e melhores voltas, como uma página de revista'],
  category: 'results',
  purpose: 'results',
  pack: 'editorial',
  elements: reportElements,
  controls: [
    accent({ 'er-bar': 'fill' }),
    nameStyle('full', 'er-name'),
    rows(reportElements, 'er-rows', rowCounts, {
      grow: ['er-sheet', 'er-bar'],
      follow: ['er-footer'],
      // Ten rows show the translated title with the number as a word; any other count shows the
      // second title in the same box, with its text written anew, so 5 rows give `TOP 5`. Digits
      // need no translation, which is why one text serves all languages. The conditions are
      // opposites, so the titles never overlap and one of them is always there.
      also: (count) => ({ 'er-title': { off: count !== 10 }, 'er-title-count': { off: count === 10, text: `TOP ${count}` } }),
    }),
    show('gap', 'er-gap', 'er-gap-head'),
    show('class', 'er-class', 'er-class-head'),
    show('lap-time', 'er-best', 'er-best-head'),
    accent2({ 'er-label': 'colorStyle', 'er-pos': 'colorStyle' }),
    entrance(reportElements.filter(({ type }) => type !== 'repeater').map(({ id }) => id)),
  ],
});

/**
 * Small capitals for the heading and the two temperature labels on the session card. The labels
 * within the clock tile do not use it: they stand on the panel colour and take the theme's dimmed
 * text colour.
 */
const pageLabel: Look = { ink: softInk, ...wideCapitals };
/**
 * One look for track and air, which stand side by side and should carry equal weight. The size is
 * 56 px in boxes of 300 by 72, and both may shrink to 28. Digits of equal width keep the reading
 * still while it changes.
 */
const temperature: Look = { ink, font: [56, 600], numerals: 'tabular' };

// biome-ignore format: one element a line
const sessionElements = [
  panel('es-sheet', [250, 250, 1420, 580], page, { name: 'Session card', ...first }),
  panel('es-spine', [250, 250, 16, 580], { background: 'accent' }, spine),
  text('es-kicker', [308, 294, 800, 28], words('RACE WEEKEND', 'RENNWOCHENENDE', 'FIN DE SEMANA DE CARRERA', 'FIM DE SEMANA DE CORRIDA'), pageLabel, { name: 'Section heading', ...shrink(18), ...second }),
  value('es-track', [304, 358, 820, 122], session('trackName'), { ...headline, font: [78, 800] }, { name: 'Venue headline', ...dash, ...shrink(39), ...third }),
  value('es-kind', [312, 502, 776, 48], session('sessionKind'), { ink, font: [34, 600], uppercase: true, letterSpacing: 3 }, { name: 'Session type', format: 'enumLabel', ...dash, ...shrink(17), ...third }),
  panel('es-rule', [310, 596, 774, 2], pageRule, { name: 'Stats rule', ...first }),
  text('es-track-label', [312, 635, 290, 26], words('TRACK', 'STRECKE', 'PISTA', 'PISTA'), pageLabel, { name: 'Track temperature label', ...shrink(18), ...second }),
  value('es-track-temp', [308, 674, 300, 72], session('trackTempC'), temperature, { name: 'Track temperature', format: 'temp', ...dash, ...shrink(28), ...third }),
  text('es-air-label', [712, 635, 290, 26], words('AIR', 'LUFT', 'AIRE', 'AR'), pageLabel, { name: 'Air temperature label', ...shrink(18), ...second }),
  value('es-air-temp', [708, 674, 300, 72], session('airTempC'), temperature, { name: 'Air temperature', format: 'temp', ...dash, ...shrink(28), ...third }),
  panel('es-clock-tile', [1154, 280, 486, 520], { fill: 'panel' }, { name: 'Session clock tile', ...first }),
  text('es-clock-label', [1192, 348, 412, 30], words('SESSION PROGRESS', 'SESSION-FORTSCHRITT', 'PROGRESO DE LA SESIÓN', 'PROGRESSO DA SESSÃO'), { ink: 'textDim', ...wideCapitals, align: 'center' }, { name: 'Progress heading', ...shrink(18), ...second }),
  value('es-clock', [1184, 445, 428, 120], session('statusCountdown'), { ink: 'text', font: [88, 600], align: 'center' }, { name: 'Laps or time remaining', ...dash, ...shrink(44), ...last }),
  value('es-clock-foot', [1192, 676, 410, 26], session('statusCountdownLabel'), { ink: 'textDim', font: [18, 600], align: 'center', letterSpacing: 2 }, { name: 'Live progress label', ...hide, ...shrink(12), ...third }),
];

// biome-ignore format: one text a line
const sessionCard = template('editorialSession', {
  name: ['Editorial session card', 'Magazin-Sessionkarte', 'Ficha de sesión editorial', 'Cartão de sessão editorial'],
  about: ['Track, kind of session, temperatures and what is left, set like a page of a magazine', 'Strecke, Art der Session, Temperaturen und was noch bleibt, gesetzt wie eine Magazinseite', 'Pista, tipo de sesión, temperaturas y lo que queda, como una página de revista', 'Pista, tipo de sessão, temperaturas e o que resta, como uma página de revista'],
  category: 'info',
  purpose: 'session',
  pack: 'editorial',
  elements: sessionElements,
  controls: [
    accent({ 'es-spine': 'fill' }),
    accent2({ 'es-kicker': 'colorStyle', 'es-kind': 'colorStyle' }),
    panelColour({ 'es-track': 'colorStyle', 'es-rule': 'fill', 'es-track-label': 'colorStyle', 'es-track-temp': 'colorStyle', 'es-air-label': 'colorStyle', 'es-air-temp': 'colorStyle', 'es-clock-tile': 'fill' }),
    title('es-kicker', 60),
    // A control changes twelve elements at most.
    entrance(sessionElements.slice(0, 12).map(({ id }) => id)),
  ],
});

/**
 * Makes the four templates available outside this module, the two of the aurora pack before the
 * two editorial ones. Which pack a template belongs to is set by its own `pack` field, not by its
 * place here. Order does count within the session card: its entrance control takes the first
 * twelve elements, up to the clock's label, so moving an element in that list changes what the
 * control reaches.
 */
export const auroraEditorialPacks: readonly LibraryTemplate[] = [
  auroraDriver,
  auroraTower,
  raceReport,
  sessionCard,
];
