// The broadcast look: what happens in the race.
import type { GraphicElement } from '../../document/format/elements.ts';
import { entrance, nameStyle, panelColour, show } from '../kit/controls.ts';
import { car, eachCar, inPitsToRace, session, trigger, when } from '../kit/data.ts';
import {
  dash,
  element,
  hide,
  laidOut,
  move,
  panel,
  shownWhile,
  shrink,
  text,
  value,
  type Words,
  words,
} from '../kit/elements.ts';
import { bound, faded, type Look, linear, mixed, type Paint } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import { penaltyFlags } from '../popups/penaltyFlags.ts';
import type { LibraryTemplate } from '../types.ts';
import { chip, leftCorners, popupCard } from './cards.ts';

/**
 * Spread beside an enter on the backing panel of each card below. It sets the exit key alone, so
 * the order of the two does not matter. No other element here is given an exit of its own.
 */
const fadingOut = { exit: move('fade', 240) };
/**
 * For the two best-time cards, which both put the car number in a 41 wide box. The pit and penalty
 * cards set their own number looks.
 */
const number: Look = { ink: 'textDim', font: [15, 800] };
/**
 * The best-time cards take it as it is. The pit and penalty cards spread it and then set font to
 * [18, 700]; that font has to stay after the spread, or the 19 px from here wins.
 */
const name: Look = { ink: 'text', font: [19, 700], uppercase: true, letterSpacing: 0.4 };
/**
 * Carries no ink on purpose of its users: the lap card sets 'text' and the sector card 'live',
 * both before the spread, so an ink added here would override them. Tabular figures are equally
 * wide, which keeps right-aligned times in column when the digits change.
 */
const time: Look = { font: [24, 900], align: 'right', letterSpacing: -0.5, numerals: 'tabular' };
/**
 * Holds nothing but a text shadow, so it can be spread over another look without touching its ink
 * or font. It takes any Paint, a fixed hex colour as well as one bound to data.
 */
const glow = (colour: Paint): Look => ({ textShadow: [0, 0, 14, faded(colour, 0.4)] });

/**
 * What differs in the frame of the fastest-lap and fastest-sector cards. Position, size, movement
 * and the tag's type are fixed in bestTimeCard, so a change there moves both cards.
 */
interface BestTimeCard {
  /**
   * Prefix of the frame's ids: 'v2fl' gives 'v2fl-card', 'v2fl-rule' and so on. The contents and
   * the controls spell their ids out as plain strings, so a new code has to be changed there as
   * well.
   */
  readonly code: string;
  /** Of the moment. */
  readonly colour: Paint;
  /**
   * The title starts at x 1574 and has to end before the chip at 1786. With 195 it ends at 1769,
   * with 205.8 at 1779.8; at 212 the two would touch.
   */
  readonly titleWidth: number;
  /**
   * Four wordings, in the order English, German, Spanish, Portuguese. They share one titleWidth,
   * so the longest has to be considered when the width changes.
   */
  readonly title: Words;
}

/**
 * Builds the frame in two lists, the surfaces first and then the dot, the tag and the caller's
 * contents. Contents use the same screen coordinates as the frame, not offsets from the card. The
 * card covers x 1544 to 1864 and y 942 to 1020. The rule takes the first 3, so the tag background
 * starts at 1547 and its 317 end on the card's right edge. The callers' times end at 1740 + 110 =
 * 1850, 14 inside that edge.
 */
function bestTimeCard(
  { code, colour, titleWidth, title }: BestTimeCard,
  contents: readonly GraphicElement[],
): GraphicElement[] {
  // biome-ignore format: one element a line
  return laidOut([
    panel(`${code}-card`, [1544, 942, 320, 78], popupCard, { enter: move('slide right', 360, 'ease-out'), ...fadingOut }),
    panel(`${code}-rule`, [1544, 942, 3, 78], { fill: colour, ...leftCorners }),
    panel(`${code}-tagbg`, [1547, 942, 317, 28], { fill: linear(90, faded(colour, 0.22), faded(colour, 0)) }),
  ], [
    panel(`${code}-dot`, [1558, 952, 8, 8], { fill: colour, radius: 4, shadows: [[0, 0, 10, colour]] }),
    text(`${code}-tag`, [1574, 948, titleWidth, 17], title, { ink: 'text', font: [13, 900], letterSpacing: 2.4, uppercase: true }, shrink(12)),
    ...contents,
  ]);
}

/**
 * A binding to the holder's class colour, not a colour worked out here, so the rule, tag, dot,
 * chip and glow follow whoever holds the lap. The card depends on the holder's carNumber being
 * set. The class chip is a panel with no value of its own, so it needs its own condition on
 * className; without it an empty class would leave a bare coloured chip.
 */
const holderColour = bound(car('fastestLapHolder', 'classColor'));

// biome-ignore format: one element a line
const fastestLap = template('qorV2FastestLap', {
  name: ['Broadcast fastest lap', 'Broadcast: schnellste Runde', 'Vuelta rápida broadcast', 'Volta mais rápida broadcast'],
  about: ['Who holds the fastest lap, in the colour of the class', 'Wer die schnellste Runde hält, in der Farbe der Klasse', 'Quién tiene la vuelta rápida, con el color de su clase', 'Quem tem a volta mais rápida, na cor da classe'],
  category: 'qorBroadcastV2',
  purpose: 'events',
  staggerMs: 40,
  elements: shownWhile(when(car('fastestLapHolder', 'carNumber'), 'isSet'), bestTimeCard({ code: 'v2fl', colour: holderColour, titleWidth: 195, title: words('FASTEST LAP', 'SCHNELLSTE RUNDE', 'VUELTA RÁPIDA', 'VOLTA MAIS RÁPIDA') }, [
    panel('v2fl-classbg', [1786, 949, 64, 16], chip(holderColour), { visible: when(car('fastestLapHolder', 'className'), 'neq', '') }),
    value('v2fl-class', [1790, 949, 56, 17], car('fastestLapHolder', 'className'), { ink: 'text', font: [13, 700], uppercase: true, align: 'center', letterSpacing: 1.4 }, { ...hide, ...shrink(12) }),
    value('v2fl-num', [1560, 982, 41, 22], car('fastestLapHolder', 'carNumber'), number, { prefix: '#', ...shrink(12) }),
    value('v2fl-name', [1606, 980, 130, 24], car('fastestLapHolder', 'driverName'), name, { format: 'lastName', ...shrink(12) }),
    value('v2fl-time', [1740, 978, 110, 28], car('fastestLapHolder', 'bestLapTimeSec'), { ink: 'text', ...time, ...glow(holderColour) }, { format: 'lapTime', decimals: 3, ...dash, ...shrink(12) }),
  ])),
  controls: [
    nameStyle('surname', 'v2fl-name'),
    show('class', 'v2fl-class', 'v2fl-classbg'),
    show('number', 'v2fl-num'),
    entrance(['v2fl-card', 'v2fl-rule', 'v2fl-tagbg']),
  ],
});

/**
 * A fixed colour, since this card reads session fields about the event and no car whose class
 * colour it could bind. The sector number does two jobs: while it is set the card is up, and the
 * chip prints it with the prefix S, so sector 2 reads S2.
 */
const sectorGreen = '#2ee6a6';

// biome-ignore format: one element a line
const fastestSector = template('qorV2FastestSector', {
  name: ['Broadcast fastest sector', 'Broadcast: schnellster Sektor', 'Sector más rápido broadcast', 'Setor mais rápido broadcast'],
  about: ['The latest fastest sector, with its driver and time', 'Der jüngste schnellste Sektor, mit Fahrer und Zeit', 'El último sector más rápido, con su piloto y su tiempo', 'O último setor mais rápido, com piloto e tempo'],
  category: 'qorBroadcastV2',
  purpose: 'events',
  staggerMs: 40,
  elements: shownWhile(when(session('fastestSectorEventNum'), 'isSet'), bestTimeCard({ code: 'v2fs', colour: sectorGreen, titleWidth: 205.8, title: words('FASTEST SECTOR', 'SCHNELLSTER SEKTOR', 'SECTOR MÁS RÁPIDO', 'SETOR MAIS RÁPIDO') }, [
    panel('v2fs-secbg', [1786, 949, 28, 16], chip(sectorGreen)),
    value('v2fs-sec', [1790, 949, 20, 17], session('fastestSectorEventNum'), { ink: 'text', font: [13, 800], align: 'center', letterSpacing: 1.4, numerals: 'tabular' }, { format: 'integer', prefix: 'S', ...dash, ...shrink(12) }),
    value('v2fs-num', [1560, 982, 41, 22], session('fastestSectorEventCarNumber'), number, { prefix: '#', ...dash, ...shrink(12) }),
    value('v2fs-name', [1606, 980, 130, 24], session('fastestSectorEventDriver'), name, { ...dash, ...shrink(12) }),
    value('v2fs-time', [1740, 978, 110, 28], session('fastestSectorEventTime'), { ink: 'live', ...time, ...glow(sectorGreen) }, { ...dash, ...shrink(12) }),
  ])),
});

/**
 * Marks the rule and the state chip. The card is centred on the 1920 wide screen: 745 + 430 / 2 =
 * 960. Its two timing columns are 197 wide, from 759 to 956 and from 964 to 1161, which leaves 14
 * at either side and 8 between them. Moving the card means moving each element by the same amount,
 * as none is placed relative to it.
 */
const pitOrange = '#ff9e1b';
/**
 * Each label shares the x and width of the time beneath it, 759 and 964 with 197, so centring both
 * keeps them above one another. Change the boxes in pairs.
 */
const pitLabel: Look = {
  ink: 'textDim',
  font: [13, 800],
  uppercase: true,
  align: 'center',
  letterSpacing: 1.6,
};
/**
 * Shared by both clocks: pitTimeSec on the left counts as time in the lane, pitBoxTimeSec on the
 * right as the stop itself. With tabular figures a centred time keeps its place while its digits
 * run.
 */
const pitTime: Look = { ink: 'text', font: [27, 800], align: 'center', numerals: 'tabular' };

// biome-ignore format: one element a line
const pitPopup = template('qorV2PitPopup', {
  name: ['Broadcast pit stop', 'Broadcast-Boxenstopp', 'Parada en boxes broadcast', 'Pit stop broadcast'],
  about: ['Times the stop of the car on screen, while it is in the pits', 'Stoppt den Boxenstopp des Autos im Bild, solange es in der Box ist', 'Cronometra la parada del coche en pantalla mientras está en boxes', 'Cronometra a parada do carro na tela enquanto ele está nos boxes'],
  category: 'qorBroadcastV2',
  purpose: 'events',
  staggerMs: 40,
  elements: shownWhile(inPitsToRace(2000), laidOut([
    panel('v2pp-card', [745, 914, 430, 96], popupCard, { enter: move('slide bottom', 350, 'ease-out'), ...fadingOut }),
    panel('v2pp-rule', [745, 914, 3, 96], { fill: pitOrange, ...leftCorners }),
  ], [
    value('v2pp-pos', [759, 923, 24, 20], car('focused', 'position'), { ink: 'textDim', font: [14, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', ...shrink(12) }),
    value('v2pp-num', [791, 923, 46, 20], car('focused', 'carNumber'), { ink: 'text', font: [15, 800], italic: true, letterSpacing: 0.3 }, { prefix: '#', ...shrink(12) }),
    value('v2pp-driver', [845, 921, 208, 24], car('focused', 'driverName'), { ...name, font: [18, 700] }, { format: 'lastName', ...shrink(12) }),
    panel('v2pp-statebg', [1062, 923, 98, 19], chip(pitOrange)),
    text('v2pp-state', [1062, 924.5, 98, 17], words('IN PIT LANE', 'BOXENGASSE', 'EN BOXES', 'NO PIT LANE'), { ink: 'text', font: [13, 800], uppercase: true, align: 'center', letterSpacing: 1, padding: 4 }, shrink(12)),
    panel('v2pp-div', [748, 947, 427, 1], { fill: 'rgba(152,162,175,0.22)' }),
    text('v2pp-l1', [759, 954.5, 197, 17], words('PIT LANE TIME', 'ZEIT BOXENGASSE', 'TIEMPO EN BOXES', 'TEMPO NO PIT LANE'), pitLabel, shrink(12)),
    value('v2pp-v1', [759, 972, 197, 32], car('focused', 'pitTimeSec'), pitTime, { format: 'lapTime', ...dash, ...shrink(14) }),
    text('v2pp-l2', [964, 954.5, 197, 17], words('PIT STOP TIME', 'STANDZEIT', 'TIEMPO DE PARADA', 'TEMPO DE PARADA'), pitLabel, shrink(12)),
    value('v2pp-v2', [964, 972, 197, 32], car('focused', 'pitBoxTimeSec'), pitTime, { format: 'lapTime', ...dash, ...shrink(14) }),
  ])),
  controls: [
    nameStyle('surname', 'v2pp-driver'),
    show('number', 'v2pp-num'),
    entrance(['v2pp-card', 'v2pp-rule']),
  ],
});

/**
 * The penalty card is fired per car by carFlag, for the keys of penaltyFlags. The same record
 * yields one reason text per flag, all in the same box, and each shows when the trigger's value
 * equals its key; a new entry there therefore brings both the firing and its text. The id
 * 'penalty' links the trigger, the list and the conditions, so rename it in all of them. Three
 * rows of 58 with two gaps of 5 make 184, the height of the stack. Boxes inside a row count from
 * the row's own corner.
 */
const penaltyRed = '#ff3b3b';

// biome-ignore format: one element a line
const penaltyCard = template('qorV2PenaltyCard', {
  name: ['Broadcast penalties', 'Broadcast-Strafen', 'Sanciones broadcast', 'Punições broadcast'],
  about: ['Comes up for each car that is shown a black flag or a warning', 'Erscheint für jedes Auto, dem eine schwarze Flagge oder Verwarnung gezeigt wird', 'Aparece por cada coche que recibe una bandera negra o una advertencia', 'Aparece para cada carro que recebe uma bandeira preta ou uma advertência'],
  category: 'qorBroadcastV2',
  purpose: 'events',
  staggerMs: 40,
  triggers: [{ id: 'penalty', scope: 'car', source: eachCar('carFlag'), fireOn: Object.keys(penaltyFlags), holdMs: 5500 }],
  elements: [
    element('repeater', 'v2pc-stack', [790, 152, 340, 184], { list: { type: 'triggered', trigger: 'penalty' }, rowCount: 3, rowHeight: 58, rowGap: 5, visible: when(trigger('penalty', 'active'), 'eq', true), row: laidOut([
      panel('v2pc-card', [0, 0, 340, 58], { ...popupCard, fill: linear(180, mixed('panel', 0.92, penaltyRed), 'panel'), shadows: [[0, 16, 40, 'rgba(0,0,0,0.6)'], [0, 0, 0, 'rgba(0,0,0,0.5)', 1]] }, { enter: move('scale', 350, 'ease-out'), ...fadingOut }),
    ], [
      panel('v2pc-tagbg', [0, 0, 118, 58], { fill: penaltyRed, ...leftCorners }),
      text('v2pc-tag', [14, 21, 92, 16], words('PENALTY', 'STRAFE', 'SANCIÓN', 'PUNIÇÃO'), { ink: '#0c1016', font: [13, 900], letterSpacing: 2.2, uppercase: true }),
      value('v2pc-num', [134, 11, 37, 20], car('row', 'carNumber'), { ink: 'textDim', font: [14, 800] }, { prefix: '#', ...shrink(12) }),
      value('v2pc-driver', [176, 9, 152, 24], car('row', 'driverName'), { ...name, font: [18, 700] }, { format: 'lastName', ...shrink(12) }),
      ...Object.entries(penaltyFlags).map(([flag, reason]) =>
        text(`v2pc-${flag}`, [134, 34.5, 194, 17], reason, { ink: 'text', font: [13, 800], uppercase: true, letterSpacing: 1.4 }, { ...shrink(12), visible: when(trigger('penalty', 'value'), 'eq', flag) })),
    ]) }),
  ],
  controls: [
    nameStyle('surname', 'v2pc-driver'),
    show('number', 'v2pc-num'),
    panelColour({ 'v2pc-tag': 'colorStyle' }),
    entrance(['v2pc-card']),
  ],
});

/**
 * The templates are not exported one by one, so one missing from this list cannot be reached from
 * outside. The test finds the pit card by its id, 'qorV2PitPopup'.
 */
export const broadcastPopups: readonly LibraryTemplate[] = [fastestLap, fastestSector, pitPopup, penaltyCard];
