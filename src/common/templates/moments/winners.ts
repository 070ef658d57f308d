// The winner, in the whole picture.
import { accent, entrance, nameStyle, onAir, show, title, toggle } from '../kit/controls.ts';
import { car, session } from '../kit/data.ts';
import {
  dash,
  element,
  exactLap,
  hide,
  known,
  leagueLogo,
  move,
  panel,
  shrink,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, colour, faded, type Look, linear, mixed, radial } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { carPicture, chequered, glowing, halo, shadowInk } from './pieces.ts';

/**
 * Shared by three graphics: the hero, the numbers strap and the circle. The strap has the tightest
 * box, 460 px with a letter spacing of 8, and so it alone lets the text shrink. A longer wording
 * must still fit the other two at full size.
 */
const raceWinner = words('RACE WINNER', 'RENNSIEGER', 'GANADOR DE LA CARRERA', 'VENCEDOR DA CORRIDA');
/**
 * Heads the best lap in the chequered finish and on the first tile of the numbers strap. The
 * tile's label does not shrink, so a new wording has to fit its 210 px at 17 px letters. The hero
 * takes its label from a known text instead.
 */
const bestLap = words('BEST LAP', 'BESTE RUNDE', 'MEJOR VUELTA', 'MELHOR VOLTA');
/**
 * Stands above an ordinal in the hero and in the chequered finish, so label and figure have to
 * read as one statement: started, then the place on the grid.
 */
const started = words('STARTED', 'GESTARTET', 'SALIÓ', 'LARGOU');

/**
 * A fixed colour, so that the trophy stays gold whatever accent the theme or the operator picks;
 * the accent control of the hero reaches just the title and the bar. The middle of the background
 * takes 12 % of it, as `mixed` is given 0.88 for the panel colour.
 */
const gold = '#f0c000';
/**
 * Spread first into the looks that build on it, so that a look can still set its own alignment
 * after it.
 */
const centred: Look = { align: 'center' };
/**
 * Has no ink on purpose: the winner's title adds the accent, the fastest lap a pale purple.
 * Whoever spreads it must supply the colour.
 */
const heroTitle: Look = { ...centred, font: [40, 800], letterSpacing: 10, uppercase: true };
/**
 * For the largest line of both heroes. Capitals are not part of it: the winner's surname adds
 * `uppercase` itself, while the fastest lap shows a three-letter code. The shadow has no sideways
 * offset, falls 4 px and is blurred over 24, which lifts the letters off the gradient.
 */
const heroName: Look = {
  ...centred,
  ink: 'text',
  font: [120, 800],
  letterSpacing: 4,
  textShadow: [0, 4, 24, shadowInk(0.6)],
};
/**
 * Labels of the three columns below the winner. Each column is 240 px wide, starting at 600, 840
 * and 1080, so together they are centred on the picture: 600 px remain free on either side.
 */
const heroLabel: Look = { ...centred, ink: 'accent', font: [20, 800], letterSpacing: 4, uppercase: true };
/**
 * Figures below those labels, in boxes as wide as theirs, so that both share a centre line. At 40
 * px they may shrink to 20 before a long value would no longer fit.
 */
const heroFigure: Look = { ...centred, ink: 'text', font: [40, 800], numerals: 'tabular' };
/**
 * For the dividers between the columns. They are 2 px wide and start 1 px before the border, at
 * 839 for the border at 840, so they lie exactly across it. Taken from the text colour, the line
 * stays visible on dark and light themes.
 */
const hairline: Look = { fill: faded('text', 0.2) };
/**
 * Meant to be spread into the settings of an element. It stands last there, so an `enter` written
 * before it would be lost. It carries no delay of its own.
 */
const fadingIn = { enter: move('fade', 500) };
/** A hard cut would look like a fault. */
const backgroundIn = { enter: move('fade', 250) };
/**
 * Both heroes bring their title in sideways, while the lines around it fade on the spot. It sets
 * the motion and nothing else, so neither title shrinks: a longer text has the 1200 px of its box.
 */
const heroTitleIn = { enter: move('slide right', 460, 'ease-out') };

// biome-ignore format: one element a line
const winnerHero = template('raceWinnerHero', {
  name: ['Race winner', 'Rennsieger', 'Ganador de la carrera', 'Vencedor da corrida'],
  about: ['Celebrates the winner with best lap and starting place', 'Feiert den Sieger mit bester Runde und Startplatz', 'Celebra al ganador con su mejor vuelta y su puesto de salida', 'Celebra o vencedor com a melhor volta e a posição de largada'],
  category: 'moments',
  purpose: 'results',
  staggerMs: 60,
  elements: [
    panel('rw-bg', [0, 0, 1920, 1080], { fill: radial(mixed('panel', 0.88, gold), mixed('panel', 0.93, '#000000'), mixed('panel', 0.464, '#000000')) }, backgroundIn),
    element('icon', 'rw-trophy', [810, 210, 300, 300], { icon: 'trophy', enter: move('scale', 500, 'ease-out'), emphasis: { kind: 'glow', durationMs: 2200, color: colour(gold) } }, { ink: gold }),
    panel('rw-bar', [900, 604, 120, 8], { fill: 'accent' }, fadingIn),
    text('rw-label', [360, 540, 1200, 48], raceWinner, { ...heroTitle, ink: 'accent' }, heroTitleIn),
    value('rw-code', [360, 626, 1200, 130], car(1, 'driverName'), { ...heroName, uppercase: true }, { name: 'Winner', format: 'lastName', ...shrink(60), ...fadingIn }),
    value('rw-name', [360, 764, 1200, 50], car(1, 'team'), { ...centred, ink: 'textDim', font: [40, 700], letterSpacing: 2, uppercase: true }, { name: 'Team', ...hide, ...shrink(20), ...fadingIn }),
    text('rw-car-k', [600, 846, 240, 26], words('CAR', 'AUTO', 'COCHE', 'CARRO'), heroLabel, { name: 'Car number label', ...fadingIn }),
    value('rw-car', [600, 876, 240, 48], car(1, 'carNumber'), heroFigure, { name: 'Car number', prefix: '#', ...shrink(20), ...fadingIn }),
    text('rw-best-k', [840, 846, 240, 26], known('BEST LAP', 'overlay.results.bestLap'), heroLabel, { name: 'Best lap label', ...shrink(14), ...fadingIn }),
    value('rw-best', [840, 876, 240, 48], car(1, 'bestLapTimeSec'), heroFigure, { name: 'Best lap', ...exactLap, fallback: '—:—', ...shrink(20), ...fadingIn }),
    text('rw-grid-k', [1080, 846, 240, 26], started, heroLabel, { name: 'Grid slot label', ...fadingIn }),
    value('rw-grid', [1080, 876, 240, 48], car(1, 'startPosition'), heroFigure, { name: 'Grid slot', format: 'ordinal', ...dash, ...shrink(20), ...fadingIn }),
    panel('rw-div1', [839, 852, 2, 66], hairline, { name: 'Divider', ...fadingIn }),
    panel('rw-div2', [1079, 852, 2, 66], hairline, { name: 'Divider', ...fadingIn }),
  ],
  controls: [
    onAir(accent({ 'rw-label': 'colorStyle', 'rw-bar': 'fill' })),
    onAir(title('rw-label')),
    onAir(nameStyle('surname', 'rw-code')),
    entrance(['rw-trophy', 'rw-bar', 'rw-label', 'rw-code', 'rw-name', 'rw-car', 'rw-best', 'rw-grid']),
    show('lap-time', 'rw-best-k', 'rw-best'),
  ],
});

/**
 * The colour that timing screens use for a fastest lap. It is fixed, and the template offers no
 * accent control, so the graphic keeps this meaning in any theme. The stopwatch, its glow and 12 %
 * of the background's centre use it at full saturation.
 */
const purple = '#b02cff';
/**
 * For letters, which are harder to read in the pure purple on a dark panel. 30 % of the theme's
 * text colour is mixed in: with white text and a plain mix of the channels, 176, 44, 255 becomes
 * about 200, 107, 255.
 */
const palePurple = mixed('text', 0.3, purple);

// biome-ignore format: one element a line
const fastestLapHero = template('fastestLapHero', {
  name: ['Fastest lap, full screen', 'Schnellste Runde, ganzes Bild', 'Vuelta rápida, pantalla completa', 'Volta mais rápida, tela cheia'],
  about: ['Celebrates the driver with the fastest lap of the race', 'Feiert den Fahrer mit der schnellsten Runde des Rennens', 'Celebra al piloto con la vuelta más rápida de la carrera', 'Celebra o piloto com a volta mais rápida da corrida'],
  category: 'moments',
  purpose: 'events',
  staggerMs: 60,
  elements: [
    panel('fh-bg', [0, 0, 1920, 1080], { fill: radial(mixed('panel', 0.88, purple), mixed('panel', 0.93, '#000000'), mixed('panel', 0.473, '#000000')) }, backgroundIn),
    element('icon', 'fh-watch', [810, 225, 300, 300], { icon: 'stopwatch', enter: move('scale', 500, 'ease-out'), emphasis: { kind: 'glow', durationMs: 2000, color: colour(purple) } }, { ink: purple }),
    text('fh-label', [360, 555, 1200, 48], words('FASTEST LAP', 'SCHNELLSTE RUNDE', 'VUELTA RÁPIDA', 'VOLTA MAIS RÁPIDA'), { ...heroTitle, ink: palePurple }, heroTitleIn),
    value('fh-code', [360, 611, 1200, 120], car('fastestLapHolder', 'driverName'), heroName, { format: 'abbrev3', ...hide, ...fadingIn }),
    value('fh-name', [360, 739, 1200, 48], car('fastestLapHolder', 'driverName'), { ...centred, ink: 'textDim', font: [38, 700], letterSpacing: 2, uppercase: true }, { format: 'lastName', ...hide, ...shrink(19), ...fadingIn }),
    value('fh-time', [360, 795, 1200, 60], car('fastestLapHolder', 'bestLapTimeSec'), { ...centred, ink: palePurple, font: [48, 800], numerals: 'tabular' }, { ...exactLap, fallback: '—:—.—', ...shrink(24), ...fadingIn }),
  ],
  controls: [
    nameStyle('code', 'fh-code'),
    show('lap-time', 'fh-time'),
    title('fh-label', 60),
    entrance(['fh-watch', 'fh-label', 'fh-code', 'fh-name', 'fh-time']),
  ],
});

/**
 * Labels of the three columns for margin, best lap and grid place. Unlike in the hero they are
 * aligned to the left, so that each label starts on the same edge as the figure below it, at 122,
 * 450 and 798.
 */
const finishLabel: Look = { ink: 'textDim', font: [22, 800], letterSpacing: 3, uppercase: true };
/**
 * One look for the three figures, because they stand side by side on one line. Their boxes are 72
 * px high for 60 px letters.
 */
const finishFigure: Look = { ink: 'text', font: [60, 900], numerals: 'tabular' };
/**
 * The dividers run from 552 to 648, beside both label and figure, which reach from 548 to 652.
 * They fade in together with the labels.
 */
const finishDivider: Look = { fill: faded('text', 0.18) };
/**
 * Sets the running order of the chequered finish by delay alone: title 300, team 520, labels 700,
 * figures 760, runners-up from 860, track and logo 940. The last fade therefore ends no sooner
 * than 940 + 420 = 1360 ms. Put a new element into this sequence by its delay, not by its place in
 * the list.
 */
const fadingInAfter = (delayMs: number) => ({ enter: move('fade', 420, 'ease-out', delayMs) });
/**
 * The label may shrink from 22 to 12 px because the translations differ much in length: `WON BY`
 * has six characters, `GEWONNEN MIT` twelve, in the same 280 px.
 */
const finishLabelIn = { ...shrink(12), ...fadingInAfter(700) };
/**
 * Starts 60 ms after the labels, so a figure never appears before the words that explain it. It
 * contains `enter`, so a figure that needs another motion must set it after this spread.
 */
const finishFigureIn = { ...shrink(30), ...fadingInAfter(760) };

/** Second or third place. */
function runnerUp(place: 2 | 3, x: number) {
  // Gives ids such as `cf-p2-name`. The switch for second and third place lists the same six ids
  // by hand, so a part that is renamed or added here must be changed there too, or it stays on
  // screen when the rest is hidden.
  const id = (part: string) => `cf-p${place}-${part}`;
  // `P2` and `P3` read the same in the four languages, so `words` gets the label four times. The
  // label takes 120 px from `x` and the name starts at `x + 130` with 420 px. Second place thus
  // ends at 122 + 550 = 672, clear of third place at 720.
  const label = `P${place}`;
  // biome-ignore format: one element a line
  return [
    text(id('k'), [x, 742, 120, 64], words(label, label, label, label), { ink: 'accent', font: [44, 900] }, { ...shrink(22), ...fadingInAfter(860) }),
    value(id('name'), [x + 130, 744, 420, 58], car(place, 'driverName'), { ink: 'text', font: [46, 800], uppercase: true }, { format: 'lastName', ...shrink(23), ...fadingInAfter(880) }),
    value(id('gap'), [x + 130, 806, 420, 40], car(place, 'gapToLeaderSec'), { ink: 'textDim', font: [30, 700], numerals: 'tabular' }, { format: 'raceGap', ...hide, ...shrink(15), ...fadingInAfter(900) }),
  ];
}

// biome-ignore format: one element a line
const chequeredFinish = template('chequeredFinish', {
  name: ['Chequered finish', 'Zielflagge', 'Bandera a cuadros', 'Bandeirada final'],
  about: ['The result at the flag: winner, margin, second and third', 'Das Ergebnis im Ziel: Sieger, Vorsprung, Zweiter und Dritter', 'El resultado en la meta: ganador, ventaja, segundo y tercero', 'O resultado na chegada: vencedor, vantagem, segundo e terceiro'],
  category: 'moments',
  purpose: 'results',
  staggerMs: 60,
  elements: [
    panel('cf-bg', [0, 0, 1920, 1080], { fill: radial([0, mixed('panel', 0.98, '#ffffff')], [0.86, mixed('panel', 0.98, '#000000')], [0.93, mixed('panel', 0.8, '#000000')], [1, mixed('panel', 0.55, '#000000')]) }, backgroundIn),
    chequered('cf-chq-top', [0, 0, 1920, 66], 3, 0.92, move('wipe left', 480, 'ease-out')),
    chequered('cf-chq-bottom', [0, 1014, 1920, 66], 3, 0.92, move('wipe left', 480, 'ease-out')),
    text('cf-winlabel', [120, 220, 170, 44], words('WINNER', 'SIEGER', 'GANADOR', 'VENCEDOR'), { ...centred, ink: 'panel', background: 'accent', font: [24, 900], letterSpacing: 3, radius: 4, uppercase: true }, { ...shrink(12), enter: move('scale', 400, 'ease-out', 250) }),
    text('cf-title', [318, 226, 900, 36], words('RACE COMPLETE', 'RENNEN BEENDET', 'CARRERA FINALIZADA', 'CORRIDA ENCERRADA'), { ink: 'textDim', font: [28, 800], letterSpacing: 8, uppercase: true }, { ...shrink(14), ...fadingInAfter(300) }),
    value('cf-name', [116, 276, 1000, 150], car(1, 'driverName'), { ink: 'text', font: [124, 900], uppercase: true }, { ...shrink(62), enter: move('slide left', 480, 'ease-out', 380) }),
    value('cf-team', [122, 430, 1000, 46], car(1, 'team'), { ink: 'accent', font: [34, 800], letterSpacing: 3, uppercase: true }, { ...hide, ...shrink(17), ...fadingInAfter(520) }),
    panel('cf-accent', [122, 500, 240, 6], { background: 'accent' }, { enter: move('wipe left', 420, 'ease-out', 560) }),
    text('cf-margin-k', [122, 548, 280, 30], words('WON BY', 'GEWONNEN MIT', 'GANÓ POR', 'VENCEU POR'), finishLabel, finishLabelIn),
    // The second car's gap is what the winner has won by.
    value('cf-margin', [122, 580, 280, 72], car(2, 'gapToLeaderSec'), finishFigure, { format: 'raceGap', ...dash, ...finishFigureIn }),
    panel('cf-div1', [420, 552, 2, 96], finishDivider, fadingInAfter(700)),
    text('cf-best-k', [450, 548, 300, 30], bestLap, finishLabel, finishLabelIn),
    value('cf-best', [450, 580, 300, 72], car(1, 'bestLapTimeSec'), finishFigure, { ...exactLap, ...dash, ...finishFigureIn }),
    panel('cf-div2', [768, 552, 2, 96], finishDivider, fadingInAfter(700)),
    text('cf-grid-k', [798, 548, 280, 30], started, finishLabel, finishLabelIn),
    value('cf-grid', [798, 580, 280, 72], car(1, 'startPosition'), finishFigure, { format: 'ordinal', ...dash, ...finishFigureIn }),
    carPicture('cf-car', [1140, 250, 680, 300], 1, { enter: move('slide right', 500, 'ease-out', 420) }),
    panel('cf-podium-rule', [122, 712, 1676, 2], { background: 'line', opacity: 0.4 }, fadingInAfter(800)),
    ...runnerUp(2, 122),
    ...runnerUp(3, 720),
    value('cf-track', [122, 906, 1000, 44], session('trackName'), { ink: 'textDim', font: [30, 700], letterSpacing: 3, uppercase: true }, { ...hide, ...shrink(15), ...fadingInAfter(940) }),
    leagueLogo('cf-logo', [1560, 872, 240, 100], fadingInAfter(940)),
  ],
  controls: [
    accent({ 'cf-accent': 'fill', 'cf-team': 'colorStyle' }),
    nameStyle('full', 'cf-name'),
    title('cf-title', 60),
    toggle('show-podium', 'Show second and third', 'cf-p2-k', 'cf-p2-name', 'cf-p2-gap', 'cf-p3-k', 'cf-p3-name', 'cf-p3-gap'),
    entrance(['cf-name', 'cf-team', 'cf-car', 'cf-title']),
  ],
});

/**
 * White at 3 % fading to 1 % barely lifts the tile off the strap and lets its colour through. The
 * border comes from the text colour and keeps the tile's outline visible where white on a light
 * panel would not. The tiles are 250 px wide and start at 620, 900 and 1180, which leaves gaps of
 * 30.
 */
const tile: Look = {
  fill: linear(180, 'rgba(255,255,255,0.03)', 'rgba(255,255,255,0.01)'),
  radius: 14,
  borderWidth: 1,
  border: faded('text', 0.18),
};
/**
 * The label's box is set in 20 px from either edge of its tile, as 640 to 850 in the tile from 620
 * to 870. With equal margins, centred text is centred on the tile as well.
 */
const tileLabel: Look = { ...centred, ink: 'textDim', font: [17, 800], letterSpacing: 3, uppercase: true };
/**
 * Digits of equal width matter here because the values roll or count up to their result: in a
 * centred text with digits of different widths, the whole number would jitter at each step. The
 * box is set in 12 px on both sides, wider than the label's, to leave room for a lap time.
 */
const tileFigure: Look = { ...centred, ink: 'text', font: [52, 800], numerals: 'tabular' };
/**
 * The tiles start 200 ms apart, at 700, 900 and 1100. This template has no `staggerMs`, so the
 * delays written at each element make the whole sequence.
 */
const tileIn = (delayMs: number) => ({ enter: move('blur', 500, 'ease-out', delayMs) });
/**
 * Counted from the start of the tile: its label follows after 150 ms and its figure after 200, as
 * 700, 850 and 900 for the first one. When a tile's delay changes, move these two by the same
 * amount, or the text shows before its tile. `undefined` leaves the easing to the default of
 * `move`.
 */
const inTileAfter = (delayMs: number) => ({ enter: move('fade', 350, undefined, delayMs) });

// biome-ignore format: one element a line
const winnerNumbers = template('winnerNumbers', {
  name: ['Winner in numbers', 'Sieger in Zahlen', 'El ganador en cifras', 'O vencedor em números'],
  about: ['The winner with best lap, top speed and pit stops, at the foot of the picture', 'Der Sieger mit bester Runde, Topspeed und Boxenstopps, am unteren Bildrand', 'El ganador con su mejor vuelta, velocidad máxima y paradas, al pie de la imagen', 'O vencedor com melhor volta, velocidade máxima e pit stops, no pé da imagem'],
  category: 'moments',
  purpose: 'results',
  elements: [
    panel('wn-strap', [0, 800, 1920, 280], { fill: linear(180, 'panel', [0.84, mixed('panel', 0.985, '#000000')], [1, mixed('panel', 0.8, '#000000')]), backdropBlur: 14 }, { enter: move('wipe bottom', 500, 'ease-out') }),
    panel('wn-edge', [0, 800, 1920, 6], { fill: bound(car(1, 'teamColor')) }, { enter: move('wipe left', 500, 'ease-out', 200) }),
    text('wn-eyebrow', [84, 838, 460, 30], raceWinner, { ink: 'accent', font: [22, 800], letterSpacing: 8, uppercase: true }, { ...shrink(12), enter: move('wipe left', 420, undefined, 350) }),
    value('wn-code', [80, 866, 460, 122], car(1, 'driverName'), { ink: 'text', font: [108, 800], letterSpacing: 4 }, { format: 'abbrev3', enter: move('flip top', 500, 'ease-out', 500) }),
    value('wn-name', [84, 990, 460, 40], car(1, 'driverName'), { ink: 'textDim', font: [30, 700], letterSpacing: 3, uppercase: true }, { format: 'lastName', ...shrink(15), enter: move('fade', 400, undefined, 800) }),
    panel('wn-tile0', [620, 852, 250, 180], tile, tileIn(700)),
    text('wn-tlabel0', [640, 874, 210, 24], bestLap, tileLabel, inTileAfter(850)),
    value('wn-tvalue0', [632, 912, 226, 84], car(1, 'bestLapTimeSec'), tileFigure, { ...exactLap, animateValue: 'roll', ...dash, ...shrink(26), ...inTileAfter(900) }),
    panel('wn-tile1', [900, 852, 250, 180], tile, tileIn(900)),
    text('wn-tlabel1', [920, 874, 210, 24], words('TOP SPEED', 'TOPSPEED', 'VELOCIDAD MÁXIMA', 'VELOCIDADE MÁXIMA'), tileLabel, { ...shrink(12), ...inTileAfter(1050) }),
    value('wn-tvalue1', [912, 912, 226, 84], car(1, 'topSpeedKph'), tileFigure, { format: 'speed', animateValue: 'count', ...dash, ...shrink(26), ...inTileAfter(1100) }),
    panel('wn-tile2', [1180, 852, 250, 180], tile, tileIn(1100)),
    text('wn-tlabel2', [1200, 874, 210, 24], words('PIT STOPS', 'BOXENSTOPPS', 'PARADAS EN BOXES', 'PIT STOPS'), tileLabel, { ...shrink(12), ...inTileAfter(1250) }),
    value('wn-tvalue2', [1192, 912, 226, 84], car(1, 'pitStopCount'), tileFigure, { format: 'integer', animateValue: 'count', ...shrink(26), ...inTileAfter(1300) }),
    carPicture('wn-car', [1480, 836, 380, 150], 1, { enter: move('blur', 500, 'ease-out', 900) }),
    value('wn-carname', [1480, 996, 380, 34], car(1, 'carNumber'), { ...centred, ink: 'textDim', font: [26, 800], letterSpacing: 2 }, { prefix: '#', ...shrink(13), enter: move('fade', 400, undefined, 1200) }),
  ],
  controls: [
    accent({ 'wn-eyebrow': 'colorStyle' }),
    nameStyle('code', 'wn-code'),
    show('number', 'wn-carname'),
    show('lap-time', 'wn-tvalue0'),
    title('wn-eyebrow', 60),
    // A control changes twelve elements at most.
    entrance(['wn-strap', 'wn-edge', 'wn-eyebrow', 'wn-code', 'wn-name', 'wn-tile0', 'wn-tlabel0', 'wn-tvalue0', 'wn-tile1', 'wn-tlabel1', 'wn-tvalue1', 'wn-tile2']),
  ],
});

// biome-ignore format: one element a line
const circleElements = [
  panel('wc-bg', [0, 0, 1920, 1080], { fill: radial([0, mixed('panel', 0.945, '#ffffff')], [0.6, mixed('panel', 0.93, '#000000')], [1, mixed('panel', 0.336, '#000000')]) }, { enter: move('fade', 420) }),
  panel('wc-floor', [360, 560, 1200, 420], { fill: radial('accent2', 'rgba(10,14,20,0)'), ...glowing, opacity: 0.18, radius: 210, filters: { blur: 20 } }, { enter: move('fade', 500, undefined, 300) }),
  chequered('wc-rail-top', [0, 0, 1920, 12], 2, 0.7, move('wipe left', 500, 'ease-out', 200)),
  chequered('wc-rail-bottom', [0, 1068, 1920, 12], 2, 0.7, move('wipe right', 500, 'ease-out', 200)),
  text('wc-eyebrow', [460, 130, 1000, 34], raceWinner, { ...centred, ink: 'textDim', font: [24, 800], letterSpacing: 12, uppercase: true }, { enter: move('blur', 500, undefined, 300) }),
  value('wc-code', [460, 168, 1000, 140], car(1, 'driverName'), { ...centred, ink: 'accent', font: [120, 800], letterSpacing: 8, textShadow: [0, 0, 26, halo], uppercase: true }, { format: 'lastName', ...shrink(60), enter: move('flip top', 500, 'ease-out', 450), emphasis: { kind: 'glow', durationMs: 2600, color: halo } }),
  panel('wc-underline', [810, 318, 300, 4], { background: 'accent' }, { enter: move('wipe left', 480, 'ease-out', 700) }),
  carPicture('wc-car', [460, 380, 1000, 380], 1, { enter: move('blur', 500, 'ease-out', 500), emphasis: { kind: 'drift', durationMs: 9000 } }),
  value('wc-name', [460, 790, 1000, 56], car(1, 'team'), { ...centred, ink: 'text', font: [36, 800], letterSpacing: 3, uppercase: true }, { ...hide, ...shrink(22), enter: move('fade', 420, undefined, 850) }),
  value('wc-carnum', [460, 852, 1000, 36], car(1, 'carNumber'), { ...centred, ink: 'textDim', font: [28, 800], letterSpacing: 2 }, { prefix: '#', ...shrink(14), enter: move('fade', 420, undefined, 950) }),
  value('wc-best', [460, 916, 1000, 40], car(1, 'bestLapTimeSec'), { ...centred, ink: 'textDim', font: [26, 700], letterSpacing: 3, numerals: 'tabular' }, { ...exactLap, prefix: 'BEST  ', ...dash, ...shrink(13), enter: move('fade', 420, undefined, 1050) }),
];

// biome-ignore format: one text a line
const winnerCircle = template('winnerCircle', {
  name: ["Winner's circle", 'Bühne des Siegers', 'Círculo del ganador', 'Círculo do vencedor'],
  about: ['The winner and a large picture of the car', 'Der Sieger und ein großes Bild seines Autos', 'El ganador y una gran imagen de su coche', 'O vencedor e uma grande imagem do seu carro'],
  category: 'moments',
  purpose: 'results',
  elements: circleElements,
  controls: [
    accent({ 'wc-code': 'colorStyle', 'wc-underline': 'fill' }),
    nameStyle('surname', 'wc-code'),
    show('number', 'wc-carnum'),
    show('lap-time', 'wc-best'),
    title('wc-eyebrow', 60),
    entrance(circleElements.map((one) => one.id)),
  ],
});

/**
 * The way out of this module for its templates, which are otherwise private. Besides the graphics
 * of the winner it holds the fastest lap, whose subject is the holder of that lap and may be
 * another driver. The circle hands all eleven of its elements to the entrance control, so with the
 * limit of twelve there is room for one more.
 */
export const winnerMoments: readonly LibraryTemplate[] = [
  winnerHero,
  fastestLapHero,
  chequeredFinish,
  winnerNumbers,
  winnerCircle,
];
