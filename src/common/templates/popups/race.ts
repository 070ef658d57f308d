// What happens in the race: stops, battles, sectors. Each stands where no overlay of the program does all the time.
import { accent, entrance, nameStyle, onAir, panelColour, title } from '../kit/controls.ts';
import { car, closeFight, inPitsToRace, selector } from '../kit/data.ts';
import { element, move, onCard, panel, shownWhile, shrink, text, value, words } from '../kit/elements.ts';
import { type Look, linear, mixed } from '../kit/look.ts';
import { graphite } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

/**
 * Gives the `enter` part of an element's options, to be passed whole or spread among others. The
 * number is the length of the fade and not a delay: `fadingIn(460)` is a fade of 460 ms. In the
 * pit stop panel the name, the stops and the time take 380, 420 and 460, so the later ones settle
 * more slowly. It sets no `exit`.
 */
const fadingIn = (ms: number) => ({ enter: move('fade', ms) });

/**
 * Picks the car that the left half of the battle card names. `inClass` has to stay, since the gap
 * in the middle is `classIntervalSec` of the focused car: with another class in between, the card
 * would otherwise name a driver to whom that gap is not measured. With the focused car second in
 * class and 0.8 behind, the left reads first, the middle 0.8 and the right second. `as const`
 * keeps the type string a literal.
 */
const ahead = { type: 'focusedAhead', inClass: true } as const;
/**
 * Shared by both driver codes so that neither side of the duel looks larger. The right one spreads
 * it and adds `align: 'right'`, which sets the code against its bar. The codes take no `shrink`,
 * so a bigger font has to fit the 240 wide boxes: the left one ends at 1358 and the gap's box
 * starts at 1372.
 */
const rivalCode: Look = { ink: 'text', font: [46, 800], letterSpacing: 2, uppercase: true };
/**
 * Holds no `ink`, because the place of the car ahead is dim and that of the focused car has the
 * accent. Both uses spread it last, so an `ink` added here would win over theirs and make the two
 * sides alike. Tabular numerals keep the width of the digits steady when a place changes.
 */
const rivalPlace: Look = { font: [30, 800], numerals: 'tabular' };

// biome-ignore format: one element a line
const battle = template('battleHeadToHead', {
  name: ['Battle for position', 'Duell um den Platz', 'Duelo por la posición', 'Disputa pela posição'],
  about: ['Comes up while the car on screen is within a second of the next one of its class', 'Erscheint, solange das Auto im Bild höchstens eine Sekunde hinter dem nächsten seiner Klasse liegt', 'Aparece mientras el coche en pantalla está a un segundo o menos del siguiente de su clase', 'Aparece enquanto o carro na tela está a até um segundo do próximo da classe'],
  category: 'popups',
  purpose: 'events',
  staggerMs: 55,
  elements: shownWhile(closeFight(1), [
    panel('bh-card', [1072, 842, 800, 188], { fill: linear(90, 'panel', mixed('panel', 0.952, '#ffffff')), radius: 12, shadows: [[0, 6, 20, 'rgba(0,0,0,0.55)', -4]] }, { enter: move('scale', 380, 'ease-out'), exit: move('scale', 240, 'ease-in') }),
    ...onCard([
      text('bh-title', [1072, 856, 800, 26], words('BATTLE FOR POSITION', 'DUELL UM DEN PLATZ', 'DUELO POR LA POSICIÓN', 'DISPUTA PELA POSIÇÃO'), { ink: 'accent', font: [22, 800], letterSpacing: 3, align: 'center', uppercase: true }, fadingIn(350)),
      panel('bh-abar', [1096, 902, 10, 104], { fill: 'textDim', radius: 3 }),
      value('bh-apos', [1118, 908, 120, 40], car(ahead, 'classPosition'), { ink: 'textDim', ...rivalPlace }, { format: 'ordinal', fallback: '—', ...shrink(15) }),
      value('bh-acode', [1118, 948, 240, 56], car(ahead, 'driverName'), rivalCode, { format: 'abbrev3', fallback: '—' }),
      text('bh-vs', [1412, 914, 120, 30], words('VS', 'VS', 'VS', 'VS'), { ink: 'textDim', font: [24, 800], align: 'center', letterSpacing: 2 }),
      value('bh-int', [1372, 946, 200, 60], car('focused', 'classIntervalSec'), { ink: 'accent', font: [50, 800], align: 'center', textStroke: [0.75, 'rgba(0,0,0,0.4)'], numerals: 'tabular' }, { format: 'gap', fallback: '—', animateValue: 'count', ...shrink(25), ...fadingIn(460) }),
      panel('bh-fbar', [1838, 902, 10, 104], { fill: 'accent', radius: 3 }),
      value('bh-fpos', [1706, 908, 118, 40], car('focused', 'classPosition'), { ink: 'accent', align: 'right', ...rivalPlace }, { format: 'ordinal', ...shrink(15) }),
      value('bh-fcode', [1584, 948, 240, 56], car('focused', 'driverName'), { ...rivalCode, align: 'right' }, { format: 'abbrev3' }),
    ], { enter: move('fade', 350), exit: move('fade', 240) }),
  ]),
  controls: [
    onAir(accent({ 'bh-title': 'colorStyle', 'bh-int': 'colorStyle', 'bh-fpos': 'colorStyle', 'bh-fbar': 'fill' })),
    onAir(title('bh-title')),
    onAir(nameStyle('code', 'bh-acode', 'bh-fcode')),
    entrance(['bh-card', 'bh-title', 'bh-int']),
  ],
});

/**
 * Used for both captions of the pit stop panel. A caption's box starts at 746 and is 20 high, so
 * it ends at 766, exactly where the figure below begins. It also has the same left edge and width
 * as that figure. A larger font therefore needs the figures moved down as well.
 */
const stopLabel: Look = { ink: 'textDim', font: [16, 700], letterSpacing: 2, uppercase: true };
/**
 * Leaves out the colour: the number of stops takes `text` and the pit time takes `accent`, and the
 * accent control lists just the time. Both figures pair it with `shrink(22)`, half of the 44 here,
 * so change the two together. The pit window has a constant of the same name with a font of 22;
 * neither affects the other.
 */
const stopFigure: Look = { font: [44, 800], numerals: 'tabular' };

// biome-ignore format: one element a line
const pitStop = template('pitStopPanel', {
  name: ['Pit stop', 'Boxenstopp', 'Parada en boxes', 'Pit stop'],
  about: ['Stops and pit time of the car on screen, while it is in the pits', 'Stopps und Boxenzeit des Autos im Bild, solange es in der Box ist', 'Paradas y tiempo en boxes del coche en pantalla, mientras está en boxes', 'Paradas e tempo no box do carro na tela, enquanto ele está nos boxes'],
  category: 'popups',
  purpose: 'events',
  staggerMs: 50,
  elements: shownWhile(inPitsToRace(2000), [
    panel('ps-card', [1352, 616, 520, 210], { fill: 'panel', radius: 12, shadows: [[0, 10, 28, 'rgba(0,0,0,0.55)', -4]], insets: [[0, 1, 0, 'rgba(255,255,255,0.08)']], materialId: 'heavy-broadcast' }, { enter: move('slide right', 420, 'ease-out'), exit: move('slide right', 260, 'ease-in') }),
    ...onCard([
      panel('ps-edge', [1352, 616, 12, 210], { background: 'accent', radiusCorners: { tl: 12, bl: 12 } }),
      text('ps-head', [1384, 638, 250, 34], words('PIT STOP', 'BOXENSTOPP', 'PARADA', 'PIT STOP'), { ink: 'accent', font: [30, 800], letterSpacing: 4, uppercase: true }, fadingIn(350)),
      text('ps-onpit', [1642, 642, 200, 26], words('ON PIT ROAD', 'IN DER BOXENGASSE', 'EN BOXES', 'NO PIT LANE'), { ink: '#0b0d12', fill: '#ffd23a', font: [14, 800], align: 'center', radius: 4, letterSpacing: 1 }, { visible: inPitsToRace(), emphasis: { kind: 'blink', durationMs: 900 } }),
      value('ps-name', [1384, 682, 460, 50], car('focused', 'driverName'), { ink: 'text', font: [44, 700], uppercase: true }, { ...shrink(22), ...fadingIn(380) }),
      text('ps-stopslabel', [1384, 746, 120, 20], words('STOPS', 'STOPPS', 'PARADAS', 'PARADAS'), stopLabel),
      value('ps-stops', [1384, 766, 120, 48], car('focused', 'pitStopCount'), { ink: 'text', ...stopFigure }, { format: 'integer', ...shrink(22), ...fadingIn(420) }),
      text('ps-timelabel', [1552, 746, 290, 20], words('PIT TIME', 'BOXENZEIT', 'TIEMPO EN BOXES', 'TEMPO NO BOX'), stopLabel),
      value('ps-time', [1552, 766, 290, 48], car('focused', 'pitTimeSec'), { ink: 'accent', ...stopFigure }, { format: 'clock', fallback: '0:00', animateValue: 'count', ...shrink(22), ...fadingIn(460) }),
    ]),
  ]),
  controls: [
    onAir(accent({ 'ps-time': 'colorStyle' })),
    onAir(title('ps-head')),
    onAir(nameStyle('full', 'ps-name')),
    entrance(['ps-card', 'ps-head', 'ps-name', 'ps-stops', 'ps-time']),
    panelColour({ 'ps-card': 'fill' }),
  ],
});

/**
 * Centres S1, S2 and S3 over the three segments of the bar below. The bar is 412 wide with gaps of
 * 8, so a segment is (412 - 2 × 8) / 3 = 132 wide, which is the width of a label, and the labels
 * start 132 + 8 = 140 apart, at 1384, 1524 and 1664. Another gap, width or number of segments
 * means working out the labels again.
 */
const sectorLabel: Look = { ink: 'textDim', font: [16, 700], align: 'center', letterSpacing: 1 };

// biome-ignore format: one element a line
const sectors = template('sectorPopup', {
  name: ['Sectors', 'Sektoren', 'Sectores', 'Setores'],
  about: ['How the lap of the car on screen is going, sector by sector', 'Wie die Runde des Autos im Bild läuft, Sektor für Sektor', 'Cómo va la vuelta del coche en pantalla, sector a sector', 'Como vai a volta do carro na tela, setor a setor'],
  category: 'popups',
  purpose: 'timing',
  staggerMs: 50,
  elements: [
    panel('sp-card', [1360, 80, 480, 168], { ...graphite, fill: linear(180, mixed('panel', 0.796, '#ffffff'), [0.34, 'panel2'], [1, 'panel2']) }, { enter: move('slide right', 400, 'ease-out'), exit: move('slide right', 260, 'ease-in') }),
    ...onCard([
      text('sp-head', [1384, 100, 260, 24], words('SECTORS', 'SEKTOREN', 'SECTORES', 'SETORES'), { ink: 'text', font: [20, 800], letterSpacing: 3, uppercase: true }, fadingIn(350)),
      value('sp-name', [1664, 98, 152, 28], car('focused', 'driverName'), { ink: 'accent', font: [24, 800], align: 'right', letterSpacing: 2, uppercase: true }, { format: 'abbrev3', ...shrink(12), ...fadingIn(380) }),
      text('sp-s1', [1384, 140, 132, 20], words('S1', 'S1', 'S1', 'S1'), sectorLabel),
      text('sp-s2', [1524, 140, 132, 20], words('S2', 'S2', 'S2', 'S2'), sectorLabel),
      text('sp-s3', [1664, 140, 132, 20], words('S3', 'S3', 'S3', 'S3'), sectorLabel),
      element('sectors', 'sp-sectors', [1384, 162, 412, 14], { car: selector('focused'), segments: 3, gap: 8, ...fadingIn(460) }, { radius: 2 }),
      value('sp-lap', [1384, 190, 412, 46], car('focused', 'lastLapTimeSec'), { ink: 'text', font: [40, 800], align: 'center', textStroke: [0.5, 'rgba(0,0,0,0.4)'], numerals: 'tabular' }, { format: 'lapTime', decimals: 3, fallback: '—:—.—', ...shrink(20), ...fadingIn(500) }),
    ]),
  ],
  controls: [
    accent({ 'sp-name': 'colorStyle' }),
    nameStyle('code', 'sp-name'),
    title('sp-head', 60),
    entrance(['sp-card', 'sp-head', 'sp-name', 'sp-sectors', 'sp-lap']),
  ],
});

/**
 * A template reaches users of this module through this list, so a new one has to be added here.
 * The battle and the pit stop wrap their elements in `shownWhile` and so depend on the state of
 * the race; the sectors have no such condition. In the pit stop panel the pit road badge passes a
 * `visible` of its own besides. Ids must differ from those in `sessionStrips` too, since the tests
 * search both lists together and take the first match.
 */
export const racePopups: readonly LibraryTemplate[] = [battle, pitStop, sectors];
