// Cards for breaks and for the line-up.
import { accent, entrance, nameStyle, onAir, panelColour, rows, title } from '../kit/controls.ts';
import { allOf, anyOf, car, isNoRace, isRace, session, when } from '../kit/data.ts';
import { dash, hide, move, panel, shrink, standings, text, value, words } from '../kit/elements.ts';
import { type Look, linear, mixed } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import { code, surname, teamBar } from '../towers/cells.ts';
import type { LibraryTemplate } from '../types.ts';
import { vignette } from './pieces.ts';

/**
 * Returns an options object rather than the bare movement, so that it can be passed as it is or
 * spread among other options. Of two spread into one element, the later entrance would replace the
 * earlier.
 */
const fadingIn = (ms: number) => ({ enter: move('fade', ms) });
/**
 * For accent lines and the large title of the break. Each passes its own duration, from 460 to 500
 * ms.
 */
const slidingIn = (ms: number) => ({ enter: move('slide left', ms, 'ease-out') });
/**
 * Leaves size and alignment open: 30 and centred under the countdown, 26 and without an alignment
 * of its own at the top of the break card. Both uses add the hide option for a session whose
 * series has no name.
 */
const seriesName: Look = { ink: 'accent', uppercase: true, letterSpacing: 6 };

/**
 * Shared by the clock and the word that stands in for it, so that the middle of the card enters in
 * the same way whichever of them is shown.
 */
const scalingIn = { enter: move('scale', 500, 'ease-out') };
/**
 * Meant for the clock, whose digits of equal width keep it from jittering as it counts down. The
 * word for an imminent start takes over the look but sets a font of 110 instead of 140, which
 * works only because its own font comes after the spread.
 */
const countdownFigure: Look = {
  ink: 'text',
  font: [140, 800],
  letterSpacing: 4,
  align: 'center',
  numerals: 'tabular',
};
/**
 * One binding for the figure on the card and for the conditions below, so that what is shown and
 * whether it is shown depend on the same value.
 */
const timeLeft = session('sessionTimeRemainingSec');
/** The race's own session counts its length, not the time to its start. */
const isCounted = allOf(isNoRace, when(timeLeft, 'gt', 0));
/**
 * The counterpart of the condition above: one joins its parts with "and", the other joins their
 * opposites with "or". Qualifying with 95 s left shows the clock, with 0 s the word; a race shows
 * the word even with 3600 s on its clock. A missing time has a part of its own. Both elements lie
 * in the same box of 800 by 150 px, so change the two conditions together, or the texts may
 * overlap or the middle of the card stay empty.
 */
const isOpen = anyOf(isRace, when(timeLeft, 'lte', 0), when(timeLeft, 'isEmpty'));

// biome-ignore format: one element a line
const countdown = template('countdownCard', {
  name: ['Countdown', 'Countdown', 'Cuenta atrás', 'Contagem regressiva'],
  about: ['Counts the time left in the session, until the race starts', 'Zählt die Restzeit der Session bis zum Rennstart', 'Cuenta el tiempo que le queda a la sesión hasta la salida', 'Conta o tempo que falta na sessão até a largada'],
  category: 'stream',
  purpose: 'sponsors',
  staggerMs: 60,
  elements: [
    vignette('cd-bg', 0.98),
    panel('cd-accent', [810, 452, 300, 4], { fill: 'accent' }, slidingIn(500)),
    text('cd-label', [560, 476, 800, 40], words('RACE STARTS IN', 'RENNSTART IN', 'LA CARRERA EMPIEZA EN', 'A CORRIDA COMEÇA EM'), { ink: 'textDim', font: [32, 800], uppercase: true, letterSpacing: 10, align: 'center' }, fadingIn(500)),
    value('cd-clock', [560, 520, 800, 150], timeLeft, countdownFigure, { format: 'clock', fallback: '00:00', ...shrink(70), ...scalingIn, visible: isCounted }),
    text('cd-soon', [560, 520, 800, 150], words('MOMENTS', 'KÜRZE', 'BREVE', 'BREVE'), { ...countdownFigure, font: [110, 800], uppercase: true }, { ...shrink(55), ...scalingIn, visible: isOpen }),
    value('cd-league', [560, 690, 800, 40], session('seriesName'), { ...seriesName, font: [30, 700], align: 'center' }, { ...hide, ...shrink(15), ...fadingIn(500) }),
  ],
  controls: [
    accent({ 'cd-accent': 'fill', 'cd-league': 'colorStyle' }),
    title('cd-label', 60),
    entrance(['cd-accent', 'cd-label', 'cd-clock', 'cd-soon', 'cd-league']),
  ],
});

// biome-ignore format: one element a line
const lineupElements = [
  vignette('gl-bg', 0.98),
  text('gl-title', [560, 120, 800, 56], words('STARTING LINEUP', 'STARTAUFSTELLUNG', 'PARRILLA DE SALIDA', 'GRID DE LARGADA'), { ink: 'text', font: [48, 800], uppercase: true, letterSpacing: 8, align: 'center' }, fadingIn(420)),
  panel('gl-accent', [810, 186, 300, 4], { fill: 'accent' }, slidingIn(480)),
  standings('gl-rows', [192, 226, 1536, 800], [30, 46, 6], [
    panel('gl-card', [0, 0, 744, 46], { fill: mixed('panel', 0.96, '#ffffff'), radius: 8, shadows: [[0, 2, 6]] }),
    teamBar('gl-bar', [0, 0, 6, 46], { radius: 4 }),
    value('gl-slot', [14, 6, 56, 34], car('row', 'startPosition'), { ink: 'accent', font: [28, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(14) }),
    code('gl-code', [82, 8, 92, 30], { ink: 'text', font: [24, 800], letterSpacing: 1 }),
    surname('gl-name', [184, 8, 330, 30], { ink: 'text', font: [24, 600] }),
    value('gl-team', [526, 11, 200, 24], car('row', 'team'), { ink: 'textDim', font: [17, 600], align: 'right' }, { name: 'Team', ...hide, fit: 'ellipsis' }),
  ], { sort: 'startPosition', columns: 2, columnGap: 48, columnStagger: 26, rowEnter: move('slide bottom', 350, 'ease-out'), rowStagger: { stepMs: 55 } }),
];

// biome-ignore format: one text a line
const lineup = template('gridLineup', {
  name: ['Starting line-up', 'Startaufstellung', 'Parrilla de salida', 'Grid de largada'],
  about: ['Up to thirty cars in the order in which they start, over the whole screen', 'Bis zu dreißig Autos in der Reihenfolge ihres Starts, über das ganze Bild', 'Hasta treinta coches en su orden de salida, a pantalla completa', 'Até trinta carros na ordem de largada, em tela cheia'],
  category: 'stream',
  purpose: 'results',
  staggerMs: 50,
  elements: lineupElements,
  controls: [
    accent({ 'gl-accent': 'fill', 'gl-slot': 'colorStyle' }),
    nameStyle('surname', 'gl-name'),
    rows(lineupElements, 'gl-rows', [16, 20, 24, 30]),
    title('gl-title', 60),
    entrance(['gl-title', 'gl-accent']),
    panelColour({ 'gl-card': 'fill' }),
  ],
});

// biome-ignore format: one element a line
const beRightBack = template('beRightBack', {
  name: ['Be right back', 'Gleich geht’s weiter', 'Enseguida volvemos', 'Já voltamos'],
  about: ['For an unplanned break in the show', 'Für eine ungeplante Unterbrechung der Sendung', 'Para una pausa imprevista de la emisión', 'Para uma pausa imprevista na transmissão'],
  category: 'stream',
  purpose: 'sponsors',
  staggerMs: 60,
  elements: [
    panel('br-bg', [0, 0, 1920, 1080], { fill: linear(135, 'panel', [0.6, 'panel'], [0.8, mixed('panel', 0.92, '#000000')], [1, mixed('panel', 0.75, '#000000')]) }),
    panel('br-accent', [160, 720, 120, 8], { fill: 'accent' }, slidingIn(460)),
    text('br-title', [160, 748, 1200, 120], words('BE RIGHT BACK', "GLEICH GEHT'S WEITER", 'ENSEGUIDA VOLVEMOS', 'JÁ VOLTAMOS'), { ink: 'text', font: [110, 800], uppercase: true, letterSpacing: 2 }, { ...shrink(55), ...slidingIn(500) }),
    text('br-sub', [166, 880, 1000, 40], words('The broadcast will resume shortly', 'Die Übertragung geht gleich weiter', 'La transmisión se reanudará en breve', 'A transmissão será retomada em breve'), { ink: 'textDim', font: [30], letterSpacing: 2 }, fadingIn(500)),
    value('br-mark', [160, 160, 900, 40], session('seriesName'), { ...seriesName, font: [26, 800] }, { ...hide, ...shrink(13), ...fadingIn(400) }),
  ],
  controls: [
    onAir(title('br-title')),
    onAir(accent({ 'br-accent': 'fill', 'br-mark': 'colorStyle' })),
    entrance(['br-accent', 'br-title', 'br-sub', 'br-mark']),
  ],
});

/**
 * The line-up has the tightest layout of the three. Its two columns of 744 px and the 48 px
 * between them fill the 1536 px of the frame. Thirty cars make 15 lines, 15 × 46 + 14 × 6 = 774
 * px, and the right column's offset of 26 brings that to the full 800. A higher row or a wider gap
 * needs a larger frame.
 */
export const streamCards: readonly LibraryTemplate[] = [countdown, lineup, beRightBack];
