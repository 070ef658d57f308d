// Pictures for posts: results.

import { teamStrip } from '../boards/pieces.ts';
import { championshipRows, driverAndTeam } from '../championship/pieces.ts';
import { accent, nameStyle, onAir, panelColour, show, title } from '../kit/controls.ts';
import { car, standing, when } from '../kit/data.ts';
import {
  dash,
  element,
  exactLap,
  hide,
  known,
  panel,
  shrink,
  standings,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, type Look, mixed, type Paint } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { label, portrait, resultFrame, square, statBand, statFigure, tile } from './pieces.ts';

/** Of a result: a tenth would make a close finish "+0.0". */
const margin = { format: 'raceGap', decimals: 3 } as const;
/**
 * Has no font, because the size depends on the card: 116 for the winner, 72 for the fastest lap,
 * 64 and 40 on the podium, 34 in lists. Spread it first and add the font after it, as the later
 * key wins. A change of ink or capitals here reaches the driver names of all the cards below.
 */
const name: Look = { ink: 'text', uppercase: true };
/**
 * The dimmer ink sets the team apart from the driver beside it. Again each use adds its own font,
 * smaller than that of the name it goes with: 38 to 116 on the winner's card, 30 to 64 and 24 to
 * 40 on the podium, 20 to 34 in the championship.
 */
const team: Look = { ink: 'textDim', uppercase: true };
/**
 * Tabular digits are all equally wide, so numbers that are aligned right and have the same count
 * of decimals line up digit under digit. That is what makes gaps comparable down a list. Ink is
 * left out, as the uses differ in it: 'text' for the gaps on the podium, 'accent' for the time of
 * the fastest lap, 'textDim' in rows.
 */
const figure: Look = { align: 'right', numerals: 'tabular' };

// biome-ignore format: one element a line
const raceWinner = template('socialRaceWinner', {
  name: ['Post: race winner', 'Post: Rennsieger', 'Publicación: ganador', 'Post: vencedor'],
  about: ['Square picture for a post: the winner with margin, best lap and place on the grid. Not for on air', 'Quadratisches Bild für einen Post: der Sieger mit Vorsprung, bester Runde und Startplatz. Nicht für die Sendung', 'Imagen cuadrada para una publicación: el ganador con su ventaja, mejor vuelta y puesto de salida. No es para la emisión', 'Imagem quadrada para um post: o vencedor com vantagem, melhor volta e posição de largada. Não é para a transmissão'],
  category: 'social',
  purpose: 'social',
  canvas: square,
  elements: [
    ...resultFrame('srw', square, words('RACE WINNER', 'RENNSIEGER', 'GANADOR DE LA CARRERA', 'VENCEDOR DA CORRIDA'), { logo: true }),
    element('icon', 'srw-trophy', [680, 250, 360, 360], { name: 'Trophy', icon: 'trophy' }, { ink: 'accent', opacity: 0.07 }),
    panel('srw-team', [72, 268, 12, 362], { fill: bound(car(1, 'teamColor')), radius: 4 }),
    value('srw-num', [108, 268, 170, 76], car(1, 'carNumber'), { fill: 'accent', ink: 'panel', font: [56, 900], radius: 8, align: 'center', numerals: 'tabular' }, { name: 'Car number', prefix: '#', ...hide, ...shrink(28) }),
    value('srw-name', [108, 364, 900, 266], car(1, 'driverName'), { ...name, font: [116, 900] }, { ...hide, ...shrink(46), maxLines: 2 }),
    value('srw-team-name', [300, 284, 708, 50], car(1, 'team'), { ...team, font: [38, 600], letterSpacing: 2 }, { ...hide, ...shrink(19) }),
    ...statBand('srw', 670, [
      ['margin', 'Won by', words('WON BY', 'GEWONNEN MIT', 'GANÓ POR', 'VENCEU POR'), car(2, 'gapToLeaderSec'), { ...margin, ...dash }],
      ['best', 'Best lap', words('BEST LAP', 'BESTE RUNDE', 'MEJOR VUELTA', 'MELHOR VOLTA'), car(1, 'bestLapTimeSec'), { ...exactLap, ...dash }],
      ['grid', 'Started', words('STARTED', 'GESTARTET', 'SALIÓ', 'LARGOU'), car(1, 'startPosition'), { format: 'ordinal', ...dash }],
    ]),
  ],
  controls: [
    onAir(accent({ 'srw-stripe': 'fill', 'srw-num': 'fill', 'srw-trophy': 'colorStyle' })),
    onAir(title('srw-title')),
    onAir(nameStyle('full', 'srw-name')),
    onAir(show('team', 'srw-team-name')),
    panelColour({ 'srw-bg': 'fill' }),
    show('logo', 'srw-logo'),
  ],
});

/**
 * Keeps the radius of `tile` and replaces only its fill, which is why fill comes after the spread;
 * the other way round the fill of `tile` would win. All four panels that use it are also listed in
 * the podium's panelColour control together with the background, so a further card has to be added
 * there to change colour with them.
 */
const podiumTile: Look = { ...tile, fill: mixed('panel', 0.94, '#ffffff') };
/**
 * The ink is a fixed dark colour and not one of the theme, because the discs behind it have fixed
 * colours too: a light ink from a theme could vanish on them. Fill, font and radius come from the
 * use. The radius has to be half of the side to give a circle: 60 for the box of 120, 38 for the
 * one of 76.
 */
const disc: Look = { ink: '#0c1016', align: 'center' };

/**
 * Second and third place differ only in x, number and metal, so one function draws both. The cards
 * are 456 wide: from 72 to 528 and from 552 to 1008, with 24 between them and the same outer edges
 * as the winner's card. Inside, the gap ends at x + 230 + 200 = x + 430, as do name and team at x
 * + 34 + 396. The ids end in the place, and the podium's controls spell them out, as in
 * 'spd-gap2'. First place is drawn apart, since it has a larger card and no gap to a leader.
 */
function runnerUp(place: 2 | 3, x: number, metal: Paint) {
  // biome-ignore format: one element a line
  return [
    panel(`spd-card${place}`, [x, 476, 456, 236], podiumTile),
    teamStrip(`spd-bar${place}`, place, 'left', [x, 476, 10, 236], 8),
    text(`spd-pos${place}`, [x + 34, 500, 76, 76], `${place}`, { ...disc, fill: metal, font: [50, 900], radius: 38 }),
    value(`spd-name${place}`, [x + 34, 590, 396, 62], car(place, 'driverName'), { ...name, font: [40, 800] }, { ...hide, ...shrink(20), maxLines: 2 }),
    value(`spd-team${place}`, [x + 34, 658, 396, 34], car(place, 'team'), { ...team, font: [24, 600] }, { ...hide, ...shrink(12) }),
    value(`spd-gap${place}`, [x + 230, 510, 200, 56], car(place, 'gapToLeaderSec'), { ...figure, ink: 'text', font: [40, 800] }, { name: `Gap P${place}`, ...margin, ...hide, ...shrink(20) }),
  ];
}

// biome-ignore format: one element a line
const podium = template('socialPodium', {
  name: ['Post: podium', 'Post: Podium', 'Publicación: podio', 'Post: pódio'],
  about: ['Square picture for a post: the first three and the fastest lap. Not for on air', 'Quadratisches Bild für einen Post: die ersten drei und die schnellste Runde. Nicht für die Sendung', 'Imagen cuadrada para una publicación: los tres primeros y la vuelta rápida. No es para la emisión', 'Imagem quadrada para um post: os três primeiros e a volta mais rápida. Não é para a transmissão'],
  category: 'social',
  purpose: 'social',
  canvas: square,
  elements: [
    ...resultFrame('spd', square, words('PODIUM', 'PODIUM', 'PODIO', 'PÓDIO'), { logo: true }),
    panel('spd-card1', [72, 262, 936, 190], podiumTile),
    teamStrip('spd-bar1', 1, 'left', [72, 262, 12, 190], 8),
    text('spd-pos1', [112, 297, 120, 120], '1', { ...disc, fill: '#f0c000', font: [80, 900], radius: 60 }),
    value('spd-name1', [262, 296, 720, 76], car(1, 'driverName'), { ...name, font: [64, 800] }, { ...hide, ...shrink(32) }),
    value('spd-team1', [262, 378, 720, 40], car(1, 'team'), { ...team, font: [30, 600] }, { ...hide, ...shrink(15) }),
    ...runnerUp(2, 72, '#c8ced6'),
    ...runnerUp(3, 552, '#cd7f32'),
    panel('spd-fl-card', [72, 736, 936, 140], podiumTile, { name: 'Fastest lap' }),
    element('icon', 'spd-fl-icon', [104, 770, 72, 72], { name: 'Stopwatch', icon: 'stopwatch' }, { ink: 'accent' }),
    text('spd-fl-k', [204, 762, 500, 32], known('FASTEST LAP', 'overlay.fastestLap.title'), label, { name: 'Fastest lap label', ...shrink(12) }),
    value('spd-fl-name', [204, 796, 520, 54], car('fastestLapHolder', 'driverName'), { ...name, font: [44, 800] }, { name: 'Fastest lap driver', ...hide, ...shrink(22) }),
    value('spd-fl-time', [740, 778, 240, 64], car('fastestLapHolder', 'bestLapTimeSec'), { ...figure, ink: 'accent', font: [56, 900] }, { name: 'Fastest lap time', ...exactLap, ...hide, ...shrink(28) }),
  ],
  controls: [
    accent({ 'spd-stripe': 'fill', 'spd-fl-icon': 'colorStyle', 'spd-fl-time': 'colorStyle' }),
    nameStyle('full', 'spd-name1', 'spd-name2', 'spd-name3'),
    panelColour({ 'spd-bg': 'fill', 'spd-card1': 'fill', 'spd-card2': 'fill', 'spd-card3': 'fill', 'spd-fl-card': 'fill' }),
    title('spd-title', 60),
    show('logo', 'spd-logo'),
    show('gap', 'spd-gap2', 'spd-gap3'),
  ],
});

/** All names of a list have one size: long ones get narrower letters. */
const listName = { ...name, font: [34, 800] } as const satisfies Look;
/**
 * For the position in the top ten and the rank in the championship, both in a box of 80 that
 * starts at 24. Centred, so that "1" and "10" share the axis at 64. The accent controls of both
 * lists recolour it through 'colorStyle', so it has an ink and no fill.
 */
const rowPlace: Look = { ink: 'accent', font: [48, 900], align: 'center', numerals: 'tabular' };
/**
 * Takes alignment and digits from `figure` and stays dim, so that the name leads in a row. Gaps
 * and points both use it in the box [752, 20, 160, 44], which ends at 912, that is 24 before the
 * edge of the card. The box has to hold a gap with three decimals as well as points with " PTS"
 * behind them; shrink(16) lets the letters go down to half of 32 for that.
 */
const rowFigure: Look = { ...figure, ink: 'textDim', font: [32, 700] };
/**
 * Nearer to the panel colour than the tiles of the podium, with 0.97 in place of 0.94, and with
 * the radius of `tile`. The card is 84 high, and the same 84 is given to the list as the height of
 * a row. Ten rows with 8 between them need 840 + 72 = 912 and fit the 920 of the list, which ends
 * at 1170, above the footer rule at 1350 - 132 = 1218.
 */
const rowTile: Look = { ...tile, fill: mixed('panel', 0.97, '#ffffff') };
/**
 * Takes the id because each list needs one of its own: 'stt-bar' and 'sch-bar'. 'row' stands where
 * the podium passes a fixed place, so the strip belongs to whichever car its row shows. The box
 * counts from the corner of the row, not of the canvas, and its height has to follow that of the
 * card, 84.
 */
const rowBar = (id: string) => teamStrip(id, 'row', 'left', [0, 0, 10, 84], 8);

// biome-ignore format: one element a line
const topTen = template('socialTopTen', {
  name: ['Post: top ten', 'Post: Top 10', 'Publicación: los diez primeros', 'Post: os dez primeiros'],
  about: ['Upright picture for a post: the first ten with their gaps. Not for on air', 'Hochformatiges Bild für einen Post: die ersten zehn mit ihren Abständen. Nicht für die Sendung', 'Imagen vertical para una publicación: los diez primeros con sus diferencias. No es para la emisión', 'Imagem vertical para um post: os dez primeiros com suas diferenças. Não é para a transmissão'],
  category: 'social',
  purpose: 'social',
  canvas: portrait,
  elements: [
    ...resultFrame('stt', portrait, words('RESULTS', 'ERGEBNIS', 'RESULTADOS', 'RESULTADO'), { logo: false }),
    standings('stt-rows', [72, 250, 936, 920], [10, 84, 8], [
      panel('stt-card', [0, 0, 936, 84], rowTile),
      rowBar('stt-bar'),
      value('stt-pos', [24, 14, 80, 56], car('row', 'position'), rowPlace, { format: 'integer', ...shrink(24) }),
      value('stt-name', [124, 16, 616, 52], car('row', 'driverName'), listName, shrink(listName.font[0])),
      value('stt-gap', [752, 20, 160, 44], car('row', 'gapToLeaderSec'), rowFigure, { ...margin, ...hide, ...shrink(16), visible: when(car('row', 'position'), 'neq', 1) }),
    ]),
  ],
  controls: [
    accent({ 'stt-stripe': 'fill', 'stt-pos': 'colorStyle' }),
    nameStyle('full', 'stt-name'),
    show('gap', 'stt-gap'),
    panelColour({ 'stt-bg': 'fill', 'stt-card': 'fill' }),
    title('stt-title', 60),
  ],
});

// biome-ignore format: one element a line
const fastestLap = template('socialFastestLap', {
  name: ['Post: fastest lap', 'Post: schnellste Runde', 'Publicación: vuelta rápida', 'Post: volta mais rápida'],
  about: ['Square picture for a post: the fastest lap and who drove it. Not for on air', 'Quadratisches Bild für einen Post: die schnellste Runde und wer sie fuhr. Nicht für die Sendung', 'Imagen cuadrada para una publicación: la vuelta rápida y quién la hizo. No es para la emisión', 'Imagem quadrada para um post: a volta mais rápida e quem a fez. Não é para a transmissão'],
  category: 'social',
  purpose: 'social',
  canvas: square,
  elements: [
    ...resultFrame('sfl', square, words('FASTEST LAP', 'SCHNELLSTE RUNDE', 'VUELTA RÁPIDA', 'VOLTA MAIS RÁPIDA'), { logo: true }),
    element('icon', 'sfl-icon', [72, 300, 140, 140], { name: 'Stopwatch', icon: 'stopwatch' }, { ink: 'accent' }),
    value('sfl-time', [240, 276, 768, 180], car('fastestLapHolder', 'bestLapTimeSec'), { ink: 'accent', font: [160, 900], numerals: 'tabular' }, { ...exactLap, ...hide, ...shrink(80) }),
    panel('sfl-team', [72, 500, 12, 150], { fill: bound(car('fastestLapHolder', 'teamColor')), radius: 4 }),
    value('sfl-name', [108, 494, 900, 90], car('fastestLapHolder', 'driverName'), { ...name, font: [72, 900] }, { ...hide, ...shrink(36) }),
    value('sfl-team-name', [108, 590, 900, 56], car('fastestLapHolder', 'team'), { ...team, font: [40, 600], letterSpacing: 2 }, { ...hide, ...shrink(20) }),
    ...statBand('sfl', 702, [
      ['class', 'Class', words('CLASS', 'KLASSE', 'CLASE', 'CLASSE'), car('fastestLapHolder', 'className'), { visible: when(car('fastestLapHolder', 'className'), 'isSet') }],
      ['car', 'Car', words('CAR', 'AUTO', 'COCHE', 'CARRO'), car('fastestLapHolder', 'carNumber'), { prefix: '#' }],
      ['pos', 'Position', words('POSITION', 'POSITION', 'POSICIÓN', 'POSIÇÃO'), car('fastestLapHolder', 'position'), { format: 'ordinal', ...dash }],
    ]),
    // A race without classes leaves room for the lap.
    ...statFigure('sfl', 702, 0, ['lap', 'Lap', words('LAP', 'RUNDE', 'VUELTA', 'VOLTA'), car('fastestLapHolder', 'bestLapNum'), { format: 'integer', ...dash, visible: when(car('fastestLapHolder', 'className'), 'isEmpty') }]),
  ],
  controls: [
    accent({ 'sfl-stripe': 'fill', 'sfl-time': 'colorStyle', 'sfl-icon': 'colorStyle' }),
    nameStyle('full', 'sfl-name'),
    panelColour({ 'sfl-bg': 'fill' }),
    title('sfl-title', 60),
    show('logo', 'sfl-logo'),
  ],
});

// biome-ignore format: one element a line
const championship = template('socialChampionship', {
  name: ['Post: championship', 'Post: Meisterschaft', 'Publicación: campeonato', 'Post: campeonato'],
  about: ['Upright picture for a post: the first ten of the championship. Not for on air', 'Hochformatiges Bild für einen Post: die ersten zehn der Meisterschaft. Nicht für die Sendung', 'Imagen vertical para una publicación: los diez primeros del campeonato. No es para la emisión', 'Imagem vertical para um post: os dez primeiros do campeonato. Não é para a transmissão'],
  category: 'social',
  purpose: 'social',
  canvas: portrait,
  elements: [
    ...resultFrame('sch', portrait, words('STANDINGS', 'WERTUNG', 'POSICIONES', 'PONTUAÇÃO'), { logo: false }),
    championshipRows('sch-rows', [72, 250, 936, 920], [10, 84, 8], [
      panel('sch-card', [0, 0, 936, 84], rowTile),
      rowBar('sch-bar'),
      value('sch-rank', [24, 14, 80, 56], standing('row', 'rank'), rowPlace, { format: 'integer', ...dash, ...shrink(24) }),
      driverAndTeam('sch', [[124, 8, 616, 46], listName], [[124, 54, 616, 24], { ...team, font: [20, 600], letterSpacing: 1 }], listName.font[0]),
      value('sch-points', [752, 20, 160, 44], standing('row', 'points'), rowFigure, { suffix: ' PTS', ...hide, ...shrink(16) }),
    ], { font: [32] }, { rowMotion: 'reflow' }),
  ],
  controls: [
    accent({ 'sch-stripe': 'fill', 'sch-rank': 'colorStyle' }),
    nameStyle('full', 'sch-name'),
    show('team', 'sch-team'),
    panelColour({ 'sch-bg': 'fill', 'sch-card': 'fill' }),
    title('sch-title', 60),
  ],
});

/**
 * Each card has a prefix of its own for its ids, and its controls use the same ids. Two places in
 * the cards are easy to break. The winner's margin is read from car 2, as its gap to the leader is
 * what the winner won by; car 1 has none to show. On the fastest lap card, class and lap number
 * share column 0: one is visible if className is set, the other if it is empty, so change both
 * conditions together. statFigure hands the condition on to the label, which keeps the two labels
 * from overlapping as well.
 */
export const socialResults: readonly LibraryTemplate[] = [
  raceWinner,
  podium,
  topTen,
  fastestLap,
  championship,
];
