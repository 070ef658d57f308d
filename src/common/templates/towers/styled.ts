// One tower in many styles.
import { accent, accent2, entrance, nameStyle, panelColour, rows, show, title } from '../kit/controls.ts';
import { isLivePicture } from '../kit/data.ts';
import { move, onCard, panel, shrink, standings, text, words } from '../kit/elements.ts';
import { faded, linear, mixed, texture } from '../kit/look.ts';
import { accentChip, carbon } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { code, gap, place, surname, teamBar } from './cells.ts';

/**
 * Draws the same running order in six looks, each made of an element list and a template that
 * wraps it with its controls. Inside a standings block the positions count from the row's own
 * corner, so a card starts at 0, 0, while everything outside is placed on the whole picture.
 * Controls point at elements by id, and each tower has its own id prefix, which keeps the lists
 * apart. This slide is used on header and base panels and on the capsule rows, where
 * `slideIn.enter` is also passed alone as `rowEnter`, because that option takes the move and not
 * the object around it.
 */
const slideIn = { enter: move('slide left', 350, 'ease-out') };
/**
 * Used for titles and row cards, and for the header of the corner tower. The `entrance` controls
 * name only elements outside the rows, and each one named there has an `enter` move of its own:
 * 'nt-title' fades and is listed, while 'pt-title' has no move and is left out. Keep the two in
 * step when a move is added or taken away.
 */
const fadeIn = { enter: move('fade', 350) };
/**
 * Shared by the neon, head-up, carbon and paper towers, which all start at 12 rows; the corner and
 * capsule towers pass shorter lists of their own. Backgrounds drawn outside the rows must be named
 * to `rows` as well. The head-up frame is under `grow` and its two lower corner marks are under
 * `follow`, since they sit on its bottom edge: 120 + 620 = 740, 737 + 3 = 740 and 714 + 26 = 740.
 * The carbon tower has two panels with the same box, and both are under `grow`, so that neither is
 * left at the old height.
 */
const counts = [6, 8, 10, 12, 15, 18];

// biome-ignore format: one element a line
const neonElements = onCard([
  panel('nt-head', [48, 120, 480, 44], { fill: 'panel', radius: 6, shadows: [[0, 0, 18, 'accent']] }, slideIn),
  text('nt-title', [66, 131, 400, 24], words('LIVE TIMING', 'LIVE-TIMING', 'TIEMPOS EN VIVO', 'TEMPOS AO VIVO'), { ink: 'accent', font: [22, 800], letterSpacing: 4, uppercase: true, textShadow: [0, 0, 12, 'accent'] }, fadeIn),
  standings('nt-rows', [48, 176, 480, 556], [12, 42, 4], [
    panel('nt-card', [0, 0, 480, 42], { fill: 'panel', radius: 6, shadows: [[0, 0, 10, 'rgba(0,0,0,0.6)', -2]] }, fadeIn),
    teamBar('nt-bar', [0, 0, 5, 42], { shadows: [[0, 0, 12, 'accent']] }),
    place('nt-pos', [14, 6, 44, 30], { ink: 'text', font: [24, 800] }),
    code('nt-code', [68, 6, 200, 30], { ink: 'accent', font: [24, 800], letterSpacing: 2, textShadow: [0, 0, 10, 'accent'] }),
    gap('nt-gap', [340, 8, 128, 28], { ink: 'text', font: [22, 700] }),
  ]),
]);

// biome-ignore format: one text a line
const neonTower = template('neonTower', {
  name: ['Neon tower', 'Neon-Tower', 'Torre de neón', 'Torre neon'],
  about: ['The running order with glowing edges, for night races', 'Die Reihenfolge mit leuchtenden Kanten, für Nachtrennen', 'Las posiciones con bordes luminosos, para carreras nocturnas', 'As posições com bordas luminosas, para corridas noturnas'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: neonElements,
  controls: [
    accent({ 'nt-title': 'colorStyle', 'nt-code': 'colorStyle' }),
    nameStyle('code', 'nt-code'),
    rows(neonElements, 'nt-rows', counts),
    show('gap', 'nt-gap'),
    panelColour({ 'nt-head': 'fill', 'nt-card': 'fill' }),
    title('nt-title', 60),
    entrance(['nt-head', 'nt-title']),
  ],
});

// biome-ignore format: one element a line
const hudElements = onCard([
  panel('hd-frame', [48, 120, 500, 620], { fill: faded('panel', 0.94), radius: 2 }),
  panel('hd-c1', [48, 120, 26, 3], { background: 'accent' }),
  panel('hd-c2', [48, 120, 3, 26], { background: 'accent' }),
  panel('hd-c3', [522, 737, 26, 3], { background: 'accent' }),
  panel('hd-c4', [545, 714, 3, 26], { background: 'accent' }),
  text('hd-title', [66, 134, 460, 22], words('// RUNNING ORDER', '// REIHENFOLGE', '// POSICIONES', '// POSIÇÕES'), { ink: 'accent', font: [18, 800], letterSpacing: 3, uppercase: true }, fadeIn),
  panel('hd-rule', [66, 162, 464, 1], { background: 'line', opacity: 0.3 }),
  standings('hd-rows', [66, 174, 464, 552], [12, 44, 0], [
    teamBar('hd-tick', [0, 16, 3, 12]),
    place('hd-pos', [14, 8, 44, 28], { ink: 'accent', font: [22, 800] }),
    code('hd-code', [70, 8, 160, 28], { ink: 'text', font: [22, 700], letterSpacing: 3 }),
    gap('hd-gap', [300, 9, 156, 26], { ink: 'text', font: [20], letterSpacing: 1 }),
    panel('hd-line', [0, 43, 464, 1], { background: 'line', opacity: 0.12 }),
  ]),
]);

// biome-ignore format: one text a line
const hudTower = template('hudTower', {
  name: ['Head-up tower', 'Head-up-Tower', 'Torre de visor', 'Torre de visor'],
  about: ['The running order in a flat frame with bright corners', 'Die Reihenfolge in einem flachen Rahmen mit hellen Ecken', 'Las posiciones en un marco plano con esquinas brillantes', 'As posições em uma moldura plana com cantos brilhantes'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: hudElements,
  controls: [
    accent({ 'hd-c1': 'fill', 'hd-c2': 'fill', 'hd-c3': 'fill', 'hd-c4': 'fill', 'hd-title': 'colorStyle', 'hd-pos': 'colorStyle' }),
    nameStyle('code', 'hd-code'),
    rows(hudElements, 'hd-rows', counts, { grow: ['hd-frame'], follow: ['hd-c3', 'hd-c4'] }),
    show('gap', 'hd-gap'),
    panelColour({ 'hd-frame': 'fill' }),
    title('hd-title', 60),
    entrance(['hd-title']),
  ],
});

// biome-ignore format: one element a line
const carbonElements = onCard([
  panel('cp-base', [48, 104, 560, 640], { fill: '#0c1016', radius: 8 }, { name: 'Base colour', ...slideIn }),
  panel('cp-panel', [48, 104, 560, 640], { ...carbon, fill: texture('carbonFibre', { opacity: 0.6 }) }, slideIn),
  text('cp-title', [68, 120, 400, 26], words('RUNNING ORDER', 'REIHENFOLGE', 'POSICIONES', 'POSIÇÕES'), { ink: '#eef2f6', font: [22, 800], letterSpacing: 2, uppercase: true }, fadeIn),
  panel('cp-accent', [68, 152, 520, 3], { background: 'accent' }),
  standings('cp-rows', [68, 166, 520, 576], [12, 46, 2], [
    panel('cp-card', [0, 0, 520, 46], { fill: faded('panel', 0.95), radius: 5 }, fadeIn),
    teamBar('cp-bar', [0, 0, 6, 46], { radius: 3 }),
    place('cp-pos', [12, 7, 50, 32], { ...accentChip, ink: 'panel', font: [24, 800] }),
    code('cp-code', [74, 8, 96, 30], { ink: 'accent', font: [24, 800], letterSpacing: 1 }),
    surname('cp-name', [176, 10, 220, 28], { ink: 'text', font: [22, 600] }),
    gap('cp-gap', [400, 10, 112, 28], { ink: 'textDim', font: [20] }),
  ]),
]);

// biome-ignore format: one text a line
const carbonTower = template('carbonProTower', {
  name: ['Carbon tower', 'Carbon-Tower', 'Torre de carbono', 'Torre de carbono'],
  about: ['The running order on carbon fibre, with places on metal', 'Die Reihenfolge auf Carbon, mit Positionen auf Metall', 'Las posiciones sobre fibra de carbono, con números sobre metal', 'As posições sobre fibra de carbono, com números sobre metal'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 42,
  elements: carbonElements,
  controls: [
    accent({ 'cp-accent': 'fill', 'cp-code': 'colorStyle' }),
    nameStyle('surname', 'cp-name'),
    rows(carbonElements, 'cp-rows', counts, { grow: ['cp-base', 'cp-panel'] }),
    show('gap', 'cp-gap'),
    panelColour({ 'cp-base': 'fill', 'cp-pos': 'colorStyle' }),
    title('cp-title', 60),
    entrance(['cp-base', 'cp-panel', 'cp-title']),
  ],
});

/**
 * One object used by both the header and the row cards of the corner tower, so they keep the same
 * tint and rounding; `panelColour` names both under 'fill'. Header and cards are also equally
 * high, 34, which is the row height in [6, 34, 3]. The title there is a plain 'TOP 6' that has to
 * agree with the six starting rows. When another count is picked, the `also` callback writes the
 * title anew, so 8 rows give 'TOP 8'. Changing the starting count means changing that first text
 * by hand.
 */
const lightPanel = { fill: mixed('panel', 0.97, '#ffffff'), radius: 5 };

// biome-ignore format: one element a line
const cornerElements = onCard([
  panel('cc-head', [48, 120, 300, 34], lightPanel, fadeIn),
  text('cc-title', [62, 125, 200, 24], 'TOP 6', { ink: 'accent', font: [19, 800], letterSpacing: 3, uppercase: true }),
  standings('cc-rows', [48, 160, 300, 228], [6, 34, 3], [
    panel('cc-card', [0, 0, 300, 34], lightPanel, fadeIn),
    teamBar('cc-bar', [0, 0, 4, 34]),
    place('cc-pos', [10, 5, 34, 24], { ink: 'text', font: [18, 800] }),
    code('cc-code', [52, 5, 120, 24], { ink: 'text', font: [18, 700], letterSpacing: 1 }),
    gap('cc-gap', [190, 6, 100, 22], { ink: 'text', font: [16, 700] }),
  ]),
]);

// biome-ignore format: one text a line
const cornerTower = template('compactCornerTower', {
  name: ['Corner top six', 'Top 6 in der Ecke', 'Top 6 en la esquina', 'Top 6 no canto'],
  about: ['The first six cars, small in the corner', 'Die ersten sechs Autos, klein in der Ecke', 'Los seis primeros coches, en pequeño en la esquina', 'Os seis primeiros carros, pequenos no canto'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: cornerElements,
  controls: [
    accent({ 'cc-title': 'colorStyle' }),
    nameStyle('code', 'cc-code'),
    rows(cornerElements, 'cc-rows', [3, 5, 6, 8, 10, 12], { also: (count) => ({ 'cc-title': { text: `TOP ${count}` } }) }),
    show('gap', 'cc-gap'),
    panelColour({ 'cc-head': 'fill', 'cc-card': 'fill' }),
    title('cc-title', 60),
    entrance(['cc-head']),
  ],
});

// biome-ignore format: one element a line
const capsuleElements = onCard([
  panel('cl-headbg', [48, 114, 512, 46], { fill: 'panel', radius: 23 }, { name: 'Header' }),
  panel('cl-livepill', [54, 120, 74, 34], { background: 'accent', radius: 17 }, { enter: move('scale', 350, 'ease-out'), visible: isLivePicture }),
  text('cl-livetext', [54, 128, 74, 20], words('LIVE', 'LIVE', 'EN VIVO', 'AO VIVO'), { ink: 'panel', font: [16, 800], letterSpacing: 2, align: 'center', uppercase: true }, { ...shrink(12), visible: isLivePicture }),
  text('cl-title', [140, 126, 380, 26], words('LEADERBOARD', 'RANGLISTE', 'POSICIONES', 'POSIÇÕES'), { ink: 'text', font: [24, 800], letterSpacing: 3, uppercase: true }, fadeIn),
  standings('cl-rows', [54, 172, 500, 648], [12, 46, 8], [
    panel('cl-cap', [0, 0, 500, 46], { fill: linear(90, mixed('panel', 0.972, '#ffffff'), 'panel'), radius: 23, shadows: [[0, 4, 14, 'rgba(0,0,0,0.5)', -4]] }, slideIn),
    teamBar('cl-ring', [5, 5, 36, 36], { radius: 18 }),
    panel('cl-ringin', [9, 9, 28, 28], { fill: 'panel', radius: 14 }),
    place('cl-pos', [5, 11, 36, 26], { ink: 'text', font: [19, 800] }),
    code('cl-code', [54, 9, 120, 28], { ink: 'text', font: [23, 800], letterSpacing: 1 }),
    surname('cl-name', [180, 13, 168, 22], { ink: 'textDim', font: [18] }),
    panel('cl-gapchip', [372, 11, 118, 24], { fill: 'rgba(255,255,255,0.08)', radius: 12 }),
    gap('cl-gap', [372, 13, 118, 22], { ink: 'text', font: [17, 700], align: 'center' }),
  ], { rowEnter: slideIn.enter, rowStagger: { stepMs: 40 }, rowSweep: { periodMs: 7000, stepMs: 140 } }),
]);

// biome-ignore format: one text a line
const capsuleTower = template('capsuleLeaderboard', {
  name: ['Capsule leaderboard', 'Kapsel-Tower', 'Torre de cápsulas', 'Torre de cápsulas'],
  about: ['Round rows that slide in one after another', 'Runde Zeilen, die nacheinander hereinfahren', 'Filas redondeadas que entran una tras otra', 'Linhas arredondadas que entram uma após a outra'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 46,
  elements: capsuleElements,
  controls: [
    accent({ 'cl-livepill': 'fill' }),
    nameStyle('surname', 'cl-name'),
    rows(capsuleElements, 'cl-rows', [5, 6, 8, 10, 12, 15]),
    show('gap', 'cl-gap', 'cl-gapchip'),
    panelColour({ 'cl-headbg': 'fill', 'cl-livetext': 'colorStyle', 'cl-ringin': 'fill' }),
    title('cl-title', 60),
    entrance(['cl-livepill', 'cl-title']),
  ],
});

// biome-ignore format: one element a line
const paperElements = onCard([
  panel('pt-head', [48, 120, 480, 46], { fill: 'panel', radius: 0 }, slideIn),
  text('pt-title', [66, 132, 400, 24], words('CLASSIFICATION', 'ERGEBNIS', 'RESULTADOS', 'RESULTADOS'), { ink: 'text', font: [21, 800], letterSpacing: 3, uppercase: true }),
  standings('pt-rows', [48, 170, 480, 528], [12, 42, 2], [
    panel('pt-card', [0, 0, 480, 42], { fill: '#f5f6f8', shadows: [[0, 1, 4, 'rgba(0,0,0,0.35)']] }, fadeIn),
    teamBar('pt-bar', [0, 0, 6, 42]),
    place('pt-pos', [12, 7, 40, 28], { ink: '#070a0d', font: [23, 800] }),
    code('pt-code', [62, 7, 90, 28], { ink: '#070a0d', font: [23, 800], letterSpacing: 1 }),
    surname('pt-name', [158, 10, 190, 24], { ink: 'rgba(12,16,22,0.68)', font: [18] }),
    gap('pt-gap', [356, 9, 112, 26], { ink: '#2e63e6', font: [19, 800] }),
  ]),
]);

// biome-ignore format: one text a line
const paperTower = template('paperTower', {
  name: ['Paper tower', 'Papier-Tower', 'Torre de papel', 'Torre de papel'],
  about: ['Dark letters on light cards, for bright pictures', 'Dunkle Schrift auf hellen Karten, für helle Bilder', 'Letras oscuras sobre fichas claras, para imágenes luminosas', 'Letras escuras sobre cartões claros, para imagens claras'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: paperElements,
  controls: [
    nameStyle('surname', 'pt-name'),
    rows(paperElements, 'pt-rows', counts),
    show('gap', 'pt-gap'),
    accent2({ 'pt-gap': 'colorStyle' }),
    panelColour({ 'pt-head': 'fill', 'pt-pos': 'colorStyle', 'pt-code': 'colorStyle', 'pt-name': 'colorStyle' }),
    title('pt-title', 60),
    entrance(['pt-head']),
  ],
});

/**
 * The only export, so a new style has to be added here to be seen outside. Some template ids
 * differ from the constant names: `carbonTower` is 'carbonProTower', `cornerTower` is
 * 'compactCornerTower' and `capsuleTower` is 'capsuleLeaderboard', so search for both. In the
 * capsule rows the team ring is a 36 wide disc with a 28 wide disc laid over it at an offset of 4,
 * which leaves a band 4 wide; the order of those two elements matters. The paper tower has fixed
 * light cards, so its `panelColour` reaches the header fill and the dark letters but not the
 * cards.
 */
export const styledTowers: readonly LibraryTemplate[] = [
  neonTower,
  hudTower,
  carbonTower,
  cornerTower,
  capsuleTower,
  paperTower,
];
