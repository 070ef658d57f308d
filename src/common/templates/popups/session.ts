// The session, sponsors, the pit lane and replays.
import {
  accent,
  choice,
  entrance,
  nameStyle,
  onAir,
  panelColour,
  rows,
  textControl,
  title,
} from '../kit/controls.ts';
import { car, director, session, when } from '../kit/data.ts';
import {
  type Box,
  element,
  hide,
  leagueLogo,
  move,
  onCard,
  panel,
  shownWhile,
  shrink,
  text,
  value,
  words,
} from '../kit/elements.ts';
import { faded, type Look, linear, mixed } from '../kit/look.ts';
import { graphite } from '../kit/surfaces.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';

// biome-ignore format: one element a line
const sessionHeader = template('sessionHeader', {
  name: ['Session header', 'Session-Kopfzeile', 'Cabecera de sesión', 'Cabeçalho da sessão'],
  about: ['The session, the track and the time left', 'Session, Strecke und verbleibende Zeit', 'La sesión, la pista y el tiempo restante', 'A sessão, a pista e o tempo restante'],
  category: 'info',
  purpose: 'session',
  elements: [
    panel('sh-bar', [610, 48, 700, 60], graphite, { enter: move('slide top', 360, 'ease-out') }),
    ...onCard([
      panel('sh-accent', [610, 48, 6, 60], { fill: linear(180, 'accent', 'accent2'), radius: 3 }),
      value('sh-kind', [636, 62, 300, 32], session('sessionKind'), { ink: 'accent', font: [26, 800], letterSpacing: 2, uppercase: true }, { format: 'enumLabel' }),
      value('sh-track', [946, 64, 194, 28], session('trackName'), { ink: 'text', font: [24, 600], align: 'center', uppercase: true }, shrink(12)),
      value('sh-sub', [1150, 53, 140, 12], session('statusCountdownLabel'), { ink: 'text', font: [12, 800], align: 'right', letterSpacing: 1, uppercase: true }, { ...hide, ...shrink(12) }),
      value('sh-clock', [1156, 64, 134, 34], session('statusCountdown'), { ink: 'text', font: [30, 800], align: 'right', letterSpacing: 1, uppercase: true, numerals: 'tabular' }, { ...hide, ...shrink(12), maxLines: 2 }),
    ], { enter: move('fade', 300, undefined, 150) }),
  ],
  controls: [accent({ 'sh-kind': 'colorStyle' }), entrance(['sh-bar'])],
});

/**
 * A box reads left, top, width, height. This one runs from 680 to 1240, leaving 20 on either side
 * of the card, which spans 660 to 1260. It serves twice: as the box the name starts with, and in
 * the 'name' option of the choice. That option repeats the box and the centring because 'both'
 * moves the name to 896 and aligns it left, and going back has to undo that.
 */
const wholeName: Box = [680, 974, 560, 44];
/**
 * Centred on 960 like the card and the name: 780 + 360 / 2 = 960. The logo starts switched off, in
 * line with the choice starting at 'name'. For 'both' the logo shrinks to 690 to 880, and the name
 * follows at 896 and still ends at 1240. An option that turns an element on also gives it a box,
 * and a new option should do the same, so that its result doesn't hang on the option chosen
 * before.
 */
const wholeLogo: Box = [780, 974, 360, 44];

// biome-ignore format: one element a line
const sponsorStrap = template('sponsorStrap', {
  name: ['Sponsor strap', 'Sponsoren-Bauchbinde', 'Rótulo de patrocinador', 'Tarja de patrocinador'],
  about: ['Thanks one sponsor by name, by logo or by both', 'Nennt einen Sponsor mit Namen, Logo oder beidem', 'Agradece a un patrocinador con su nombre, su logo o ambos', 'Agradece a um patrocinador com nome, logo ou ambos'],
  category: 'info',
  purpose: 'sponsors',
  elements: [
    panel('sr-card', [660, 940, 600, 90], { fill: 'panel', shadows: [[0, 8, 24, 'rgba(0,0,0,0.45)']], radius: 4 }, { enter: move('fade', 400) }),
    ...onCard([
      panel('sr-rule', [660, 940, 600, 3], { fill: 'accent', radiusCorners: { tl: 4, tr: 4 } }, { enter: move('wipe left', 420, 'ease-out') }),
      text('sr-label', [680, 952, 560, 18], words('IN ASSOCIATION WITH', 'IN ZUSAMMENARBEIT MIT', 'EN COLABORACIÓN CON', 'EM ASSOCIAÇÃO COM'), { ink: 'textDim', font: [14, 700], letterSpacing: 3, align: 'center', uppercase: true }, shrink(12)),
      leagueLogo('sr-logo', wholeLogo, { name: 'Sponsor logo', off: true }),
      text('sr-name', wholeName, words('YOUR SPONSOR', 'IHR SPONSOR', 'SU PATROCINADOR', 'SEU PATROCINADOR'), { ink: 'text', font: [32, 800], letterSpacing: 2, align: 'center', uppercase: true }, { ...shrink(16), enter: move('fade', 400) }),
    ]),
  ],
  controls: [
    onAir(title('sr-label')),
    onAir(textControl('sponsor-name', 'Sponsor name', 'sr-name', 40)),
    choice('sponsor-as', 'Show sponsor as', 'name', {
      name: ['Name', { 'sr-name': { off: false, box: wholeName, look: { align: 'center' } }, 'sr-logo': { off: true, box: wholeLogo } }],
      logo: ['Logo', { 'sr-name': { off: true }, 'sr-logo': { off: false, box: wholeLogo } }],
      both: ['Logo and name', { 'sr-name': { off: false, box: [896, 974, 344, 44], look: { align: 'left' } }, 'sr-logo': { off: false, box: [690, 974, 190, 44] } }],
    }),
    { id: 'sponsor-logo', label: 'Sponsor logo', kind: 'image', targets: [{ elementId: 'sr-logo' }] },
    onAir(accent({ 'sr-rule': 'fill' })),
    entrance(['sr-card', 'sr-label', 'sr-logo', 'sr-name'], ['fade-in', 'slide-up', 'wipe-right', 'pop', 'blur-in']),
    panelColour({ 'sr-card': 'fill' }),
  ],
});

/**
 * For the heads of the four columns, which are separate from the repeater and so have to be lined
 * up by hand. Places inside a row count from the row's corner, while the heads count from that of
 * the screen. The driver code sits at 68 in a row that starts at 48, hence 48 + 68 = 116 for its
 * head; the pit time ends at 48 + 338 + 110 = 496, as its head does at 387.7 + 108.3. Move a
 * column and its head together.
 */
const columnHead: Look = { ink: 'textDim', font: [13, 800], letterSpacing: 1, uppercase: true };
/**
 * Lies behind the column heads and behind the message for an empty pit lane, so that the two
 * match; the panel colour control lists both. The message is a second repeater over the same
 * `pittedCars` list, but with an empty `row`, so it brings its text and not a second set of cars.
 * It stands at 48, 202 and is 40 high, exactly where the first car's row goes.
 */
const backing: Look = { fill: faded('panel', 0.97), backdropBlur: 10 };
/**
 * For the stops and the pit time in a row. Both spread it first and then add their own colour and
 * alignment, so what they add wins. The text boxes are 26 high and start 8 down in a row of 40,
 * which limits the font. Six rows of 40 with gaps of 4 account for the repeater's height: 6 × 44 =
 * 264. The row control gets the same `pitElements` array as the template, which is why that array
 * stands apart.
 */
const stopFigure: Look = { font: [22, 800], numerals: 'tabular' };

// biome-ignore format: one element a line
const pitElements = [
  panel('pw-header', [48, 120, 470, 48], graphite, { enter: move('slide left', 350, 'ease-out') }),
  ...onCard([
    panel('pw-hbar', [48, 120, 6, 48], { background: 'accent', radius: 3 }),
    text('pw-title', [66, 133, 400, 24], words('PIT WINDOW', 'BOXENFENSTER', 'VENTANA DE BOXES', 'JANELA DE PIT'), { ink: 'accent', font: [22, 800], letterSpacing: 3, uppercase: true }, { enter: move('fade', 350) }),
    panel('pw-backing', [48, 170, 470, 32], { ...backing, radius: 4 }, { name: 'Column heads backing' }),
    text('pw-hpos', [62, 179.5, 47.7, 17], words('POS', 'POS', 'POS', 'POS'), columnHead, shrink(12)),
    text('pw-hdrv', [116, 179.5, 151.7, 17], words('DRIVER', 'FAHRER', 'PILOTO', 'PILOTO'), columnHead, shrink(12)),
    text('pw-hstops', [305.1, 179.5, 75.8, 17], words('STOPS', 'STOPPS', 'PARADAS', 'PARADAS'), { ...columnHead, align: 'center' }, shrink(12)),
    text('pw-htime', [387.7, 179.5, 108.3, 17], words('PIT TIME', 'BOXENZEIT', 'T. EN BOXES', 'TEMPO NO BOX'), { ...columnHead, align: 'right' }, shrink(12)),
    element('repeater', 'pw-empty', [48, 202, 470, 40], { name: 'No cars message', list: { type: 'pittedCars' }, rowCount: 1, rowHeight: 40, row: [], emptyText: 'NO CARS ON PIT ROAD' }, { ...backing, ink: 'textDim', font: [20, 700], letterSpacing: 2, align: 'center', radius: 6 }),
  ]),
  element('repeater', 'pw-rows', [48, 202, 470, 264], { name: 'Cars on pit road', list: { type: 'pittedCars' }, sort: 'position', rowCount: 6, rowHeight: 40, rowGap: 4, rowMotion: 'reflow', rowEnter: move('slide left', 350, 'ease-out'), rowExit: move('slide right', 300, 'ease-in'), row: [
    panel('pw-card', [0, 0, 470, 40], { fill: linear(90, 'panel', mixed('panel', 0.944, '#ffffff')), radius: 6, shadows: [[0, 1, 4]] }, { enter: move('fade', 350) }),
    panel('pw-edge', [0, 0, 5, 40], { background: 'accent', radiusCorners: { tl: 6, bl: 6 } }),
    value('pw-pos', [16, 9, 40, 24], car('row', 'position'), { ...graphite, ink: 'text', font: [20, 800], align: 'center', numerals: 'tabular' }, { format: 'integer', ...shrink(12) }),
    value('pw-code', [68, 8, 180, 26], car('row', 'driverName'), { ink: 'text', font: [22, 700], letterSpacing: 1, uppercase: true }, { format: 'abbrev3' }),
    value('pw-stops', [258, 8, 70, 26], car('row', 'pitStopCount'), { ...stopFigure, ink: 'textDim', align: 'center' }, { format: 'integer', ...shrink(12) }),
    value('pw-time', [338, 8, 110, 26], car('row', 'pitTimeSec'), { ...stopFigure, ink: 'accent', align: 'right' }, { format: 'clock', fallback: '—:—', ...shrink(12) }),
  ] }),
];

// biome-ignore format: one text a line
const pitWindow = template('pitWindow', {
  name: ['Cars in the pits', 'Autos an der Box', 'Coches en boxes', 'Carros nos boxes'],
  about: ['Lists the cars in the pit lane, with their stops and pit times', 'Listet die Autos in der Boxengasse, mit Stopps und Boxenzeiten', 'Enumera los coches en boxes, con sus paradas y tiempos', 'Lista os carros nos boxes, com paradas e tempos'],
  category: 'info',
  purpose: 'events',
  staggerMs: 40,
  elements: pitElements,
  controls: [
    accent({ 'pw-hbar': 'fill', 'pw-title': 'colorStyle', 'pw-edge': 'fill', 'pw-time': 'colorStyle' }),
    nameStyle('code', 'pw-code'),
    rows(pitElements, 'pw-rows', [6, 8, 10, 12, 15, 18]),
    panelColour({ 'pw-backing': 'fill', 'pw-card': 'fill', 'pw-empty': 'fill' }),
    title('pw-title', 60),
    entrance(['pw-header', 'pw-title']),
  ],
});

/**
 * The chip and its dot share this so that they pulse with the same period; with different
 * durations they would drift apart. The text has no emphasis and stays steady. The dot takes the
 * object whole, while the chip spreads it after its own `enter`, so an `enter` added here would
 * replace the chip's fade. `as const` keeps 'pulse' a literal type.
 */
const pulsing = { emphasis: { kind: 'pulse', durationMs: 1400 } } as const;

// biome-ignore format: one element a line
const replayBug = template('replayBug', {
  name: ['Replay bug', 'Wiederholungs-Hinweis', 'Aviso de repetición', 'Selo de replay'],
  about: ['Marks a replay for as long as it runs', 'Kennzeichnet eine Wiederholung, solange sie läuft', 'Señala una repetición mientras dura', 'Marca um replay enquanto ele passa'],
  category: 'info',
  purpose: 'events',
  elements: shownWhile(when(director('replayState'), 'neq', 'live'), [
    panel('rb-chip', [80, 40, 220, 60], { fill: linear(90, 'accent', mixed('accent', 0.82, '#000000')), radius: 8, shadows: [[0, 2, 10]] }, { enter: move('fade', 350), ...pulsing }),
    ...onCard([
      panel('rb-dot', [104, 62, 16, 16], { fill: 'panel', radius: 8 }, pulsing),
      text('rb-text', [134, 58, 150, 26], words('REPLAY', 'WIEDERHOLUNG', 'REPETICIÓN', 'REPLAY'), { ink: 'panel', font: [26, 800], letterSpacing: 3, uppercase: true }, shrink(13)),
    ]),
  ]),
  controls: [
    panelColour({ 'rb-dot': 'fill', 'rb-text': 'colorStyle' }),
    title('rb-text', 60),
    entrance(['rb-chip']),
  ],
});

/**
 * Of these four, the replay bug alone depends on a condition. It asks that the replay state
 * differs from 'live', so a paused replay still counts, yet with no state known at all it stays
 * hidden, as the tests confirm. The pit window stays up with no cars and shows its message
 * instead. Both countdown values in the session header spread `hide`, so the label and the time
 * follow the same rule.
 */
export const sessionStrips: readonly LibraryTemplate[] = [sessionHeader, sponsorStrap, pitWindow, replayBug];
