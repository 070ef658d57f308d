// The weather at the track.
import type { MotionSpec } from '../../document/format/motion.ts';
import { accent, entrance, panelColour, title } from '../kit/controls.ts';
import { session } from '../kit/data.ts';
import { type Box, element, hide, move, onCard, panel, shrink, text, value, words } from '../kit/elements.ts';
import { faded, type Look, linear, mixed } from '../kit/look.ts';
import { glass, graphite } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * Shared by the three cards, so a change shows on each of them. The order is English, German,
 * Spanish, Portuguese; the last two happen to be equal here, but both are needed.
 */
const trackWords = words('TRACK', 'STRECKE', 'PISTA', 'PISTA');
const airWords = words('AIR', 'LUFT', 'AIRE', 'AR');
/**
 * Three of the four texts have 15 characters. The tightest place is the weather card, 200 wide
 * with a font of 16, and there the label takes `shrink(12)`; the strip and the board give it 240
 * and 300 and do without.
 */
const stateWords = words('TRACK STATE', 'STRECKENZUSTAND', 'ESTADO DE PISTA', 'ESTADO DA PISTA');

/**
 * Has no font on purpose: the strip, the card and the board spread it and add a size and spacing
 * of their own.
 */
const label: Look = { ink: 'textDim', uppercase: true };
/**
 * The counterpart of `label` for temperatures. Tabular numerals stop the digits from shifting
 * sideways as a reading changes.
 */
const figure: Look = { ink: 'text', numerals: 'tabular' };
/**
 * For the wetness value. The colour is left to the user of it, because the strip and the card take
 * the accent while the board takes the plain text colour.
 */
const state: Look = { uppercase: true, numerals: 'tabular' };
/**
 * Goes into the temperatures of the three cards, on the board by way of `counting`, so they share
 * one format and the same dash when there is no reading.
 */
const degrees = { format: 'temp', fallback: '—' } as const;

/** Moves as its sky does. */
const livelySky = (id: string, box: Box, enter: MotionSpec) =>
  element(
    'icon',
    id,
    box,
    { icon: { weatherFrom: 'trackWetness', animate: 'auto' }, enter },
    { ink: 'accent' },
  );

/**
 * The caption's box runs from 60 to 76 and the figure's starts at 74, so they already overlap by
 * 2. A larger font here would soon touch the figures.
 */
const stripLabel: Look = { ...label, font: [13, 800], letterSpacing: 1 };
/**
 * Both temperatures pair it with `shrink(12)`, half of the 24 here. The wetness beside them builds
 * on `state` instead, with a font of 22.
 */
const stripFigure: Look = { ...figure, font: [24, 800] };

// biome-ignore format: one element a line
const strip = template('weatherStrip', {
  name: ['Weather strip', 'Wetterleiste', 'Barra del tiempo', 'Faixa do clima'],
  about: ['Temperatures and how wet the track is, for the whole session', 'Temperaturen und wie nass die Strecke ist, die ganze Session lang', 'Temperaturas y lo mojada que está la pista, durante toda la sesión', 'Temperaturas e quão molhada está a pista, durante toda a sessão'],
  category: 'info',
  purpose: 'session',
  elements: [
    panel('ws-strip', [560, 48, 800, 56], { ...graphite, fill: linear(180, mixed('panel', 0.97, '#ffffff'), mixed('panel', 0.985, '#ffffff'), 'panel') }, { enter: move('slide top', 360, 'ease-out') }),
    ...onCard([
      element('flag', 'ws-flag', [560, 48, 10, 56], {}, { radius: 3 }),
      element('icon', 'ws-thermo', [586, 58, 28, 36], { icon: 'thermometer' }, { ink: 'textDim' }),
      text('ws-tracklabel', [622, 60, 120, 16], trackWords, stripLabel),
      value('ws-track', [622, 74, 130, 26], session('trackTempC'), stripFigure, { ...degrees, ...shrink(12) }),
      text('ws-airlabel', [782, 60, 120, 16], airWords, stripLabel),
      value('ws-air', [782, 74, 130, 26], session('airTempC'), stripFigure, { ...degrees, ...shrink(12) }),
      text('ws-condlabel', [942, 60, 240, 16], stateWords, stripLabel),
      value('ws-cond', [942, 74, 240, 26], session('trackWetness'), { ...state, ink: 'accent', font: [22, 800] }, { format: 'wetness', ...shrink(12) }),
      element('icon', 'ws-weathericon', [1298, 54, 44, 44], { icon: { weatherFrom: 'trackWetness' } }, { ink: 'accent' }),
    ], { enter: move('fade', 300, undefined, 150) }),
  ],
  controls: [accent({ 'ws-cond': 'colorStyle' }), entrance(['ws-strip'])],
});

/**
 * A plain fade of half a second with no movement, whatever the name suggests. It has no delay
 * either: the weather card sets `staggerMs`, whereas the board below writes a delay into its
 * elements.
 */
const risingIn = { enter: move('fade', 500) };
/**
 * The caption above the wetness spreads this and replaces the font with one of 16; the spacing of
 * 2 stays as it is here.
 */
const heroLabel: Look = { ...label, font: [14, 800], letterSpacing: 2 };
/**
 * Fits boxes 34 high, and its users pass `shrink(15)`, half the size. Change the three together.
 */
const heroFigure: Look = { ...figure, font: [30, 800] };

// biome-ignore format: one element a line
const heroElements = [
  panel('wh-card', [700, 392, 520, 296], { ...glass, fill: faded('panel', 0.99) }, { enter: move('scale', 420, 'ease-out') }),
  livelySky('wh-icon', [760, 428, 220, 220], move('fade', 480)),
  text('wh-statelabel', [1000, 442, 200, 20], stateWords, { ...heroLabel, font: [16, 800] }, { ...shrink(12), ...risingIn }),
  value('wh-state', [1000, 464, 200, 40], session('trackWetness'), { ...state, ink: 'accent', font: [34, 800] }, { format: 'wetness', ...shrink(17), ...risingIn }),
  text('wh-tracklabel', [1000, 532, 200, 18], trackWords, heroLabel, risingIn),
  value('wh-track', [1000, 552, 200, 34], session('trackTempC'), heroFigure, { ...degrees, ...shrink(15), ...risingIn }),
  text('wh-airlabel', [1000, 598, 200, 18], airWords, heroLabel, risingIn),
  value('wh-air', [1000, 618, 200, 34], session('airTempC'), heroFigure, { ...degrees, ...shrink(15), ...risingIn }),
];

/**
 * The elements stand in an array of their own because the entrance control takes its ids from it,
 * so an element added there is covered without another edit. There are eight now; past twelve the
 * list has to be cut, as the board does, since a control changes no more than that.
 */
const hero = template('weatherHero', {
  name: ['Weather card', 'Wetterkarte', 'Ficha del tiempo', 'Cartão do clima'],
  about: [
    'A look at the sky, the track and the temperatures',
    'Ein Blick auf Himmel, Strecke und Temperaturen',
    'Un vistazo al cielo, la pista y las temperaturas',
    'Uma olhada no céu, na pista e nas temperaturas',
  ],
  category: 'info',
  purpose: 'session',
  staggerMs: 60,
  elements: heroElements,
  controls: [
    accent({ 'wh-state': 'colorStyle' }),
    panelColour({ 'wh-card': 'fill' }),
    entrance(heroElements.map(({ id }) => id)),
  ],
});

/**
 * Takes the delay first and the length second, unlike the helper of the same name for the race
 * popups, whose one number is the length. `fadingIn(550, 380)` starts at 550 ms and is done at
 * 930. The clock comes last on the board, from 1300 to 1650. `undefined` leaves the easing to the
 * default of `move`.
 */
const fadingIn = (delayMs: number, ms = 350) => ({ enter: move('fade', ms, undefined, delayMs) });
/**
 * The wetness caption widens the spacing to 4 after spreading this. The countdown's label uses it
 * too, though it is a bound value and not a fixed text.
 */
const centreLabel: Look = { ...label, font: [15, 800], letterSpacing: 3 };
/**
 * The fill is a thin white veil, so the card's own colour shows through and the tiles follow it.
 * Two tiles of 216 with 20 between them make 452, the width of the clock strip below. A tile's
 * contents fade in 100 to 150 ms after the tile starts, so shift their delays along with it.
 */
const tile: Look = {
  fill: linear(180, 'rgba(255,255,255,0.035)', 'rgba(255,255,255,0.015)'),
  radius: 12,
  borderWidth: 1,
  border: faded('text', 0.16),
};
/**
 * Centred in a box 184 wide that sits 16 in from either side of its tile: 540 to 724 inside 524 to
 * 740.
 */
const tileFigure: Look = { ...figure, font: [44, 800], align: 'center' };
/**
 * Adds counting between readings to `degrees`. The 22 is half the size in `tileFigure`. It sets no
 * `enter`, so the two tiles can add their own delays, 950 and 1100.
 */
const counting = { ...degrees, animateValue: 'count', ...shrink(22) } as const;

/** Keeps the coloured edge within the round corners of the card. */
const cardTop: Look['clip'] = [
  [0.3, 100],
  [0.7, 50],
  [1.2, 18],
  [1.9, 0],
  [98.1, 0],
  [98.8, 18],
  [99.3, 50],
  [99.7, 100],
];

// biome-ignore format: one element a line
const centreElements = [
  panel('wx-card', [480, 240, 960, 600], { fill: linear(180, 'panel', mixed('panel', 0.975, '#000000')), radius: 18, backdropBlur: 12, shadows: [[0, 18, 48, 'rgba(0,0,0,0.65)', -10]] }, { enter: move('scale', 420, 'ease-out') }),
  element('flag', 'wx-flagedge', [480, 240, 960, 8], { enter: move('wipe left', 500, 'ease-out', 150) }, { clip: cardTop }),
  text('wx-eyebrow', [524, 274, 460, 24], words('TRACK CONDITIONS', 'STRECKENBEDINGUNGEN', 'CONDICIONES DE PISTA', 'CONDIÇÕES DA PISTA'), { ink: 'accent', font: [18, 800], letterSpacing: 6, uppercase: true }, { enter: move('wipe left', 420, undefined, 250) }),
  value('wx-venue', [524, 306, 560, 52], session('trackName'), { ink: 'text', font: [42, 800], uppercase: true, letterSpacing: 1 }, { ...shrink(21), enter: move('flip left', 500, 'ease-out', 380) }),
  value('wx-series', [526, 364, 560, 28], session('seriesName'), { ink: 'textDim', font: [21, 600] }, { ...hide, ...shrink(12), ...fadingIn(550, 380) }),
  panel('wx-kindchip', [524, 408, 158, 34], { background: 'accent', radius: 6, skewX: -8 }, { enter: move('slide left', 380, 'ease-out', 650) }),
  value('wx-kind', [524, 413, 158, 24], session('sessionKind'), { ink: 'panel', font: [19, 800], align: 'center', letterSpacing: 2, uppercase: true, skewX: -8 }, { format: 'enumLabel', ...fadingIn(750) }),
  livelySky('wx-icon', [524, 466, 112, 112], move('blur', 500, 'ease-out', 500)),
  text('wx-statelabel', [664, 482, 300, 20], stateWords, { ...centreLabel, letterSpacing: 4 }, fadingIn(620)),
  value('wx-state', [664, 506, 316, 48], session('trackWetness'), { ...state, ink: 'text', font: [38, 800], letterSpacing: 1 }, { format: 'wetness', flashOnChange: true, ...shrink(19), ...fadingIn(700, 380) }),
  panel('wx-tile1', [524, 604, 216, 130], tile, { enter: move('blur', 460, 'ease-out', 800) }),
  element('icon', 'wx-t1icon', [546, 626, 24, 32], { icon: 'thermometer', ...fadingIn(900) }, { ink: 'textDim' }),
  text('wx-t1label', [580, 632, 140, 20], trackWords, centreLabel, fadingIn(900)),
  value('wx-t1val', [540, 664, 184, 54], session('trackTempC'), tileFigure, { ...counting, ...fadingIn(950) }),
  panel('wx-tile2', [760, 604, 216, 130], tile, { enter: move('blur', 460, 'ease-out', 950) }),
  element('icon', 'wx-t2icon', [782, 626, 26, 32], { icon: 'wind', ...fadingIn(1050) }, { ink: 'textDim' }),
  text('wx-t2label', [818, 632, 140, 20], airWords, centreLabel, fadingIn(1050)),
  value('wx-t2val', [776, 664, 184, 54], session('airTempC'), tileFigure, { ...counting, ...fadingIn(1100) }),
  panel('wx-clockstrip', [524, 752, 452, 62], { fill: 'rgba(255,255,255,0.025)', radius: 10 }, fadingIn(1150, 380)),
  value('wx-clocklabel', [548, 772, 190, 22], session('statusCountdownLabel'), centreLabel, { ...hide, ...shrink(12), ...fadingIn(1250) }),
  value('wx-clock', [760, 762, 196, 42], session('statusCountdown'), { ink: 'accent', font: [36, 800], align: 'right', letterSpacing: 1, uppercase: true, numerals: 'tabular' }, { ...hide, ...shrink(18), ...fadingIn(1300) }),
  element('trackMap', 'wx-map', [1010, 312, 390, 430], { showCars: true, highlightFocused: true, thickness: 1.25, enter: move('blur', 500, 'ease-out', 450) }, { ink: 'text', opacity: 0.95 }),
  text('wx-mapcap', [1010, 766, 390, 22], words('LIVE · TRACK MAP', 'LIVE · STRECKENKARTE', 'EN VIVO · MAPA DE PISTA', 'AO VIVO · MAPA DA PISTA'), { ...label, font: [14, 800], align: 'center', letterSpacing: 5 }, fadingIn(1000, 380)),
];

// biome-ignore format: one text a line
const centre = template('weatherCenter', {
  name: ['Weather board', 'Wettertafel', 'Panel del tiempo', 'Painel do clima'],
  about: ['Track, weather, time left and a map, to open a show or fill a break', 'Strecke, Wetter, Restzeit und Karte, zum Auftakt oder für eine Pause', 'Pista, tiempo, lo que queda y un mapa, para abrir o llenar una pausa', 'Pista, clima, tempo restante e mapa, para abrir ou preencher uma pausa'],
  category: 'info',
  purpose: 'session',
  elements: centreElements,
  controls: [
    accent({ 'wx-eyebrow': 'colorStyle', 'wx-kindchip': 'fill', 'wx-clock': 'colorStyle' }),
    panelColour({ 'wx-kind': 'colorStyle' }),
    title('wx-eyebrow', 60),
    // A control changes twelve elements at most.
    entrance(centreElements.slice(0, 12).map(({ id }) => id)),
  ],
});

/**
 * None of the three has a condition on when it shows. On the board the order of the elements
 * matters beyond the picture: the entrance control takes the first twelve, from `wx-card` to
 * `wx-t1icon`, so an element inserted near the top pushes the last of these out of the control.
 */
export const weatherCards: readonly LibraryTemplate[] = [strip, hero, centre];
