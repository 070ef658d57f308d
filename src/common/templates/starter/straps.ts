// Names at the bottom of the picture.
import { accent, entrance, nameStyle, onAir, show } from '../kit/controls.ts';
import { car, selector } from '../kit/data.ts';
import { element, hide, move, onCard, panel, shrink, text, value, words } from '../kit/elements.ts';
import { bound, faded, type Look, linear, mixed } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * Takes the fill from the data of the focused car instead of the palette. It colours fx-accent and
 * bl-team, so these two follow the car on screen, and the accent controls below don't list them:
 * in focusedStrap the accent choice goes to the ink of fx-time, in boldLowerThird to the fill of
 * bl-block. The id fx-accent is therefore no sign that the element follows the accent. Adding
 * either bar to an accent control would let the operator's colour take the place of the team's.
 * minimalLowerThird has no bar for the team and doesn't use this.
 */
const teamColour = bound(car('focused', 'teamColor'));
/**
 * Shared by S1, S2 and S3, which have to stand over the three segments of fx-sectors. The bar runs
 * from 560 to 816, and with two gaps of 6 a third of it is (256 - 12) / 3, about 81.3 px. The
 * labels are 80 px wide and start at 560, 648 and 736, so the last one ends at 816 too, and
 * centred text lands within a pixel of the middle of an equal segment. If the bar is moved, or its
 * width or gap changes, the three boxes have to be worked out again.
 */
const sectorLabel: Look = { ink: 'textDim', font: [20, 700], align: 'center', letterSpacing: 1 };

// biome-ignore format: one element a line
const focusedStrap = template('focusedStrap', {
  name: ['Driver with sectors', 'Fahrer mit Sektoren', 'Piloto con sectores', 'Piloto com setores'],
  about: ['Last lap and sectors of the driver on screen, for timed laps', 'Letzte Runde und Sektoren des Fahrers im Bild, für schnelle Runden', 'Última vuelta y sectores del piloto en pantalla, para vueltas rápidas', 'Última volta e setores do piloto na tela, para voltas rápidas'],
  category: 'lowerThirds',
  purpose: 'driver',
  staggerMs: 50,
  elements: onCard([
    panel('fx-card', [120, 876, 760, 150], { fill: linear(90, 'panel', mixed('panel', 0.944, '#ffffff')), radius: 10, shadows: [[0, 2, 10]] }, { enter: move('slide bottom', 440, 'ease-out'), exit: move('slide bottom', 280, 'ease-in') }),
    panel('fx-accent', [120, 876, 14, 150], { fill: teamColour, radius: 3 }),
    value('fx-name', [160, 892, 392, 44], car('focused', 'driverName'), { ink: 'text', font: [42, 700], uppercase: true }, { ...shrink(21), enter: move('fade', 360) }),
    value('fx-time', [160, 940, 380, 66], car('focused', 'lastLapTimeSec'), { ink: 'accent', font: [56, 800], textStroke: [0.75, 'rgba(0,0,0,0.4)'], numerals: 'tabular' }, { format: 'lapTime', decimals: 3, fallback: '—:—.—', ...shrink(28), enter: move('fade', 420) }),
    text('fx-s1', [560, 906, 80, 24], words('S1', 'S1', 'S1', 'S1'), sectorLabel),
    text('fx-s2', [648, 906, 80, 24], words('S2', 'S2', 'S2', 'S2'), sectorLabel),
    text('fx-s3', [736, 906, 80, 24], words('S3', 'S3', 'S3', 'S3'), sectorLabel),
    element('sectors', 'fx-sectors', [560, 940, 256, 14], { car: selector('focused'), segments: 3, gap: 6, enter: move('fade', 460) }, { radius: 2 }),
  ]),
  controls: [
    accent({ 'fx-time': 'colorStyle' }),
    nameStyle('full', 'fx-name'),
    entrance(['fx-card', 'fx-accent', 'fx-name', 'fx-time', 'fx-sectors']),
  ],
});

// biome-ignore format: one element a line
const boldLowerThird = template('boldLowerThird', {
  name: ['Driver with a large number', 'Fahrer mit großer Startnummer', 'Piloto con dorsal grande', 'Piloto com número grande'],
  about: ['Names the driver on screen, the car number first', 'Nennt den Fahrer im Bild, die Startnummer zuerst', 'Presenta al piloto en pantalla, con el dorsal por delante', 'Apresenta o piloto na tela, com o número do carro à frente'],
  category: 'lowerThirds',
  purpose: 'driver',
  staggerMs: 45,
  elements: [
    panel('bl-bar', [120, 858, 900, 132], { fill: linear(90, mixed('panel', 0.77, '#000000'), mixed('panel', 0.972, '#ffffff')), radius: 6, shadows: [[0, 4, 16, 'rgba(0,0,0,0.55)', -2]] }, { enter: move('slide left', 440, 'ease-out'), exit: move('slide left', 280, 'ease-in') }),
    panel('bl-block', [120, 858, 190, 132], { background: 'accent', radiusCorners: { tl: 6, bl: 6 } }, { enter: move('wipe left', 460, 'ease-out') }),
    panel('bl-team', [310, 858, 8, 132], { fill: teamColour }, { enter: move('wipe top', 420, 'ease-out', 120) }),
    value('bl-num', [120, 884, 190, 80], car('focused', 'carNumber'), { ink: 'panel', font: [76, 800], align: 'center', numerals: 'tabular' }, { prefix: '#', ...shrink(38), enter: move('scale', 350, 'ease-out') }),
    value('bl-name', [336, 884, 660, 60], car('focused', 'driverName'), { ink: 'text', font: [54, 800], uppercase: true }, { ...shrink(27), enter: move('fade', 380) }),
    value('bl-sub', [336, 946, 660, 36], car('focused', 'team'), { ink: 'textDim', font: [28, 700], letterSpacing: 2, uppercase: true }, { ...hide, ...shrink(14), enter: move('fade', 420) }),
  ],
  controls: [
    onAir(accent({ 'bl-block': 'fill' })),
    onAir(nameStyle('full', 'bl-name')),
    onAir(show('number', 'bl-num')),
    onAir(show('team', 'bl-sub')),
    entrance(['bl-bar', 'bl-block', 'bl-num', 'bl-name', 'bl-sub']),
  ],
});

// biome-ignore format: one element a line
const minimalLowerThird = template('minimalLowerThird', {
  name: ['Driver name without a card', 'Fahrername ohne Karte', 'Nombre del piloto sin ficha', 'Nome do piloto sem cartão'],
  about: ['Names the driver on screen and the team, and hides little of the picture', 'Nennt den Fahrer im Bild und sein Team und verdeckt wenig vom Bild', 'Presenta al piloto en pantalla y su equipo, y tapa poco la imagen', 'Apresenta o piloto na tela e a equipe, e cobre pouco da imagem'],
  category: 'lowerThirds',
  purpose: 'driver',
  staggerMs: 60,
  elements: onCard([
    panel('ml-scrim', [96, 884, 1000, 140], { fill: linear(90, faded('panel', 0.88), [0.6, faded('panel', 0.72)], [1, faded('panel', 0)]), radius: 0 }, { name: 'Scrim' }),
    value('ml-name', [130, 900, 900, 60], car('focused', 'driverName'), { ink: 'text', font: [52, 700], letterSpacing: 1, textShadow: [0, 2, 8, 'rgba(0,0,0,0.6)'] }, { ...shrink(26), enter: move('slide bottom', 420, 'ease-out') }),
    panel('ml-rule', [132, 964, 320, 4], { fill: linear(90, 'accent', 'accent2'), radius: 2 }, { enter: move('wipe left', 480, 'ease-out') }),
    value('ml-sub', [132, 974, 900, 36], car('focused', 'team'), { ink: 'textDim', font: [26], letterSpacing: 3, uppercase: true, textShadow: [0, 1, 6, 'rgba(0,0,0,0.6)'] }, { ...hide, ...shrink(13), enter: move('fade', 500) }),
  ]),
  controls: [
    onAir(nameStyle('full', 'ml-name')),
    onAir(show('team', 'ml-sub')),
    entrance(['ml-name', 'ml-rule', 'ml-sub']),
  ],
});

/**
 * Controls reach elements by id, so an id changed in a list of elements has to be changed in its
 * controls too. The number given to shrink is half the font size throughout: 42 goes with 21, 76
 * with 38, 26 with 13. Boxes are cut to their neighbours: fx-name ends at 160 + 392 = 552, 8 px
 * before the sector labels, and bl-num has the left edge and width of bl-block, with bl-team
 * starting where that block ends, at 120 + 190 = 310. Keep such pairs together when moving one.
 * The entrance controls leave out the sector labels, bl-team and ml-scrim.
 */
export const nameStraps: readonly LibraryTemplate[] = [focusedStrap, boldLowerThird, minimalLowerThird];
