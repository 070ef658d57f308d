// The broadcast look: small graphics.
import { accent, entrance, panelColour, title } from '../kit/controls.ts';
import { director, selector, when } from '../kit/data.ts';
import { element, move, panel, shownWhile, shrink, text, words } from '../kit/elements.ts';
import { faded } from '../kit/look.ts';
import { broadcastCard } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * For graphics that just appear: the pill of the replay badge, the series logo and the car
 * picture. It sets no exit. The track map doesn't use it, because its backing grows while the map
 * fades in, both over 420 ms. Where it is spread into the settings of an element, it comes last
 * and would replace an enter move given before it.
 */
const fadingIn = { enter: move('fade', 350) };
/**
 * Shared by the backing and the map so that both leave in the same 250 ms; with different times
 * the cars would stand without their ground for a moment, or the ground without cars. It holds the
 * exit key already and is spread next to an enter move, which it leaves alone.
 */
const fadingOut = { exit: move('fade', 250, 'ease-in') };

// biome-ignore format: one element a line
const trackMap = template('qorV2TrackMap', {
  name: ['Broadcast track map', 'Broadcast-Streckenkarte', 'Mapa de la pista broadcast', 'Mapa da pista broadcast'],
  about: ['Where the cars are on the track', 'Wo die Autos auf der Strecke sind', 'Dónde están los coches en la pista', 'Onde os carros estão na pista'],
  category: 'qorBroadcastV2',
  purpose: 'session',
  staggerMs: 50,
  elements: [
    panel('v2tm-backing', [48, 48, 504, 384], { fill: faded('panel', 0.84), radius: 14, backdropBlur: 8 }, { name: 'Backing', enter: move('scale', 420, 'ease-out'), ...fadingOut }),
    element('trackMap', 'v2tm-map', [60, 60, 480, 360], { showCars: true, showNumbers: false, highlightFocused: true, thickness: 1, enter: move('fade', 420, 'ease-out'), ...fadingOut }),
  ],
  controls: [panelColour({ 'v2tm-backing': 'fill' }), entrance(['v2tm-backing', 'v2tm-map'])],
});

// biome-ignore format: one element a line
const replayBadge = template('qorV2ReplayBadge', {
  name: ['Broadcast replay badge', 'Broadcast-Wiederholung', 'Aviso de repetición broadcast', 'Selo de replay broadcast'],
  about: ['Tells viewers that they see a replay', 'Sagt den Zuschauern, dass sie eine Wiederholung sehen', 'Avisa al público de que está viendo una repetición', 'Avisa ao público que está vendo um replay'],
  category: 'qorBroadcastV2',
  purpose: 'events',
  elements: shownWhile(when(director('replayState'), 'neq', 'live'), [
    panel('v2rb-pill', [16, 16, 196, 52], { fill: broadcastCard.fill, radius: 6, borderWidth: 1, border: 'accent' }, fadingIn),
    panel('v2rb-dot', [34, 36, 12, 12], { background: 'accent', radius: 6 }, { emphasis: { kind: 'blink', durationMs: 1400 } }),
    text('v2rb-text', [56, 28, 140, 30], words('REPLAY', 'WIEDERHOLUNG', 'REPETICIÓN', 'REPLAY'), { ink: 'accent', font: [26, 900], letterSpacing: 3.6, uppercase: true }, shrink(13)),
  ]),
  controls: [
    accent({ 'v2rb-pill': 'borderColorStyle', 'v2rb-dot': 'fill', 'v2rb-text': 'colorStyle' }),
    title('v2rb-text', 60),
    entrance(['v2rb-pill']),
  ],
});

// biome-ignore format: one element a line
const seriesLogo = template('qorV2SeriesLogo', {
  name: ['Broadcast series logo', 'Broadcast-Serienlogo', 'Logo de la serie broadcast', 'Logo da série broadcast'],
  about: ['The logo of the series that is driven', 'Das Logo der Serie, die gefahren wird', 'El logo de la serie que se corre', 'O logo da série que está sendo disputada'],
  category: 'qorBroadcastV2',
  purpose: 'sponsors',
  elements: [element('image', 'v2slg-img', [40, 40, 320, 180], { source: 'series:logo', fit: 'contain', ...fadingIn })],
});

// biome-ignore format: one element a line
const carRender = template('qorV2CarRender', {
  name: ['Broadcast car picture', 'Broadcast-Fahrzeugbild', 'Imagen del coche broadcast', 'Imagem do carro broadcast'],
  about: ['Shows the car on screen in its livery', 'Zeigt das Auto im Bild in seiner Lackierung', 'Muestra el coche en pantalla con su decoración', 'Mostra o carro na tela com a sua pintura'],
  category: 'qorBroadcastV2',
  purpose: 'driver',
  elements: [element('carRender', 'v2cr-car', [1180, 620, 620, 360], { car: selector('focused'), fallback: 'numberBadge', shadow: true, fit: 'contain', ...fadingIn })],
});

/**
 * Of these four the replay badge alone has a condition: it shows for any replay state other than
 * 'live', not for one certain state, so a new state would bring it up as well. The logo and the
 * car picture consist of a single element and offer no controls. In the track map the backing is
 * 12 larger than the map on each side, 504 by 384 around 480 by 360, so the two boxes have to be
 * moved and resized together.
 */
export const broadcastSmall: readonly LibraryTemplate[] = [trackMap, replayBadge, seriesLogo, carRender];
