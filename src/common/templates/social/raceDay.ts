// A picture for posts: the poster of the race day.
import { accent, onAir, panelColour, show, textControl, title } from '../kit/controls.ts';
import { brand, session } from '../kit/data.ts';
import { element, hide, leagueLogo, panel, shrink, text, value, words } from '../kit/elements.ts';
import { linear, mixed } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { label, square, tile } from './pieces.ts';

// biome-ignore format: one element a line
const poster = template('socialRaceDay', {
  name: ['Race day poster', 'Plakat zum Renntag', 'Cartel del día de carrera', 'Cartaz do dia de corrida'],
  about: ['Square picture for a post: the next race with day and time, which you type in. Not for on air', 'Quadratisches Bild für einen Post: das nächste Rennen mit Tag und Uhrzeit, die Sie eintragen. Nicht für die Sendung', 'Imagen cuadrada para una publicación: la próxima carrera con el día y la hora que escriba. No es para la emisión', 'Imagem quadrada para um post: a próxima corrida com o dia e a hora que você digitar. Não é para a transmissão'],
  category: 'social',
  purpose: 'social',
  canvas: square,
  elements: [
    panel('rd-bg', [0, 0, 1080, 1080], { fill: linear(135, mixed('panel', 0.94, '#ffffff'), 'panel') }, { name: 'Background' }),
    panel('rd-stripe', [0, 0, 1080, 12], { background: 'accent' }, { name: 'Accent stripe' }),
    element('icon', 'rd-flag', [600, 200, 440, 440], { name: 'Chequered flag', icon: 'chequered-flag' }, { ink: 'accent', opacity: 0.07 }),
    leagueLogo('rd-logo', [72, 64, 260, 150], { name: 'League logo' }),
    value('rd-league', [360, 96, 648, 44], brand('leagueName'), { ink: 'textDim', font: [32, 700], uppercase: true, letterSpacing: 4 }, { name: 'League name', ...hide, ...shrink(16) }),
    value('rd-season', [360, 146, 648, 36], brand('season'), { ink: 'textDim', font: [26, 600], uppercase: true, letterSpacing: 2 }, { name: 'Season', ...hide, ...shrink(13) }),
    text('rd-title', [72, 296, 936, 180], words('RACE DAY', 'RENNTAG', 'DÍA DE CARRERA', 'DIA DE CORRIDA'), { ink: 'text', font: [168, 900], uppercase: true, letterSpacing: 2 }, { name: 'Title', ...shrink(84) }),
    panel('rd-rule', [72, 496, 180, 10], { background: 'accent', radius: 5 }, { name: 'Accent rule' }),
    text('rd-race', [72, 536, 936, 80], words('ROUND 1', 'LAUF 1', 'RONDA 1', 'ETAPA 1'), { ink: 'text', font: [64, 800], uppercase: true, letterSpacing: 1 }, { name: 'Race name', ...shrink(32) }),
    value('rd-track', [72, 622, 936, 56], session('trackName'), { ink: 'textDim', font: [44, 600], uppercase: true, letterSpacing: 2 }, { name: 'Track', ...hide, ...shrink(22) }),
    panel('rd-band', [72, 736, 936, 172], tile, { name: 'When' }),
    text('rd-when-k', [104, 762, 600, 32], words('LIGHTS OUT', 'RENNSTART', 'SALIDA', 'LARGADA'), label, { name: 'When label', ...shrink(12) }),
    text('rd-when', [104, 804, 872, 80], words('SATURDAY · 20:00 UTC', 'SAMSTAG · 20:00 UTC', 'SÁBADO · 20:00 UTC', 'SÁBADO · 20:00 UTC'), { ink: 'text', font: [64, 900], uppercase: true }, { name: 'Date and time', ...shrink(32) }),
    panel('rd-foot-rule', [72, 948, 936, 2], { background: 'line', opacity: 0.3 }, { name: 'Footer rule' }),
    text('rd-live', [72, 970, 300, 40], words('WATCH LIVE', 'LIVE ANSEHEN', 'EN VIVO', 'AO VIVO'), { ink: 'text', font: [28, 800], letterSpacing: 3, uppercase: true }, { name: 'Watch live', ...shrink(14) }),
    value('rd-site', [388, 970, 620, 40], brand('website'), { ink: 'textDim', font: [28, 600], align: 'right', letterSpacing: 1 }, { name: 'Website', ...hide, ...shrink(14) }),
  ],
  controls: [
    onAir(accent({ 'rd-stripe': 'fill', 'rd-rule': 'fill', 'rd-flag': 'colorStyle' })),
    onAir(title('rd-title', 40)),
    onAir(textControl('race-name', 'Race name', 'rd-race', 60)),
    onAir(textControl('date-time', 'Date and time', 'rd-when', 60)),
    show('logo', 'rd-logo'),
    panelColour({ 'rd-band': 'fill' }),
  ],
});

/**
 * A list of one, of the same type as the other lists of social templates. Race name and date are
 * plain texts that the operator types in through textControl, since the poster announces a race
 * still to come; track, league, season and website are bound to data. The controls name their
 * elements by literal ids, so renaming 'rd-when' means changing its control too. The band around
 * the date ends at 736 + 172 = 908, above the footer rule at 948. In the footer, the left text
 * ends at 372 and the website starts at 388, aligned right to end at 1008.
 */
export const socialRaceDay: readonly LibraryTemplate[] = [poster];
