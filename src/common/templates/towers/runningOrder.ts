// Towers of the running order, the cars around one, and the grid.
import { accent, entrance, nameStyle, panelColour, rows, show, title } from '../kit/controls.ts';
import {
  allOf,
  brand,
  type CarRef,
  car,
  ifRowInPits,
  isLivePicture,
  isNoRace,
  isRace,
  raceIsOn,
  session,
  unlessClockEndsRace,
  when,
} from '../kit/data.ts';
import {
  dash,
  element,
  hide,
  move,
  onCard,
  panel,
  shownWhile,
  shrink,
  standings,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { bound, inkOn, type Look, linear, mixed } from '../kit/look.ts';
import { graphite } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { code, gap, outlined, place, surname, teamBar, teamMark } from './cells.ts';

/**
 * One set of words for the lap label of cardTower and sectorTower, in the order of languages that
 * the names of the templates have.
 */
const lap = words('LAP', 'RUNDE', 'VUELTA', 'VOLTA');
/**
 * A strip 6 px wide on the left edge of the headers of sectorTower and the grid. It has to come
 * after the header in the list, since it has the same corner and would otherwise lie under it.
 */
const accentEdge: Look = { fill: linear(180, 'accent', 'accent2'), radius: 3 };
/**
 * The ground of a row in sectorTower and in the grid. sectorTower spreads it and adds a shadow;
 * cardTower has cards of its own with a plain fill.
 */
const row: Look = { fill: linear(90, 'panel', mixed('panel', 0.944, '#ffffff')), radius: 4 };
/**
 * The ink and font come after graphite, so they win over whatever it may set. Alignment and
 * figures are given here although the shared place cell has them too, because the grid shows the
 * starting place through a plain value, which gets nothing but this look.
 */
const placeChip: Look = { ...graphite, ink: 'text', font: [18, 800], align: 'center', numerals: 'tabular' };
/**
 * In other sessions the first place goes from car to car, and each has driven another number of laps. After the flag the
 * leader drives on, and his laps with him: then the distance that was run counts.
 */
const isUnderWay = allOf(isRace, when(session('raceDistanceCompleted'), 'isEmpty'));
/**
 * What m-lapdone and sc-lapdone show. Each has the same box as the running lap of car 1 beside it
 * in the list, so the two must not appear together: the running lap needs this field to be empty,
 * and the finished distance hides while it is empty. If the leader drives a lap 31 after a race of
 * 30 laps, the header stays at 30. The condition above names the same field by itself, so the two
 * have to be changed together.
 */
const distanceRun = session('raceDistanceCompleted');
/** Other races have a clock in place of a number of laps. */
const isOverLaps = allOf(isRace, when(session('sessionLapsTotal'), 'isSet'));
/** Else the session stands alone beside the laps. */
const hasShortName = when(brand('leagueShortName'), 'isSet');
/**
 * The exact opposite of the condition above, so one of sc-race and sc-session applies and not
 * both. With a short name the session is a small line of 13 px under it, at 136. Without one it is
 * set at 22 px in a box from 120 to 148, whose middle, 134, is also the middle of the header from
 * 110 to 158.
 */
const hasNoShortName = when(brand('leagueShortName'), 'isEmpty');
/**
 * Has no ink, so each use adds one: accent for the lap, text for the total. sectorTower also
 * changes the alignment, right before the slash and left after it, so that the figures stay close
 * to it with one digit or two. These changes have to follow the spread, or the centring here would
 * win.
 */
const lapNumber: Look = { font: [24, 800], align: 'center', numerals: 'tabular' };

// biome-ignore format: one element a line
const cardElements = onCard([
  panel('m-header', [48, 120, 420, 46], graphite, { enter: move('slide left', 350, 'ease-out') }),
  text('m-lap', [64, 133, 66, 22], lap, { ink: 'textDim', font: [20, 800], letterSpacing: 2, uppercase: true }, { ...shrink(12), visible: isRace }),
  value('m-lapn', [130, 130, 56, 26], car(1, 'lap'), { ...lapNumber, ink: 'accent' }, { format: 'integer', ...dash, ...shrink(12), visible: isUnderWay }),
  value('m-lapdone', [130, 130, 56, 26], distanceRun, { ...lapNumber, ink: 'accent' }, { format: 'integer', ...hide, ...shrink(12), visible: isRace }),
  text('m-of', [192, 133, 48, 22], words('OF', 'VON', 'DE', 'DE'), { ink: 'textDim', font: [20, 700], uppercase: true }, { visible: isOverLaps, ...unlessClockEndsRace }),
  value('m-total', [244, 130, 60, 26], session('sessionLapsTotal'), { ...lapNumber, ink: 'text' }, { format: 'integer', ...hide, ...shrink(12), visible: isOverLaps, ...unlessClockEndsRace }),
  value('m-session', [64, 133, 190, 22], session('sessionKind'), { ink: 'textDim', font: [20, 800], letterSpacing: 2, uppercase: true }, { format: 'enumLabel', ...hide, ...shrink(12), visible: isNoRace }),
  value('m-left', [264, 130, 190, 26], session('statusCountdown'), { ...lapNumber, ink: 'accent', align: 'right', uppercase: true }, { ...hide, ...shrink(12), visible: isNoRace }),
  standings('m-rows', [48, 178, 420, 600], [12, 46, 4], [
    panel('m-card', [0, 0, 420, 46], { fill: 'panel', radius: 6, shadows: [[0, 1, 4]] }),
    teamBar('m-box', [6, 6, 46, 34], { radius: 4, shadows: [[0, 1, 2, 'rgba(0,0,0,0.45)']] }),
    value('m-num', [9, 10, 40, 26], car('row', 'carNumber'), { ink: inkOn(car('row', 'teamColor')), font: [20, 800], align: 'center' }, shrink(12)),
    value('m-name', [64, 10, 120, 26], car('row', 'driverName'), { ink: 'text', font: [22, 700], letterSpacing: 1 }, { format: 'abbrev3', ...shrink(12) }),
    gap('m-gap', [280, 11, 130, 24], { ink: 'textDim', font: [20], ...outlined }),
  ]),
]);

// biome-ignore format: one text a line
const cardTower = template('moto2Tower', {
  name: ['Number tower', 'Tower mit Startnummern', 'Torre con números', 'Torre com números'],
  about: ['A card for each car, with its number in the colour of the team', 'Eine Karte je Auto, mit der Startnummer in der Farbe des Teams', 'Una ficha por coche, con su número en el color del equipo', 'Um cartão por carro, com o número na cor da equipe'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: cardElements,
  controls: [
    accent({ 'm-lapn': 'colorStyle', 'm-lapdone': 'colorStyle', 'm-left': 'colorStyle' }),
    nameStyle('code', 'm-name'),
    rows(cardElements, 'm-rows', [5, 6, 8, 10, 12, 15]),
    show('gap', 'm-gap'),
    show('number', 'm-num', 'm-box'),
    title('m-lap', 60),
    entrance(['m-header']),
  ],
});

/**
 * For the leader and pit tags in a row of sectorTower. The leader tag keeps this ink on an accent
 * ground; the pit tag replaces it with a fixed dark ink on fixed yellow, so the accent control
 * doesn't list it.
 */
const tag: Look = { ink: 'panel', font: [13, 800], align: 'center', radius: 3, letterSpacing: 1 };

// biome-ignore format: one element a line
const sectorElements = onCard([
  panel('sc-header', [48, 110, 460, 48], { ...graphite, fill: linear(180, mixed('panel', 0.796, '#ffffff'), [0.07, 'panel'], [1, 'panel']) }, { enter: move('slide left', 350, 'ease-out') }),
  panel('sc-hbar', [48, 110, 6, 48], accentEdge),
  value('sc-wordmark', [64, 115, 140, 20], brand('leagueShortName'), { ink: 'text', font: [19, 800], letterSpacing: 1, uppercase: true }, { ...hide, ...shrink(12), enter: move('fade', 350) }),
  value('sc-race', [64, 136, 140, 16], session('sessionKind'), { ink: 'accent', font: [13, 800], letterSpacing: 4, uppercase: true }, { format: 'enumLabel', ...hide, ...shrink(12), visible: hasShortName, enter: move('fade', 380) }),
  value('sc-session', [64, 120, 140, 28], session('sessionKind'), { ink: 'accent', font: [22, 800], letterSpacing: 2, uppercase: true }, { format: 'enumLabel', ...hide, ...shrink(12), visible: hasNoShortName, enter: move('fade', 380) }),
  text('sc-laplabel', [218, 113.5, 97.5, 17], lap, { ink: 'textDim', font: [13, 800], letterSpacing: 2, uppercase: true }, { ...shrink(12), visible: isRace }),
  value('sc-lapn', [210, 129, 42, 24], car(1, 'lap'), { ...lapNumber, ink: 'accent', align: 'right' }, { format: 'integer', ...dash, ...shrink(12), visible: isUnderWay }),
  value('sc-lapdone', [210, 129, 42, 24], distanceRun, { ...lapNumber, ink: 'accent', align: 'right' }, { format: 'integer', ...hide, ...shrink(12), visible: isRace }),
  text('sc-lapslash', [256, 132, 12, 20], '/', { ink: 'textDim', font: [20, 700], align: 'center' }, { visible: isOverLaps, ...unlessClockEndsRace }),
  value('sc-laptotal', [270, 129, 42, 24], session('sessionLapsTotal'), { ...lapNumber, ink: 'text', align: 'left' }, { format: 'integer', ...hide, ...shrink(12), visible: isOverLaps, ...unlessClockEndsRace }),
  value('sc-clock', [336, 120, 104, 30], session('sessionTimeRemainingSec'), { ink: 'text', font: [26, 800], align: 'right', letterSpacing: 1, numerals: 'tabular' }, { format: 'clock', ...hide, ...shrink(13), enter: move('fade', 360) }),
  panel('sc-livedot', [450, 125, 10, 10], { fill: 'live', radius: 5 }, { emphasis: { kind: 'glow', durationMs: 1400 }, visible: isLivePicture }),
  text('sc-live', [464, 121.5, 47.7, 17], words('LIVE', 'LIVE', 'VIVO', 'VIVO'), { ink: 'text', font: [13, 800], letterSpacing: 2, uppercase: true }, { ...shrink(12), visible: isLivePicture }),
  standings('sc-rows', [48, 168, 460, 760], [22, 32, 2], [
    panel('sc-card', [0, 0, 460, 32], { ...row, shadows: [[0, 1, 3]] }, { enter: move('fade', 350) }),
    teamBar('sc-teambar', [0, 0, 5, 32], { radius: 2 }),
    place('sc-pos', [12, 5, 30, 22], placeChip),
    element('nationFlag', 'sc-flag', [48, 5, 30, 22], { binding: car('row', 'country'), shape: 'rect', fallback: 'hide' }),
    ...teamMark('sc-logo', [84, 5, 38, 22]),
    code('sc-code', [128, 5, 76, 22], { ink: 'text', font: [19, 700], letterSpacing: 1 }),
    text('sc-ldr', [204.9, 8, 40.2, 17], words('LDR', 'SPT', 'LÍD', 'LÍD'), { ...tag, background: 'accent' }, { ...shrink(12), visible: allOf(when(car('row', 'position'), 'eq', 1), raceIsOn) }),
    text('sc-pit', [243.1, 8, 37.8, 17], words('PIT', 'BOX', 'BOX', 'BOX'), { ...tag, ink: '#0b0d12', fill: '#ffd23a' }, { ...shrink(12), ...ifRowInPits }),
    gap('sc-gap', [284, 5, 78, 22], { ink: 'text', font: [18], ...outlined }),
    element('sectors', 'sc-sectors', [370, 13, 84, 6], { car: { type: 'row' }, segments: 3, gap: 2 }, { radius: 2 }),
  ]),
]);

// biome-ignore format: one text a line
const sectorTower = template('supercarsTower', {
  name: ['Sector tower', 'Sektoren-Tower', 'Torre de sectores', 'Torre de setores'],
  about: ['22 narrow rows with flag, team logo, gap and sectors', '22 schmale Zeilen mit Flagge, Teamlogo, Abstand und Sektoren', '22 filas estrechas con bandera, logo del equipo, diferencia y sectores', '22 linhas estreitas com bandeira, logo da equipe, diferença e setores'],
  category: 'towers',
  purpose: 'timing',
  staggerMs: 40,
  elements: sectorElements,
  controls: [
    accent({ 'sc-race': 'colorStyle', 'sc-session': 'colorStyle', 'sc-lapn': 'colorStyle', 'sc-lapdone': 'colorStyle', 'sc-ldr': 'fill' }),
    nameStyle('code', 'sc-code'),
    rows(sectorElements, 'sc-rows', [12, 15, 18, 20, 22, 25]),
    show('gap', 'sc-gap'),
    panelColour({ 'sc-ldr': 'colorStyle', 'sc-pit': 'colorStyle' }),
    entrance(['sc-header', 'sc-wordmark', 'sc-race', 'sc-session', 'sc-clock']),
  ],
});

/**
 * The one exit of the strip with the cars around, spread into both pairs below, so that bars,
 * panels and texts go together.
 */
const leave = { exit: move('fade', 250, 'ease-in') };
/**
 * For the panel, the card of the driver in the middle and the bars of the teams.
 */
const wiped = { enter: move('wipe top', 420, 'ease-out'), ...leave };
/**
 * For the title and the texts of the three cars, with the length and easing of the wipe, so that a
 * text and the bar beside it take equally long.
 */
const fadedIn = { enter: move('fade', 420, 'ease-out'), ...leave };

/**
 * What sets the car in the middle apart from its neighbours. What the three rows have in common
 * stays in aroundRow, which spreads these looks first and writes its own keys after them:
 * alignment and figures for the place and the gap, ink and letter spacing for the name. Setting
 * one of those keys here would change nothing.
 */
interface AroundLook {
  readonly place: Look;
  /**
   * Needs no ink, as the names of all three cars are written in text.
   */
  readonly name: Look;
  readonly gap: Look;
}

/**
 * For the cars ahead and behind. Their place and gap are dimmed and the type is smaller, to fit
 * texts 28 px high. The bar and the texts share a middle line: for the car ahead 404 + 22 and 412
 * + 14 both make 426.
 */
const neighbour: AroundLook = {
  place: { ink: 'textDim', font: [22, 800] },
  name: { font: [24, 700] },
  gap: { ink: 'textDim', font: [22] },
};
/**
 * For the driver on screen, whose texts are 30 px high and lie on the brighter card rs-fcard.
 * Place and gap use the accent, so these are the two elements in the accent control. A gap without
 * a value is hidden in this row, where the neighbours show a dash.
 */
const focused: AroundLook = {
  place: { ink: 'accent', font: [24, 800] },
  name: { font: [26, 800] },
  gap: { ink: 'accent', font: [24, 800] },
};

/** One of the three cars: the bar of its team at `barY`, and its texts, `h` high, at `y`. */
function aroundRow(id: string, who: CarRef, barY: number, [y, h]: [number, number], look: AroundLook) {
  // biome-ignore format: one element a line
  return [
    panel(`${id}bar`, [1412, barY, 6, 44], { fill: bound(car(who, 'teamColor')), radius: 2 }, wiped),
    value(`${id}pos`, [1430, y, 48, h], car(who, 'position'), { ...look.place, align: 'center', numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(12), ...fadedIn }),
    value(`${id}code`, [1488, y, 180, h], car(who, 'driverName'), { ...look.name, ink: 'text', letterSpacing: 1 }, { format: 'abbrev3', ...dash, ...fadedIn }),
    value(`${id}gap`, [1692, y, 160, h], car(who, 'relativeGap'), { ...look.gap, align: 'right', numerals: 'tabular' }, { ...(who === 'focused' ? { fallback: { mode: 'hide' } } : dash), ...shrink(12), ...fadedIn }),
  ];
}

/** Who has no place yet has nobody around him. */
const hasPlace = when(car('focused', 'position'), 'isSet');

// biome-ignore format: one element a line
const aroundElements = shownWhile(hasPlace, onCard([
  panel('rs-panel', [1412, 360, 460, 210], { ...graphite, fill: linear(180, mixed('panel', 0.97, '#ffffff'), mixed('panel', 0.985, '#ffffff'), mixed('panel', 1, '#ffffff')) }, wiped),
  text('rs-title', [1430, 372, 300, 22], words('AROUND YOU', 'UMFELD', 'A SU ALREDEDOR', 'AO REDOR'), { ink: 'textDim', font: [16, 800], letterSpacing: 3, uppercase: true }, fadedIn),
  ...shownWhile(when(car('focusedAhead', 'driverName'), 'isSet'), aroundRow('rs-a', 'focusedAhead', 404, [412, 28], neighbour)),
  panel('rs-fcard', [1412, 452, 460, 46], { fill: 'rgba(255,255,255,0.08)', radius: 4 }, wiped),
  ...aroundRow('rs-f', 'focused', 454, [460, 30], focused),
  ...shownWhile(when(car('focusedBehind', 'driverName'), 'isSet'), aroundRow('rs-b', 'focusedBehind', 504, [512, 28], neighbour)),
]));

// biome-ignore format: one text a line
const aroundStrip = template('relativeStrip', {
  name: ['Cars around', 'Autos ringsum', 'Autos alrededor', 'Carros ao redor'],
  about: ['The driver on screen between the cars ahead and behind', 'Der Fahrer im Bild zwischen dem Auto davor und dem dahinter', 'El piloto en pantalla entre el coche de delante y el de detrás', 'O piloto na tela entre o carro da frente e o de trás'],
  category: 'info',
  purpose: 'timing',
  staggerMs: 50,
  elements: aroundElements,
  controls: [
    accent({ 'rs-fpos': 'colorStyle', 'rs-fgap': 'colorStyle' }),
    nameStyle('code', 'rs-acode', 'rs-fcode', 'rs-bcode'),
    show('gap', 'rs-agap', 'rs-fgap', 'rs-bgap'),
    // A control changes twelve elements at most.
    entrance(aroundElements.slice(0, 12).map(({ id }) => id)),
  ],
});

// biome-ignore format: one element a line
const gridElements = onCard([
  panel('sg-header', [48, 110, 440, 48], graphite, { enter: move('slide left', 350, 'ease-out') }),
  panel('sg-hbar', [48, 110, 6, 48], accentEdge),
  text('sg-title', [66, 123, 400, 24], words('STARTING GRID', 'STARTAUFSTELLUNG', 'PARRILLA DE SALIDA', 'GRID DE LARGADA'), { ink: 'text', font: [22, 800], letterSpacing: 3, uppercase: true }, { enter: move('fade', 350) }),
  standings('sg-rows', [48, 170, 440, 780], [20, 36, 3], [
    panel('sg-card', [0, 0, 440, 36], row),
    teamBar('sg-bar', [0, 0, 5, 36], { radius: 2 }),
    value('sg-grid', [12, 6, 40, 24], car('row', 'startPosition'), placeChip, { format: 'integer', ...dash, ...shrink(12) }),
    code('sg-code', [62, 6, 90, 24], { ink: 'text', font: [20, 700], letterSpacing: 1 }),
    surname('sg-name', [160, 6, 270, 24], { ink: 'textDim', font: [18, 600] }),
  ], { sort: 'startPosition' }),
]);

// biome-ignore format: one text a line
const grid = template('startingGrid', {
  name: ['Starting grid', 'Startaufstellung', 'Parrilla de salida', 'Grid de largada'],
  about: ['The first twenty places of the grid as a column', 'Die ersten zwanzig Startplätze als Spalte', 'Los veinte primeros puestos de la parrilla en una columna', 'As vinte primeiras posições do grid em uma coluna'],
  category: 'info',
  purpose: 'results',
  staggerMs: 40,
  elements: gridElements,
  controls: [
    nameStyle('surname', 'sg-name'),
    rows(gridElements, 'sg-rows', [10, 12, 15, 18, 20, 22]),
    title('sg-title', 60),
    entrance(['sg-header', 'sg-title']),
  ],
});

/**
 * The grid sorts its list by startPosition and shows that same field, so the two must stay alike,
 * or the numbers would run out of order. The strip's entrance control takes elements from the
 * front of the list: twelve reach as far as the bar of the car behind, so an element put in
 * earlier pushes that one out. In cardTower the number lies on the team's box, and the number
 * control therefore switches both. The longest lists fit a picture 1080 high: 25 rows in
 * sectorTower end at 168 + 25 × 32 + 24 × 2 = 1016, 22 in the grid at 1025.
 */
export const runningOrderTowers: readonly LibraryTemplate[] = [cardTower, sectorTower, aroundStrip, grid];
