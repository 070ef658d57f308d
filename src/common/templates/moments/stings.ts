// They cover the whole picture between two shots: what covers it comes first and leaves last.

import type { GraphicElement } from '../../document/format/elements.ts';
import type { MotionSpec } from '../../document/format/motion.ts';
import { accent, colourControl, onAir, show, textControl } from '../kit/controls.ts';
import { session } from '../kit/data.ts';
import { type Box, hide, known, leagueLogo, move, panel, shrink, text, value } from '../kit/elements.ts';
import { type Look, linear, mixed } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { InFour, LibraryTemplate } from '../types.ts';

/**
 * What sets one sting apart from the others. `sting()` takes `prefix`, `accent` and `panel` out to
 * build the controls, and hands `name`, `about` and `elements` on to the template as they are.
 */
interface Sting {
  /**
   * Start of the element ids. `sting()` derives the word, logo and bay ids from it, so `logo()`
   * and `word()` must be called with the same prefix, and it must differ from that of the other
   * stings.
   */
  readonly prefix: string;
  /**
   * Four texts in a fixed order: English, German, Spanish, Portuguese. `about` below follows the
   * same order.
   */
  readonly name: InFour;
  readonly about: InFour;
  /**
   * From back to front: the covers first, then the logo and the word, which would vanish behind a
   * cover of full size.
   */
  readonly elements: readonly GraphicElement[];
  /** Whose fill the controls of both colours change. */
  readonly accent: readonly string[];
  /**
   * Each cover in the panel colour belongs here, or it keeps the old colour when the operator
   * picks a new one: the doors sting lists both halves. The bay behind the logo must stay out,
   * since it has to keep the theme's own ground.
   */
  readonly panel: readonly string[];
}

/**
 * Turns the short description into a template with the same four controls for each sting. The
 * lists are renamed on the way in because `accent` is also the name of the imported control.
 */
function sting(id: string, { prefix, accent: accents, panel: panels, ...spec }: Sting) {
  // Maps each id to the style property that a colour control changes: `['sd-top', 'sd-bottom']`
  // gives `{ 'sd-top': 'fill', 'sd-bottom': 'fill' }`. An empty list gives an empty object. `as
  // const` keeps the literal type, which would otherwise widen to `string`.
  const filled = (ids: readonly string[]) => Object.fromEntries(ids.map((one) => [one, 'fill' as const]));
  // The ids in the controls are put together from the prefix, so `sd` needs elements called
  // `sd-word`, `sd-logo` and `sd-logo-bay`. The logo switch names the bay too, because hiding the
  // logo alone would leave an empty panel on the cover.
  return template(id, {
    ...spec,
    category: 'moments',
    purpose: 'events',
    controls: [
      onAir(textControl('words', 'Words', `${prefix}-word`)),
      onAir(accent(filled(accents))),
      onAir(colourControl('panel', 'Panel colour', filled(panels))),
      show('logo', `${prefix}-logo`, `${prefix}-logo-bay`),
    ],
  });
}

/**
 * Starts at once and lasts 200 ms. In the doors sting the doors wait just as long before they
 * part, so the word has gone when they move.
 */
const fadingOut = { exit: move('fade', 200, 'ease-in') };

/**
 * On the ground that the theme's logos are made for, whatever colour the cover gets. The covers have just that colour
 * here until an operator changes it. `box` is the logo's.
 */
function logo(prefix: string, [x, y, w, h]: Box, enter: MotionSpec) {
  // It is gone before the cover moves away from under it.
  const exit = move('fade', 100);
  // biome-ignore format: one element a line
  return [
    panel(`${prefix}-logo-bay`, [x - 24, y - 12, w + 48, h + 24], { fill: 'panel', radius: 16 }, { enter, exit }),
    leagueLogo(`${prefix}-logo`, [x, y, w, h], { name: 'League logo', enter, ...fadingOut }),
  ];
}

/** At other moments the sting says theirs. */
const replay = known('REPLAY', 'overlay.sting.replay');

/**
 * The ink depends on what lies beneath: `text` on a cover in the panel colour, `panel` on the
 * accent stripe of the stripes sting. `px` is the full size of the letters, and a long word may
 * shrink to half of it, as from 104 to 52.
 */
function word(prefix: string, box: Box, px: number, ink: 'text' | 'panel', enter: MotionSpec) {
  const look: Look = { ink, font: [px, 800], align: 'center', letterSpacing: 8, uppercase: true };
  return text(`${prefix}-word`, box, replay, look, { ...shrink(px / 2), enter, ...fadingOut });
}

// biome-ignore format: one element a line
const brandSweep = sting('stingBrandSweep', {
  prefix: 'sw',
  name: ['Sweep sting', 'Übergang: Wischer', 'Transición: barrido', 'Transição: varredura'],
  about: ['Sweeps the colours of the theme across the picture, before a replay', 'Wischt vor einer Wiederholung die Farben des Themes über das Bild', 'Barre la imagen con los colores del tema, antes de una repetición', 'Varre a imagem com as cores do tema, antes de um replay'],
  elements: [
    panel('sw-accent', [0, 0, 1920, 1080], { background: 'accent' }, { name: 'Accent sweep', enter: move('wipe left', 360, 'ease-in-out'), exit: move('wipe right', 280, 'ease-in-out', 180) }),
    panel('sw-panel', [0, 0, 1920, 1080], { fill: linear(135, 'panel', [0.6, 'panel'], mixed('panel', 0.7, '#000000')) }, { name: 'Background', enter: move('wipe left', 380, 'ease-in-out', 110), exit: move('wipe right', 280, 'ease-in-out') }),
    panel('sw-line', [560, 700, 800, 8], { background: 'accent' }, { name: 'Accent line', enter: move('wipe left', 400, 'ease-out', 300), ...fadingOut }),
    ...logo('sw', [760, 250, 400, 240], move('wipe left', 360, 'ease-out', 280)),
    word('sw', [260, 540, 1400, 130], 104, 'text', move('wipe left', 380, 'ease-out', 320)),
  ],
  accent: ['sw-accent', 'sw-line'],
  panel: ['sw-panel'],
});

// biome-ignore format: one element a line
const splitDoors = sting('stingSplitDoors', {
  prefix: 'sd',
  name: ['Doors sting', 'Übergang: Türen', 'Transición: puertas', 'Transição: portas'],
  about: ['Closes the picture from above and below, before a replay', 'Schließt das Bild vor einer Wiederholung von oben und unten', 'Cierra la imagen desde arriba y abajo, antes de una repetición', 'Fecha a imagem por cima e por baixo, antes de um replay'],
  elements: [
    panel('sd-top', [0, 0, 1920, 540], { fill: linear(180, [0, mixed('panel', 0.6, '#000000')], [0.15, mixed('panel', 0.76, '#000000')], [0.4, mixed('panel', 0.92, '#000000')], [0.5, 'panel'], [1, 'panel']) }, { name: 'Top door', enter: move('slide top', 400, 'ease-out'), exit: move('slide top', 280, 'ease-in', 200) }),
    panel('sd-bottom', [0, 540, 1920, 540], { fill: linear(180, [0, 'panel'], [0.5, 'panel'], [0.6, mixed('panel', 0.92, '#000000')], [0.85, mixed('panel', 0.76, '#000000')], [1, mixed('panel', 0.6, '#000000')]) }, { name: 'Bottom door', enter: move('slide bottom', 400, 'ease-out'), exit: move('slide bottom', 280, 'ease-in', 200) }),
    panel('sd-seam', [0, 530, 1920, 20], { background: 'accent' }, { name: 'Accent seam', enter: move('wipe left', 360, 'ease-out', 300), exit: move('wipe right', 220, 'ease-in') }),
    ...logo('sd', [810, 300, 300, 200], move('scale', 360, 'ease-out', 380)),
    word('sd', [260, 590, 1400, 120], 96, 'text', move('fade', 380, 'ease-out', 420)),
  ],
  accent: ['sd-seam'],
  panel: ['sd-top', 'sd-bottom'],
});

/**
 * The stripes follow one another through their delays. They start to enter at 0, 80 and 160 ms, so
 * the picture is covered after 160 + 360 = 520 ms, and they start to leave at 100, 190 and 280 ms,
 * so it is free after 560 ms. The 100 ms of the top stripe match the fade of the logo's bay, which
 * lies on it. `undefined` leaves the delay to the default of `move`.
 */
const stripe = (enterAfter: number | undefined, exitAfter: number) => ({
  enter: move('wipe left', 360, 'ease-in-out', enterAfter),
  exit: move('wipe right', 280, 'ease-in-out', exitAfter),
});

// biome-ignore format: one element a line
const racingStripes = sting('stingRacingStripes', {
  prefix: 'rs',
  name: ['Stripes sting', 'Übergang: Rennstreifen', 'Transición: franjas', 'Transição: faixas'],
  about: ['Covers the picture with three stripes and names the track, before a replay', 'Verdeckt das Bild vor einer Wiederholung mit drei Streifen und nennt die Strecke', 'Cubre la imagen con tres franjas y nombra el circuito, antes de una repetición', 'Cobre a imagem com três faixas e mostra o nome da pista, antes de um replay'],
  elements: [
    panel('rs-top', [0, 0, 1920, 360], { background: 'panel' }, { name: 'Top stripe', ...stripe(undefined, 100) }),
    panel('rs-middle', [0, 360, 1920, 360], { background: 'accent' }, { name: 'Accent stripe', ...stripe(80, 190) }),
    panel('rs-bottom', [0, 720, 1920, 360], { fill: linear(90, mixed('panel', 0.7, '#000000'), mixed('panel', 0.88, '#000000')) }, { name: 'Bottom stripe', ...stripe(160, 280) }),
    ...logo('rs', [810, 90, 300, 180], move('wipe left', 380, 'ease-out', 320)),
    word('rs', [160, 470, 1600, 140], 112, 'panel', move('wipe left', 380, 'ease-out', 300)),
    value('rs-track', [160, 866, 1600, 68], session('trackName'), { ink: 'text', font: [48, 700], align: 'center', letterSpacing: 10, uppercase: true }, { ...hide, ...shrink(24), enter: move('wipe left', 360, 'ease-out', 340), ...fadingOut }),
  ],
  accent: ['rs-middle'],
  panel: ['rs-top', 'rs-bottom'],
});

/**
 * The templates above are private to this module, so a new sting can be used elsewhere only once
 * it is in this list.
 */
export const stings: readonly LibraryTemplate[] = [brandSweep, splitDoors, racingStripes];
