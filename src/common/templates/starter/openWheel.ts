// Graphics of open-wheel series, which belong together.
import {
  accent,
  choice,
  entrance,
  nameStyle,
  onAir,
  panelColour,
  rows,
  show,
  title,
} from '../kit/controls.ts';
import { car, ifRowInPits, selector, session, when } from '../kit/data.ts';
import {
  dash,
  element,
  hide,
  move,
  onCard,
  panel,
  shrink,
  standings,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, linear, mixed } from '../kit/look.ts';
import { accentChip, carbon, graphite } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/** The panel colour, a little lighter to the right. */
const card = (share: number) => linear(90, 'panel', mixed('panel', share, '#ffffff'));
/**
 * Runs from the first accent colour on the left to the second on the right, in the same direction
 * as the card gradient above. Both towers share it for the line under their header, so they change
 * together. Its panels repeat the x and width of the header, 48 and 452 in the race, 48 and 470 in
 * qualifying, and must follow when a header is resized. In the race the line covers the last 4
 * units of the header, 160 to 164; in qualifying it starts where the header ends, 120 + 46 = 166.
 * The rows begin 8 and 9 units below it.
 */
const underline = linear(90, 'accent', 'accent2');
/**
 * Shared by the timing strip and the race tower, so a tyre looks alike in both. The const
 * assertion keeps values such as 'circle' and 'hidden' as exact literals; without it they would
 * widen to plain strings and no longer fit an option that takes fixed words. It is spread after
 * the car selector, so a car key added here would replace the focused or row car of both places.
 * The boxes are square to suit the circle: 34 by 34 in the strip, 22 by 22 in the tower, where y
 * 11 centres it in a row of 44, as (44 - 22) / 2 = 11.
 */
const tyre = { shape: 'circle', showLabel: true, fallback: 'hidden', labelInk: 'readable' } as const;

// biome-ignore format: one element a line
const lowerThird = template('f1LowerThird', {
  name: ['Open-wheel driver', 'Formel-Fahrer', 'Piloto de fórmula', 'Piloto de fórmula'],
  about: ['Names the driver on screen, with the team and the gap to the leader', 'Nennt den Fahrer im Bild, mit Team und Rückstand zur Spitze', 'Presenta al piloto en pantalla, con su equipo y su diferencia con el líder', 'Apresenta o piloto na tela, com a equipe e a diferença para o líder'],
  category: 'lowerThirds',
  purpose: 'driver',
  pack: 'f1',
  staggerMs: 55,
  elements: [
    panel('f1-panel', [120, 872, 820, 132], { fill: card(0.961), radius: 8 }, { enter: move('slide left', 460, 'ease-out'), exit: move('slide left', 300, 'ease-in') }),
    panel('f1-accent', [120, 872, 16, 132], { fill: bound(car('focused', 'classColor')), radius: 3 }, { enter: move('wipe top', 500, 'ease-out') }),
    value('f1-num', [156, 898, 150, 80], car('focused', 'carNumber'), { ink: 'accent', font: [64, 800] }, { prefix: '#', ...shrink(32), enter: move('scale', 350, 'ease-out') }),
    value('f1-name', [320, 894, 500, 52], car('focused', 'driverName'), { ink: 'text', font: [46, 700], uppercase: true }, { ...shrink(23), enter: move('fade', 380) }),
    value('f1-team', [320, 950, 500, 34], car('focused', 'team'), { ink: 'textDim', font: [26] }, { ...hide, ...shrink(13), enter: move('fade', 420) }),
    value('f1-gap', [828, 902, 96, 72], car('focused', 'gapToLeaderSec'), { ink: 'accent', font: [44, 800], align: 'right', numerals: 'tabular' }, { format: 'gap', ...dash, animateValue: 'count', ...shrink(22), enter: move('fade', 420) }),
  ],
  controls: [
    onAir(accent({ 'f1-num': 'colorStyle', 'f1-gap': 'colorStyle' })),
    onAir(nameStyle('full', 'f1-name')),
    onAir(show('team', 'f1-team')),
    entrance(['f1-panel', 'f1-accent', 'f1-num', 'f1-name', 'f1-team', 'f1-gap']),
    show('gap', 'f1-gap'),
  ],
});

// biome-ignore format: one element a line
const timingStrip = template('f1TimingStrip', {
  name: ['Open-wheel timing strip', 'Formel-Zeitenleiste', 'Barra de tiempos de fórmula', 'Barra de tempos de fórmula'],
  about: ['Position, tyre, gap and sectors of the driver on screen', 'Position, Reifen, Rückstand und Sektoren des Fahrers im Bild', 'Posición, neumático, diferencia y sectores del piloto en pantalla', 'Posição, pneu, diferença e setores do piloto na tela'],
  category: 'lowerThirds',
  purpose: 'timing',
  pack: 'f1',
  staggerMs: 45,
  elements: [
    panel('f1s-card', [120, 916, 620, 72], { fill: card(0.961), radius: 8, shadows: [[0, 2, 8]] }, { enter: move('slide bottom', 420, 'ease-out'), exit: move('slide bottom', 280, 'ease-in') }),
    panel('f1s-stripe', [120, 916, 8, 72], { fill: bound(car('focused', 'classColor')), radius: 3 }, { enter: move('fade', 350) }),
    value('f1s-pos', [144, 932, 56, 40], car('focused', 'position'), { ...accentChip, ink: 'panel', font: [32, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', ...shrink(16), enter: move('scale', 350, 'ease-out') }),
    element('tyre', 'f1s-tyre', [214, 936, 34, 34], { car: selector('focused'), ...tyre, enter: move('fade', 360) }, {}),
    value('f1s-name', [262, 932, 150, 40], car('focused', 'driverName'), { ink: 'text', font: [34, 700], letterSpacing: 2 }, { format: 'abbrev3', ...shrink(17), enter: move('fade', 380) }),
    value('f1s-gap', [430, 936, 150, 32], car('focused', 'gapToLeaderSec'), { ink: 'accent', font: [30, 800], align: 'right', numerals: 'tabular', textStroke: [0.75, 'rgba(0,0,0,0.5)'] }, { format: 'raceGap', fallback: '—', ...shrink(15), enter: move('fade', 420) }),
    element('sectors', 'f1s-sectors', [596, 946, 120, 12], { car: selector('focused'), segments: 3, gap: 4, enter: move('fade', 460) }, { radius: 2 }),
  ],
  controls: [
    accent({ 'f1s-gap': 'colorStyle' }),
    nameStyle('code', 'f1s-name'),
    show('gap', 'f1s-gap'),
    panelColour({ 'f1s-pos': 'colorStyle' }),
    entrance(['f1s-card', 'f1s-stripe', 'f1s-pos', 'f1s-tyre', 'f1s-name', 'f1s-gap', 'f1s-sectors']),
  ],
});

// biome-ignore format: one element a line
const raceElements = onCard([
  panel('f1t-header', [48, 120, 452, 44], carbon, { enter: move('slide left', 350, 'ease-out') }),
  panel('f1t-underline', [48, 160, 452, 4], { fill: underline }, { enter: move('wipe left', 460, 'ease-out') }),
  text('f1t-title', [64, 131, 300, 24], words('TIMING', 'TIMING', 'TIEMPOS', 'TEMPOS'), { ink: '#eef2f6', font: [22, 800], letterSpacing: 3, uppercase: true }, { enter: move('fade', 350) }),
  standings('f1t-rows', [48, 172, 452, 572], [12, 44, 4], [
    panel('f1t-card', [0, 0, 452, 44], { fill: card(0.952), radius: 6, shadows: [[0, 1, 4]] }, { enter: move('fade', 350) }),
    panel('f1t-stripe', [0, 6, 5, 32], { fill: bound(car('row', 'classColor')), radius: 3 }),
    value('f1t-pos', [16, 9, 38, 26], car('row', 'position'), { ...graphite, ink: 'text', font: [21, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', ...shrink(12) }),
    element('tyre', 'f1t-tyre', [66, 11, 22, 22], { car: selector('row'), ...tyre }, { font: [13], borderWidth: 2, border: 'rgba(0,0,0,0.45)' }),
    value('f1t-name', [98, 8, 96, 28], car('row', 'driverName'), { ink: 'text', font: [22, 700], letterSpacing: 1 }, { format: 'abbrev3', ...shrink(12) }),
    value('f1t-gap', [200, 9, 98, 26], car('row', 'gapToLeaderSec'), { ink: 'text', font: [20], align: 'right', numerals: 'tabular', textStroke: [0.6, 'rgba(0,0,0,0.6)'] }, { format: 'raceGap', fallback: '—', ...shrink(12) }),
    element('sectors', 'f1t-sectors', [314, 18, 126, 8], { car: selector('row'), segments: 3, gap: 3 }, { radius: 2 }),
  ]),
]);

// biome-ignore format: one control a line
const raceTower = template('f1Tower', {
  name: ['Open-wheel tower', 'Formel-Tower', 'Torre de fórmula', 'Torre de fórmula'],
  about: ['The race order with tyres, gaps and sectors', 'Die Reihenfolge im Rennen mit Reifen, Abständen und Sektoren', 'Las posiciones de la carrera con neumáticos, diferencias y sectores', 'As posições da corrida com pneus, diferenças e setores'],
  category: 'towers',
  purpose: 'timing',
  pack: 'f1',
  staggerMs: 45,
  elements: raceElements,
  controls: [
    onAir(title('f1t-title')),
    onAir(nameStyle('code', 'f1t-name')),
    entrance(['f1t-header', 'f1t-underline', 'f1t-title']),
    rows(raceElements, 'f1t-rows', [6, 8, 10, 12, 15, 18]),
    show('gap', 'f1t-gap'),
  ],
});

// biome-ignore format: one element a line
const qualifyingElements = onCard([
  panel('q-header', [48, 120, 470, 46], graphite, { enter: move('slide left', 350, 'ease-out') }),
  text('q-title', [62, 133, 250, 22], words('QUALIFYING', 'QUALIFYING', 'CLASIFICACIÓN', 'CLASSIFICAÇÃO'), { ink: 'text', font: [20, 800], letterSpacing: 2, uppercase: true }, { enter: move('fade', 350) }),
  value('q-clock', [328, 128, 174, 30], session('statusCountdown'), { ink: 'accent', font: [26, 800], align: 'right', letterSpacing: 1, numerals: 'tabular', uppercase: true }, { ...hide, ...shrink(13), enter: move('fade', 360) }),
  panel('q-underline', [48, 166, 470, 3], { fill: underline }, { enter: move('wipe left', 460, 'ease-out') }),
  standings('q-rows', [48, 178, 470, 600], [12, 46, 4], [
    panel('q-card', [0, 0, 470, 46], { fill: card(0.936), radius: 6, shadows: [[0, 1, 4]] }, { enter: move('fade', 350) }),
    panel('q-bar', [0, 0, 8, 46], { fill: bound(car('row', 'teamColor')), radius: 3 }),
    value('q-pos', [18, 11, 40, 24], car('row', 'position'), { ...graphite, ink: 'text', font: [22, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', ...shrink(12) }),
    element('image', 'q-logo', [66, 11, 46, 24], { binding: car('row', 'teamLogo'), fit: 'contain', off: true }),
    value('q-name', [66, 9, 170, 28], car('row', 'driverName'), { ink: 'text', font: [24, 700], uppercase: true }, { format: 'lastName', ...shrink(12) }),
    value('q-time', [240, 11, 104, 24], car('row', 'bestLapTimeSec'), { ink: 'text', font: [20, 700], align: 'right', numerals: 'tabular' }, { format: 'lapTime', decimals: 3, fallback: '—', ...shrink(12) }),
    value('q-gap', [348, 13, 66, 20], car('row', 'gapToLeaderSec'), { ink: 'text', font: [16, 700], align: 'right', numerals: 'tabular' }, { format: 'raceGap', decimals: 3, ...hide, ...shrink(12), visible: when(car('row', 'position'), 'neq', 1) }),
    text('q-pit', [420, 11, 30, 24], words('P', 'P', 'P', 'P'), { fill: '#ffd23a', ink: '#0b0d12', font: [18, 800], align: 'center', radius: 4 }, ifRowInPits),
  ]),
]);

// biome-ignore format: one control a line
const qualifyingTower = template('f1QualiTower', {
  name: ['Open-wheel qualifying', 'Formel-Qualifying', 'Clasificación de fórmula', 'Classificação de fórmula'],
  about: ['Best laps, gaps to pole and the time left, for qualifying', 'Beste Runden, Rückstände zur Pole und die verbleibende Zeit, fürs Qualifying', 'Mejores vueltas, diferencias con la pole y tiempo restante, para la clasificación', 'Melhores voltas, diferenças para a pole e tempo restante, para a classificação'],
  category: 'towers',
  purpose: 'timing',
  pack: 'f1',
  staggerMs: 45,
  elements: qualifyingElements,
  controls: [
    onAir(accent({ 'q-clock': 'colorStyle' })),
    onAir(title('q-title')),
    onAir(nameStyle('surname', 'q-name')),
    choice('team-logo', 'Team logo', 'hide', {
      hide: ['Hide', { 'q-logo': { off: true }, 'q-name': { box: [66, 9, 170, 28] } }],
      show: ['Show', { 'q-logo': { off: false }, 'q-name': { box: [120, 9, 116, 28] } }],
    }),
    entrance(['q-header', 'q-title', 'q-clock', 'q-underline']),
    rows(qualifyingElements, 'q-rows', [5, 6, 8, 10, 12, 15]),
  ],
});

/**
 * The first two entries follow the focused car, the two towers repeat a row for each listed car.
 * Row settings read count, height and gap: the race needs 12 × 44 + 11 × 4 = 572, just its box
 * height, and qualifying 12 × 46 + 11 × 4 = 596 of 600. Change height or gap and the box must
 * follow. The logo choice in qualifying swaps two things at once: shown, the logo fills 66 to 112
 * and the name moves to 120 with width 116; hidden, the name takes 66 with width 170. Both end at
 * 236, clear of the time at 240.
 */
export const openWheelPack: readonly LibraryTemplate[] = [
  lowerThird,
  timingStrip,
  raceTower,
  qualifyingTower,
];
