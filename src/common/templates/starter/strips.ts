// Lower thirds and strips to start with.
import { accent, choice, entrance, nameStyle, onAir, panelColour, show, title } from '../kit/controls.ts';
import { car, session, when } from '../kit/data.ts';
import { type Box, element, hide, move, panel, shrink, text, value, words } from '../kit/elements.ts';
import { bound, colour, inkOn, type Look, linear, mixed } from '../kit/look.ts';
import { glass } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * For the panels of lowerThird and glassLowerThird. The card and the coloured strip on its left
 * edge share it, so both are uncovered from the same side and the strip doesn't part from its
 * card. Leaving takes 250 ms against 420 ms for coming in.
 */
const wiping = { enter: move('wipe left', 420, 'ease-out'), exit: move('wipe left', 250, 'ease-in') };
/**
 * For the texts on those two cards. They come from the left as the wipe does, with the same
 * lengths and easing, so a change to one of the two pairs belongs in the other as well.
 */
const sliding = { enter: move('slide left', 420, 'ease-out'), exit: move('slide left', 250, 'ease-in') };
/**
 * For the texts of timingStrip and flagCard and for the flag icon. Its exit is also taken alone by
 * the panel ts-1 and by the pair for the flag panels further down, so both templates leave with
 * one common fade however their parts came in. A new exit here changes those panels too.
 */
const fading = { enter: move('fade', 420, 'ease-out'), exit: move('fade', 250, 'ease-in') };

// biome-ignore format: one element a line
const lowerThird = template('lowerThird', {
  name: ['Driver name', 'Fahrername', 'Nombre del piloto', 'Nome do piloto'],
  about: ['Names the driver on screen, with car number and class', 'Nennt den Fahrer im Bild, mit Startnummer und Klasse', 'Presenta al piloto en pantalla, con dorsal y clase', 'Apresenta o piloto na tela, com número e classe'],
  category: 'lowerThirds',
  purpose: 'driver',
  staggerMs: 50,
  elements: [
    panel('lt-1', [80, 880, 760, 130], { background: 'panel', radius: 12 }, wiping),
    panel('lt-2', [80, 880, 14, 130], { background: 'accent' }, wiping),
    value('lt-3', [110, 905, 150, 80], car('focused', 'carNumber'), { ink: 'accent', font: [64, 800], align: 'left' }, { prefix: '#', ...shrink(32), ...sliding }),
    value('lt-4', [280, 900, 540, 56], car('focused', 'driverName'), { ink: 'text', font: [46, 700], uppercase: true }, { ...shrink(23), ...sliding }),
    value('lt-5', [280, 958, 540, 36], car('focused', 'className'), { ink: 'textDim', font: [28] }, { ...hide, ...shrink(14), ...sliding }),
    // Most races have one class, and half of the card would stay empty.
    value('lt-5-team', [280, 958, 540, 36], car('focused', 'team'), { ink: 'textDim', font: [28] }, { ...hide, ...shrink(14), ...sliding, visible: when(car('focused', 'className'), 'isEmpty') }),
  ],
  controls: [
    onAir(accent({ 'lt-2': 'fill', 'lt-3': 'colorStyle' })),
    onAir(nameStyle('full', 'lt-4')),
    onAir(show('number', 'lt-3')),
    onAir(show('class', 'lt-5')),
    entrance(['lt-1', 'lt-2', 'lt-3', 'lt-4', 'lt-5', 'lt-5-team']),
    panelColour({ 'lt-1': 'fill' }),
  ],
});

// biome-ignore format: one element a line
const glassLowerThird = template('glassLowerThird', {
  name: ['Driver name on glass', 'Fahrername auf Glas', 'Nombre del piloto sobre cristal', 'Nome do piloto sobre vidro'],
  about: ['Names the driver on screen and the team, and lets the picture shine through', 'Nennt den Fahrer im Bild und sein Team und lässt das Bild durchscheinen', 'Presenta al piloto en pantalla y su equipo, y deja entrever la imagen', 'Apresenta o piloto na tela e a equipe, e deixa a imagem transparecer'],
  category: 'lowerThirds',
  purpose: 'driver',
  staggerMs: 50,
  elements: [
    panel('gl-panel', [80, 860, 760, 150], glass, wiping),
    panel('gl-strip', [80, 860, 12, 150], { fill: linear(180, 'accent', 'accent2'), radius: 3 }, wiping),
    value('gl-name', [120, 884, 680, 58], car('focused', 'driverName'), { ink: 'text', font: [48, 700], uppercase: true, textShadow: [0, 2, 6, 'rgba(0,0,0,0.55)'] }, { ...shrink(24), ...sliding }),
    value('gl-team', [120, 948, 680, 40], car('focused', 'team'), { ink: 'textDim', font: [28] }, { ...hide, ...shrink(14), ...sliding }),
  ],
  controls: [
    onAir(nameStyle('full', 'gl-name')),
    onAir(show('team', 'gl-team')),
    entrance(['gl-panel', 'gl-strip', 'gl-name', 'gl-team']),
    panelColour({ 'gl-panel': 'fill' }),
  ],
});

/**
 * Left, top, width and height. It is used twice: as the box of ts-1 and as the compact option of
 * the width control, so choosing compact brings back exactly the size the template starts with.
 * The panel runs from 48 to 1128 and the texts from 88 to 868 + 220 = 1088, which leaves 40 px at
 * both ends. The full option changes just the panel: 48 + 1824 = 1872 keeps the 48 px margin on a
 * picture 1920 wide, and the texts stay where they are.
 */
const strip: Box = [48, 48, 1080, 64];
/**
 * Right alignment and figures of equal width keep the digits in their columns while the gap and
 * the lap time change. It has no ink, so whoever spreads it has to add one: the gap takes textDim,
 * the lap time text.
 */
const time: Look = { font: [34], align: 'right', numerals: 'tabular' };

// biome-ignore format: one element a line
const timingStrip = template('timingStrip', {
  name: ['Timing strip', 'Zeitenleiste', 'Barra de tiempos', 'Barra de tempos'],
  about: ['Position, gap and last lap of the driver on screen', 'Position, Rückstand und letzte Runde des Fahrers im Bild', 'Posición, diferencia y última vuelta del piloto en pantalla', 'Posição, diferença e última volta do piloto na tela'],
  category: 'info',
  purpose: 'timing',
  staggerMs: 50,
  elements: [
    panel('ts-1', strip, { fill: mixed('panel', 0.97, '#ffffff') }, { enter: move('wipe top', 420, 'ease-out'), exit: fading.exit }),
    value('ts-2', [88, 56, 120, 48], car('focused', 'position'), { ink: 'accent', font: [40, 800], align: 'center', numerals: 'tabular' }, { format: 'ordinal', ...shrink(20), ...fading }),
    value('ts-3', [228, 60, 420, 40], car('focused', 'driverName'), { ink: 'text', font: [34, 600], uppercase: true }, { ...shrink(17), ...fading }),
    value('ts-4', [668, 60, 180, 40], car('focused', 'gapToLeaderSec'), { ...time, ink: 'textDim' }, { format: 'raceGap', fallback: '—', ...shrink(17), ...fading }),
    value('ts-5', [868, 60, 220, 40], car('focused', 'lastLapTimeSec'), { ...time, ink: 'text' }, { format: 'lapTime', decimals: 3, fallback: '—:—', ...shrink(17), ...fading }),
  ],
  controls: [
    accent({ 'ts-2': 'colorStyle' }),
    nameStyle('full', 'ts-3'),
    show('gap', 'ts-4'),
    show('lap-time', 'ts-5'),
    choice('width', 'Width', 'compact', {
      compact: ['Fit the content', { 'ts-1': { box: strip } }],
      full: ['Full width', { 'ts-1': { box: [48, 48, 1824, 64] } }],
    }),
    panelColour({ 'ts-1': 'fill' }),
    entrance(['ts-1', 'ts-2', 'ts-3', 'ts-4', 'ts-5']),
  ],
});

/**
 * Kept as the plain source, not wrapped in bound, because it is needed in two ways: bound makes it
 * the fill of the chip, and inkOn takes it for the ink of the icon and the label that lie on the
 * chip. Since both start from this one value, fill and ink change together with the flag. The
 * accent control leaves the chip alone and changes the border and the kicker instead.
 */
const flagColour = session('statusFlagColor');
/**
 * For the banner and the chip on it. The chip covers the left 250 px of the banner, with the same
 * top, height and corner radius of 10, so the two have to move alike or the banner's edge would
 * show beside the chip.
 */
const growing = { enter: move('scale', 420, 'ease-out'), exit: fading.exit };

// Between the towers at the left and at the right.
// biome-ignore format: one element a line
const flagCard = template('flagCard', {
  name: ['Track status', 'Streckenstatus', 'Estado de pista', 'Status da pista'],
  about: ['Tells the flag that is out, the whole session long', 'Zeigt die aktuelle Flagge, die ganze Session lang', 'Indica la bandera vigente durante toda la sesión', 'Indica a bandeira em vigor durante toda a sessão'],
  category: 'info',
  purpose: 'events',
  staggerMs: 50,
  elements: [
    panel('fc-2', [584, 48, 752, 104], { background: 'panel', radius: 10, border: colour('accent'), borderSides: { bottom: 4 } }, { name: 'Banner', ...growing }),
    panel('fc-chip', [584, 48, 250, 104], { fill: bound(flagColour), radiusCorners: { tl: 10, bl: 10 } }, { name: 'Flag colour', ...growing }),
    element('icon', 'fc-icon', [600, 76, 48, 48], { name: 'Flag icon', icon: 'warning-flag', ...fading }, { ink: inkOn(flagColour) }),
    value('fc-3', [652, 60, 170, 80], session('statusFlagLabel'), { ink: inkOn(flagColour), font: [44, 900], align: 'center', uppercase: true }, { name: 'Flag', ...shrink(14), maxLines: 2, ...fading }),
    text('fc-kicker', [862, 64, 450, 26], words('TRACK STATUS', 'STRECKENSTATUS', 'ESTADO DE PISTA', 'STATUS DA PISTA'), { ink: 'accent', font: [20, 800], letterSpacing: 4, uppercase: true }, { name: 'Kicker', ...shrink(12), ...fading }),
    value('fc-track', [862, 92, 450, 44], session('trackName'), { ink: 'text', font: [36, 800], uppercase: true }, { name: 'Track', ...shrink(18), ...fading }),
  ],
  controls: [
    accent({ 'fc-2': 'borderColorStyle', 'fc-kicker': 'colorStyle' }),
    onAir(title('fc-kicker')),
    panelColour({ 'fc-2': 'fill' }),
    entrance(['fc-2', 'fc-chip', 'fc-icon', 'fc-3', 'fc-kicker', 'fc-track']),
  ],
});

/**
 * In lowerThird, lt-5 and lt-5-team have the same box, and the team line is visible just when the
 * class name is empty, so the two texts don't lie on each other. That condition reads the data of
 * the car, not the state of lt-5. A longer label in fc-3 may take two lines and shrink to 14 px,
 * as its box on the chip is 170 px wide. flagCard is centred on a picture 1920 wide: 584 px are
 * left of it, and 1920 - (584 + 752) = 584 right of it.
 */
export const starterStrips: readonly LibraryTemplate[] = [lowerThird, glassLowerThird, timingStrip, flagCard];
