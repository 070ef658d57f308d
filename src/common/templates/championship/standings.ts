// The championship, also as it would stand with this race.

import type { QuickControl } from '../../document/format/document.ts';
import type { GraphicElement } from '../../document/format/elements.ts';
import type { ChampionshipListSource } from '../../domain/data/listSource.ts';
import { withinCorners } from '../boards/pieces.ts';
import { accent, entrance, onAir, panelColour, rows, show, title } from '../kit/controls.ts';
import { allOf, championship, standing, when } from '../kit/data.ts';
import {
  type Box,
  dash,
  element,
  hide,
  move,
  onCard,
  panel,
  shownWhile,
  shrink,
  text,
  value,
  type Words,
  words,
} from '../kit/elements.ts';
import { type Look, mixed } from '../kit/look.ts';
import { hairline } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { championshipRows, driverAndTeam, isStale, noStandings, staleBadge } from './pieces.ts';

/**
 * The radius of 14 is repeated where the accent bar of the points gap is clipped with
 * withinCorners, so change both together or the bar no longer follows the rounded corners. The
 * lower third overrides it with 12, the radius of its position tile.
 */
const card: Look = { fill: 'panel', radius: 14, backdropBlur: 12, borderWidth: 1, border: hairline };
/**
 * At an alpha of 0.018 the rows are barely lighter than the card under them, which sets them apart
 * without a border. The title fight spreads this first and then sets its own radius of 10.
 */
const rowCard: Look = { fill: 'rgba(255,255,255,0.018)', radius: 8 };
/**
 * Equal digit widths and a common right edge line the points up from row to row. There is no font
 * here because users add it after the spread, from 22 in the ticker to 48 in the lower third.
 */
const figure: Look = { ink: 'text', align: 'right', numerals: 'tabular' };
/**
 * Holds what the small print has in common. Size and weight are left to the user, such as 14 for
 * the points label and 16 for the series name on a board.
 */
const caption: Look = { ink: 'textDim', uppercase: true };
/**
 * For ranks and for places won or lost, which are whole numbers. Points go through exact instead,
 * because the integer format would not keep the half of 12.5. The big ranks on the cards use the
 * ordinal format and take dash on their own.
 */
const whole = { format: 'integer', ...dash } as const;
/** As they are counted: a round may give halves. */
const exact = dash;
/**
 * Texts go in the order English, German, Spanish, Portuguese. The heading of the top ten and the
 * label of the ticker share them, so a new wording has to suit a box 330 wide as well as one 208
 * wide.
 */
const standingsTitle = words('Standings', 'Wertung', 'Posiciones', 'Pontuação');

/**
 * The fallback stands in while the championship has no name, so the line isn't blank. Long names
 * shrink, down to 12, rather than run into the stale badge, which on a board begins just 4 after
 * this box: 92 + 300 = 392 against 396.
 */
const seriesName = (id: string, box: Box, look: Look) =>
  value(id, box, championship('championshipName'), look, { fallback: 'Championship', ...shrink(12) });

/**
 * What the boards with ten rows differ in; optional fields get their defaults in board. The type
 * doesn't tie list, rank and points to each other: a projected board has to set all three, or its
 * rows would come in one order and be numbered by another.
 */
interface Board {
  /**
   * Begins the ids of the elements on the board, such as cst-title. The controls spell those ids
   * out, so it has to change in both places, and two boards need different ones to be told apart.
   */
  readonly prefix: string;
  readonly title: string | Words;
  /**
   * Narrows or reorders the rows: fromRank 11 for the second page, order projected for the table
   * with this race. The type is left out because championshipRows fills it in.
   */
  readonly list?: Omit<ChampionshipListSource, 'type'>;
  readonly rank?: 'rank' | 'projectedRank';
  /**
   * Which total stands at the right of a row. It is shown with exact, so halves survive in the
   * projected points too.
   */
  readonly points?: 'points' | 'projectedPoints';
  /** Between the name and the points. */
  readonly cells?: readonly GraphicElement[];
}

/**
 * The title is taken as says because title is also the name of an imported control. Ten rows fill
 * their box exactly, 10 × 56 + 9 × 6 = 614, and end at 222 + 614 = 836, which is 24 above the
 * bottom of the panel. cells use the coordinates of a row and have the space between the name,
 * which ends at 76 + 260 = 336, and the points, which start at 388.
 */
function board({ prefix, title: says, list = {}, rank = 'rank', points = 'points', cells = [] }: Board) {
  // driverAndTeam gets the bare prefix and builds ids of the same pattern, which is how the show
  // control finds cst-team. It centres name and team together: heights of 28 + 18 = 46 around the
  // middle (6 + 32 + 18) / 2 = 28 put the stack at 5 in a row of 56.
  const id = (part: string) => `${prefix}-${part}`;
  // biome-ignore format: one element a line
  return [
    panel(id('panel'), [64, 126, 520, 734], card, { enter: move('slide left', 400, 'ease-out') }),
    ...onCard([
      seriesName(id('champ'), [92, 144, 300, 20], { ...caption, font: [16, 700] }),
      text(id('title'), [92, 166, 330, 40], says, { ink: 'accent', font: [32, 800], uppercase: true, letterSpacing: 3 }, { ...shrink(16), enter: move('fade', 400) }),
      staleBadge(id('stale'), 396, 148),
    ]),
    championshipRows(id('rows'), [80, 222, 488, 614], [10, 56, 6], [
      panel(id('card'), [0, 0, 488, 56], rowCard),
      value(id('pos'), [12, 12, 52, 32], standing('row', rank), { ink: 'accent', font: [28, 800], align: 'center', numerals: 'tabular' }, { ...whole, ...shrink(14) }),
      driverAndTeam(prefix, [[76, 6, 260, 28], { ink: 'text', font: [22, 700], uppercase: true }], [[76, 32, 260, 18], { ink: 'textDim', font: [14, 600] }]),
      ...cells,
      value(id('pts'), [388, 12, 92, 32], standing('row', points), { ...figure, font: [26, 800] }, { ...exact, ...shrink(13) }),
    ], { font: [20] }, { list, rowMotion: 'reflow', rowEnter: move('fade', 350, 'ease-out'), rowStagger: { stepMs: 50 } }),
  ];
}

/**
 * Offers the number of rows as a control. It needs the finished elements, so a board is first
 * built into a constant, which then goes both to the template and to this function.
 */
function rowsOf(
  elements: readonly GraphicElement[],
  prefix: string,
  more: Pick<Parameters<typeof rows>[3] & object, 'also'> = {},
): QuickControl {
  // Twelve rows take 12 × 56 + 11 × 6 = 738, which is 124 more than the box drawn for ten, so the
  // panel is named in grow to follow the list. Through also a caller can change further elements
  // with the count.
  return rows(elements, `${prefix}-rows`, [3, 5, 6, 8, 10, 12], { grow: [`${prefix}-panel`], ...more });
}

/**
 * Gives no list, rank or points, so the rows come in the order of the championship, with rank and
 * points rather than the projected ones.
 */
const topTenElements = board({ prefix: 'cst', title: standingsTitle });

// biome-ignore format: one text a line
const topTen = template('champStandingsTop10', {
  name: ['Championship top ten', 'Meisterschaft: Top 10', 'Campeonato: los diez primeros', 'Campeonato: os dez primeiros'],
  about: ['The first ten of the championship with their points', 'Die ersten zehn der Meisterschaft mit ihren Punkten', 'Los diez primeros del campeonato con sus puntos', 'Os dez primeiros do campeonato com seus pontos'],
  category: 'championship',
  purpose: 'championship',
  staggerMs: 40,
  elements: topTenElements,
  controls: [
    onAir(accent({ 'cst-title': 'colorStyle', 'cst-pos': 'colorStyle' })),
    onAir(title('cst-title')),
    onAir(show('team', 'cst-team')),
    onAir(show('championship', 'cst-champ')),
    entrance(['cst-panel', 'cst-title']),
    rowsOf(topTenElements, 'cst'),
    panelColour({ 'cst-panel': 'fill' }),
  ],
});

/**
 * The rows start at rank 11, and the title has to tell where they end. With the ten rows drawn
 * here that is P20. When the count changes, the callback in also rewrites the text with 10 +
 * count: 5 rows give P11 - P15, 12 rows give P11 - P22. Another fromRank would need new numbers in
 * the title and in that callback.
 */
const secondTenElements = board({ prefix: 'cs2', title: 'P11 - P20', list: { fromRank: 11 } });

// biome-ignore format: one text a line
const secondTen = template('champStandings11to20', {
  name: ['Championship places 11 to 20', 'Meisterschaft: Plätze 11 bis 20', 'Campeonato: puestos 11 a 20', 'Campeonato: posições 11 a 20'],
  about: ['The second page of the championship, to follow its top ten', 'Die zweite Seite der Meisterschaft, im Anschluss an die Top 10', 'La segunda página del campeonato, después de los diez primeros', 'A segunda página do campeonato, depois dos dez primeiros'],
  category: 'championship',
  purpose: 'championship',
  staggerMs: 40,
  elements: secondTenElements,
  controls: [
    accent({ 'cs2-title': 'colorStyle', 'cs2-pos': 'colorStyle' }),
    rowsOf(secondTenElements, 'cs2', { also: (count) => ({ 'cs2-title': { text: `P11 - P${10 + count}` } }) }),
    panelColour({ 'cs2-panel': 'fill' }),
    entrance(['cs2-panel', 'cs2-title']),
  ],
});

/**
 * Has no ink, because the colour tells the direction: accent for places won, textDim for places
 * lost. Both cells use the same box from x 340 to 384, which is free between name and points.
 */
const mover: Look = { font: [18, 800], align: 'center', numerals: 'tabular' };
/**
 * Positive for places won. The same source feeds the two cells and their conditions, so number and
 * colour can't disagree: 2 appears as +2 through the prefix, -1 brings its own sign, and 0 meets
 * neither gt nor lt, so the space stays empty.
 */
const places = standing('row', 'moverDelta');

// biome-ignore format: one element a line
const asItStandsElements = board({
  prefix: 'cas',
  title: words('As it stands', 'Aktueller Stand', 'Situación actual', 'Situação atual'),
  list: { order: 'projected' },
  rank: 'projectedRank',
  points: 'projectedPoints',
  cells: [
    value('cas-up', [340, 16, 44, 24], places, { ...mover, ink: 'accent' }, { prefix: '+', ...whole, ...shrink(12), visible: when(places, 'gt', 0) }),
    value('cas-down', [340, 16, 44, 24], places, { ...mover, ink: 'textDim' }, { ...whole, ...shrink(12), visible: when(places, 'lt', 0) }),
  ],
});

// biome-ignore format: one text a line
const asItStands = template('champAsItStands', {
  name: ['Championship as it stands', 'Meisterschaft: aktueller Stand', 'Campeonato: situación actual', 'Campeonato: situação atual'],
  about: ['The championship if the race ended now, with places won and lost', 'Die Meisterschaft, wenn das Rennen jetzt endete, mit gewonnenen und verlorenen Plätzen', 'El campeonato si la carrera terminara ahora, con los puestos ganados y perdidos', 'O campeonato se a corrida terminasse agora, com posições ganhas e perdidas'],
  category: 'championship',
  purpose: 'championship',
  staggerMs: 40,
  elements: asItStandsElements,
  controls: [
    accent({ 'cas-title': 'colorStyle', 'cas-pos': 'colorStyle', 'cas-up': 'colorStyle' }),
    rowsOf(asItStandsElements, 'cas'),
    panelColour({ 'cas-panel': 'fill' }),
    title('cas-title', 60),
    entrance(['cas-panel', 'cas-title']),
  ],
});

/** Gaps count within a class, so each class has its own leader, with nobody ahead. Whoever is out of a playoff has no gap at all. */
const leads = (who: 'row' | 'focused') =>
  allOf(when(standing(who, 'pointsGapToLeader'), 'isSet'), when(standing(who, 'pointsGapToNext'), 'isEmpty'));
/**
 * Asks whether the gap is set, not whether it is above 0: with 60 points each, the second driver
 * is 0 behind and still counts as chasing. It isn't the opposite of leads, since a driver without
 * gaps meets neither and gets no line about the lead.
 */
const chases = (who: 'row' | 'focused') => when(standing(who, 'pointsGapToNext'), 'isSet');
/**
 * Stands where a pursuer's gap would stand, in the title fight at [14, 98, 150, 22], so leads and
 * chases must not hold together or the texts would lie on one another. The three cards there fill
 * the list exactly: 3 × 272 + 2 × 16 = 848.
 */
const leader = words('Leader', 'Spitze', 'Líder', 'Líder');

// biome-ignore format: one element a line
const titleFight = template('champTitleFight', {
  name: ['Title fight', 'Titelkampf', 'Lucha por el título', 'Briga pelo título'],
  about: ['The first three of the championship side by side, with their distance to the lead', 'Die ersten drei der Meisterschaft nebeneinander, mit ihrem Rückstand zur Spitze', 'Los tres primeros del campeonato lado a lado, con su distancia al líder', 'Os três primeiros do campeonato lado a lado, com a distância para o líder'],
  category: 'championship',
  purpose: 'championship',
  elements: [
    panel('ctf-panel', [520, 60, 880, 236], card, { enter: move('slide top', 400, 'ease-out') }),
    ...onCard([
      text('ctf-title', [544, 76, 400, 40], words('Title fight', 'Titelkampf', 'Lucha por el título', 'Briga pelo título'), { ink: 'accent', font: [30, 800], uppercase: true, letterSpacing: 3 }, shrink(15)),
      staleBadge('ctf-stale', 1216, 84),
      championshipRows('ctf-rows', [536, 136, 848, 132], [3, 132], [
        panel('ctf-card', [0, 0, 272, 132], { ...rowCard, radius: 10 }),
        value('ctf-pos', [14, 12, 70, 44], standing('row', 'rank'), { ink: 'accent', font: [38, 800], align: 'left', numerals: 'tabular' }, { format: 'ordinal', ...dash, ...shrink(19) }),
        value('ctf-pts', [148, 14, 110, 40], standing('row', 'points'), { ...figure, font: [34, 800] }, { ...exact, ...shrink(17) }),
        value('ctf-name', [14, 64, 244, 30], standing('row', 'displayName'), { ink: 'text', font: [24, 700], uppercase: true, align: 'left' }, { ...dash, ...shrink(12), maxLines: 2 }),
        text('ctf-leader', [14, 98, 150, 22], leader, { ink: 'accent', font: [16, 700], uppercase: true, letterSpacing: 2 }, { visible: leads('row') }),
        value('ctf-gap', [14, 98, 150, 22], standing('row', 'pointsGapToLeader'), { ink: 'textDim', font: [18, 700], align: 'left', numerals: 'tabular' }, { prefix: '-', suffix: ' to the leader', ...exact, ...shrink(12), visible: chases('row') }),
        value('ctf-class', [168, 98, 90, 22], standing('row', 'carClass'), { ink: 'textDim', font: [16, 700], uppercase: true, align: 'right' }, { ...hide, ...shrink(12) }),
      ], { font: [20] }, { columns: 3, columnGap: 16 }),
    ]),
  ],
  controls: [
    accent({ 'ctf-title': 'colorStyle', 'ctf-pos': 'colorStyle', 'ctf-leader': 'colorStyle' }),
    panelColour({ 'ctf-panel': 'fill' }),
    title('ctf-title', 60),
    entrance(['ctf-panel']),
  ],
});

/**
 * The left edge of the points gap panel: x, y and height repeat the panel's 80, 820 and 180. The
 * bar takes this box as its frame and again for its clip, so the two stay in step. It also repeats
 * the panel's way in; with another one, bar and panel would come apart while they slide.
 */
const edgeBar: Box = [80, 820, 8, 180];
/**
 * The word for the leader starts from this too and sets ink to accent after the spread, which
 * replaces the textDim that caption brings.
 */
const gapLabel: Look = { ...caption, font: [16, 700], letterSpacing: 1 };
/**
 * align has to come after the spread of figure, which sets it to right: here the number starts
 * directly behind its label. Label boxes are 22 high from 940 and figure boxes 30 high from 936,
 * so both are centred at 951.
 */
const gapFigure: Look = { ...figure, align: 'left', font: [26, 800] };
/** Guests have no place in the championship: a card for them would hold dashes alone. */
const isRanked = when(standing('focused', 'rank'), 'isSet');

/**
 * Belongs under the points figure, with the same x and width, so that the right edges meet: 636 +
 * 180 = 816 on the points gap, 672 + 160 = 832 on the lower third. On both cards the stale badge
 * has its own condition replaced by a later visible that asks for isRanked besides isStale, so a
 * guest gets no badge either.
 */
const pointsLabel = (id: string, box: Box) =>
  text(id, box, words('Points', 'Punkte', 'Puntos', 'Pontos'), {
    ...caption,
    font: [14, 700],
    letterSpacing: 2,
    align: 'right',
  });

// biome-ignore format: one element a line
const pointsGap = template('champPointsGap', {
  name: ['Points gap', 'Punkteabstand', 'Diferencia de puntos', 'Diferença de pontos'],
  about: ['What the driver on screen lacks to the leader and to the next place', 'Was dem Fahrer im Bild zur Spitze und zum nächsten Platz fehlt', 'Lo que le falta al piloto en pantalla para el líder y para el siguiente puesto', 'O que falta ao piloto na tela para o líder e para a próxima posição'],
  category: 'championship',
  purpose: 'championship',
  elements: shownWhile(isRanked, [
    panel('cpg-panel', [80, 820, 760, 180], card, { enter: move('slide bottom', 400, 'ease-out') }),
    ...onCard([
      panel('cpg-bar', edgeBar, { fill: 'accent', clip: withinCorners('left', edgeBar, 14) }, { enter: move('slide bottom', 400, 'ease-out') }),
      value('cpg-pos', [108, 844, 110, 72], standing('focused', 'rank'), { ink: 'accent', font: [60, 800], align: 'center', numerals: 'tabular' }, { format: 'ordinal', ...dash, ...shrink(30) }),
      value('cpg-name', [236, 846, 380, 40], standing('focused', 'displayName'), { ink: 'text', font: [34, 700], uppercase: true }, { ...dash, ...shrink(17) }),
      value('cpg-team', [236, 888, 380, 26], standing('focused', 'team'), { ink: 'textDim', font: [20, 600] }, { ...hide, ...shrink(12) }),
      value('cpg-pts', [636, 844, 180, 56], standing('focused', 'points'), { ...figure, font: [46, 800] }, { ...exact, ...shrink(23) }),
      pointsLabel('cpg-pts-label', [636, 900, 180, 20]),
      text('cpg-leader', [108, 940, 290, 22], leader, { ...gapLabel, ink: 'accent' }, { visible: allOf(isRanked, leads('focused')) }),
      text('cpg-lead-label', [108, 940, 170, 22], words('To the leader', 'Zur Spitze', 'Al líder', 'Para o líder'), gapLabel, { ...shrink(12), visible: chases('focused') }),
      value('cpg-lead', [280, 936, 120, 30], standing('focused', 'pointsGapToLeader'), gapFigure, { ...exact, ...shrink(13), visible: chases('focused') }),
      text('cpg-next-label', [420, 940, 200, 22], words('To the next place', 'Zum Nächsten', 'Al siguiente', 'Para o próximo'), gapLabel, { ...shrink(12), visible: chases('focused') }),
      value('cpg-next', [620, 936, 120, 30], standing('focused', 'pointsGapToNext'), gapFigure, { ...exact, ...shrink(13), visible: chases('focused') }),
      // Its leader may well be sixth of all.
      value('cpg-class', [108, 968, 400, 20], standing('focused', 'carClass'), { ...caption, font: [14, 700], letterSpacing: 1 }, { ...hide, ...shrink(12) }),
      { ...staleBadge('cpg-stale', 656, 970), visible: allOf(isRanked, isStale) },
    ]),
  ]),
  controls: [
    onAir(accent({ 'cpg-bar': 'fill', 'cpg-pos': 'colorStyle' })),
    onAir(show('team', 'cpg-team')),
    entrance(['cpg-panel']),
    panelColour({ 'cpg-panel': 'fill' }),
  ],
});

// biome-ignore format: one element a line
const lowerThird = template('champLowerThird', {
  name: ['Championship lower third', 'Bauchbinde zur Meisterschaft', 'Rótulo del campeonato', 'Tarja do campeonato'],
  about: ['Names the driver on screen, with place and points in the championship', 'Nennt den Fahrer im Bild, mit Platz und Punkten in der Meisterschaft', 'Presenta al piloto en pantalla, con su puesto y sus puntos en el campeonato', 'Apresenta o piloto na tela, com posição e pontos no campeonato'],
  category: 'championship',
  purpose: 'championship',
  elements: shownWhile(isRanked, [
    panel('clt-panel', [56, 880, 800, 140], { ...card, radius: 12 }, { enter: move('slide left', 420, 'ease-out') }),
    ...onCard([
      panel('clt-pos-bg', [56, 880, 140, 140], { fill: 'accent', radius: 12 }, { enter: move('slide left', 420, 'ease-out') }),
      value('clt-pos', [66, 910, 120, 64], standing('focused', 'rank'), { ink: 'panel', font: [54, 900], align: 'center', numerals: 'tabular' }, { format: 'ordinal', ...dash, ...shrink(27) }),
      text('clt-pos-label', [61, 978, 130, 20], words('Position', 'Position', 'Posición', 'Posição'), { ink: 'panel', font: [13, 800], uppercase: true, letterSpacing: 1, align: 'center' }, shrink(12)),
      seriesName('clt-champ', [220, 894, 420, 22], { ink: 'accent', font: [16, 800], uppercase: true }),
      value('clt-name', [220, 920, 440, 48], standing('focused', 'displayName'), { ink: 'text', font: [40, 800], uppercase: true }, { ...dash, ...shrink(20) }),
      value('clt-team', [220, 974, 440, 28], standing('focused', 'team'), { ink: 'textDim', font: [20, 600] }, { ...hide, ...shrink(12) }),
      value('clt-pts', [672, 908, 160, 56], standing('focused', 'points'), { ...figure, font: [48, 800] }, { ...exact, ...shrink(24) }),
      pointsLabel('clt-pts-label', [672, 966, 160, 20]),
      { ...staleBadge('clt-stale', 672, 990), visible: allOf(isRanked, isStale) },
    ]),
  ]),
  controls: [
    onAir(accent({ 'clt-pos-bg': 'fill', 'clt-champ': 'colorStyle' })),
    onAir(show('team', 'clt-team')),
    onAir(show('championship', 'clt-champ')),
    entrance(['clt-panel']),
    panelColour({ 'clt-panel': 'fill', 'clt-pos': 'colorStyle', 'clt-pos-label': 'colorStyle' }),
  ],
});

/**
 * Also fills the tab behind the stale badge, so that it looks like one piece with the strip. The
 * tab ends at 936 + 32 = 968, where the strip begins, and both reach x 1872, as 1688 + 184 and 48
 * + 1824; if the strip moves, the tab and its badge have to follow. An entry of the ticker is 300
 * wide, and its points end at 228 + 64 = 292.
 */
const strip: Look = { fill: mixed('panel', 0.77, '#000000') };

// biome-ignore format: one element a line
const pointsTicker = template('champPointsTicker', {
  name: ['Championship ticker', 'Laufband der Meisterschaft', 'Cinta del campeonato', 'Letreiro do campeonato'],
  about: ['The first twenty of the championship run through along the bottom', 'Die ersten zwanzig der Meisterschaft laufen am unteren Rand durch', 'Los veinte primeros del campeonato pasan por la parte inferior', 'Os vinte primeiros do campeonato passam pela parte de baixo'],
  category: 'championship',
  purpose: 'championship',
  elements: [
    panel('cpt-strip', [48, 968, 1824, 64], strip, { enter: move('slide bottom', 360, 'ease-out') }),
    ...onCard([
      panel('cpt-label-bg', [48, 968, 240, 64], { fill: 'accent' }, { enter: move('slide bottom', 360, 'ease-out') }),
      text('cpt-label', [64, 982, 208, 36], standingsTitle, { ink: 'panel', font: [26, 900], uppercase: true, letterSpacing: 2, align: 'center' }, shrink(13)),
      panel('cpt-stale-tab', [1688, 936, 184, 32], { ...strip, radiusCorners: { tl: 6, tr: 6 } }, { visible: isStale }),
      staleBadge('cpt-stale', 1700, 940),
      element('ticker', 'cpt-ticker', [304, 968, 1568, 64], {
        list: { type: 'championshipStandings' },
        itemWidth: 300,
        gap: 16,
        speedPxPerSec: 80,
        direction: 'left',
        maxItems: 20,
        pageHoldMs: 6000,
        emptyText: noStandings,
        row: [
          value('cpt-pos', [0, 14, 56, 36], standing('row', 'rank'), { ink: 'accent', font: [26, 800], align: 'center', numerals: 'tabular' }, { ...whole, ...shrink(13) }),
          value('cpt-name', [60, 16, 164, 32], standing('row', 'displayName'), { ink: 'text', font: [22, 700], uppercase: true }, { ...dash, ...shrink(12), maxLines: 2 }),
          value('cpt-pts', [228, 16, 64, 32], standing('row', 'points'), { ...figure, font: [22, 800] }, { ...exact, ...shrink(12) }),
        ],
      }, { ink: 'textDim', font: [20] }),
    ]),
  ],
  controls: [
    accent({ 'cpt-label-bg': 'fill' }),
    panelColour({ 'cpt-strip': 'fill', 'cpt-label': 'colorStyle' }),
    title('cpt-label', 60),
    entrance(['cpt-strip']),
  ],
});

/**
 * The tests find a template by its id in this list, so one that isn't entered here stays unknown
 * to them. Where text lies on an accent fill, as clt-pos and cpt-label do, its ink is the panel
 * colour. That is why panelColour names their colorStyle next to the fill of the panel, and a new
 * text of that kind needs the same entry.
 */
export const championshipBoards: readonly LibraryTemplate[] = [
  topTen,
  secondTen,
  pointsGap,
  titleFight,
  asItStands,
  pointsTicker,
  lowerThird,
];
