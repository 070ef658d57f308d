// Figures of a driver, and penalties as they are given.
import { accent, choice, entrance, nameStyle, onAir, panelColour, show, title } from '../kit/controls.ts';
import { car, eachCar, trigger, when } from '../kit/data.ts';
import { dash, element, hide, move, onCard, panel, shrink, text, value, words } from '../kit/elements.ts';
import { bound, colour, type Look, linear, mixed, type Paint } from '../kit/look.ts';
import { graphite } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { penaltyFlags } from './penaltyFlags.ts';

/**
 * Look of the small labels above the three figures, kept in one place so that they stay alike in
 * size and weight.
 */
const caption: Look = { ink: 'textDim', font: [18, 800], uppercase: true, letterSpacing: 1 };
/**
 * Look of the last lap and the stops. The best lap spreads it and then overrides ink and font, so
 * it must keep the spread first. Tabular numerals give each digit the same width, which stops a
 * time from shifting sideways as its digits change.
 */
const figure: Look = { ink: 'text', font: [32, 700], numerals: 'tabular' };

// biome-ignore format: one element a line
const driverCard = template('driverStatCard', {
  name: ['Driver figures', 'Fahrer in Zahlen', 'Datos del piloto', 'Números do piloto'],
  about: ['Place, lap times and stops of the driver on screen', 'Platz, Rundenzeiten und Stopps des Fahrers im Bild', 'Posición, tiempos y paradas del piloto en pantalla', 'Posição, tempos e paradas do piloto na tela'],
  category: 'popups',
  purpose: 'driver',
  staggerMs: 60,
  elements: [
    panel('ds-card', [80, 700, 560, 300], { ...graphite, fill: linear(180, mixed('panel', 0.796, '#ffffff'), [0.5, mixed('panel', 0.902, '#ffffff')], [0.6, 'panel2'], [1, 'panel2']) }, { enter: move('slide left', 400, 'ease-out'), exit: move('fade', 220) }),
    ...onCard([
      panel('ds-edge', [80, 700, 10, 300], { fill: bound(car('focused', 'teamColor')), radiusCorners: { tl: 4, bl: 4 } }),
      value('ds-posbox', [110, 724, 130, 130], car('focused', 'position'), { fill: linear(135, 'accent', mixed('accent', 0.85, '#000000')), ink: 'panel', font: [104, 800], align: 'center', numerals: 'tabular', radius: 6, padding: 8, insets: [[0, 1, 0, 'rgba(255,255,255,0.4)']] }, { format: 'integer', ...shrink(52) }),
      value('ds-code', [262, 724, 360, 78], car('focused', 'driverName'), { ink: 'text', font: [46, 800], uppercase: true }, { name: 'Driver', ...shrink(23), maxLines: 2 }),
      value('ds-name', [262, 806, 360, 34], car('focused', 'team'), { ink: 'textDim', font: [26], uppercase: true }, { name: 'Team', ...hide, ...shrink(13) }),
      text('ds-l1label', [110, 888, 150, 22], words('LAST', 'LETZTE', 'ÚLTIMA', 'ÚLTIMA'), caption),
      value('ds-l1', [110, 910, 170, 40], car('focused', 'lastLapTimeSec'), figure, { format: 'lapTime', decimals: 3, fallback: '—:—', ...shrink(16) }),
      text('ds-l2label', [300, 888, 150, 22], words('BEST', 'BESTE', 'MEJOR', 'MELHOR'), caption),
      value('ds-l2', [300, 910, 170, 40], car('focused', 'bestLapTimeSec'), { ...figure, ink: 'accent', font: [32, 800] }, { format: 'lapTime', decimals: 3, fallback: '—:—', ...shrink(16) }),
      text('ds-l3label', [490, 888, 130, 22], words('STOPS', 'STOPPS', 'PARADAS', 'PARADAS'), caption),
      value('ds-l3', [490, 910, 130, 40], car('focused', 'pitStopCount'), figure, { format: 'integer', ...dash, ...shrink(16) }),
    ]),
  ],
  controls: [
    onAir(accent({ 'ds-l2': 'colorStyle' })),
    onAir(nameStyle('full', 'ds-code')),
    entrance(['ds-card']),
    show('lap-time', 'ds-l1', 'ds-l2'),
    panelColour({ 'ds-posbox': 'colorStyle' }),
    title('ds-l1label', 60),
  ],
});

/**
 * Fills the tag, tints the card's gradient and serves as the "red" option, which is the default,
 * so the elements start out as that option describes them. The other options recolour only tag and
 * heading; the tint of the card stays red.
 */
const red = '#e23b2e';
const nearBlack = '#0b0d12';
/**
 * Builds what one option of the accent choice changes. Fill and ink are set together in each
 * option, so nothing is left over from the one before: going from "black" (`#0b0d12` with white
 * ink) to "white" replaces both, where changing the fill alone would leave white on white. The
 * keys must match the ids in the repeater's row.
 */
const tagIn = (fill: Paint, ink: Paint) => ({
  'pn-tag': { look: { fill } },
  'pn-head': { look: { ink: colour(ink) } },
});
/**
 * Exit of both the whole stack and the card in a row. A row that leaves the list has its own,
 * shorter fade of 160 ms in `rowExit`, so changing this one does not change that.
 */
const leaving = move('fade', 220, 'ease-in');
/**
 * Shared by number and driver name so that they move as one line, 60 ms after their start. It
 * holds only an entrance, and the two elements set no exit of their own.
 */
const slidingIn = { enter: move('slide left', 380, 'ease-out', 60) };
/**
 * Look of the line that says why the penalty was given. The row holds one such text for each entry
 * of `penaltyFlags`, all in the same box, and each is visible only while the trigger's value
 * equals its flag, so they do not overlap. `fireOn` reads the keys of the same object, so a flag
 * added there gets both its trigger and its text.
 */
const reason: Look = { ink: 'text', font: [22, 800], uppercase: true, letterSpacing: 1.5 };

// biome-ignore format: one element a line
const penalty = template('penaltyPopup', {
  name: ['Penalties', 'Strafen', 'Sanciones', 'Punições'],
  about: ['Comes up for each car that is shown a black flag or a warning', 'Erscheint für jedes Auto, dem eine schwarze Flagge oder Verwarnung gezeigt wird', 'Aparece por cada coche que recibe una bandera negra o una advertencia', 'Aparece para cada carro que recebe uma bandeira preta ou uma advertência'],
  category: 'popups',
  purpose: 'events',
  staggerMs: 60,
  triggers: [{ id: 'penalty', scope: 'car', source: eachCar('carFlag'), fireOn: Object.keys(penaltyFlags), holdMs: 6000 }],
  elements: [
    element('repeater', 'pn-stack', [640, 120, 640, 312], { list: { type: 'triggered', trigger: 'penalty' }, rowCount: 3, rowHeight: 96, rowGap: 12, rowMotion: 'reflow', rowExit: move('fade', 160, 'ease-out'), exit: leaving, visible: when(trigger('penalty', 'active'), 'eq', true), row: [
      panel('pn-card', [0, 0, 640, 96], { fill: linear(180, mixed('panel', 0.88, red), 'panel'), radius: 10, shadows: [[0, 12, 30]] }, { enter: move('scale', 380, 'ease-out'), exit: leaving }),
      panel('pn-tag', [0, 0, 148, 96], { fill: red, radiusCorners: { tl: 10, bl: 10 } }, { enter: move('wipe left', 360, 'ease-out') }),
      text('pn-head', [8, 32, 132, 32], words('PENALTY', 'STRAFE', 'SANCIÓN', 'PUNIÇÃO'), { ink: nearBlack, font: [22, 900], uppercase: true, letterSpacing: 2, align: 'center' }, { ...shrink(12), enter: move('fade', 360, 'ease-out', 80) }),
      value('pn-num', [176, 12, 76, 42], car('row', 'carNumber'), { ink: 'textDim', font: [30, 800], numerals: 'tabular' }, { prefix: '#', ...shrink(15), ...slidingIn }),
      value('pn-name', [256, 10, 360, 46], car('row', 'driverName'), { ink: 'text', font: [36, 800], uppercase: true }, { ...shrink(18), ...slidingIn }),
      ...Object.entries(penaltyFlags).map(([flag, says]) =>
        text(`pn-${flag}`, [176, 58, 440, 28], says, reason, { ...shrink(12), visible: when(trigger('penalty', 'value'), 'eq', flag), enter: move('fade', 360, 'ease-out', 120) })),
    ] }),
  ],
  controls: [
    onAir(choice('accent', 'Accent colour', 'red', {
      red: ['Red', tagIn(red, nearBlack)],
      brand: ['Brand accent', tagIn('accent', 'panel')],
      black: ['Black', tagIn(nearBlack, '#ffffff')],
      white: ['White', tagIn('#ffffff', nearBlack)],
    })),
    onAir(title('pn-head')),
    onAir(nameStyle('full', 'pn-name')),
    onAir(show('number', 'pn-num')),
    entrance(['pn-card', 'pn-tag', 'pn-name']),
  ],
});

export const driverPopups: readonly LibraryTemplate[] = [driverCard, penalty];
