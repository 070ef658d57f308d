// Pictures for posts: one announcement in four sizes.
import type { CanvasSize } from '../../document/format/canvas.ts';
import { accent, onAir, panelColour, show, title } from '../kit/controls.ts';
import { anyOf, brand, session, unlessClockEndsRace, when } from '../kit/data.ts';
import {
  type Box,
  hide,
  leagueLogo,
  move,
  onCard,
  panel,
  shrink,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { faded, radial, texture } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { InFour, LibraryTemplate } from '../types.ts';
import { divider, footer, label, leagueName, portrait, square } from './pieces.ts';

/**
 * The measures in which the four sizes differ; raceDay derives the rest from them. The left margin
 * of 72 is fixed there and not part of a format, so a width given here has to leave the same
 * margin on the right: on the square, 72 + 936 = 1008 = 1080 - 72.
 */
interface Format {
  /**
   * Starts the id of every element, as in 'ssq-title'. It differs from format to format, which
   * keeps the ids of the four templates apart.
   */
  readonly prefix: string;
  /**
   * English, German, Spanish, Portuguese: only the order tells the languages apart.
   */
  readonly name: InFour;
  readonly about: InFour;
  /**
   * The footer hangs from the lower edge, not from `tops`: with h 1080 its rule lies at 948 and
   * the series at 970. A lower canvas therefore needs figures that end sooner.
   */
  readonly canvas: CanvasSize;
  /**
   * Has to stop before the logo where both share the head: 72 + 690 = 762, and the logo of the
   * square starts at 788. In the story the logo sits below the name, at 220, so the name may take
   * the full 936.
   */
  readonly leagueWidth: number;
  /**
   * Left, top, width, height. On the square 788 + 220 = 1008, which is the right margin.
   */
  readonly logo: Box;
  /**
   * The box has to end above the short bar: on the square 268 + 190 = 458, and the bar starts at
   * 470. Half of px goes to shrink, so 170 gives 85.
   */
  readonly title: readonly [y: number, h: number, px: number];
  /** Of the title and the track. */
  readonly textWidth: number;
  /** Upper edges, from the short bar below the title to the figures. */
  readonly tops: readonly [bar: number, track: number, chequer: number, figures: number];
  /** Between laps and website. */
  readonly dividerX: number;
}

/**
 * For the divider and the heading "WATCH LIVE", which would otherwise stand there without an
 * address. The address itself does without this condition and spreads `hide` instead.
 */
const hasWebsite = when(brand('website'), 'neq', '');
/**
 * Label and number share it, so that they come and go together. They stand in the very boxes that
 * the track's length uses, so this condition and hasNoLaps must not hold at once, or two figures
 * would be drawn over each other. The number spreads it last, so its keys win over those of `hide`
 * and `shrink`.
 */
const hasLaps = { visible: when(session('sessionLapsTotal'), 'gt', 0), ...unlessClockEndsRace };
/** Before the race, and in one over time: the track's length takes their place. */
const hasNoLaps = anyOf(
  when(session('sessionLapsTotal'), 'isEmpty'),
  when(session('countdownBinding'), 'eq', 'time'),
);

/**
 * Lays out one format. The figures take 120 below figuresY: a label of 32, then the number from 36
 * to 120. On the square that is 772 to 892, clear of the footer rule at 948. Whoever moves the
 * figures or changes the height of a canvas has to check this sum again, as nothing here does.
 */
function raceDay(id: string, format: Format): LibraryTemplate {
  const { prefix, canvas, logo, textWidth, dividerX } = format;
  const { w, h } = canvas;
  const [titleY, titleHeight, titlePx] = format.title;
  // Each edge has to clear what stands above it. Track and country together take 128 from trackY
  // (80, a gap of 4, then 44): on the square they end at 636, the chequered band runs from 694 to
  // 738, and the figures start at 772.
  const [barY, trackY, chequerY, figuresY] = format.tops;
  // Leaves 32 beside the divider; the column then runs to the right margin. With dividerX 372 on a
  // canvas 1080 wide it starts at 404 and is 1080 - 72 - 404 = 604 wide.
  const watchX = dividerX + 32;
  // Elements and controls both get their ids here. A control whose name differs from that of the
  // element would point at nothing.
  const part = (name: string) => `${prefix}-${name}`;
  // The delays set the order of the entrance: title 80, logo 100, short bar 160, chequered band
  // 200, track 220, country 260.
  const fadingIn = (delayMs: number) => ({ enter: move('fade', 400, 'ease-out', delayMs) });
  // Duration first, then delay: both are numbers, so swapping them goes unnoticed by the compiler.
  // The short bar takes 420 ms, the band across the whole width 480.
  const wipingIn = (ms: number, delayMs: number) => ({ enter: move('wipe left', ms, 'ease-out', delayMs) });
  // biome-ignore format: one element a line
  return template(id, {
    name: format.name,
    about: format.about,
    category: 'social',
    purpose: 'social',
    canvas,
    staggerMs: 50,
    elements: onCard([
      panel(part('bg'), [0, 0, w, h], { background: 'panel' }),
      panel(part('glow'), [0, 0, w, h], { fill: radial(faded('accent', 0.14), faded('panel', 0)) }),
      panel(part('stripe'), [0, 0, w, 12], { background: 'accent' }),
      leagueName(part('league'), format.leagueWidth),
      leagueLogo(part('logo'), logo, fadingIn(100)),
      text(part('title'), [72, titleY, textWidth, titleHeight], words('RACE DAY', 'RENNTAG', 'DÍA DE CARRERA', 'DIA DE CORRIDA'), { ink: 'text', font: [titlePx, 900], uppercase: true, letterSpacing: 1 }, { ...shrink(titlePx / 2), enter: move('slide left', 440, 'ease-out', 80) }),
      panel(part('accent'), [72, barY, 180, 10], { background: 'accent', radius: 2 }, wipingIn(420, 160)),
      value(part('track'), [72, trackY, textWidth, 80], session('trackName'), { ink: 'text', font: [64, 800], uppercase: true }, { ...hide, ...shrink(32), ...fadingIn(220) }),
      value(part('country'), [72, trackY + 84, textWidth, 44], session('trackCountry'), { ink: 'textDim', font: [34, 700], uppercase: true, letterSpacing: 3 }, { ...hide, ...shrink(17), ...fadingIn(260) }),
      panel(part('chequer'), [0, chequerY, w, 44], { fill: texture('chequer', { scale: 2, opacity: 0.9 }) }, wipingIn(480, 200)),
      text(part('laps-k'), [72, figuresY, 300, 32], words('LAPS', 'RUNDEN', 'VUELTAS', 'VOLTAS'), label, { ...shrink(12), ...hasLaps }),
      value(part('laps'), [72, figuresY + 36, 300, 84], session('sessionLapsTotal'), { ink: 'text', font: [76, 900], numerals: 'tabular' }, { format: 'integer', ...hide, ...shrink(38), ...hasLaps }),
      text(part('length-k'), [72, figuresY, 300, 32], words('TRACK', 'STRECKE', 'CIRCUITO', 'PISTA'), label, { ...shrink(12), visible: hasNoLaps }),
      value(part('length'), [72, figuresY + 36, 300, 84], session('trackLengthKm'), { ink: 'text', font: [76, 900], numerals: 'tabular' }, { decimals: 1, suffix: ' km', ...hide, ...shrink(38), visible: hasNoLaps }),
      panel(part('div'), [dividerX, figuresY + 4, 2, 112], divider, { visible: hasWebsite }),
      text(part('watch-k'), [watchX, figuresY, w - 72 - watchX, 32], words('WATCH LIVE', 'LIVE ANSEHEN', 'EN VIVO', 'AO VIVO'), label, { ...shrink(12), visible: hasWebsite }),
      value(part('watch'), [watchX, figuresY + 48, w - 72 - watchX, 60], brand('website'), { ink: 'accent', font: [44, 800] }, { ...hide, ...shrink(22) }),
      panel(part('rule'), [72, h - 132, w - 144, 2], { background: 'line', opacity: 0.3 }, { visible: when(session('seriesName'), 'isSet') }),
      value(part('series'), [72, h - 110, w - 144, 40], session('seriesName'), footer, { ...hide, ...shrink(15) }),
    ]),
    controls: [
      onAir(accent({ [part('stripe')]: 'fill', [part('accent')]: 'fill' })),
      onAir(panelColour({ [part('bg')]: 'fill' })),
      title(part('title'), 40),
      show('logo', part('logo')),
    ],
  });
}

// biome-ignore format: one text a line
export const socialFormats: readonly LibraryTemplate[] = [
  raceDay('socialSquare', {
    prefix: 'ssq',
    name: ['Race day: square', 'Renntag: Quadrat', 'Día de carrera: cuadrada', 'Dia de corrida: quadrada'],
    about: ['Square picture for a post that announces the race. Not for on air', 'Quadratisches Bild für einen Post, der das Rennen ankündigt. Nicht für die Sendung', 'Imagen cuadrada para una publicación que anuncia la carrera. No es para la emisión', 'Imagem quadrada para um post que anuncia a corrida. Não é para a transmissão'],
    canvas: square,
    leagueWidth: 690,
    logo: [788, 52, 220, 150],
    title: [268, 190, 170],
    textWidth: 936,
    tops: [470, 508, 694, 772],
    dividerX: 372,
  }),
  raceDay('socialPortrait', {
    prefix: 'spt',
    name: ['Race day: upright', 'Renntag: Hochformat', 'Día de carrera: vertical', 'Dia de corrida: vertical'],
    about: ['Upright picture for a post that announces the race. Not for on air', 'Hochformatiges Bild für einen Post, der das Rennen ankündigt. Nicht für die Sendung', 'Imagen vertical para una publicación que anuncia la carrera. No es para la emisión', 'Imagem vertical para um post que anuncia a corrida. Não é para a transmissão'],
    canvas: portrait,
    leagueWidth: 690,
    logo: [788, 52, 220, 150],
    title: [380, 200, 180],
    textWidth: 936,
    tops: [594, 640, 900, 1000],
    dividerX: 372,
  }),
  raceDay('socialStory', {
    prefix: 'sst',
    name: ['Race day: story', 'Renntag: Story', 'Día de carrera: historia', 'Dia de corrida: story'],
    about: ['Picture for a story that announces the race, as tall as a phone. Not for on air', 'Bild für eine Story, die das Rennen ankündigt, so hoch wie ein Handy. Nicht für die Sendung', 'Imagen para una historia que anuncia la carrera, del alto de un móvil. No es para la emisión', 'Imagem para um story que anuncia a corrida, da altura de um celular. Não é para a transmissão'],
    canvas: { w: 1080, h: 1920 },
    leagueWidth: 936,
    logo: [240, 220, 600, 400],
    title: [760, 230, 200],
    textWidth: 936,
    tops: [1004, 1046, 1270, 1380],
    dividerX: 372,
  }),
  raceDay('socialLandscape', {
    prefix: 'sls',
    name: ['Race day: wide', 'Renntag: Querformat', 'Día de carrera: horizontal', 'Dia de corrida: horizontal'],
    about: ['Announces the race, on air or as a wide picture for a post', 'Kündigt das Rennen an, in der Sendung oder als breites Bild für einen Post', 'Anuncia la carrera, en la emisión o como imagen horizontal para una publicación', 'Anuncia a corrida, na transmissão ou como imagem horizontal para um post'],
    canvas: { w: 1920, h: 1080 },
    leagueWidth: 1100,
    logo: [1300, 180, 520, 380],
    title: [260, 200, 180],
    textWidth: 1140,
    tops: [470, 508, 694, 772],
    dividerX: 432,
  }),
];
