// More names at the bottom of the picture.
import { accent, entrance, nameStyle, onAir, panelColour, show } from '../kit/controls.ts';
import { car } from '../kit/data.ts';
import { asOne, hide, move, onCard, panel, shrink, text, value, words } from '../kit/elements.ts';
import { bound, faded, type Look, linear } from '../kit/look.ts';
import { accentChip } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * Ties a fill to the team colour of the focused car, so both straps take it from the data and not
 * from a fixed value. One object serves three panels, the two thin rules of the first strap and
 * the left edge of the second, so a change here shows in both templates. Neither the accent nor
 * the panel colour controls below name those panels, so they stay out of that choice. Boxes read
 * x, y, width, height: the rules run from 660 to 1260 and the scrim from 500 to 1420, both centred
 * on 960, so widen them evenly to keep the strap symmetrical.
 */
const teamColour = bound(car('focused', 'teamColor'));

// biome-ignore format: one element a line
const cinematicLowerThird = template('cinematicLowerThird', {
  name: ['Driver like in a film', 'Fahrer wie im Film', 'Piloto como en el cine', 'Piloto como no cinema'],
  about: ['Introduces the driver on screen in a quiet moment, as before the start', 'Stellt den Fahrer im Bild in einem ruhigen Moment vor, etwa vor dem Start', 'Presenta al piloto en pantalla en un momento tranquilo, como antes de la salida', 'Apresenta o piloto na tela em um momento calmo, como antes da largada'],
  category: 'lowerThirds',
  purpose: 'driver',
  staggerMs: 60,
  elements: onCard([
    panel('ci-scrim', [500, 780, 920, 184], { fill: linear(90, faded('panel', 0), [0.18, faded('panel', 0.82)], [0.82, faded('panel', 0.82)], [1, faded('panel', 0)]), radius: 0 }, { name: 'Scrim' }),
    panel('ci-rule-t', [660, 792, 600, 2], { fill: teamColour }, { enter: move('slide left', 420, 'ease-out') }),
    value('ci-code', [660, 806, 600, 30], car('focused', 'team'), { ink: 'accent', font: [24, 800], uppercase: true, letterSpacing: 6, align: 'center' }, { name: 'Team', ...hide, ...shrink(12), enter: move('fade', 420) }),
    value('ci-name', [560, 836, 800, 76], car('focused', 'driverName'), { ink: 'text', font: [68, 800], uppercase: true, letterSpacing: 4, align: 'center', textShadow: [0, 2, 12, 'rgba(0,0,0,0.6)'] }, { format: 'lastName', ...shrink(34), enter: move('fade', 500) }),
    value('ci-num', [660, 916, 288, 30], car('focused', 'carNumber'), { ink: 'text', font: [24, 800], letterSpacing: 2, align: 'right' }, { name: 'Car number', prefix: '#', ...shrink(12), enter: move('fade', 500) }),
    value('ci-class', [972, 916, 288, 30], car('focused', 'className'), { ink: 'textDim', font: [24], uppercase: true, letterSpacing: 4, align: 'left' }, { ...hide, ...shrink(12), enter: move('fade', 500) }),
    panel('ci-rule-b', [660, 952, 600, 2], { fill: teamColour }, { enter: move('slide right', 420, 'ease-out') }),
  ]),
  controls: [
    accent({ 'ci-code': 'colorStyle' }),
    nameStyle('surname', 'ci-name'),
    show('class', 'ci-class'),
    show('number', 'ci-num'),
    entrance(['ci-rule-t', 'ci-code', 'ci-name', 'ci-num', 'ci-class', 'ci-rule-b']),
  ],
});

/**
 * Right-aligned so that each word ends close to the figure it explains, while the figures start
 * from the left. The BEST box ends at 968 + 90 = 1058 and its time starts at 1066, the GAP box
 * ends at 1340 and its figure starts at 1348, so both pairs sit 8 apart. Moving one box means
 * moving its partner too. The captions have no shrink setting, unlike the figures, so a longer
 * translation has to fit the given widths of 90, 78 and 100. The lap time and gap controls name
 * caption and figure together, or a word would be left without its number.
 */
const caption: Look = { ink: 'textDim', font: [18, 800], uppercase: true, letterSpacing: 2, align: 'right' };
/** Beside its caption: the next one would claim it from afar. */
const figure: Look = { ink: 'text', font: [40, 800], align: 'left', numerals: 'tabular' };

// biome-ignore format: one element a line
const barElements = asOne([
  panel('tn-bar', [48, 952, 1824, 80], { fill: 'panel2', shadows: [[0, -2, 10]] }, { enter: move('slide bottom', 360, 'ease-out') }),
  panel('tn-edge', [48, 952, 10, 80], { fill: teamColour }),
  value('tn-numchip', [88, 968, 120, 48], car('focused', 'carNumber'), { ...accentChip, ink: 'panel', font: [38, 800], align: 'center' }, { prefix: '#', ...shrink(19) }),
  value('tn-name', [238, 966, 690, 40], car('focused', 'driverName'), { ink: 'text', font: [36, 700], uppercase: true }, shrink(18)),
  value('tn-class', [240, 1006, 700, 24], car('focused', 'className'), { ink: 'textDim', font: [20], uppercase: true, letterSpacing: 1 }, { ...hide, ...shrink(12) }),
  text('tn-bestlabel', [968, 972, 90, 22], words('BEST', 'BESTE', 'MEJOR', 'MELHOR'), caption),
  value('tn-best', [1066, 962, 180, 60], car('focused', 'bestLapTimeSec'), figure, { format: 'lapTime', decimals: 3, fallback: '—:—', ...shrink(20) }),
  text('tn-gaplabel', [1262, 972, 78, 22], words('GAP', 'ABST.', 'DIF', 'DIF'), caption),
  value('tn-gap', [1348, 962, 180, 60], car('focused', 'gapToLeaderSec'), figure, { format: 'raceGap', fallback: '—', ...shrink(20) }),
  text('tn-poslabel', [1572, 972, 100, 22], words('POS', 'POS', 'POS', 'POS'), caption),
  value('tn-pos', [1692, 962, 140, 60], car('focused', 'position'), { ...figure, ink: 'accent', font: [48, 800] }, { format: 'ordinal', ...shrink(24) }),
]);

// biome-ignore format: one control a line
const tickerNameBar = template('tickerNameBar', {
  name: ['Driver bar', 'Fahrerleiste', 'Barra del piloto', 'Barra do piloto'],
  about: ['Names the driver on screen, with best lap, gap and position, for long shots of one car', 'Nennt den Fahrer im Bild, mit bester Runde, Abstand und Position, für lange Einstellungen auf ein Auto', 'Presenta al piloto en pantalla, con mejor vuelta, diferencia y posición, para planos largos de un coche', 'Apresenta o piloto na tela, com melhor volta, diferença e posição, para planos longos de um carro'],
  category: 'lowerThirds',
  purpose: 'driver',
  elements: barElements,
  controls: [
    onAir(accent({ 'tn-pos': 'colorStyle' })),
    onAir(nameStyle('full', 'tn-name')),
    onAir(show('class', 'tn-class')),
    show('lap-time', 'tn-bestlabel', 'tn-best'),
    show('gap', 'tn-gaplabel', 'tn-gap'),
    entrance(barElements.map(({ id }) => id)),
    show('number', 'tn-numchip'),
    panelColour({ 'tn-bar': 'fill', 'tn-numchip': 'colorStyle' }),
  ],
});

/**
 * Built when the module loads, so it has to stay below the templates it lists. The readonly type
 * keeps importers from adding or reordering entries through it. Controls find their elements by id
 * text, so renaming one such as tn-gap means changing its control as well. The two straps differ
 * in how they feed the entrance control: the bar maps the ids out of barElements, so a new element
 * joins by itself, while the film strap writes its list by hand and leaves the scrim out, so a new
 * element there has to be added to the list.
 */
export const driverStraps: readonly LibraryTemplate[] = [cinematicLowerThird, tickerNameBar];
