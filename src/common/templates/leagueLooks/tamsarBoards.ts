// More of the Tamsar look: battle, corner, recap and results.
import type { GraphicElement } from '../../document/format/elements.ts';
import {
  brand,
  car,
  closeFight,
  raceIsOn,
  raceIsOver,
  session,
  unlessClockEndsRace,
  when,
} from '../kit/data.ts';
import {
  dash,
  element,
  hide,
  known,
  move,
  panel,
  shownWhile,
  shrink,
  standings,
  text,
  value,
  type Words,
  words,
} from '../kit/elements.ts';
import { bound, faded, type Look, linear, mixed } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { leagueTemplate } from './leagueTemplate.ts';
import { silverPlate, silverRule } from './tamsar.ts';

/**
 * The rival is looked up within the class, and the board must stay with that everywhere: it shows
 * `classPosition` for the place fought over and `classIntervalSec` for the gap. Mixing in an
 * overall position or gap would describe a different pair of cars. `as const` keeps `type` a
 * literal, and `battleRow` takes its parameter type from this constant.
 */
const ahead = { type: 'focusedAhead', inClass: true } as const;
/**
 * Built once while the module loads, so it is a condition to be handed to `shownWhile` and not an
 * answer for the moment. The Rastil battle board puts the same constant on its stars, which keeps
 * them in step with the rest when the limits change here.
 */
export const isFighting = closeFight(1.5, 2000);

// biome-ignore format: one element a line
export const tamsarBattle = leagueTemplate('Tamsar', 'Battle', shownWhile(isFighting, [
  panel('tmbt-card', [48, 888, 380, 132], { fill: linear(180, '#0b0d12', '#06070a'), radius: 3, shadows: [[0, 14, 38, 'rgba(0,0,0,0.62)']] }, { enter: move('slide bottom', 340, 'ease-out'), exit: move('slide bottom', 260, 'ease-in') }),
  panel('tmbt-cap', [48, 888, 380, 2], { ...silverRule, radiusCorners: { tl: 3, tr: 3 } }),
  panel('tmbt-head', [48, 890, 380, 30], { fill: '#05060a', border: 'rgba(47,109,255,0.35)', borderSides: { bottom: 1 } }, { enter: move('fade', 300) }),
  text('tmbt-tag', [62, 897, 76, 16], words('BATTLE', 'DUELL', 'DUELO', 'DISPUTA'), { ink: '#6ea0ff', font: [12, 800], italic: true, letterSpacing: 2, uppercase: true, lineHeight: 15 }, shrink(12)),
  value('tmbt-for', [144, 897.5, 160, 15], car(ahead, 'classPosition'), { ink: '#8893a4', font: [12, 800], letterSpacing: 1.5, uppercase: true, lineHeight: 14, numerals: 'tabular' }, { format: 'ordinal', prefix: 'FOR ', ...hide, ...shrink(12) }),
  ...battleRow('l', 0, ahead),
  panel('tmbt-gaptint', [48, 956, 380, 28], { fill: 'rgba(47,109,255,0.14)' }),
  panel('tmbt-gapline', [48, 956, 380, 28], { border: 'rgba(255,255,255,0.08)', borderSides: { top: 1, bottom: 1 } }),
  value('tmbt-gapval', [48, 960, 380, 20], car('focused', 'classIntervalSec'), { ink: '#cfe0ff', font: [18, 700], align: 'center', letterSpacing: -0.5, lineHeight: 20, numerals: 'tabular' }, { format: 'gap', suffix: 's', ...dash, ...shrink(12) }),
  ...battleRow('c', 64, 'focused'),
]));

/** The one who is chased, and `down` below it the one who chases. */
function battleRow(row: 'l' | 'c', down: number, who: typeof ahead | 'focused') {
  // Gives ids such as `tmbt-l-name`. The Rastil board addresses these parts as `l-name` or
  // `c-cls`, so they cannot be renamed here alone. The rows are 36 high and the gap band between
  // them 28, hence the 64 passed as `down`: the first row covers 920 to 956, the band 956 to 984,
  // the second row 984 to 1020, where the card ends. `battleRow` has to stay a function
  // declaration, because `tamsarBattle` calls it further up while the module loads.
  const id = (part: string) => `tmbt-${row}-${part}`;
  // biome-ignore format: one element a line
  return [
    panel(id('rail'), [48, 920 + down, 4, 36], { fill: bound(car(who, 'classColor')) }),
    value(id('num'), [62, 928 + down, 58, 20], car(who, 'carNumber'), { ink: '#c8ccd2', font: [16, 900] }, { prefix: '#', ...shrink(12) }),
    value(id('name'), [126, 929 + down, 196, 18], car(who, 'driverName'), { ink: '#ffffff', font: [15, 800], italic: true, uppercase: true, letterSpacing: 0.5 }, shrink(11)),
    value(id('cls'), [326, 930 + down, 94, 16], car(who, 'className'), { ink: '#8893a4', font: [12, 800], uppercase: true, letterSpacing: 0.8, align: 'right' }, { ...hide, ...shrink(12) }),
  ];
}

/** Polished: its edges catch the light. */
const chromePlate: Look = {
  ...silverPlate,
  radius: 2,
  shadows: [[0, 0, 0, 'rgba(0,0,0,0.45)', 1]],
  insets: [
    [0, 1, 0, 'rgba(255,255,255,0.75)'],
    [0, -2, 3, 'rgba(0,0,0,0.3)'],
  ],
};
/**
 * Plate and number share this one condition so that neither is left standing without the other. A
 * position of 0 does not pass. The card, the rule and the league mark carry no such condition and
 * stay.
 */
const hasPlace = when(car('focused', 'position'), 'gt', 0);

// biome-ignore format: one element a line
export const tamsarCornerBug = leagueTemplate('Tamsar', 'CornerBug', [
  panel('tmcb-card', [1680, 36, 230, 50], { fill: linear(180, '#0a0c11', '#06070a'), radius: 3, shadows: [[0, 8, 22, 'rgba(0,0,0,0.6)']] }, { enter: move('fade', 300) }),
  panel('tmcb-rule', [1680, 36, 230, 2], { ...silverRule, radiusCorners: { tl: 3, tr: 3 } }),
  value('tmcb-mark', [1698, 45, 118, 32], brand('leagueName'), { ink: '#6ea0ff', font: [28, 900], italic: true, uppercase: true, letterSpacing: 1.1, lineHeight: 32 }, { fallback: 'TAMSAR', ...shrink(14) }),
  panel('tmcb-plate', [1822, 44, 72, 34], chromePlate, { visible: hasPlace }),
  value('tmcb-pos', [1822, 47, 72, 28], car('focused', 'position'), { ink: '#10141c', font: [28, 600], align: 'center', lineHeight: 28, numerals: 'tabular' }, { format: 'ordinal', ...shrink(14), visible: hasPlace }),
]);

/**
 * The boards made with `template` name their fonts themselves, through this and `teko`. Those made
 * with `leagueTemplate` set no `fontId` here.
 */
const saira: Look = { fontId: 'saira' };
/**
 * Used for figures: the position in the results, the car numbers cut into plates through
 * `engraved`, and the time of the fastest sector.
 */
const teko: Look = { fontId: 'teko' };
/**
 * The fixed words are already written in capitals, but names of drivers, teams and tracks come
 * from the data in any case. The class column of the results takes plain `saira` instead and so
 * shows the class name as it is delivered.
 */
const capitals: Look = { ...saira, uppercase: true };

// biome-ignore format: one element a line
const cautionCounter = template('tamsarCautionCounter', {
  name: ['Tamsar cautions', 'Tamsar-Gelbphasen', 'Amarillas Tamsar', 'Amarelas Tamsar'],
  about: ['How many cautions the session has had so far', 'Wie viele Gelbphasen die Session bisher hatte', 'Cuántas amarillas ha tenido la sesión hasta ahora', 'Quantas amarelas a sessão teve até aqui'],
  category: 'tamsarLook',
  purpose: 'events',
  elements: [
    panel('tmcc-card', [40, 36, 196, 54], { fill: linear(180, 'strip', 'panel'), radius: 6, shadows: [[0, 10, 28, 'rgba(0,0,0,0.5)']] }),
    text('tmcc-label', [60, 51, 110, 24], words('CAUTIONS', 'GELBPHASEN', 'AMARILLAS', 'AMARELAS'), { ...capitals, ink: 'textDim', font: [17, 800], letterSpacing: 1.36 }, shrink(12)),
    panel('tmcc-chip', [182, 46, 40, 34], { fill: 'rgb(255,176,32)', radius: 4 }),
    value('tmcc-count', [182, 46, 40, 34], session('cautionCount'), { ...saira, ink: 'rgb(26,18,8)', font: [30, 900], align: 'center', numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(15) }),
  ],
});

/**
 * Values sit in boxes from 400 to 716 and are aligned right, which leaves 24 to the panel edge at
 * 740, the same margin the labels have on the left (40 to 64). The name of the leader uses this
 * directly, the numbers use `recapFigure`.
 */
const recapValue: Look = {
  ...capitals,
  ink: 'text',
  font: [29, 800],
  letterSpacing: 0.58,
  align: 'right',
};
/**
 * Tabular numerals keep a count from jittering as its digits change. A name has no use for that,
 * which is why the two looks are separate.
 */
const recapFigure: Look = { ...recapValue, numerals: 'tabular' };
/**
 * Only for the children of the lap stack. With fixed widths of 130 and 174 and right-aligned text,
 * the current lap would stand far to the left of the total; hugging lets the two sit side by side,
 * 10 apart, at the right end. Where `hide` follows it in a spread, `hide` wins for the keys they
 * share, so keep that order.
 */
const hugging = { item: { hug: true }, ...dash, ...shrink(15) } as const;

/**
 * Four rows of 68 fill the panel exactly: the head ends at 120 + 84 = 204, and 204 + 4 * 68 = 476
 * is the lower edge of the panel. A fifth row needs the panel 68 higher. `look` is spread last so
 * that it can override the border, and the bottom row uses it for the rounded corners; those must
 * move along to whichever row is last.
 */
const recapRow = (id: string, y: number, look: Look = {}) =>
  panel(id, [40, y, 700, 68], { border: faded('line', 0.16), borderWidth: 1, ...look });
/**
 * `y` is the place of the label itself, not of the row. Rows are 68 high and labels 32, so it is
 * the row plus 18, as in 204 + 18 = 222; the values, 34 high, stand at the row plus 17. `shown`
 * lets callers pass a `visible` condition and nothing else. LEADER and WINNER rely on it: both
 * stand at 290 and would print over each other if both were visible.
 */
const recapLabel = (id: string, y: number, says: Words, shown: Pick<GraphicElement, 'visible'> = {}) =>
  text(
    id,
    [64, y, 330, 32],
    says,
    { ...capitals, ink: 'textDim', font: [29, 600], letterSpacing: 0.58 },
    { ...shrink(15), ...shown },
  );

// biome-ignore format: one element a line
const raceRecap = template('tamsarRaceRecap', {
  name: ['Tamsar race recap', 'Tamsar-Rennrückblick', 'Resumen de carrera Tamsar', 'Resumo da corrida Tamsar'],
  about: ['The lap, the leader, the cautions and the lead changes so far', 'Runde, Führender, Gelbphasen und Führungswechsel bis hierher', 'Vuelta, líder, amarillas y cambios de líder hasta ahora', 'Volta, líder, amarelas e trocas de liderança até aqui'],
  category: 'tamsarLook',
  purpose: 'results',
  elements: [
    panel('tmrr-0', [40, 120, 700, 356], { background: 'panel', radius: 8, shadows: [[0, 14, 38, 'rgba(0,0,0,0.55)']] }),
    panel('tmrr-1', [40, 120, 700, 84], { background: 'strip', radiusCorners: { tl: 8, tr: 8 } }),
    text('tmrr-2', [40, 120, 700, 84], words('RACE RECAP', 'RENNRÜCKBLICK', 'RESUMEN DE CARRERA', 'RESUMO DA CORRIDA'), { ...capitals, ink: 'text', font: [38, 900], align: 'center', letterSpacing: 2.28 }),
    recapRow('tmrr-3', 204),
    recapLabel('tmrr-k1', 222, known('LAP', 'overlay.raceRecap.lap')),
    element('stack', 'tmrr-lapval', [400, 221, 316, 34], { name: 'Value', direction: 'row', gap: 10, justify: 'end', align: 'center', anchor: 'right', children: [
      value('tmrr-7', [0, 0, 130, 34], car(1, 'lap'), recapFigure, { format: 'integer', ...hugging, visible: when(session('raceDistanceCompleted'), 'isEmpty') }),
      // After the flag the leader's lap counts on.
      value('tmrr-7b', [0, 0, 130, 34], session('raceDistanceCompleted'), recapFigure, { format: 'integer', ...hugging, ...hide }),
      value('tmrr-9', [0, 0, 174, 34], session('sessionLapsTotal'), recapFigure, { format: 'integer', prefix: 'OF ', ...hugging, ...hide, ...unlessClockEndsRace }),
    ] }),
    recapRow('tmrr-8', 272),
    recapLabel('tmrr-k2', 290, known('LEADER', 'overlay.raceRecap.leader'), { visible: raceIsOn }),
    recapLabel('tmrr-k2b', 290, words('WINNER', 'SIEGER', 'GANADOR', 'VENCEDOR'), { visible: raceIsOver }),
    value('tmrr-11', [400, 289, 316, 34], car(1, 'driverName'), recapValue, { ...dash, ...shrink(15) }),
    recapRow('tmrr-10', 340),
    recapLabel('tmrr-k3', 358, known('CAUTIONS', 'overlay.raceRecap.cautions')),
    value('tmrr-13', [400, 357, 316, 34], session('cautionCount'), recapFigure, { format: 'integer', ...dash, ...shrink(15) }),
    recapRow('tmrr-12', 408, { radiusCorners: { bl: 8, br: 8 } }),
    recapLabel('tmrr-k4', 426, known('LEAD CHANGES', 'overlay.raceRecap.leadChanges')),
    value('tmrr-15', [400, 425, 316, 34], session('raceLeadChanges'), recapFigure, { format: 'integer', ...dash, ...shrink(15) }),
  ],
});

/** What is cut into the plate. */
const engraved: Look = { ...teko, ink: '#10141c', textShadow: [0, 1, 0, 'rgba(255,255,255,0.45)'] };
/**
 * The fill fades out to full transparency, so what lies behind shows through at the lower end.
 * Fill and upper edge take the named paint `line`, while the thin frame has a fixed grey and does
 * not follow it.
 */
const badge: Look = {
  fill: linear(180, 'line', 'rgba(255,255,255,0)'),
  radius: 3,
  insets: [
    [0, 0, 0, 'rgba(166,178,196,0.4)', 1],
    [0, 1, 0, faded('line', 0.35)],
  ],
};
/**
 * Common field options of the results and the fastest sector. Columns that need something else
 * spell it out: the position has its own limit of 14, and the class uses `hide` in place of
 * `dash`. The boxes using it in the results are relative to a row 46 high; 20 rows make 920, which
 * is the height of the list, so row height, count and box have to change together.
 */
const cell = { ...dash, ...shrink(12) } as const;

// biome-ignore format: one element a line
const results = template('tamsarResults', {
  name: ['Tamsar results', 'Tamsar-Ergebnis', 'Resultados Tamsar', 'Resultados Tamsar'],
  about: ['The first twenty cars with last laps and gaps, over the whole screen', 'Die ersten zwanzig Autos mit letzten Runden und Abständen, über das ganze Bild', 'Los primeros veinte coches con últimas vueltas y diferencias, a pantalla completa', 'Os primeiros vinte carros com últimas voltas e diferenças, em tela cheia'],
  category: 'tamsarLook',
  purpose: 'results',
  elements: [
    panel('tmrs-0', [0, 0, 1920, 1080], { background: 'panel' }),
    panel('tmrs-1', [0, 0, 1920, 77], { insets: [[0, -2, 6, 'rgba(0,0,0,0.28)']] }),
    panel('tmrs-2', [56, 33, 44, 26], badge),
    panel('tmrs-3', [56, 33, 44, 26], badge),
    panel('tmrs-4', [118, 30, 312, 32], { fill: linear(180, 'rgb(255,255,255)', 'rgb(205,214,226)') }),
    text('tmrs-5', [130, 30, 296, 32], words('CLASSIFICATION', 'ERGEBNIS', 'RESULTADOS', 'RESULTADOS'), { ...capitals, ink: '#10141c', font: [24, 800], italic: true, letterSpacing: 5 }, shrink(12)),
    value('tmrs-6', [1264, 36, 600, 20], session('trackName'), { ...capitals, ink: 'textDim', font: [17, 700], italic: true, align: 'right', letterSpacing: 2 }, cell),
    standings('tmrs-7', [56, 116, 1808, 920], [20, 46], [
      value('x0', [8, 8, 64, 30], car('row', 'position'), { ...teko, ink: 'text', font: [27, 600], italic: true, align: 'center', numerals: 'tabular' }, { format: 'integer', ...dash, ...shrink(14) }),
      panel('x1', [82, 10, 4, 26], { fill: 'accent2', radius: 2, shadows: [[0, 0, 8, 'rgba(0,0,0,0.5)']], insets: [[0, 1, 0, faded('line', 0.45)], [0, -1, 0, 'rgba(0,0,0,0.4)']] }),
      panel('x2', [98, 9, 74, 28], { ...chromePlate, radius: 3 }),
      value('x3', [98, 9, 74, 28], car('row', 'carNumber'), { ...engraved, font: [22, 600], align: 'center' }, cell),
      value('x4', [190, 10, 560, 26], car('row', 'driverName'), { ...capitals, ink: 'text', font: [24, 800], italic: true, letterSpacing: 0.4 }, cell),
      value('x5', [772, 13, 560, 22], car('row', 'team'), { ...capitals, ink: 'textDim', font: [18, 600], letterSpacing: 0.4 }, cell),
      value('x6', [1352, 13, 190, 22], car('row', 'className'), { ...saira, ink: faded('text', 0.92), font: [18, 700] }, { ...hide, ...shrink(12) }),
      value('x7', [1550, 10, 140, 26], car('row', 'lastLapTimeSec'), { ...saira, ink: 'text', font: [22, 700], align: 'right', numerals: 'tabular' }, { format: 'lapTime', decimals: 3, ...cell }),
      value('x8', [1700, 10, 100, 26], car('row', 'gapToLeaderSec'), { ...saira, ink: 'textDim', font: [22, 700], align: 'right', numerals: 'tabular' }, { format: 'raceGap', decimals: 3, ...cell }),
    ]),
  ],
});

/**
 * Goes on each element of the fastest sector board, background and text alike, so that they travel
 * as one piece. An element added without it would stand at its final place while the others are
 * still moving. It belongs in the field options, not in a look.
 */
const slidingIn = { enter: move('slide right', 320, 'overshoot') };
/**
 * Needed on both the frame and the text of the class chip. The `shownWhile` around the board asks
 * just for the sector number, so an event without a class name would otherwise leave a chip with
 * nothing to say.
 */
const hasClass = when(session('fastestSectorEventClassName'), 'isSet');
/**
 * Derived from the named paint `strip`, so it follows that colour when it changes. It closes the
 * gradient of the card and, thinned with `faded`, lies behind the sector number and the class,
 * which keeps those chips in the tone of the card.
 */
const dark = mixed('strip', 0.335, '#000000');
/**
 * For the three texts in the blue head: the title, the sector number and the class. Ink and letter
 * spacing are left out on purpose of the spread, since each text sets its own after it.
 */
const small: Look = { ...capitals, font: [12, 900], italic: true, textShadow: [0, 1, 2, 'rgba(0,0,0,0.45)'] };

// biome-ignore format: one element a line
const fastestSector = template('tamsarFastestSector', {
  name: ['Tamsar fastest sector', 'Tamsar-Sektorbestzeit', 'Sector más rápido Tamsar', 'Setor mais rápido Tamsar'],
  about: ['Who has driven the last best time of a sector', 'Wer die letzte Bestzeit in einem Sektor gefahren hat', 'Quién ha marcado el último mejor tiempo de un sector', 'Quem fez o último melhor tempo de um setor'],
  category: 'tamsarLook',
  purpose: 'events',
  elements: shownWhile(when(session('fastestSectorEventNum'), 'isSet'), [
    panel('tmfs-0', [1564, 929, 300, 91], { fill: linear(180, mixed('strip', 0.567, '#000000'), dark), radius: 3, shadows: [[0, 16, 40, 'rgba(0,0,0,0.6)'], [0, 0, 0, 'rgba(0,0,0,0.5)', 1]] }, slidingIn),
    panel('tmfs-1', [1567, 929, 297, 34], { fill: linear(180, 'rgb(47,109,255)', 'rgb(17,49,126)') }, slidingIn),
    text('tmfs-2', [1597, 938, 148, 17], words('FASTEST SECTOR', 'SCHNELLSTER SEKTOR', 'SECTOR MÁS RÁPIDO', 'SETOR MAIS RÁPIDO'), { ...small, ink: 'rgb(207,224,255)', letterSpacing: 2 }, { ...shrink(12), ...slidingIn }),
    panel('tmfs-3', [1581, 942, 8, 8], { fill: '#eef2f6', shadows: [[0, 0, 8, 'rgba(238,242,246,0.7)']] }, slidingIn),
    panel('tmfs-4', [1751, 937, 32, 19], { fill: faded(dark, 0.55), radius: 3, insets: [[0, 0, 0, 'rgba(238,242,246,0.5)', 1]] }, slidingIn),
    value('tmfs-5', [1751, 937, 32, 19], session('fastestSectorEventNum'), { ...small, ink: 'rgb(255,255,255)', align: 'center', letterSpacing: 1.2, numerals: 'tabular' }, { format: 'integer', prefix: 'S', ...cell, ...slidingIn }),
    panel('tmfs-6', [1796, 936, 54, 20], { fill: faded(dark, 0.45), radius: 3, borderWidth: 1, border: 'rgba(154,166,180,0.55)' }, { ...slidingIn, visible: hasClass }),
    value('tmfs-7', [1796, 936, 54, 20], session('fastestSectorEventClassName'), { ...small, ink: 'rgb(207,224,255)', align: 'center', letterSpacing: 1.4 }, { ...cell, ...slidingIn, visible: hasClass }),
    value('tmfs-8', [1622, 980, 130, 21], session('fastestSectorEventDriver'), { ...capitals, ink: 'rgb(255,255,255)', font: [19, 800], italic: true, letterSpacing: 0.5, textShadow: [0, 1, 4, 'rgba(0,0,0,0.6)'] }, { format: 'lastName', ...cell, ...slidingIn }),
    panel('tmfs-9', [1583, 982, 30, 17], chromePlate, slidingIn),
    value('tmfs-10', [1585, 982, 26, 17], session('fastestSectorEventCarNumber'), { ...engraved, font: [15, 600], italic: true, align: 'center', uppercase: true, letterSpacing: 0.5 }, { prefix: '#', ...cell, ...slidingIn }),
    value('tmfs-11', [1757, 974, 91, 33], session('fastestSectorEventTime'), { ...teko, ink: 'rgb(196,166,255)', font: [24, 900], letterSpacing: 0.5, textShadow: [0, 0, 14, 'rgba(166,77,255,0.45)'], numerals: 'tabular' }, { ...cell, ...slidingIn }),
  ]),
});

/**
 * `cautionCounter`, `raceRecap`, `results` and `fastestSector` are not exported, so this list is
 * their only way out of the module; a new board that is not entered here stays unreachable. The
 * battle and the corner bug are also exported by name because the Rastil look derives its own from
 * their elements.
 */
export const tamsarBoards: readonly LibraryTemplate[] = [
  tamsarBattle,
  cautionCounter,
  raceRecap,
  results,
  fastestSector,
  tamsarCornerBug,
];
