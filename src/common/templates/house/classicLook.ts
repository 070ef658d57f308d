// The house look: it takes the colours of whichever theme is on air.
import { accent, accent2, entrance, nameStyle, onAir, panelColour, show, title } from '../kit/controls.ts';
import { car, selector, session, when } from '../kit/data.ts';
import {
  asOne,
  dash,
  element,
  hide,
  known,
  move,
  onCard,
  panel,
  shownWhile,
  shrink,
  standings,
  text,
  value,
  type Words,
  words,
} from '../kit/elements.ts';
import { bound, faded, type Look, linear, mixed, type Paint } from '../kit/look.ts';
import { hairline } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * Builds four graphics as data while the module loads, with colours mostly named by theme role,
 * such as `panel` and `accent`. The leaderboard describes one row, which standings repeats for
 * twelve cars, 34 high and 1 apart: 12 × 35 = 420, the height of its box. The lower third and the
 * status strip are written out element by element, while the flag banner is generated from a table
 * by flagCard. The shadow here has neither offset nor blur, so its last number makes it a thin
 * dark ring; the lower third and the flag cards share it.
 */
const outline = [0, 0, 0, 'rgba(0,0,0,0.5)', 1] as const;

// biome-ignore format: one element a line
const leaderboard = template('qorLeaderboard', {
  name: ['Leaderboard', 'Rangliste', 'Torre de tiempos', 'Torre de tempos'],
  about: ['The first twelve cars with their gaps to the leader', 'Die ersten zwölf Autos mit ihrem Rückstand zur Spitze', 'Los doce primeros coches con su diferencia con el líder', 'Os doze primeiros carros com a diferença para o líder'],
  category: 'qorClassic',
  purpose: 'timing',
  staggerMs: 40,
  elements: onCard([
    panel('qorlb-body', [40, 120, 520, 479], { fill: 'panel2', radius: 6, shadows: [[0, 16, 40, 'rgba(0,0,0,0.55)']] }),
    panel('qorlb-head', [40, 120, 520, 44], { background: 'panel', radius: 6 }, { enter: move('slide left', 350, 'ease-out') }),
    panel('qorlb-edge', [40, 161, 520, 3], { background: 'accent' }),
    text('qorlb-title', [54, 132, 360, 22], words('RUNNING ORDER', 'REIHENFOLGE', 'POSICIONES', 'POSIÇÕES'), { ink: 'text', font: [18, 800], letterSpacing: 1.5, uppercase: true }, { enter: move('fade', 350) }),
    standings('qorlb-rows', [40, 172, 520, 420], [12, 34, 1], [
      panel('qorlb-rail', [0, 0, 3, 34], { fill: bound(car('row', 'classColor')) }),
      value('qorlb-pos', [9, 6, 32, 24], car('row', 'position'), { ink: 'accent', font: [19, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', ...shrink(12) }),
      value('qorlb-num', [48, 8, 58, 20], car('row', 'carNumber'), { ink: 'text', font: [16, 800] }, { prefix: '#', ...shrink(12) }),
      value('qorlb-name', [116, 8, 250, 20], car('row', 'driverName'), { ink: 'text', font: [15, 700], uppercase: true, letterSpacing: 0.4 }, shrink(12)),
      value('qorlb-gap', [372, 9, 132, 18], car('row', 'gapToLeaderSec'), { ink: 'textDim', font: [13, 600], align: 'right', numerals: 'tabular' }, { format: 'raceGap', ...dash, ...shrink(12) }),
    ]),
  ]),
  controls: [
    accent({ 'qorlb-edge': 'fill', 'qorlb-pos': 'colorStyle' }),
    nameStyle('full', 'qorlb-name'),
    show('gap', 'qorlb-gap'),
    show('number', 'qorlb-num'),
    panelColour({ 'qorlb-body': 'fill', 'qorlb-head': 'fill' }),
    title('qorlb-title', 60),
    entrance(['qorlb-head', 'qorlb-title']),
  ],
});

/**
 * Used as it is for CAR and IRATING, and as the base for the captions over lap times, so the four
 * change together. The centred ones share a middle with their time: BEST has 734.6 + 54.7 / 2,
 * about 762, and its time 717 + 90 / 2 = 762. Move one and the other must follow.
 */
const caption: Look = { ink: 'textDim', font: [13, 700], uppercase: true, letterSpacing: 1.6 };
/** Over lap times, which are as long as the track. */
const centredCaption: Look = { ...caption, align: 'center' };
/**
 * For the upright lines of the lower third, 1 wide and as high as the card. Those at 446, 547, 695
 * and 829 open the four columns on the right, and the lap times are centred between them: 695 to
 * 829 has its middle at 762.
 */
const separator: Look = { fill: hairline };
/**
 * For the plate and the colour square of the class chip, which are panels and have no value of
 * their own to hide by; the class name carries `hide` instead. The three also share one `show`
 * control, so that switching the class off leaves no empty plate.
 */
const hasClass = when(car('focused', 'className'), 'isSet');
/**
 * Does the same for the plate behind the licence, which keeps 2 around the text on all sides, as
 * in 631 to 685 against 633 to 683. Both have fixed colours, dark green on bright green, so a
 * theme cannot take away the contrast.
 */
const hasLicence = when(car('focused', 'licString'), 'neq', '');

// biome-ignore format: one element a line
const lowerThird = template('qorLowerThird', {
  name: ['Driver lower third', 'Bauchbinde des Fahrers', 'Rótulo del piloto', 'Tarja do piloto'],
  about: ['Names the driver on screen, with rating and lap times', 'Nennt den Fahrer im Bild, mit Rating und Rundenzeiten', 'Presenta al piloto en pantalla, con su rating y sus tiempos', 'Apresenta o piloto na tela, com rating e tempos de volta'],
  category: 'qorClassic',
  purpose: 'driver',
  // It has many parts, and none may come late.
  staggerMs: 15,
  elements: asOne([
    panel('qorlt-card', [56, 908, 902, 104], { fill: linear(180, 'panel2', 'panel'), radius: 8, shadows: [[0, 14, 36, 'rgba(0,0,0,0.55)'], outline] }, { enter: move('slide left', 440, 'ease-out'), exit: move('slide left', 280, 'ease-in') }),
    panel('qorlt-rail', [56, 908, 3, 104], { background: 'accent', radiusCorners: { tl: 3, bl: 3 }, shadows: [[0, 0, 12, 'rgba(240,240,0,0.5)']] }),
    panel('qorlt-numbg', [59, 908, 88, 104], { fill: linear(180, faded('accent', 0.12), faded('accent', 0.02)) }),
    panel('qorlt-numline', [147, 908, 1, 104], separator),
    text('qorlt-p', [99, 931, 15.2, 17], words('P', 'P', 'P', 'P'), { ink: 'textDim', font: [13, 700] }, shrink(12)),
    value('qorlt-num', [91, 947, 44, 40], car('focused', 'classPosition'), { ink: 'accent', font: [48, 900], letterSpacing: -1, textShadow: [0, 2, 4, 'rgba(0,0,0,0.5)'], numerals: 'tabular' }, { format: 'integer', ...shrink(24), enter: move('scale', 350, 'ease-out') }),
    value('qorlt-name', [210, 925, 226, 40], car('focused', 'driverName'), { ink: 'text', font: [29, 700], uppercase: true, letterSpacing: 0.4 }, { format: 'lastName', ...shrink(15), enter: move('fade', 380) }),
    element('nationFlag', 'qorlt-flag', [172, 936, 30, 20], { binding: car('focused', 'country'), shape: 'rect', fallback: 'hide' }),
    panel('qorlt-chipbg', [338, 974, 70, 24], { fill: faded('accent2', 0.16), radius: 4, borderWidth: 1, border: faded('accent2', 0.5) }, { visible: hasClass }),
    panel('qorlt-chipsw', [347, 982, 9, 9], { fill: bound(car('focused', 'classColor')), radius: 2, shadows: [[0, 0, 6, bound(car('focused', 'classColor'))]] }, { visible: hasClass }),
    value('qorlt-chiptx', [361, 977.5, 44, 17], car('focused', 'className'), { ink: 'text', font: [13, 700], uppercase: true, letterSpacing: 1 }, { ...hide, ...shrink(12) }),
    element('tyre', 'qorlt-tyrering', [414, 975, 23, 23], { car: selector('focused'), shape: 'circle', showLabel: true, fallback: 'hidden', labelInk: 'readable' }, { font: [13] }),
    value('qorlt-team', [172, 976, 158, 20], car('focused', 'team'), { ink: 'textDim', font: [16, 700], uppercase: true, letterSpacing: 1 }, { ...hide, ...shrink(12), enter: move('fade', 420) }),
    panel('qorlt-stats', [446, 908, 512, 104], { fill: 'panel2', radiusCorners: { tr: 8, br: 8 } }),
    panel('qorlt-sep1', [446, 908, 1, 104], separator),
    panel('qorlt-sep2', [547, 908, 1, 104], separator),
    panel('qorlt-sep3', [695, 908, 1, 104], separator),
    panel('qorlt-sep4', [829, 908, 1, 104], separator),
    text('qorlt-k1', [487, 939, 54.7, 17], words('CAR', 'AUTO', 'COCHE', 'CARRO'), caption, shrink(12)),
    text('qorlt-k2', [600, 939, 82.1, 17], words('IRATING', 'IRATING', 'IRATING', 'IRATING'), caption, shrink(12)),
    text('qorlt-k3', [734.6, 939, 54.7, 17], words('BEST', 'BESTE', 'MEJOR', 'MELHOR'), centredCaption, shrink(12)),
    text('qorlt-k4', [866.1, 939, 54.7, 17], words('LAST', 'LETZTE', 'ÚLTIMA', 'ÚLTIMA'), centredCaption, shrink(12)),
    text('qorlt-hash', [487, 965, 12, 18], '#', { ink: 'textDim', font: [13, 700] }),
    value('qorlt-v1', [496, 950, 48, 40], car('focused', 'carNumber'), { ink: 'text', font: [23, 700] }, shrink(12)),
    value('qorlt-v2', [573, 950, 54, 40], car('focused', 'iRating'), { ink: 'text', font: [23, 700], numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(12) }),
    panel('qorlt-licbg', [631, 963, 54, 21], { fill: linear(180, '#3ee07f', '#2ed573'), radius: 3 }, { visible: hasLicence }),
    value('qorlt-lictx', [633, 965, 50, 17], car('focused', 'licString'), { ink: '#06310f', font: [13, 800], align: 'center' }, { ...hide, ...shrink(12) }),
    value('qorlt-v3', [717, 950, 90, 40], car('focused', 'bestLapTimeSec'), { ink: 'text', font: [23, 700], align: 'center', numerals: 'tabular' }, { format: 'lapTime', decimals: 3, ...dash, ...shrink(12) }),
    value('qorlt-v4', [851.5, 950, 84, 40], car('focused', 'lastLapTimeSec'), { ink: 'textDim', font: [23, 700], align: 'center', numerals: 'tabular' }, { format: 'lapTime', decimals: 3, ...dash, ...shrink(12) }),
  ], 15),
  controls: [
    onAir(accent({ 'qorlt-rail': 'fill', 'qorlt-num': 'colorStyle' })),
    onAir(nameStyle('surname', 'qorlt-name')),
    onAir(show('team', 'qorlt-team')),
    entrance(['qorlt-card', 'qorlt-rail', 'qorlt-num', 'qorlt-name', 'qorlt-team']),
    show('class', 'qorlt-chiptx', 'qorlt-chipbg', 'qorlt-chipsw'),
    show('number', 'qorlt-k1', 'qorlt-hash', 'qorlt-v1'),
    show('lap-time', 'qorlt-k3', 'qorlt-v3', 'qorlt-k4', 'qorlt-v4'),
    accent2({ 'qorlt-chipbg': 'fill' }),
  ],
});

/**
 * For the two readings at the right end of the status strip. Aligned right, they end at 1158 + 66
 * = 1224 whatever their length, 16 short of the card's edge.
 */
const temperature: Look = { ink: 'text', font: [18, 700], align: 'right', numerals: 'tabular' };
/**
 * For the short names left of the readings. They lie 26 apart, at 59 and 85, as the readings do at
 * 56 and 82, so a label has to move with its reading.
 */
const temperatureLabel: Look = { ink: 'textDim', font: [14, 800], letterSpacing: 1, uppercase: true };

// biome-ignore format: one element a line
const statusStrip = template('qorStatusStrip', {
  name: ['Status strip', 'Statusleiste', 'Barra de estado', 'Barra de status'],
  about: ['Flag, time or laps left, and temperatures, for the whole session', 'Flagge, verbleibende Zeit oder Runden und Temperaturen, die ganze Session lang', 'Bandera, tiempo o vueltas restantes y temperaturas, durante toda la sesión', 'Bandeira, tempo ou voltas restantes e temperaturas, durante toda a sessão'],
  category: 'qorClassic',
  purpose: 'session',
  elements: asOne([
    panel('qorss-card', [680, 48, 560, 64], { background: 'panel', radius: 8, shadows: [[0, 10, 28, 'rgba(0,0,0,0.5)']] }, { enter: move('slide top', 360, 'ease-out') }),
    panel('qorss-edge', [680, 48, 560, 3], { background: 'accent' }),
    panel('qorss-dot', [696, 73, 14, 14], { fill: bound(session('statusFlagColor')), radius: 7 }, { name: 'Flag colour' }),
    value('qorss-flag', [718, 63, 150, 34], session('statusFlagLabel'), { ink: 'text', font: [24, 800], uppercase: true }, { ...shrink(12), maxLines: 2 }),
    value('qorss-sub', [880, 54, 200, 16], session('statusCountdownLabel'), { ink: 'accent', font: [13, 800], align: 'center', letterSpacing: 2, uppercase: true }, { name: 'Readout label', ...hide, ...shrink(12) }),
    value('qorss-clock', [884, 70, 192, 40], session('statusCountdown'), { ink: 'text', font: [34, 800], align: 'center', letterSpacing: 1, numerals: 'tabular', uppercase: true }, { name: 'Race readout', ...hide, ...shrink(17) }),
    value('qorss-track', [1158, 56, 66, 24], session('trackTempC'), temperature, { format: 'temp', ...dash, ...shrink(12) }),
    value('qorss-air', [1158, 82, 66, 24], session('airTempC'), temperature, { format: 'temp', ...dash, ...shrink(12) }),
    text('qorss-track-k', [1092, 59, 64, 20], known('TRK', 'overlay.status.trk'), temperatureLabel, { name: 'Track label', ...shrink(12) }),
    text('qorss-air-k', [1092, 85, 64, 20], known('AIR', 'overlay.status.air'), temperatureLabel, { name: 'Air label', ...shrink(12) }),
  ]),
  controls: [accent({ 'qorss-edge': 'fill' }), panelColour({ 'qorss-card': 'fill' }), entrance(['qorss-card'])],
});

/**
 * Holds what differs from flag to flag; heights and looks are in flagCard. Positions are on the
 * picture, not within the card, and follow from the card's left edge x and width w: bars at x + 30
 * and x + w - 76, label from x + 72 with w - 144, line below from x + 24 with w - 48. For green,
 * 780 and 360 give bars at 810 and 1064, a label at 852 with 216 and a line at 804 with 312.
 */
interface FlagCard {
  /**
   * Compared with the session's flag by `eq`, so it must be spelled exactly as that value. It is
   * also part of the element ids, so two entries with one flag would clash.
   */
  readonly flag: string;
  /**
   * Fills the bars and draws the card's top edge. The table gives fixed colours, so yellow stays
   * yellow whatever the theme.
   */
  readonly colour: Paint;
  /**
   * The shadow of the bars and of the label's letters. In the table it is `colour` made partly
   * transparent: #2ed573 is 46, 213, 115. The two are written separately, so a new colour needs a
   * new glow.
   */
  readonly glow: Paint;
  /** Left edge and width. */
  readonly card: readonly [x: number, w: number];
  /**
   * Left edges of the bars beside the label. The right one lies at w - 76 because its own width of
   * 46 comes on top of the 30 to the card's edge.
   */
  readonly bars: readonly [left: number, right: number];
  /**
   * The box reaches 4 into both bars, and the padding of 14 makes up for it: for green the box
   * starts at 852 and its text at 866, while the left bar ends at 856.
   */
  readonly label: readonly [x: number, w: number, says: Words];
  /**
   * One width serves the four languages, so longer words rely on shrink.
   */
  readonly sub: readonly [x: number, w: number, says: Words];
}

/**
 * One set of words for both yellow flags, whose labels differ. It stands before the table, which
 * reads it as the module loads.
 */
const caution = words('CAUTION', 'GELBPHASE', 'NEUTRALIZACIÓN', 'ATENÇÃO');

// biome-ignore format: one flag a line
const flagCards: readonly FlagCard[] = [
  { flag: 'green', colour: '#2ed573', glow: 'rgba(46,213,115,0.45)', card: [780, 360], bars: [810, 1064], label: [852, 216, words('GREEN FLAG', 'GRÜNE FLAGGE', 'BANDERA VERDE', 'BANDEIRA VERDE')], sub: [804, 312, words('TRACK IS CLEAR', 'STRECKE FREI', 'PISTA LIBRE', 'PISTA LIVRE')] },
  { flag: 'yellow', colour: '#f0f000', glow: 'rgba(240,240,0,0.45)', card: [768, 384], bars: [798, 1076], label: [840, 240, words('YELLOW FLAG', 'GELBE FLAGGE', 'BANDERA AMARILLA', 'BANDEIRA AMARELA')], sub: [792, 336, caution] },
  { flag: 'caution', colour: '#f0f000', glow: 'rgba(240,240,0,0.45)', card: [708, 504], bars: [738, 1136], label: [780, 360, words('FULL COURSE YELLOW', 'FULL COURSE YELLOW', 'AMARILLA GENERAL', 'AMARELA GERAL')], sub: [732, 456, caution] },
  { flag: 'red', colour: '#ff4d5e', glow: 'rgba(255,77,94,0.5)', card: [768, 384], bars: [798, 1076], label: [840, 240, words('RED FLAG', 'ROTE FLAGGE', 'BANDERA ROJA', 'BANDEIRA VERMELHA')], sub: [792, 336, words('SESSION STOPPED', 'UNTERBROCHEN', 'SESIÓN DETENIDA', 'SESSÃO INTERROMPIDA')] },
  { flag: 'white', colour: '#eef2f6', glow: 'rgba(238,242,246,0.45)', card: [780, 360], bars: [810, 1064], label: [852, 216, words('WHITE FLAG', 'WEISSE FLAGGE', 'BANDERA BLANCA', 'BANDEIRA BRANCA')], sub: [804, 312, words('FINAL LAP', 'LETZTE RUNDE', 'ÚLTIMA VUELTA', 'ÚLTIMA VOLTA')] },
  { flag: 'checkered', colour: '#eef2f6', glow: 'rgba(238,242,246,0.4)', card: [744, 433], bars: [774, 1101], label: [816, 289, words('CHECKERED FLAG', 'ZIELFLAGGE', 'BANDERA A CUADROS', 'BANDEIRA QUADRICULADA')], sub: [768, 385, words('FINISH', 'ZIEL', 'META', 'CHEGADA')] },
];

/**
 * Puts the cards of the six flags into one template, each with its own condition. The session's
 * flag can equal one name at a time, so the cards may share one place, and a flag that is not in
 * the table shows nothing. The entrance control takes 4 flags × 3 parts = 12 elements, which uses
 * up its limit, so white and checkered keep the entrance set in flagCard.
 */
const flagBanner = template('qorFlagBanner', {
  name: ['Flag banner', 'Flaggenbanner', 'Aviso de bandera', 'Faixa de bandeira'],
  about: [
    'Tells each flag of the session while it is out',
    'Meldet jede Flagge der Session, solange sie gezeigt wird',
    'Anuncia cada bandera de la sesión mientras se muestra',
    'Anuncia cada bandeira da sessão enquanto é mostrada',
  ],
  category: 'qorClassic',
  purpose: 'events',
  elements: flagCards.flatMap(flagCard),
  controls: [
    title('qorfb-green-label', 60),
    // A control changes twelve elements at most.
    entrance(
      ['green', 'yellow', 'caution', 'red'].flatMap((flag) =>
        ['card', 'label', 'sub'].map((part) => `qorfb-${flag}-${part}`),
      ),
    ),
  ],
});

/**
 * Turns one entry of the table into the card for that flag. As a function declaration it can be
 * called by flagBanner above, but `outline` must have been set by then. Vertical places are fixed
 * here: the card covers 56 to 139, the bars 96 to 102 and the line below 105 to 125.
 */
function flagCard({ flag, colour, glow, card, bars, label, sub }: FlagCard) {
  // Gives ids such as qorfb-green-card. The controls of the banner build or spell the same
  // pattern, so a part renamed below must be renamed there as well.
  const id = (part: string) => `qorfb-${flag}-${part}`;
  // One look for both bars, so that left and right stay alike. It is made on each call because its
  // colours come from the entry.
  const bar: Look = { fill: colour, radius: 2, shadows: [[0, 0, 12, glow]] };
  // biome-ignore format: one element a line
  return shownWhile(when(session('flag'), 'eq', flag), onCard([
    panel(id('card'), [card[0], 56, card[1], 83], { fill: linear(180, mixed('panel', 0.966, '#ffffff'), 'panel'), radius: 6, border: colour, borderSides: { top: 3 }, shadows: [[0, 18, 44, 'rgba(0,0,0,0.55)'], outline] }, { enter: move('scale', 380, 'ease-out') }),
    panel(id('barl'), [bars[0], 96, 46, 6], bar),
    panel(id('barr'), [bars[1], 96, 46, 6], bar),
    text(id('label'), [label[0], 54, label[1], 68], label[2], { ink: 'text', font: [30, 900], letterSpacing: 2, padding: 14, align: 'center', textShadow: [0, 0, 18, glow] }, { ...shrink(15), enter: move('fade', 350) }),
    text(id('sub'), [sub[0], 105, sub[1], 20], sub[2], { ink: 'textDim', font: [13, 700], letterSpacing: 3, align: 'center' }, { ...shrink(12), enter: move('fade', 420) }),
  ], { enter: move('fade', 350), exit: move('fade', 250) }));
}

/**
 * Only this list leaves the module, so a template that is not named here is built but cannot be
 * imported.
 */
export const classicLook: readonly LibraryTemplate[] = [leaderboard, lowerThird, statusStrip, flagBanner];
