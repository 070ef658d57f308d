// Towers for qualifying.
import { accent, entrance, nameStyle, onAir, panelColour, rows, show, title } from '../kit/controls.ts';
import { brand, car, session, when } from '../kit/data.ts';
import {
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
import { faded, type Look, linear, mixed } from '../kit/look.ts';
import { glass, graphite, hairline } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { code, gap, place, teamBar, teamMark } from './cells.ts';

/**
 * For the two header panels. It sets no exit, and both panels are listed in the entrance controls
 * of their towers.
 */
const slideIn = { enter: move('slide left', 350, 'ease-out') };
/** The time, or the laps where the session is over laps. */
const timeLeft = session('statusCountdown');
/**
 * Has no font, as the two towers set the clock at 21 and at 30 px. The countdown may hold laps
 * instead of a time, so it isn't all figures: that is where uppercase counts, and why both clocks
 * may take two lines.
 */
const clock: Look = { ink: 'accent', align: 'right', numerals: 'tabular', uppercase: true };

/** So many go on; the places below are marked, as far as the list shows them. */
const SAFE_PLACES = 10;

// biome-ignore format: one element a line
const cutElements = onCard([
  panel('qc-head', [48, 100, 480, 46], { fill: mixed('panel', 0.821, '#000000'), radius: 8 }, slideIn),
  text('qc-title', [66, 112, 292, 24], words('QUALIFYING · Q1', 'QUALIFYING · Q1', 'CLASIFICACIÓN · Q1', 'CLASSIFICAÇÃO · Q1'), { ink: 'text', font: [21, 800], letterSpacing: 2, uppercase: true }, shrink(12)),
  value('qc-clock', [362, 109, 150, 30], timeLeft, { ...clock, font: [21, 800] }, { ...hide, ...shrink(12), maxLines: 2 }),
  standings('qc-rows', [48, 154, 480, 598], [15, 38, 2], [
    panel('qc-card', [0, 0, 480, 38], { fill: 'panel', radius: 5 }, { enter: move('fade', 350) }),
    teamBar('qc-bar', [0, 0, 5, 38], { radius: 3 }),
    place('qc-pos', [8, 6, 38, 26], { ink: 'text', font: [21, 800] }),
    code('qc-code', [56, 6, 160, 26], { ink: 'text', font: [21, 800], letterSpacing: 1 }),
    value('qc-best', [220, 7, 130, 24], car('row', 'bestLapTimeSec'), { ink: 'textDim', font: [18], align: 'right', numerals: 'tabular' }, { format: 'lapTime', decimals: 3, fallback: '—:—', ...shrink(12) }),
    gap('qc-gap', [368, 7, 102, 24], { ink: 'accent', font: [19, 700] }),
  ]),
  panel('qc-zone', [48, 554, 480, 198], { fill: 'rgba(196,30,42,0.08)', radius: 5 }),
  panel('qc-cutline', [48, 552, 480, 3], { fill: '#e23b2e' }),
  panel('qc-cuttab', [528, 542, 86, 22], { fill: '#c41e2a', radiusCorners: { tr: 4, br: 4 } }),
  text('qc-cutlabel', [532, 545, 78, 16], words('CUT LINE', 'CUT-LINIE', 'CORTE', 'CORTE'), { ink: '#eef2f6', font: [13, 800], letterSpacing: 0.5, align: 'center', uppercase: true }, shrink(12)),
]);

// biome-ignore format: one text a line
const cutTower = template('qualifyingCutline', {
  name: ['Qualifying with cut line', 'Qualifying mit Cut-Linie', 'Clasificación con línea de corte', 'Classificação com linha de corte'],
  about: ['Best laps and the clock; places from 11 on are marked red', 'Bestzeiten und Uhr; ab Platz 11 sind die Plätze rot markiert', 'Mejores vueltas y reloj; desde el puesto 11 se marcan en rojo', 'Melhores voltas e relógio; da 11ª posição em diante, marcadas em vermelho'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: cutElements,
  controls: [
    accent({ 'qc-clock': 'colorStyle', 'qc-gap': 'colorStyle' }),
    nameStyle('code', 'qc-code'),
    rows(cutElements, 'qc-rows', [8, 10, 12, 15, 18, 20], { also: cutBelow }),
    show('gap', 'qc-gap'),
    show('lap-time', 'qc-best'),
    panelColour({ 'qc-head': 'fill', 'qc-card': 'fill' }),
    title('qc-title', 60),
    entrance(['qc-head']),
  ],
});

/**
 * Gives the changes that go with a number of rows; the rows control of cutTower gets it as also.
 * Being a function declaration it is hoisted, so cutTower can hand it over further up while the
 * module loads, where a const arrow wouldn't be set yet. The tops 554, 552 and 542 are fixed
 * numbers that fit ten places: 154 + 10 × 40 = 554 is the top of the eleventh row. Another
 * SAFE_PLACES needs these, the boxes in cutElements and the description with its place 11 changed
 * too.
 */
function cutBelow(rowCount: number) {
  // With exactly ten rows the last one still goes on, so there is nothing to mark; hence <= and
  // not <.
  const off = rowCount <= SAFE_PLACES;
  // A row is 38 px high with a gap of 2, so each place below the cut adds 40, less the gap after
  // the last one. With 15 rows that is 5 × 40 - 2 = 198, and 554 + 198 = 752 is the end of the
  // list at 154 + 598. With 12 rows it is 78. When the marks are off, the formula would give -2
  // for ten rows and -82 for eight, so the height from the design stands in.
  const height = off ? 198 : (rowCount - SAFE_PLACES) * 40 - 2;
  // Sets off in both cases, not just when it is true, so that going from 8 rows to 15 brings the
  // four marks back. The line, its tab and its label need no box, as the rows above the cut stay
  // in place whatever the count. The const assertion keeps the box a tuple of four instead of a
  // list of numbers.
  return {
    'qc-zone': { off, box: [48, 554, 480, height] },
    'qc-cutline': { off },
    'qc-cuttab': { off },
    'qc-cutlabel': { off },
  } as const;
}

/**
 * Mixes first and fades afterwards, so both ends of the row's gradient get the same 0.94 and
 * differ just in their share of white. A fade inside linear for one end alone would make the row
 * clearer on one side.
 */
const glassRow = (share: number) => faded(mixed('panel', share, '#ffffff'), 0.94);

// biome-ignore format: one element a line
const glassElements = onCard([
  panel('qg-header', [48, 110, 500, 92], { ...glass, fill: 'panel' }, slideIn),
  value('qg-brand', [68, 122, 300, 18], brand('leagueName'), { ink: 'textDim', font: [14, 800], letterSpacing: 4, uppercase: true }, { ...hide, ...shrink(12), enter: move('fade', 350) }),
  text('qg-title', [68, 142, 298, 40], words('QUALIFYING', 'QUALIFYING', 'CLASIFICACIÓN', 'CLASSIFICAÇÃO'), { ink: 'text', font: [38, 800], letterSpacing: 2, uppercase: true }, { ...shrink(19), enter: move('fade', 360) }),
  value('qg-mark', [408, 122, 120, 18], brand('season'), { ink: 'accent', font: [14, 800], letterSpacing: 2, align: 'right', uppercase: true }, { ...hide, ...shrink(12) }),
  value('qg-clock', [368, 150, 160, 34], timeLeft, { ...clock, font: [30, 800], letterSpacing: 1 }, { ...hide, ...shrink(12), maxLines: 2, enter: move('fade', 380) }),
  standings('qg-rows', [48, 214, 500, 728], [14, 48, 4], [
    panel('qg-card', [0, 0, 500, 48], { fill: linear(90, glassRow(0.98), glassRow(0.927)), radius: 6, border: hairline, borderWidth: 1, shadows: [[0, 1, 4, 'rgba(0,0,0,0.45)']] }),
    teamBar('qg-bar', [0, 0, 7, 48], { radius: 3 }),
    place('qg-pos', [16, 12, 40, 24], { ...graphite, ink: 'text', font: [22, 800] }),
    ...teamMark('qg-logo', [64, 12, 44, 24]),
    code('qg-code', [116, 10, 110, 28], { ink: 'text', font: [24, 800], letterSpacing: 1 }),
    text('qg-ldr', [230.3, 15, 43.3, 18], words('LDR', 'SPT', 'LÍD', 'LÍD'), { ink: 'panel', background: 'accent', font: [13, 800], align: 'center', radius: 3, padding: 2, letterSpacing: 1 }, { ...shrink(12), visible: when(car('row', 'position'), 'eq', 1) }),
    gap('qg-gap', [288, 12, 96, 24], { ink: 'text', font: [22], textStroke: [0.5, 'rgba(0,0,0,0.5)'] }),
    element('sectors', 'qg-sectors', [396, 20, 96, 8], { car: { type: 'row' }, segments: 3, gap: 3 }, { radius: 2 }),
  ]),
]);

// biome-ignore format: one text a line
const glassTower = template('qualiGlassTower', {
  name: ['Glass qualifying tower', 'Qualifying-Tower aus Glas', 'Torre de clasificación de cristal', 'Torre de classificação de vidro'],
  about: ['Qualifying with the league, the clock, team logos and sectors', 'Qualifying mit Liga, Uhr, Teamlogos und Sektoren', 'Clasificación con la liga, el reloj, logos de equipos y sectores', 'Classificação com a liga, o relógio, logos das equipes e setores'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: glassElements,
  controls: [
    onAir(accent({ 'qg-mark': 'colorStyle', 'qg-clock': 'colorStyle', 'qg-ldr': 'fill' })),
    onAir(title('qg-title')),
    onAir(nameStyle('code', 'qg-code')),
    onAir(show('logo', 'qg-logo', 'qg-logo-number')),
    entrance(['qg-header', 'qg-brand', 'qg-title', 'qg-clock']),
    rows(glassElements, 'qg-rows', [6, 8, 10, 12, 14, 15]),
    show('gap', 'qg-gap'),
    panelColour({ 'qg-header': 'fill', 'qg-ldr': 'colorStyle' }),
  ],
});

/**
 * teamMark gives two elements in one box, the logo and the number for a team without one, so it is
 * spread into the row, and the logo control has to name qg-logo-number as well. The leader tag
 * takes its ground from the accent and its ink from the panel colour: that is why it stands in
 * both colour controls, once as fill and once as colorStyle. It fits between the code, which ends
 * at 226, and the gap, which starts at 288. This tower has no backing, so its rows control needs
 * no grow.
 */
export const qualifyingTowers: readonly LibraryTemplate[] = [cutTower, glassTower];
