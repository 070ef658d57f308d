// Pictures that fill the screen while nothing is raced.
import { accent, choice, entrance, onAir, show, textControl, title } from '../kit/controls.ts';
import { allOf, brand, session, unlessClockEndsRace, when } from '../kit/data.ts';
import { type Box, hide, leagueLogo, move, panel, shrink, text, value, words } from '../kit/elements.ts';
import { type Look, linear } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { vignette } from './pieces.ts';

/**
 * Spread after the other options of a text or value, so an enter move set earlier in the same
 * object would be overwritten. It takes 500 ms, as long as the wipe of the accent line, and sets
 * no exit move.
 */
const fadingIn = { enter: move('fade', 500) };
/**
 * Has no font and no letter spacing, since each user brings its own after the spread: 96, 88 and
 * 84 for the three titles, 40 for the next race. Put before the spread, such values would be lost
 * as soon as this look named them too.
 */
const headline: Look = { ink: 'text', align: 'center', uppercase: true };
/**
 * Shared by the second line of all three screens, each in a box 1200 wide and 44 high. None of
 * them asks for shrinking, so a longer translation has to fit that width at this size.
 */
const line: Look = { ink: 'textDim', font: [32], align: 'center', letterSpacing: 1 };
/**
 * Leaves out the ink on purpose of its users: they write their ink before the spread, 'text' for
 * the league name and 'textDim' for the words above the next race. An ink added here would
 * override both.
 */
const label: Look = { font: [22, 800], align: 'center', uppercase: true, letterSpacing: 6 };

/**
 * Draws the thin gradient line of a screen. The callers pass boxes 6 high, so a radius of 3 rounds
 * the ends fully; a higher box needs a larger radius to keep that shape. The id must also stand in
 * the entrance control of the template, where each of the three screens lists it.
 */
const rule = (id: string, box: Box) =>
  panel(
    id,
    box,
    { fill: linear(90, 'accent', 'accent2'), radius: 3 },
    { enter: move('wipe left', 500, 'ease-out') },
  );

/**
 * Puts the league's name at the same place on all three screens: 400 wide from 760, so its middle
 * is at 960, like that of the titles. It has no enter move and stands in none of the entrance
 * lists, unlike the words above it.
 */
const leagueName = (id: string) =>
  value(id, [760, 1000, 400, 30], brand('leagueName'), { ink: 'text', ...label }, { ...hide, ...shrink(12) });

/**
 * Clock and lap count share this look and also the same box, so one can stand in for the other
 * without a jump. What keeps them apart is their visible conditions: the clock needs a countdown
 * by time with more than 0 seconds left, the laps a session that isn't timed. Tabular numerals
 * keep the digits from shifting while the clock runs.
 */
const distance: Look = {
  ink: 'accent',
  font: [64, 800],
  align: 'center',
  letterSpacing: 2,
  numerals: 'tabular',
};
/**
 * Used for the track name and for the operator's own words, which lie in the same box. The
 * next-race choice switches one on and the other off, or both off, so a new option there has to
 * set both or they would overlap.
 */
const nextRace: Look = { ...headline, font: [40, 700], letterSpacing: 2 };

// biome-ignore format: one element a line
const startingSoon = template('streamStartingSoon', {
  name: ['Starting soon', 'Gleich geht’s los', 'Empezamos en breve', 'Começamos em breve'],
  about: ['Before the show, with the time or laps of the session and the next race', 'Vor der Sendung, mit Zeit oder Runden der Session und dem nächsten Rennen', 'Antes de la emisión, con el tiempo o las vueltas de la sesión y la próxima carrera', 'Antes da transmissão, com o tempo ou as voltas da sessão e a próxima corrida'],
  category: 'stream',
  purpose: 'sponsors',
  staggerMs: 60,
  elements: [
    vignette('ss-bg', 0.964),
    leagueLogo('ss-logo', [810, 300, 300, 140]),
    rule('ss-accent', [760, 470, 400, 6]),
    text('ss-title', [360, 500, 1200, 110], words('STARTING SOON', "GLEICH GEHT'S LOS", 'EMPEZAMOS EN BREVE', 'COMEÇAMOS EM BREVE'), { ...headline, font: [96, 800], letterSpacing: 6 }, { ...shrink(48), ...fadingIn }),
    text('ss-sub', [360, 626, 1200, 44], words('The broadcast will begin shortly', 'Die Übertragung beginnt in Kürze', 'La transmisión comenzará en breve', 'A transmissão começará em breve'), line, fadingIn),
    value('ss-clock', [760, 700, 400, 80], session('sessionTimeRemainingSec'), distance, { name: 'Session clock', format: 'clock', ...hide, ...shrink(32), visible: allOf(when(session('countdownBinding'), 'eq', 'time'), when(session('sessionTimeRemainingSec'), 'gt', 0)), ...fadingIn }),
    value('ss-laps', [760, 700, 400, 80], session('sessionLapsTotal'), distance, { name: 'Race distance', format: 'integer', suffix: ' LAPS', ...hide, ...shrink(32), ...unlessClockEndsRace, visible: when(session('isTimedSession'), 'eq', false), ...fadingIn }),
    text('ss-up', [760, 812, 400, 30], words('UP NEXT', 'ALS NÄCHSTES', 'A CONTINUACIÓN', 'A SEGUIR'), { ink: 'textDim', ...label }, { name: 'Next race label', ...shrink(12), ...fadingIn }),
    value('ss-next', [360, 846, 1200, 56], session('trackName'), nextRace, { name: 'Next race', ...hide, ...shrink(20), ...fadingIn }),
    text('ss-next-own', [360, 846, 1200, 56], words('ROUND 1 · SATURDAY 20:00', 'LAUF 1 · SAMSTAG 20:00', 'RONDA 1 · SÁBADO 20:00', 'ETAPA 1 · SÁBADO 20:00'), nextRace, { name: 'Next race (your words)', off: true, ...shrink(20), ...fadingIn }),
    leagueName('ss-mark'),
  ],
  controls: [
    onAir(title('ss-title')),
    onAir(choice('next-race', 'Next race', 'track', {
      track: ['Track name', { 'ss-up': { off: false }, 'ss-next': { off: false }, 'ss-next-own': { off: true } }],
      own: ['Your own words', { 'ss-up': { off: false }, 'ss-next': { off: true }, 'ss-next-own': { off: false } }],
      hide: ['Hide', { 'ss-up': { off: true }, 'ss-next': { off: true }, 'ss-next-own': { off: true } }],
    })),
    onAir(textControl('next-race-words', 'Next race words', 'ss-next-own', 60)),
    onAir(accent({ 'ss-clock': 'colorStyle', 'ss-laps': 'colorStyle' })),
    onAir(show('logo', 'ss-logo')),
    entrance(['ss-accent', 'ss-title', 'ss-sub', 'ss-clock', 'ss-laps', 'ss-up', 'ss-next', 'ss-next-own']),
  ],
});

// biome-ignore format: one element a line
const intermission = template('streamIntermission', {
  name: ['Intermission', 'Pause', 'Descanso', 'Intervalo'],
  about: ['Fills the screen between two races', 'Füllt das Bild zwischen zwei Rennen', 'Llena la pantalla entre dos carreras', 'Preenche a tela entre duas corridas'],
  category: 'stream',
  purpose: 'sponsors',
  staggerMs: 60,
  elements: [
    vignette('si-bg', 0.964),
    leagueLogo('si-logo', [810, 330, 300, 140]),
    rule('si-accent', [810, 500, 300, 6]),
    text('si-title', [360, 528, 1200, 100], words('INTERMISSION', 'PAUSE', 'DESCANSO', 'INTERVALO'), { ...headline, font: [88, 800], letterSpacing: 8 }, fadingIn),
    text('si-sub', [360, 648, 1200, 44], words("We'll be right back", 'Gleich sind wir zurück', 'Enseguida volvemos', 'Já voltamos'), line, fadingIn),
    leagueName('si-mark'),
  ],
  controls: [
    onAir(title('si-title')),
    onAir(show('logo', 'si-logo')),
    entrance(['si-accent', 'si-title', 'si-sub']),
  ],
});

// biome-ignore format: one element a line
const thanks = template('streamThanks', {
  name: ['Thanks for watching', 'Danke fürs Zuschauen', 'Gracias por ver', 'Obrigado por assistir'],
  about: ['Says goodbye at the end of the show', 'Verabschiedet das Publikum am Ende der Sendung', 'Se despide al final de la emisión', 'Despede-se no fim da transmissão'],
  category: 'stream',
  purpose: 'sponsors',
  staggerMs: 60,
  elements: [
    vignette('st-bg', 0.964),
    text('st-title', [260, 452, 1400, 110], words('THANKS FOR WATCHING', 'DANKE FÜRS ZUSCHAUEN', 'GRACIAS POR VER', 'OBRIGADO POR ASSISTIR'), { ...headline, font: [84, 800], letterSpacing: 4 }, fadingIn),
    rule('st-accent', [760, 588, 400, 6]),
    text('st-sub', [360, 616, 1200, 44], words('See you next time', 'Bis zum nächsten Mal', 'Hasta la próxima', 'Até a próxima'), line, fadingIn),
    leagueLogo('st-logo', [835, 704, 250, 120]),
    leagueName('st-mark'),
  ],
  controls: [
    onAir(title('st-title')),
    onAir(show('logo', 'st-logo')),
    entrance(['st-title', 'st-accent', 'st-sub']),
  ],
});

/**
 * A template reaches the users of this module through this list alone, as the constants aren't
 * exported. Element ids carry a prefix for each screen, ss, si or st, and the controls name them
 * as plain strings, so both have to be changed together.
 */
export const streamScreens: readonly LibraryTemplate[] = [startingSoon, intermission, thanks];
