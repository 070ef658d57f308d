// The broadcast look: flags, battles and the state of the race.
import type { CarSelector } from '../../domain/data/selectors.ts';
import { accent, entrance, nameStyle, panelColour, show, title } from '../kit/controls.ts';
import { allOf, car, director, selector, session, trigger, when } from '../kit/data.ts';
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
  words,
} from '../kit/elements.ts';
import { bound, faded, type Look, linear, mixed, radial } from '../kit/look.ts';
import { broadcastCard, hairline } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { leftCorners, popupCard } from './cards.ts';

/**
 * Shared by the position and the car number, which stand in small boxes of equal height at both
 * ends of the head. The position adds tabular numerals on top; the number takes the look as it is.
 */
const figure: Look = { ink: 'text', font: [18, 900], align: 'center' };

// The bands lie over the edge of the card and so carry their part of it.
// biome-ignore format: one element a line
const sectorInfo = template('qorV2SectorInfo', {
  name: ['Broadcast sectors', 'Broadcast-Sektoren', 'Sectores broadcast', 'Setores broadcast'],
  about: ['Last lap and sectors of the car on screen', 'Letzte Runde und Sektoren des Autos im Bild', 'Última vuelta y sectores del coche en pantalla', 'Última volta e setores do carro na tela'],
  category: 'qorBroadcastV2',
  purpose: 'timing',
  staggerMs: 40,
  elements: shownWhile(when(director('focusedCarIdx'), 'gte', 0), laidOut([
    panel('v2si-card', [60, 838, 330, 122], { fill: mixed('panel', 0.971, '#ffffff'), radius: 3, borderWidth: 1, border: hairline }, { enter: move('slide left', 350, 'ease-out') }),
    panel('v2si-hd', [60, 838, 330, 44], { fill: mixed('panel', 0.85, '#000000'), radiusCorners: { tl: 3, tr: 3 }, border: hairline, borderSides: { top: 1, left: 1, right: 1 } }),
  ], [
    panel('v2si-posbg', [70, 848, 32, 24], { fill: mixed('panel', 0.808, '#ffffff'), radius: 2 }),
    value('v2si-pos', [70, 851, 32, 20], car('focused', 'position'), { ...figure, numerals: 'tabular' }, { format: 'integer', ...shrink(12) }),
    value('v2si-nm', [110, 846, 190, 30], car('focused', 'driverName'), { ink: 'text', font: [26, 900], uppercase: true, letterSpacing: 0.5 }, { format: 'lastName', ...shrink(13) }),
    panel('v2si-numbg', [306, 848, 40, 24], { fill: mixed('panel', 0.95, '#ffffff'), radius: 2 }),
    value('v2si-num', [306, 851, 40, 20], car('focused', 'carNumber'), figure, shrink(12)),
    panel('v2si-lapbg', [60, 882, 330, 56], { fill: mixed('panel', 0.937, '#ffffff'), border: hairline, borderSides: { left: 1, right: 1 } }),
    value('v2si-lap', [72, 890, 306, 44], car('focused', 'lastLapTimeSec'), { ink: 'text', font: [40, 900], letterSpacing: -1, numerals: 'tabular' }, { format: 'lapTime', decimals: 3, fallback: '--:--', ...shrink(20) }),
    element('sectors', 'v2si-bars', [70, 944, 310, 7], { car: selector('focused'), segments: 3, gap: 3 }, { radius: 1 }),
  ])),
  controls: [
    nameStyle('surname', 'v2si-nm'),
    show('number', 'v2si-num', 'v2si-numbg'),
    panelColour({ 'v2si-card': 'fill', 'v2si-hd': 'fill', 'v2si-posbg': 'fill', 'v2si-numbg': 'fill', 'v2si-lapbg': 'fill' }),
    entrance(['v2si-card', 'v2si-hd']),
  ],
});

/**
 * The stops run from a light centre over the full green at 0.6 to a dark edge, which makes the
 * flat circle look lit. A radius of 23 is half the side of 46 and so gives a circle. The border is
 * the middle green, #2ed573, written as rgba(46,213,115) to make it slightly transparent; the card
 * around it uses the same green at 0.5.
 */
const lamp: Look = {
  fill: radial([0, '#9affc2'], [0.6, '#2ed573'], [1, '#16924a']),
  radius: 23,
  borderWidth: 2,
  border: 'rgba(46,213,115,0.8)',
};
/**
 * Four lamps, 62 apart from left edge to left edge: they begin at 838, 900, 962 and 1024, with 16
 * between them, and the last ends at 1070. The last argument of the move grows by 90 with each
 * place, 0, 90, 180 and 270, so they light up one after the other; undefined leaves the easing
 * unset to get there. They are built outside the template because it needs them twice, as elements
 * and for the ids in the entrance control.
 */
const lamps = [0, 1, 2, 3].map((place) =>
  panel(`v2gl-lamp-${place}`, [838 + place * 62, 548, 46, 46], lamp, {
    enter: move('fade', 350, undefined, place * 90),
  }),
);
/** Only for the moment: the flag itself stays out much longer, and another one may follow at once. */
const justGreen = allOf(when(session('flag'), 'eq', 'green'), when(trigger('green', 'active'), 'eq', true));

// biome-ignore format: one element a line
const greenLight = template('qorV2GreenLight', {
  name: ['Broadcast green flag', 'Broadcast: grüne Flagge', 'Bandera verde broadcast', 'Bandeira verde broadcast'],
  about: ['Celebrates the start and every restart for a moment', 'Feiert den Start und jeden Restart einen Moment lang', 'Celebra por un momento la salida y cada relanzamiento', 'Celebra por um momento a largada e cada relargada'],
  category: 'qorBroadcastV2',
  purpose: 'events',
  // Race control's word: the flag alone turns green after every local yellow, too.
  triggers: [{ id: 'green', source: session('latestCueKind'), fireOn: ['green'], holdMs: 2500 }],
  elements: shownWhile(justGreen, laidOut([
    panel('v2gl-card', [584, 340, 752, 280], { fill: broadcastCard.fill, radius: 10, borderWidth: 1, border: 'rgba(46,213,115,0.5)' }, { enter: move('scale', 350, 'ease-out') }),
  ], [
    text('v2gl-kicker', [600, 368, 720, 28], words('GREEN FLAG', 'GRÜNE FLAGGE', 'BANDERA VERDE', 'BANDEIRA VERDE'), { ink: 'accent', font: [22, 800], uppercase: true, align: 'center', letterSpacing: 9 }),
    text('v2gl-main', [600, 396, 720, 132], words('GO', 'LOS', 'YA', 'VAI'), { ink: 'live', font: [120, 900], align: 'center', letterSpacing: 5 }),
    ...lamps,
  ])),
  controls: [
    accent({ 'v2gl-kicker': 'colorStyle' }),
    title('v2gl-kicker', 60),
    entrance(['v2gl-card', ...lamps.map(({ id }) => id)]),
  ],
});

/**
 * A fixed colour instead of a theme one, for the rule at the left edge and the field behind the
 * count. The template has no accent control, so both stay amber; its panel colour control changes
 * the digits on the field.
 */
const amber = '#ffb020';

// biome-ignore format: one element a line
const cautionCounter = template('qorV2CautionCounter', {
  name: ['Broadcast caution counter', 'Broadcast-Gelbphasen', 'Contador de amarillas broadcast', 'Contador de amarelas broadcast'],
  about: ['How many cautions the race has had', 'Wie viele Gelbphasen das Rennen schon hatte', 'Cuántas amarillas ha tenido la carrera', 'Quantas amarelas a corrida já teve'],
  category: 'qorBroadcastV2',
  purpose: 'events',
  elements: laidOut([
    panel('v2cc-card', [40, 36, 234, 54], { fill: broadcastCard.fill, radius: 6 }, { enter: move('slide left', 350, 'ease-out') }),
    panel('v2cc-rule', [40, 36, 4, 54], { fill: amber, ...leftCorners }),
  ], [
    text('v2cc-label', [60, 54, 120, 20], words('CAUTIONS', 'GELBPHASEN', 'AMARILLAS', 'AMARELAS'), { ink: 'textDim', font: [17, 800], uppercase: true, letterSpacing: 1.4 }, shrink(12)),
    panel('v2cc-countbg', [194, 46, 62, 36], { fill: amber, radius: 4 }),
    // Whoever began to count in mid-race doesn't know.
    value('v2cc-count', [194, 47, 62, 34], session('cautionCount'), { ink: '#0c1016', font: [30, 900], align: 'center', numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(15) }),
  ], 0),
  controls: [panelColour({ 'v2cc-count': 'colorStyle' }), entrance(['v2cc-card', 'v2cc-rule'])],
});

/**
 * Staying within the class matters, because the gap in the middle of the card is the focused car's
 * interval in its class. With the car ahead overall, picture and gap could belong to different
 * cars. The head reads its class position too: with that car third, it says for which place the
 * two are fighting, not where the focused car is now.
 */
const carAhead: CarSelector = { type: 'focusedAhead', inClass: true };
/**
 * For the small words above the lap times and the gap. The gap word sets its letter spacing to 1
 * after the spread; written before it, the 0.6 from here would win.
 */
const label: Look = { ink: 'textDim', font: [13, 800], align: 'center', letterSpacing: 0.6 };
/**
 * Last and best lap on both sides, four values in all. Tabular numerals let times of the same
 * length line up and keep them still when a new lap comes in.
 */
const lapTime: Look = { ink: 'text', font: [16, 800], align: 'center', numerals: 'tabular' };
/**
 * Fills panels that are one pixel thin, the line above the times and the one between them.
 * Elsewhere the same hairline serves as a border, but these panels are nothing but the line.
 */
const separator: Look = { fill: hairline };

/** Where it begins, and where the parts stand that keep to the outer edge or to the middle of a time. */
interface SideLefts {
  /**
   * Left edge of the side, which is 318 wide. The left one runs from 580 to 898, then comes the
   * gap column of 124, and the right one runs from 1022 to 1340, the right edge of the card. A
   * change of one width has to be carried through all three.
   */
  readonly x: number;
  /**
   * Keeps 8 from the outer edge: 588 is 580 + 8 on the left, and on the right 1278 + 54 ends at
   * 1332, 8 before 1340.
   */
  readonly badge: number;
  /**
   * The bar is 3 wide and touches the outer edge: 580 on the left, 1337 on the right, where it
   * ends at 1340.
   */
  readonly rail: number;
  /**
   * The box of this word is 229.7 wide, more than the 159 of the time below it, so it has to start
   * further left for both to share a middle. On the left side the time's middle is 580 + 79.5 =
   * 659.5, and 659.5 less half of 229.7 gives about 544.6, outside the card. The centred word
   * itself stays inside.
   */
  readonly last: number;
  /**
   * Reckoned like last, but for the second half of the side: the middle is 580 + 159 + 79.5 =
   * 818.5, less 114.85, about 703.6.
   */
  readonly best: number;
}

/**
 * Builds one half of the battle card, once for the car ahead and once for the focused car. What
 * isn't mirrored is counted from x; the other four lefts are handed in. From top to bottom it
 * holds the picture down to 631, the name row down to 661 and the times down to 705, where the
 * card ends. Backgrounds come before what stands on them, and that order should be kept. It
 * returns 16 parts, so a part added here counts twice towards the forty.
 */
function battleSide(side: 'l' | 'r', who: CarSelector, { x, badge, rail, last, best }: SideLefts) {
  // Gives ids such as v2bc-l-name. The controls and the entrance list spell these out as plain
  // strings, so a renamed part has to be renamed there for both sides.
  const id = (part: string) => `v2bc-${side}-${part}`;
  // Bound to the car instead of fixed, so the wash behind the picture, the line under it and the
  // bar in the name row all follow the class of whichever car is shown.
  const colour = bound(car(who, 'classColor'));
  // Both times of a side take the same options, so they can't drift apart in precision or in what
  // they show without a lap. As const keeps 'lapTime' a literal type; in a plain object it would
  // widen to string.
  const threeDecimals = { format: 'lapTime', decimals: 3, ...dash, ...shrink(12) } as const;
  // biome-ignore format: one element a line
  return [
    panel(id('wash'), [x, 452, 318, 179], { fill: linear(120, colour, 'rgba(0,0,0,0)') }),
    element('carRender', id('car'), [x, 452, 318, 179], { car: who, fallback: 'numberBadge', fit: 'contain', enter: move('fade', 350) }),
    panel(id('edge'), [x, 629, 318, 2], { fill: colour }),
    panel(id('badgebg'), [badge, 460, 54, 24], { fill: faded('panel', 0.95), radius: 4, borderWidth: 1, border: hairline }),
    value(id('badge'), [badge, 463, 54, 20], car(who, 'classPosition'), { ink: 'text', font: [17, 900], align: 'center', numerals: 'tabular' }, { format: 'integer', prefix: 'P', ...hide, ...shrink(12) }),
    panel(id('tagbg'), [x, 631, 318, 30], { fill: 'panel' }),
    panel(id('rail'), [rail, 631, 3, 30], { fill: colour }),
    value(id('num'), [x + 14, 638, 62, 18], car(who, 'carNumber'), { ink: 'text', font: [14, 900] }, { prefix: '#', ...shrink(12) }),
    value(id('name'), [x + 80, 638, 152, 18], car(who, 'driverName'), { ink: 'text', font: [14, 700], uppercase: true }, { format: 'lastName', ...shrink(10) }),
    value(id('cls'), [x + 232, 638.5, 76, 17], car(who, 'className'), { ink: 'textDim', font: [13, 800], uppercase: true, align: 'right', letterSpacing: 0.6 }, { ...hide, ...shrink(12) }),
    panel(id('strule'), [x, 661, 318, 1], separator),
    panel(id('mid'), [x + 159, 661, 1, 44], separator),
    text(id('lastk'), [last, 666.5, 229.7, 17], words('LAST', 'LETZTE', 'ÚLTIMA', 'ÚLTIMA'), label, shrink(12)),
    value(id('lastv'), [x, 682, 159, 18], car(who, 'lastLapTimeSec'), lapTime, threeDecimals),
    text(id('bestk'), [best, 666.5, 229.7, 17], words('BEST', 'BESTE', 'MEJOR', 'MELHOR'), label, shrink(12)),
    value(id('bestv'), [x + 159, 682, 159, 18], car(who, 'bestLapTimeSec'), lapTime, threeDecimals),
  ];
}

/** Says by itself that cars race, and how close is close: each of the card's forty parts needs no more than this. */
const isChasing = when(car('focused', 'battleRole'), 'in', ['attacking', 'both'], 2000);
/** Its forty parts would take seconds at the pace of smaller cards. */
const battleStaggerMs = 10;

// biome-ignore format: one element a line
const battleCard = template('qorV2BattleCard', {
  name: ['Broadcast battle', 'Broadcast-Duell', 'Duelo broadcast', 'Disputa broadcast'],
  about: ['Comes up when the car on screen closes in on the one ahead in its class', 'Erscheint, wenn das Auto im Bild das vor ihm in der Klasse einholt', 'Aparece cuando el coche en pantalla alcanza al que va delante en su clase', 'Aparece quando o carro na tela alcança o da frente na classe'],
  category: 'qorBroadcastV2',
  purpose: 'events',
  staggerMs: battleStaggerMs,
  elements: shownWhile(isChasing, laidOut([
    panel('v2bc-card', [580, 420, 760, 285], { ...popupCard, radius: 8 }, { enter: move('slide bottom', 350, 'ease-out'), exit: move('slide bottom', 260, 'ease-in') }),
    panel('v2bc-head', [580, 420, 760, 32], { fill: mixed('panel', 0.985, '#ffffff'), radiusCorners: { tl: 8, tr: 8 }, border: 'accent', borderSides: { bottom: 2 } }),
  ], [
    text('v2bc-tag', [548.7, 428.5, 407.3, 17], words('BATTLE', 'DUELL', 'DUELO', 'DISPUTA'), { ink: 'accent', font: [13, 900], letterSpacing: 2, uppercase: true, align: 'right' }, shrink(12)),
    value('v2bc-for', [968, 428.5, 372, 17], car(carAhead, 'classPosition'), { ink: 'textDim', font: [13, 800], letterSpacing: 1.5, uppercase: true, numerals: 'tabular' }, { format: 'ordinal', prefix: 'FOR ', ...hide, ...shrink(12) }),
    ...battleSide('l', carAhead, { x: 580, badge: 588, rail: 580, last: 544.6, best: 703.6 }),
    panel('v2bc-gaptint', [898, 452, 124, 253], { fill: faded('accent', 0.08) }),
    panel('v2bc-gapline', [898, 452, 124, 253], { border: hairline, borderSides: { left: 1, right: 1 } }),
    text('v2bc-gapk', [870.5, 537.5, 179.1, 17], words('GAP', 'ABST.', 'DIF', 'DIF'), { ...label, letterSpacing: 1 }, shrink(12)),
    value('v2bc-gapv', [898, 554, 124, 40], car('focused', 'classIntervalSec'), { ink: 'accent', font: [34, 900], align: 'center', letterSpacing: -1, numerals: 'tabular' }, { format: 'gap', suffix: 's', ...dash, ...shrink(17) }),
    ...battleSide('r', selector('focused'), { x: 1022, badge: 1278, rail: 1337, last: 986.6, best: 1145.7 }),
  ], battleStaggerMs)),
  controls: [
    accent({ 'v2bc-head': 'borderColorStyle', 'v2bc-tag': 'colorStyle', 'v2bc-gaptint': 'fill', 'v2bc-gapv': 'colorStyle' }),
    nameStyle('surname', 'v2bc-l-name', 'v2bc-r-name'),
    show('class', 'v2bc-l-cls', 'v2bc-r-cls'),
    show('number', 'v2bc-l-num', 'v2bc-r-num'),
    show('lap-time', 'v2bc-l-lastv', 'v2bc-l-bestv', 'v2bc-r-lastv', 'v2bc-r-bestv'),
    panelColour({ 'v2bc-head': 'fill' }),
    entrance(['v2bc-card', 'v2bc-head', 'v2bc-l-car', 'v2bc-r-car']),
  ],
});

/**
 * The way out for the templates above, whose constants stay private. The test of the green flag
 * looks its board up here by the id qorV2GreenLight, so that id can't change without the test.
 */
export const broadcastRaceState: readonly LibraryTemplate[] = [
  sectorInfo,
  greenLight,
  cautionCounter,
  battleCard,
];
