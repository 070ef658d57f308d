// The running order as one line.
import { accent, entrance, nameStyle, panelColour, show, title } from '../kit/controls.ts';
import { car, when } from '../kit/data.ts';
import { dash, move, onCard, panel, shownWhile, shrink, text, value, words } from '../kit/elements.ts';
import { bound, linear, mixed } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * Lays out the first eight places side by side in one bar, without a standings block: each place
 * gets its own four elements, bound to the car in that place. This list drives the slots, the id
 * lists for the controls and the entrance list, so they cover the same places. The whole bar hangs
 * on place 1 being taken, and each slot on its own place.
 */
const places = [1, 2, 3, 4, 5, 6, 7, 8];
/**
 * Must match the ids written in `slots`, since `nameStyle` finds the code cells by them.
 */
const codes = places.map((place) => `bt-code-${place}`);
/**
 * Feeds both the `accent` and the `show` control, so every gap cell changes colour and visibility
 * together.
 */
const gaps = places.map((place) => `bt-gap-${place}`);
/** The later ones come in more slowly. */
const fadeMs = [350, 380, 420, 460];
/** Nobody has a place before the first timed lap, and small fields leave places empty. */
const isTaken = (place: number) => when(car(place, 'driverName'), 'isSet');

// biome-ignore format: one element a line
const slots = places.flatMap((place) => {
  // Place 1 starts at 240, just right of the title chip, which ends at 230. Place 8 starts at 1675
  // and its gap cell ends 189 further on, at 1864, inside the bar's right edge at 1872. A ninth
  // place would not fit.
  const x = 35 + 205 * place;
  // Places count from 1 and the array from 0, hence the minus one. Place 4 takes 460, and places 5
  // to 8 run past the end and get 500.
  const fadeIn = { enter: move('fade', fadeMs[place - 1] ?? 500) };
  // One condition covers all four elements, so an empty place leaves no lone number or dash
  // behind.
  return shownWhile(isTaken(place), [
    text(`bt-pos-${place}`, [x, 64, 32, 40], `${place}`, { ink: 'textDim', font: [32, 800], align: 'center' }, fadeIn),
    value(`bt-code-${place}`, [x + 38, 60, 86, 30], car(place, 'driverName'), { ink: 'text', font: [26, 800], letterSpacing: 1 }, { format: 'abbrev3', ...fadeIn }),
    panel(`bt-under-${place}`, [x + 38, 94, 86, 4], { fill: bound(car(place, 'teamColor')) }),
    value(`bt-gap-${place}`, [x + 126, 66, 63, 26], car(place, 'gapToLeaderSec'), { ink: 'accent', font: [19, 700], align: 'right', numerals: 'tabular' }, { format: 'raceGap', ...dash, ...shrink(12) }),
  ]);
});

// biome-ignore format: one element a line
const topEight = template('broadcastTicker', {
  name: ['Top eight bar', 'Leiste der Top 8', 'Barra de los ocho primeros', 'Barra dos oito primeiros'],
  about: ['The first eight cars side by side across the top', 'Die ersten acht Autos nebeneinander am oberen Rand', 'Los ocho primeros coches, uno al lado del otro en la parte superior', 'Os oito primeiros carros lado a lado no alto da tela'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 15,
  elements: shownWhile(isTaken(1), onCard([
    panel('bt-bar', [48, 48, 1824, 72], { fill: linear(180, 'panel', mixed('panel', 0.722, '#000000')), shadows: [[0, 4, 14, 'rgba(0,0,0,0.5)', -2]] }, { enter: move('slide top', 380, 'ease-out') }),
    panel('bt-chip', [48, 48, 182, 72], { background: 'accent' }),
    text('bt-title', [48, 70, 182, 30], words('TOP 8', 'TOP 8', 'TOP 8', 'TOP 8'), { ink: 'panel', font: [28, 800], letterSpacing: 3, align: 'center', uppercase: true }),
    ...slots,
  ])),
  controls: [
    accent({ 'bt-chip': 'fill', ...Object.fromEntries(gaps.map((id) => [id, 'colorStyle' as const])) }),
    nameStyle('code', ...codes),
    show('gap', ...gaps),
    panelColour({ 'bt-title': 'colorStyle' }),
    title('bt-title', 60),
    // A control changes twelve elements at most.
    entrance(['bt-bar', ...places.flatMap((place) => [`bt-pos-${place}`, `bt-code-${place}`])].slice(0, 12)),
  ],
});

/**
 * A list even with one entry, and the only export here.
 */
export const tickers: readonly LibraryTemplate[] = [topEight];
