// Towers for long races: classes, tyres and stops.
import { accent, entrance, nameStyle, panelColour, rows, show, title } from '../kit/controls.ts';
import { car, when } from '../kit/data.ts';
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
import { bound, type Look, linear, mixed } from '../kit/look.ts';
import { graphite } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { code, gap, place, surname, teamBar } from './cells.ts';

/**
 * Builds two race towers, one with a coloured class chip on each row and one with tyre and pit
 * stop columns. Each tower is an element list that goes into its template twice: as `elements`,
 * and again through the `rows` control, which is given the list and the id of its standings block.
 * The other controls refer to elements by id string, so an id renamed in a list has to be renamed
 * in the controls below it too. The looks and moves declared first are shared by both towers, so
 * an edit to one of them changes both.
 */
const slideIn = { enter: move('slide left', 350, 'ease-out') };
/**
 * Set on the card at the bottom of each row, while the header panels use the slide. The `entrance`
 * controls name the header panels alone, not these cards.
 */
const fadeIn = { enter: move('fade', 350) };
/**
 * Row numbers offered by the `rows` control of both towers. Both standings blocks start at 12,
 * which is in this list.
 */
const counts = [6, 8, 10, 12, 15, 18];
/**
 * The fill is the named colour 'panel', and `panelColour` lists 'en-card' and 'st-card' under
 * 'fill' to match. The cards are 44 high, the same as the row height in [12, 44, 3].
 */
const card: Look = { fill: 'panel', radius: 6 };
/**
 * Used as it is for the place and spread into a new object for the driver code, so the added
 * letter spacing never reaches the place.
 */
const figures: Look = { ink: 'text', font: [23, 800] };
const name: Look = { ink: 'textDim', font: [18] };
/**
 * Keeps the chip from standing as an empty coloured box when a car has no class name. The class
 * text on top of it deals with the missing value through `hide` instead, and the `show` control
 * for 'class' names both, so chip and text go together.
 */
const hasClass = when(car('row', 'className'), 'isSet');
/**
 * Both gap cells take their ink from 'accent', and each `accent` control lists its gap under
 * 'colorStyle'; a fixed ink here would no longer match that entry. The cells end 10 short of the
 * row edge: 406 + 104 = 510 of 520, and 430 + 100 = 530 of 540.
 */
const accentGap: Look = { ink: 'accent', font: [19, 700] };

// biome-ignore format: one element a line
const enduranceElements = onCard([
  panel('en-head', [48, 120, 520, 48], { fill: mixed('panel', 0.821, '#000000'), radius: 8 }, slideIn),
  text('en-title', [66, 133, 480, 24], words('ENDURANCE · RUNNING ORDER', 'ENDURANCE · REIHENFOLGE', 'ENDURANCE · POSICIONES', 'ENDURANCE · POSIÇÕES'), { ink: 'text', font: [20, 800], letterSpacing: 2, uppercase: true }),
  standings('en-rows', [48, 176, 520, 564], [12, 44, 3], [
    panel('en-card', [0, 0, 520, 44], card, fadeIn),
    place('en-pos', [8, 8, 40, 28], figures),
    panel('en-classchip', [56, 9, 74, 26], { fill: bound(car('row', 'classColor')), radius: 4 }, { visible: hasClass }),
    value('en-class', [56, 12, 74, 20], car('row', 'className'), { ink: '#0c1016', font: [15, 800], align: 'center', uppercase: true }, { ...hide, ...shrink(12) }),
    code('en-code', [144, 8, 90, 28], { ...figures, letterSpacing: 1 }),
    surname('en-name', [240, 11, 160, 24], name),
    gap('en-gap', [406, 10, 104, 26], accentGap),
  ]),
]);

// biome-ignore format: one text a line
const enduranceTower = template('enduranceTower', {
  name: ['Endurance tower', 'Langstrecken-Tower', 'Torre de resistencia', 'Torre de endurance'],
  about: ['The running order of several classes, each in its colour', 'Die Reihenfolge mehrerer Klassen, jede in ihrer Farbe', 'Las posiciones de varias clases, cada una con su color', 'As posições de várias classes, cada uma com sua cor'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: enduranceElements,
  controls: [
    accent({ 'en-gap': 'colorStyle' }),
    nameStyle('surname', 'en-name'),
    rows(enduranceElements, 'en-rows', counts),
    show('gap', 'en-gap'),
    show('class', 'en-class', 'en-classchip'),
    panelColour({ 'en-head': 'fill', 'en-card': 'fill', 'en-class': 'colorStyle' }),
    title('en-title', 60),
    entrance(['en-head']),
  ],
});

// biome-ignore format: one element a line
const strategyElements = onCard([
  panel('st-head', [48, 120, 540, 46], { ...graphite, fill: linear(180, mixed('panel', 0.796, '#ffffff'), [0.2, 'panel'], [1, 'panel']) }, slideIn),
  text('st-title', [66, 132, 300, 24], words('STRATEGY', 'STRATEGIE', 'ESTRATEGIA', 'ESTRATÉGIA'), { ink: 'text', font: [21, 800], letterSpacing: 3, uppercase: true }),
  text('st-tyrelabel', [358, 135, 212, 20], words('TYRE · STOPS', 'REIFEN · STOPPS', 'NEUM. · PARADAS', 'PNEU · PARADAS'), { ink: 'textDim', font: [15, 800], letterSpacing: 1, align: 'right', uppercase: true }),
  standings('st-rows', [48, 174, 540, 564], [12, 44, 3], [
    panel('st-card', [0, 0, 540, 44], card, fadeIn),
    teamBar('st-bar', [0, 0, 5, 44], { radius: 3 }),
    place('st-pos', [10, 8, 42, 28], figures),
    code('st-code', [62, 8, 90, 28], { ...figures, letterSpacing: 1 }),
    surname('st-name', [158, 11, 170, 24], name),
    element('tyre', 'st-tyre', [352, 10, 24, 24], { car: { type: 'row' }, shape: 'circle', showLabel: true, fallback: 'hidden', labelInk: 'readable' }, { font: [13] }),
    value('st-stops', [384, 10, 40, 26], car('row', 'pitStopCount'), { ink: 'textDim', font: [19, 700], align: 'center', numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(12) }),
    gap('st-gap', [430, 10, 100, 26], accentGap),
  ]),
]);

// biome-ignore format: one text a line
const strategyTower = template('strategyTower', {
  name: ['Strategy tower', 'Strategie-Tower', 'Torre de estrategia', 'Torre de estratégia'],
  about: ['Tyres and pit stops of each car beside its gap', 'Reifen und Boxenstopps jedes Autos neben seinem Abstand', 'Neumáticos y paradas de cada coche junto a su diferencia', 'Pneus e paradas de cada carro ao lado da diferença'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: strategyElements,
  controls: [
    accent({ 'st-gap': 'colorStyle' }),
    nameStyle('surname', 'st-name'),
    rows(strategyElements, 'st-rows', counts),
    show('gap', 'st-gap'),
    panelColour({ 'st-card': 'fill' }),
    title('st-title', 60),
    entrance(['st-head']),
  ],
});

/**
 * The only export, so a tower added above reaches other modules only once it is listed here.
 */
export const strategyTowers: readonly LibraryTemplate[] = [enduranceTower, strategyTower];
