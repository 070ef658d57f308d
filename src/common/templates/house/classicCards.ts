// More of the house look: cards that come and go by themselves.
import { accent, accent2, entrance, nameStyle, panelColour, show } from '../kit/controls.ts';
import { car, closeFight, director, session, telemetry, when } from '../kit/data.ts';
import {
  asOne,
  dash,
  element,
  hide,
  known,
  move,
  panel,
  shownWhile,
  shrink,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, faded, type Look, linear } from '../kit/look.ts';
import { hairline } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * Builds four ready graphics as data while the module loads. The elements of each are one list
 * handed through asOne, and for the battle, telemetry and radio cards also through shownWhile,
 * which ties the whole list to one live condition. Elements read a car through a selector such as
 * this one, and the controls find them again by id alone, so an id renamed in a list must be
 * renamed in the controls too. Here `as const` keeps the literal types, from which the parameter
 * of battleRow is built.
 */
const ahead = { type: 'focusedAhead', inClass: true } as const;

/**
 * Shared by the word FOR and the place after it, so that they read as one phrase: the word's box
 * ends at 140 + 33 = 173 and the place starts at 177.
 */
const fought: Look = { ink: 'textDim', font: [13, 800], letterSpacing: 1.5, uppercase: true, lineHeight: 14 };

/**
 * The parts fill the card's 132 exactly: a head of 32, a row of 36, the band with the gap of 28,
 * and a second row of 36. From the top at 760 that puts the rows at 792 and 856 and the band at
 * 828, so a new height for one part shifts those below it. The band shows the class interval of
 * the driver on screen, which fits between the rows because the upper one is the next car of the
 * same class.
 */
const battle = template('qorBattle', {
  name: ['Battle', 'Duell', 'Duelo', 'Disputa'],
  about: [
    'Comes up by itself when the driver on screen catches the next car of the class',
    'Erscheint von selbst, wenn der Fahrer im Bild das nächste Auto seiner Klasse einholt',
    'Aparece solo cuando el piloto en pantalla alcanza al siguiente coche de su clase',
    'Aparece sozinho quando o piloto na tela alcança o próximo carro da classe',
  ],
  category: 'qorClassic',
  purpose: 'events',
  staggerMs: 20,
  // biome-ignore format: one element a line
  elements: shownWhile(closeFight(1.5, 2000), asOne([
    panel('qorbt-card', [48, 760, 380, 132], { fill: linear(180, 'panel2', 'panel'), radius: 8, shadows: [[0, 16, 40, 'rgba(0,0,0,0.55)']] }, { enter: move('slide bottom', 350, 'ease-out'), exit: move('slide bottom', 260, 'ease-in') }),
    panel('qorbt-head', [48, 760, 380, 32], { fill: 'panel2', radiusCorners: { tl: 8, tr: 8 }, border: 'accent', borderSides: { bottom: 2 } }, { enter: move('fade', 350) }),
    text('qorbt-tag', [62, 768.5, 78, 17], words('BATTLE', 'DUELL', 'DUELO', 'DISPUTA'), { ink: 'accent', font: [13, 900], letterSpacing: 2, uppercase: true, lineHeight: 15 }, shrink(12)),
    text('qorbt-fork', [140, 768.5, 33, 17], words('FOR', 'UM', 'POR', 'POR'), fought, shrink(12)),
    value('qorbt-for', [177, 768.5, 123, 17], car(ahead, 'classPosition'), { ...fought, numerals: 'tabular' }, { format: 'ordinal', ...hide, ...shrink(12) }),
    ...battleRow('l', 0, ahead),
    panel('qorbt-gaptint', [48, 828, 380, 28], { fill: faded('accent', 0.08) }),
    panel('qorbt-gapline', [48, 828, 380, 28], { border: hairline, borderSides: { top: 1, bottom: 1 } }),
    value('qorbt-gapval', [48, 832, 380, 20], car('focused', 'classIntervalSec'), { ink: 'accent', font: [19, 900], align: 'center', letterSpacing: -0.5, lineHeight: 20, numerals: 'tabular' }, { format: 'gap', suffix: 's', ...dash, ...shrink(12) }),
    ...battleRow('c', 64, 'focused'),
  ], 20)),
  controls: [
    accent({
      'qorbt-head': 'borderColorStyle',
      'qorbt-tag': 'colorStyle',
      'qorbt-gaptint': 'fill',
      'qorbt-gapval': 'colorStyle',
    }),
    nameStyle('full', 'qorbt-l-name', 'qorbt-c-name'),
    show('class', 'qorbt-l-cls', 'qorbt-c-cls'),
    show('number', 'qorbt-l-num', 'qorbt-c-num'),
    panelColour({ 'qorbt-head': 'fill' }),
    entrance(['qorbt-card', 'qorbt-head']),
  ],
});

/** The one who is chased, and `down` below it the one who chases. */
function battleRow(row: 'l' | 'c', down: number, who: typeof ahead | 'focused') {
  // Both rows lie in one template, so the row's letter keeps their ids apart: part `name` in row
  // `c` becomes qorbt-c-name. The controls of the battle card write these ids out in full and
  // depend on this pattern.
  const id = (part: string) => `qorbt-${row}-${part}`;
  // biome-ignore format: one element a line
  return [
    panel(id('rail'), [48, 792 + down, 4, 36], { fill: bound(car(who, 'classColor')) }),
    value(id('num'), [62, 800 + down, 58, 20], car(who, 'carNumber'), { ink: 'text', font: [16, 900] }, { prefix: '#', ...shrink(12) }),
    value(id('name'), [126, 801 + down, 196, 18], car(who, 'driverName'), { ink: 'text', font: [15, 700], uppercase: true, letterSpacing: 0.5 }, shrink(11)),
    value(id('cls'), [326, 801.5 + down, 94, 17], car(who, 'className'), { ink: 'textDim', font: [13, 800], uppercase: true, letterSpacing: 0.8, align: 'right' }, { ...hide, ...shrink(12) }),
  ];
}

/**
 * For the words over speed and gear. Alignment is left out because the two differ: speed is set to
 * the left, gear is centred like its digit.
 */
const readingLabel: Look = { ink: 'textDim', font: [14, 800], letterSpacing: 1.2, lineHeight: 18 };
/**
 * For LAST and BEST, and the base of the next look. The line height fills the label's box, which
 * ends at 976 + 16 = 992, just above the time at 993.
 */
const lapLabel: Look = { ink: 'textDim', font: [14, 800], letterSpacing: 0.6, lineHeight: 16 };
/**
 * Changes the letter spacing alone, so size and colour of the four column labels stay in step when
 * they are changed above.
 */
const gapLabel: Look = { ...lapLabel, letterSpacing: 0.4 };
/**
 * For lap times and gaps alike. Tabular digits have one width, so a reading does not jitter while
 * its digits change.
 */
const time: Look = { ink: 'text', font: [18, 700], lineHeight: 22, numerals: 'tabular' };

/**
 * A car index counts from 0, so the card is tested with `gte` 0: car 0 passes and a negative index
 * hides it. A position counts from 1, so the place is tested with `gt` 0 and is left out for a car
 * that has none. Content keeps 16 from both sides of the card, from 1408 to 1856. The four columns
 * at the foot are 108 wide and 4 apart, which gives 1408, 1520, 1632 and 1744.
 */
const telemetryCard = template('qorTelemetry', {
  name: ['Telemetry', 'Telemetrie', 'Telemetría', 'Telemetria'],
  about: [
    'Speed, gear and times of the driver on screen',
    'Geschwindigkeit, Gang und Zeiten des Fahrers im Bild',
    'Velocidad, marcha y tiempos del piloto en pantalla',
    'Velocidade, marcha e tempos do piloto na tela',
  ],
  category: 'qorClassic',
  purpose: 'driver',
  staggerMs: 20,
  // biome-ignore format: one element a line
  elements: shownWhile(when(director('focusedCarIdx'), 'gte', 0), asOne([
    panel('qortr-card', [1392, 790, 480, 230], { background: 'panel', radius: 12, border: hairline, borderWidth: 1, shadows: [[0, 16, 40, 'rgba(0,0,0,0.5)']] }, { enter: move('slide right', 360, 'ease-out'), exit: move('fade', 240, 'ease-in') }),
    panel('qortr-rail', [1408, 804, 3, 22], { fill: bound(car('focused', 'classColor')), radius: 2 }),
    value('qortr-pos', [1419, 804, 50, 22], car('focused', 'position'), { ink: 'accent', font: [17, 900], letterSpacing: 0.5, lineHeight: 22, numerals: 'tabular' }, { format: 'ordinal', ...shrink(12), visible: when(car('focused', 'position'), 'gt', 0) }),
    value('qortr-num', [1474, 804, 90, 22], car('focused', 'carNumber'), { ink: 'text', font: [17, 900], lineHeight: 22 }, { prefix: '#', ...shrink(12) }),
    value('qortr-class', [1660, 805, 196, 20], car('focused', 'className'), { ink: 'textDim', font: [15, 800], uppercase: true, letterSpacing: 0.4, align: 'right', lineHeight: 20 }, { ...hide, ...shrink(12) }),
    element('carRender', 'qortr-livery', [1408, 834, 448, 52], { car: { type: 'focused' }, fit: 'contain', fallback: 'numberBadge', enter: move('fade', 350) }),
    text('qortr-speedk', [1408, 892, 200, 18], words('SPEED', 'GESCHW.', 'VELOCIDAD', 'VELOCIDADE'), { ...readingLabel, align: 'left' }, { name: 'Speed label', ...shrink(12) }),
    text('qortr-geark', [1704, 892, 152, 18], words('GEAR', 'GANG', 'MARCHA', 'MARCHA'), { ...readingLabel, align: 'center' }, { name: 'Gear label', ...shrink(12) }),
    value('qortr-speed', [1408, 914, 280, 46], telemetry('speedKph'), { ink: 'text', font: [42, 800], letterSpacing: -1, lineHeight: 46, numerals: 'tabular' }, { format: 'speed', ...dash, ...shrink(21) }),
    value('qortr-gear', [1704, 912, 152, 52], telemetry('gear'), { ink: 'accent', font: [52, 900], align: 'center', lineHeight: 52, numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(26) }),
    panel('qortr-divider', [1408, 968, 448, 1], { fill: hairline }),
    text('qortr-lastk', [1408, 976, 108, 16], known('LAST', 'overlay.telemetry.last'), lapLabel, shrink(12)),
    value('qortr-lastv', [1408, 993, 108, 22], car('focused', 'lastLapTimeSec'), time, { format: 'lapTime', decimals: 3, ...dash, ...shrink(12) }),
    text('qortr-bestk', [1520, 976, 108, 16], known('BEST', 'overlay.telemetry.best'), lapLabel, shrink(12)),
    value('qortr-bestv', [1520, 993, 108, 22], car('focused', 'bestLapTimeSec'), time, { format: 'lapTime', decimals: 3, ...dash, ...shrink(12) }),
    text('qortr-gapk', [1632, 976, 108, 16], known('GAP', 'overlay.telemetry.gap'), gapLabel, shrink(12)),
    value('qortr-gapv', [1632, 993, 108, 22], car('focused', 'gapToLeaderSec'), time, { format: 'raceGap', ...dash, ...shrink(12) }),
    text('qortr-intk', [1744, 976, 108, 16], known('INT', 'overlay.telemetry.int'), gapLabel, shrink(12)),
    value('qortr-intv', [1744, 993, 108, 22], car('focused', 'classIntervalSec'), time, { format: 'raceInterval', ...dash, ...shrink(12) }),
  ], 20)),
  controls: [
    accent({ 'qortr-pos': 'colorStyle', 'qortr-gear': 'colorStyle' }),
    show('gap', 'qortr-gapk', 'qortr-gapv', 'qortr-intk', 'qortr-intv'),
    show('class', 'qortr-class'),
    show('number', 'qortr-num'),
    show('lap-time', 'qortr-lastk', 'qortr-lastv', 'qortr-bestk', 'qortr-bestv'),
    panelColour({ 'qortr-card': 'fill' }),
    entrance(['qortr-card', 'qortr-livery']),
  ],
});

/**
 * Bound once for the rail and the three bars, so that they change together when another car takes
 * over the radio. It must stand before `wave`, which reads it as the module loads.
 */
const talkersColour = bound(car('radioTransmitter', 'classColor'));
/**
 * For the three bars of the radio sign. Their heights differ but they stand on one line: 998 + 11,
 * 994 + 15 and 999 + 10 all come to 1009. Their pulses last 900, 1100 and 1000 ms, and the unequal
 * lengths keep them from beating in step.
 */
const wave: Look = { fill: talkersColour, radius: 2 };

/**
 * Follows the car that transmits, not the one on screen, so its values take the `radioTransmitter`
 * selector and the name can differ from that in the other cards. Index 0 is a car here too and
 * passes the condition.
 */
const radio = template('qorRadio', {
  name: ['Team radio', 'Boxenfunk', 'Radio', 'Rádio'],
  about: [
    'Names the driver who is talking on the radio',
    'Nennt den Fahrer, der gerade funkt',
    'Nombra al piloto que habla por radio',
    'Mostra o piloto que está falando no rádio',
  ],
  category: 'qorClassic',
  purpose: 'events',
  // biome-ignore format: one element a line
  elements: shownWhile(when(session('radioTransmitCarIdx'), 'gte', 0, 600), asOne([
    panel('qorrd-card', [974, 984, 360, 38], { background: 'panel', radius: 6, shadows: [[0, 16, 40, 'rgba(0,0,0,0.55)'], [0, 0, 0, 'rgba(0,0,0,0.5)', 1]] }, { enter: move('slide left', 350, 'ease-out'), exit: move('slide left', 240, 'ease-in') }),
    panel('qorrd-rail', [974, 984, 3, 38], { fill: talkersColour, radiusCorners: { tl: 6, bl: 6 } }),
    panel('qorrd-wave1', [992, 998, 3, 11], wave, { emphasis: { kind: 'pulse', durationMs: 900 } }),
    panel('qorrd-wave2', [997, 994, 3, 15], wave, { emphasis: { kind: 'pulse', durationMs: 1100 } }),
    panel('qorrd-wave3', [1002, 999, 3, 10], wave, { emphasis: { kind: 'pulse', durationMs: 1000 } }),
    value('qorrd-num', [1016, 996, 52, 16], car('radioTransmitter', 'carNumber'), { ink: 'textDim', font: [14, 800], lineHeight: 16 }, { prefix: '#', ...shrink(12) }),
    value('qorrd-name', [1072, 993, 188, 22], car('radioTransmitter', 'driverName'), { ink: 'text', font: [18, 700], uppercase: true, letterSpacing: 0.4, lineHeight: 22 }, shrink(11)),
    text('qorrd-tag', [1260.8, 993, 68.5, 20], words('RADIO', 'FUNK', 'RADIO', 'RÁDIO'), { ink: 'accent', font: [13, 900], letterSpacing: 2, align: 'center', uppercase: true, border: 'accent', borderWidth: 1, radius: 3, lineHeight: 18 }, shrink(12)),
  ])),
  controls: [
    accent({ 'qorrd-tag': 'colorStyle' }),
    nameStyle('full', 'qorrd-name'),
    show('number', 'qorrd-num'),
    panelColour({ 'qorrd-card': 'fill' }),
    entrance(['qorrd-card']),
  ],
});

/**
 * Shared by the frame and the number in it, so that neither stands alone: at position 0 both are
 * hidden, at 1 both show.
 */
const hasPlace = when(car('focused', 'position'), 'gt', 0);

/**
 * No condition wraps the list, so the card and the logo stay even while `hasPlace` fails. The
 * frame ends at 1806 + 58 = 1864, 16 short of the card's right edge, the same space as left of the
 * logo.
 */
const cornerBug = template('qorCornerBug', {
  name: ['Corner bug', 'Eckenlogo', 'Logo en la esquina', 'Logo no canto'],
  about: [
    'The league’s logo and the place of the driver on screen, all the time',
    'Das Logo der Liga und der Platz des Fahrers im Bild, die ganze Zeit',
    'El logo de la liga y el puesto del piloto en pantalla, todo el tiempo',
    'O logo da liga e a posição do piloto na tela, o tempo todo',
  ],
  category: 'qorClassic',
  purpose: 'session',
  // biome-ignore format: one element a line
  elements: asOne([
    panel('qorcb-card', [1680, 36, 200, 50], { background: 'panel', radius: 6, border: 'accent', borderSides: { top: 3 }, shadows: [[0, 10, 28, 'rgba(0,0,0,0.5)']] }, { enter: move('fade', 350) }),
    element('image', 'qorcb-mark', [1696, 44, 100, 34], { source: 'brand:leagueMark', fit: 'contain' }),
    // A frame, no plate: many themes have a light second colour, and light texts.
    panel('qorcb-pill', [1806, 46, 58, 30], { border: 'accent2', borderWidth: 2, radius: 4 }, { visible: hasPlace }),
    value('qorcb-pos', [1806, 49, 58, 26], car('focused', 'position'), { ink: 'text', font: [24, 800], align: 'center', lineHeight: 26, numerals: 'tabular' }, { format: 'ordinal', ...shrink(12), visible: hasPlace }),
  ]),
  controls: [
    accent({ 'qorcb-card': 'borderColorStyle' }),
    show('logo', 'qorcb-mark'),
    accent2({ 'qorcb-pill': 'borderColorStyle' }),
    panelColour({ 'qorcb-card': 'fill' }),
    entrance(['qorcb-card']),
  ],
});

/**
 * The templates above are not exported themselves, so a new one reaches importers only when it is
 * added here.
 */
export const classicCards: readonly LibraryTemplate[] = [battle, telemetryCard, radio, cornerBug];
