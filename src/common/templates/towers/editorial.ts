// Towers without a panel for each car.
import { accent, entrance, nameStyle, panelColour, rows, show, title } from '../kit/controls.ts';
import { move, onCard, panel, standings, text, words } from '../kit/elements.ts';
import { faded } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { code, gap, outlined, place, surname, teamBar } from './cells.ts';

/**
 * Both towers lay one panel under the whole list instead of one under each car, and these panels
 * share this name. As the list gets longer or shorter, the panel has to follow, which is why the
 * rows controls name it under grow. In ghostTower 14 rows of 38 px make 532, so the list ends at
 * 200 + 532 = 732 and the backing at 136 + 608 = 744, 12 px lower. In editorialTower the list box
 * ends at 930 and the backing at 954. The element lists stand apart from the templates because
 * rows needs the same list.
 */
const backing = { name: 'Backing' };

// biome-ignore format: one element a line
const ghostElements = onCard([
  panel('gt-backing', [48, 136, 472, 608], { fill: faded('panel', 0.94), radius: 8, backdropBlur: 10 }, backing),
  text('gt-title', [64, 150, 300, 26], words('ORDER', 'REIHENFOLGE', 'ORDEN', 'ORDEM'), { ink: 'text', font: [20, 800], uppercase: true, letterSpacing: 4 }, { enter: move('fade', 350) }),
  panel('gt-underline', [64, 182, 60, 2], { fill: 'accent' }),
  standings('gt-rows', [64, 200, 440, 532], [14, 38], [
    panel('gt-line', [0, 37, 440, 1], { fill: 'line', opacity: 0.22 }),
    place('gt-pos', [0, 6, 44, 28], { ink: 'text', font: [22, 700], align: 'right', opacity: 0.85 }),
    teamBar('gt-dot', [62, 14, 10, 10], { radius: 2 }),
    code('gt-code', [88, 6, 160, 28], { ink: 'text', font: [24, 700], letterSpacing: 1, ...outlined }),
    gap('gt-gap', [300, 8, 140, 26], { ink: 'text', font: [20, 600], ...outlined }),
  ]),
]);

// biome-ignore format: one text a line
const ghostTower = template('ghostTower', {
  name: ['Ghost tower', 'Schlichter Tower', 'Torre ligera', 'Torre leve'],
  about: ['Fourteen fine-ruled rows with three-letter names and gaps', 'Vierzehn Zeilen mit feinen Linien, Kürzeln und Abständen', 'Catorce filas con líneas finas, nombres de tres letras y diferencias', 'Catorze linhas com traços finos, nomes de três letras e diferenças'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: ghostElements,
  controls: [
    accent({ 'gt-underline': 'fill' }),
    nameStyle('code', 'gt-code'),
    rows(ghostElements, 'gt-rows', [8, 10, 12, 14, 15, 18], { grow: ['gt-backing'] }),
    show('gap', 'gt-gap'),
    panelColour({ 'gt-backing': 'fill' }),
    title('gt-title', 60),
    entrance(['gt-title']),
  ],
});

// biome-ignore format: one element a line
const editorialElements = onCard([
  panel('et-backing', [60, 124, 660, 830], { fill: faded('panel', 0.86), radius: 6, backdropBlur: 10 }, backing),
  text('et-header', [80, 140, 620, 40], words('RUNNING ORDER', 'REIHENFOLGE', 'POSICIONES', 'POSIÇÕES'), { ink: 'text', font: [30, 800], uppercase: true, letterSpacing: 3 }, { enter: move('slide left', 350, 'ease-out') }),
  panel('et-bar', [80, 186, 620, 4], { fill: 'accent' }),
  standings('et-rows', [80, 210, 620, 720], [10, 66, 6], [
    { ...teamBar('et-tick', [0, 10, 6, 46]), enter: move('fade', 350) },
    place('et-pos', [20, 2, 96, 60], { ink: 'text', font: [54, 800], align: 'right', textShadow: [0, 2, 8] }, 27),
    surname('et-name', [136, 14, 360, 44], { ink: 'text', font: [40, 700], letterSpacing: 1 }, 20),
    gap('et-gap', [500, 20, 120, 34], { ink: 'accent', font: [28, 800] }, 14),
  ]),
]);

// biome-ignore format: one text a line
const editorialTower = template('editorialTower', {
  name: ['Editorial tower', 'Magazin-Tower', 'Torre editorial', 'Torre editorial'],
  about: ['Ten tall rows with large places, as a magazine sets them', 'Zehn hohe Zeilen mit großen Positionen, gesetzt wie im Magazin', 'Diez filas altas con posiciones grandes, como en una revista', 'Dez linhas altas com posições grandes, como em uma revista'],
  category: 'towers',
  purpose: 'timing',
  pack: 'editorial',
  staggerMs: 44,
  elements: editorialElements,
  controls: [
    accent({ 'et-bar': 'fill', 'et-gap': 'colorStyle' }),
    nameStyle('surname', 'et-name'),
    rows(editorialElements, 'et-rows', [3, 5, 6, 8, 10], { grow: ['et-backing'] }),
    show('gap', 'et-gap'),
    panelColour({ 'et-backing': 'fill' }),
    title('et-header', 60),
    entrance(['et-header']),
  ],
});

/**
 * Boxes inside standings count from the corner of a row, not of the picture: gt-line at 37 with a
 * height of 1 is the last pixel of a row 38 high, and gt-gap ends at 300 + 140 = 440, the width of
 * the list. The number of rows drawn at first, 14 and 10, is among the options of each rows
 * control. The editorial cells pass their own smallest size, half the font (54 and 27, 40 and 20,
 * 28 and 14), where the ghost cells keep the 12 of the shared cells. teamBar takes no movement, so
 * et-tick adds its entrance by spreading it.
 */
export const editorialTowers: readonly LibraryTemplate[] = [ghostTower, editorialTower];
