// The broadcast look: grid and podium.
import { leftCorners } from '../broadcast/cards.ts';
import { accent, entrance, nameStyle, show, title } from '../kit/controls.ts';
import { car, raceIsOver, when } from '../kit/data.ts';
import {
  type Box,
  dash,
  element,
  hide,
  move,
  panel,
  shownWhile,
  shrink,
  standings,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, type Look, linear, mixed, type Paint } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { backdrop, heading, leagueMark, trackName } from './board.ts';

/**
 * Without as const, fit would widen to string and no longer match the literal options where this
 * is spread.
 */
const ellipsis = { fit: 'ellipsis' } as const;
/**
 * For the texts in the podium's centred row of class, rule and gap. At their full boxes they would
 * need 231 + 8 + 3 + 8 + 231 = 481, more than the 476 of the outer steps, so they have to hug
 * their content.
 */
const hugging = { item: { hug: true }, ...shrink(12) } as const;
/**
 * Both forms of the gap element use this box: the winner gets a word, as there is no gap to a
 * leader, and the others a time. The show control for the gap lists places 2 and 3 and leaves the
 * word alone. The stack does the placing, hence 0, 0.
 */
const gapBox: Box = [0, 0, 231, 31];
/**
 * Shared by the car pictures of both boards. The grid has no number text, so its number control
 * points at the picture. Its rows fill their box exactly: 24 cars in two columns give 12 each, 12
 * × 70 + 11 × 6 = 906, plus the stagger of 24 makes 930; across, 2 × 900 + 24 = 1824. Changing a
 * height, gap or the stagger means changing the box too.
 */
const badge = { fallback: 'numberBadge', fit: 'contain' } as const;

// biome-ignore format: one element a line
const grid = template('qorV2Grid', {
  name: ['Broadcast grid', 'Broadcast-Startaufstellung', 'Parrilla broadcast', 'Grid broadcast'],
  about: ['The first 24 cars in start order, in two staggered files', 'Die ersten 24 Autos in Startreihenfolge, in zwei versetzten Reihen', 'Los primeros 24 coches en orden de salida, en dos filas escalonadas', 'Os primeiros 24 carros na ordem de largada, em duas filas alternadas'],
  category: 'qorBroadcastV2',
  purpose: 'results',
  staggerMs: 40,
  elements: [
    backdrop('v2gd-bg', mixed('panel', 0.97, '#ffffff')),
    leagueMark('v2gd-mark', [44, 20, 240, 48]),
    heading('v2gd-title', [310, 28, 700, 34], words('STARTING GRID', 'STARTAUFSTELLUNG', 'PARRILLA DE SALIDA', 'GRID DE LARGADA'), 26, 7),
    trackName('v2gd-track', [1100, 31, 772, 28], 19),
    standings('v2gd-rows', [48, 94, 1824, 930], [24, 70, 6], [
      panel('v2gd-cell', [0, 0, 900, 70], { fill: linear(90, mixed('panel', 0.97, '#ffffff'), 'panel'), radius: 6, shadows: [[0, 8, 24, 'rgba(0,0,0,0.4)']] }),
      panel('v2gd-rail', [0, 0, 5, 70], { fill: bound(car('row', 'classColor')), ...leftCorners }),
      value('v2gd-pos', [14, 15, 66, 40], car('row', 'startPosition'), { ink: 'accent', font: [34, 900], align: 'center', letterSpacing: -1, numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(17) }),
      element('carRender', 'v2gd-car', [92, 7, 118, 56], { car: { type: 'row' }, ...badge }),
      value('v2gd-name', [230, 12, 520, 28], car('row', 'driverName'), { ink: 'text', font: [22, 800], uppercase: true, letterSpacing: 0.4 }, ellipsis),
      value('v2gd-team', [230, 41, 520, 20], car('row', 'team'), { ink: 'textDim', font: [16, 600], uppercase: true, letterSpacing: 1.2 }, { ...hide, ...ellipsis }),
      value('v2gd-cls', [770, 23, 116, 24], car('row', 'className'), { ink: 'textDim', font: [17, 800], uppercase: true, align: 'right', letterSpacing: 1 }, { ...hide, ...shrink(12) }),
    ], { sort: 'startPosition', columns: 2, columnGap: 24, columnStagger: 24, emptyText: 'waiting for telemetry…' }),
  ],
  controls: [
    accent({ 'v2gd-pos': 'colorStyle' }),
    nameStyle('full', 'v2gd-name'),
    show('class', 'v2gd-cls'),
    show('number', 'v2gd-car'),
    show('logo', 'v2gd-mark'),
    title('v2gd-title', 60),
    entrance(['v2gd-bg', 'v2gd-mark']),
  ],
});

/**
 * Measures of one podium place, in screen coordinates. What is the same for all three, such as the
 * team at y 608 and the line at 641, stands in podiumStep.
 */
interface Step {
  /**
   * Goes into the ids, the printed digit and the lookup of the car and its data; 1 also selects
   * the winner's wording.
   */
  readonly place: 1 | 2 | 3;
  /**
   * Reveals from the bottom up: third at 0, second at 250, the winner at 500. The movements last
   * 500, so the winner has arrived at 1000, when the fastest-lap bar sets off.
   */
  readonly delayMs: number;
  /**
   * Top and bottom are the ends of the medal's gradient, glow is the shadow around it.
   */
  readonly metal: readonly [top: Paint, bottom: Paint, glow: Paint];
  /**
   * Has to be square: the radius is half the width, so 75 gives 37.5 and a circle.
   */
  readonly medal: Box;
  /**
   * No x or width, since the digit takes both from the medal. Its box is centred on the medal by
   * hand: 247 + 47 / 2 and 233 + 75 / 2 are both 270.5.
   */
  readonly digit: readonly [y: number, h: number, px: number];
  /**
   * Shares its centre with the texts: 184 + 392 / 2 and 142 + 476 / 2 are both 380.
   */
  readonly car: Box;
  /**
   * The x and width come from texts. The larger winner's name starts higher but ends level with
   * the others: 543 + 56 and 552 + 47 are both 599, just above the team.
   */
  readonly name: readonly [y: number, h: number, px: number];
  /** Left edge and width of the texts. */
  readonly texts: readonly [x: number, w: number];
}

// From left to right.
// biome-ignore format: one step a line
const steps: readonly Step[] = [
  { place: 2, delayMs: 250, metal: ['#eef2f7', '#aab4c0', 'rgba(200,210,220,0.45)'], medal: [343, 233, 75, 75], digit: [247, 47, 39], car: [184, 342, 392, 185], name: [552, 47, 36], texts: [142, 476] },
  { place: 1, delayMs: 500, metal: ['#ffe27a', '#f0b400', 'rgba(240,200,0,0.55)'], medal: [914, 199, 92, 92], digit: [216, 59, 48], car: [729, 308, 462, 219], name: [543, 56, 45], texts: [680, 560] },
  { place: 3, delayMs: 0, metal: ['#f0a878', '#c9743c', 'rgba(224,147,90,0.45)'], medal: [1502, 233, 75, 75], digit: [247, 47, 39], car: [1344, 342, 392, 185], name: [552, 47, 36], texts: [1302, 476] },
];

/**
 * Returns a flat list that the podium joins with flatMap. The car box is left in the rest object
 * and read as step.car, because a parameter named car would hide the imported car() that reads the
 * data. Medal and picture rise while the texts fade in, all with the step's delay. The rule beside
 * the class has no value to be missing, so it carries its own condition on className.
 */
function podiumStep({ place, delayMs, metal, medal, digit, name, texts, ...step }: Step) {
  // Place 1 and part 'gap' give 'v2pd-p1-gap'. The podium's controls name these ids as strings, so
  // a renamed part has to be renamed there.
  const id = (part: string) => `v2pd-p${place}-${part}`;
  const [left, width] = texts;
  // Hides the module's own rising within this function; that one has a fixed delay for the
  // fastest-lap bar.
  const rising = { enter: move('slide bottom', 500, 'ease-out', delayMs) };
  // The undefined stands in the easing's position, so that the delay can be passed after it.
  const fadingIn = { enter: move('fade', 500, undefined, delayMs) };
  const [top, bottom, glow] = metal;
  // biome-ignore format: one element a line
  return [
    panel(id('medal'), medal, { fill: linear(180, top, bottom), radius: medal[2] / 2, shadows: [[0, 0, 34, glow]] }, rising),
    text(id('rank'), [medal[0], digit[0], medal[2], digit[1]], String(place), { ink: '#0c1016', font: [digit[2], 900], align: 'center' }, fadingIn),
    element('carRender', id('car'), step.car, { car: { type: 'byPosition', position: place }, ...badge, shadow: true, ...rising }),
    value(id('name'), [left, name[0], width, name[1]], car(place, 'driverName'), { ink: 'text', font: [name[2], 800], uppercase: true, align: 'center', letterSpacing: 0.7 }, { ...shrink(18), ...fadingIn }),
    value(id('team'), [left, 608, width, 31], car(place, 'team'), { ink: 'textDim', font: [22, 600], uppercase: true, align: 'center', letterSpacing: 2 }, { ...hide, ...ellipsis, ...fadingIn }),
    element('stack', id('line'), [left, 641, width, 31], { name: 'Class and gap', direction: 'row', gap: 8, justify: 'center', align: 'center', ...fadingIn, children: [
      value(id('chip'), [0, 0, 231, 31], car(place, 'className'), { ink: 'textDim', font: [22, 800], uppercase: true, letterSpacing: 1.4 }, { ...hide, ...hugging }),
      panel(id('chiprule'), [0, 0, 3, 25], { fill: bound(car(place, 'classColor')) }, { visible: when(car(place, 'className'), 'isSet') }),
      place === 1
        ? text(id('gap'), gapBox, words('WINNER', 'SIEGER', 'GANADOR', 'VENCEDOR'), { ink: 'accent', font: [22, 900], uppercase: true, letterSpacing: 2 }, hugging)
        : value(id('gap'), gapBox, car(place, 'gapToLeaderSec'), { ink: 'text', font: [22, 800], letterSpacing: 0.8, numerals: 'tabular' }, { format: 'raceGap', ...dash, ...hugging }),
    ] }),
  ];
}

/**
 * Starts when the winner's movement has ended, 500 + 500.
 */
const rising = { enter: move('slide bottom', 500, 'ease-out', 1000) };
/**
 * The tag uses it as it is; the time spreads it and then enlarges the font to 24. The podium's
 * entrance list below is full: 2 ids for the board, 6 for place 2 and 4 for place 1 make 12, so
 * another one needs a place given up.
 */
const flText: Look = { ink: 'accent', font: [22, 900] };

// biome-ignore format: one element a line
const podium = template('qorV2Podium', {
  name: ['Broadcast podium', 'Broadcast-Podium', 'Podio broadcast', 'Pódio broadcast'],
  about: ['The first three and the fastest lap; comes up with the cool-down lap', 'Die ersten drei und die schnellste Runde; erscheint mit der Auslaufrunde', 'Los tres primeros y la vuelta rápida; aparece con la vuelta de enfriamiento', 'Os três primeiros e a volta mais rápida; aparece na volta de desaceleração'],
  category: 'qorBroadcastV2',
  purpose: 'results',
  elements: shownWhile(raceIsOver, [
    backdrop('v2pd-bg', mixed('panel', 0.985, '#ffffff')),
    leagueMark('v2pd-mark', [56, 24, 280, 52]),
    heading('v2pd-title', [360, 34, 700, 38], words('RACE RESULT', 'RENNERGEBNIS', 'RESULTADO DE CARRERA', 'RESULTADO DA CORRIDA'), 28, 8),
    trackName('v2pd-track', [1100, 39, 764, 28], 20),
    ...steps.flatMap(podiumStep),
    panel('v2pd-flbar', [540, 877, 840, 64], { fill: 'panel', radius: 8, border: 'accent', borderSides: { left: 4 } }, rising),
    text('v2pd-fltag', [565, 894, 191, 30], words('FASTEST LAP', 'SCHNELLSTE RUNDE', 'VUELTA RÁPIDA', 'VOLTA MAIS RÁPIDA'), { ...flText, uppercase: true, letterSpacing: 2.2 }, { ...shrink(12), ...rising }),
    value('v2pd-flnum', [780, 893, 82, 31], car('fastestLapHolder', 'carNumber'), { ink: 'text', font: [24, 900] }, { prefix: '#', ...hide, ...shrink(12), ...rising }),
    value('v2pd-flname', [870, 895, 322, 28], car('fastestLapHolder', 'driverName'), { ink: 'text', font: [22, 700], uppercase: true }, { ...hide, ...shrink(12), ...rising }),
    value('v2pd-fltime', [1184, 893, 174, 31], car('fastestLapHolder', 'bestLapTimeSec'), { ...flText, font: [24, 900], align: 'right', numerals: 'tabular' }, { format: 'lapTime', decimals: 3, ...dash, ...shrink(12), ...rising }),
  ]),
  controls: [
    accent({ 'v2pd-p1-gap': 'colorStyle', 'v2pd-flbar': 'borderColorStyle', 'v2pd-fltag': 'colorStyle', 'v2pd-fltime': 'colorStyle' }),
    nameStyle('full', 'v2pd-p2-name', 'v2pd-p1-name', 'v2pd-p3-name', 'v2pd-flname'),
    show('gap', 'v2pd-p2-gap', 'v2pd-p3-gap'),
    show('class', ...steps.flatMap(({ place }) => [`v2pd-p${place}-chip`, `v2pd-p${place}-chiprule`])),
    show('number', 'v2pd-flnum'),
    show('lap-time', 'v2pd-fltime'),
    show('logo', 'v2pd-mark'),
    // A control changes twelve elements at most.
    entrance(['v2pd-bg', 'v2pd-mark', ...['medal', 'rank', 'car', 'name', 'team', 'line'].map((part) => `v2pd-p2-${part}`), 'v2pd-p1-medal', 'v2pd-p1-rank', 'v2pd-p1-car', 'v2pd-p1-name']),
  ],
});

/**
 * The grid's elements carry no condition for the race's state, while the podium's are wrapped in
 * raceIsOver.
 */
export const broadcastCeremony: readonly LibraryTemplate[] = [grid, podium];
