// Two packs: "midnight" for ceremonies, "pulse" for moments of the race.
import type { QuickControl } from '../../document/format/document.ts';
import {
  accent,
  choice,
  entrance,
  nameStyle,
  panelColour,
  show,
  textControl,
  title,
} from '../kit/controls.ts';
import { car, session, when } from '../kit/data.ts';
import {
  type Box,
  dash,
  hide,
  leagueLogo,
  move,
  panel,
  shownWhile,
  shrink,
  text,
  value,
  type Words,
  words,
} from '../kit/elements.ts';
import { faded, type Look, linear, mixed } from '../kit/look.ts';
import { template } from '../kit/template.ts';
import type { LibraryTemplate } from '../types.ts';
import { exit, fades, softShadow, wideCapitals } from './cards.ts';

/**
 * Spread into the podium's best laps and the record time, so both print with the same three
 * decimals and treat a missing time the same way. `as const` keeps `'lapTime'` a literal type;
 * without it the format would widen to a plain string.
 */
const lapTime = { format: 'lapTime', decimals: 3, ...dash } as const;
/**
 * Backdrop of both midnight graphics. The sponsor one spreads it and then sets `radius: 22`; that
 * order matters, as a radius written before the spread would be overwritten by the 24 here. The
 * gradient names `'panel'` instead of a fixed colour at both ends.
 */
const stage: Look = {
  fill: linear(115, mixed('panel', 0.94, '#ffffff'), 'panel'),
  radius: 24,
  ...softShadow,
};

/**
 * What differs between the three cards. The calls stand in left-to-right order (2, 1, 3), while
 * the order of appearance comes from `delayMs` alone, so moving a call does not change who is
 * revealed first.
 */
interface PodiumCard {
  readonly place: 1 | 2 | 3;
  /**
   * Top left corner of a card 456 wide and 440 high; every part is placed relative to it. The
   * cards start at x 244, 732 and 1220, steps of 488, which leaves gaps of 32. The winner's y of
   * 324 against 378 lifts that card by 54.
   */
  readonly corner: readonly [x: number, y: number];
  /**
   * Start of the card in milliseconds; the texts follow at +80, +100 and +140. Third place runs
   * from 140 to 280, second from 300 to 440 and the winner from 480 to 620, so the last text of
   * one card starts before the next card does. Keep the steps above 140 to preserve that.
   */
  readonly delayMs: number;
}

/**
 * Builds the six elements of one card as a flat list, which `podiumElements` spreads between the
 * headings and the footer. The entrance control takes the first twelve ids of that list, so
 * adding, removing or reordering parts here also changes which elements it covers.
 */
function podiumCard({ place, corner: [x, y], delayMs }: PodiumCard) {
  const wins = place === 1;
  // Gives ids such as `mp-best-2`. The controls of `midnightPodium` spell these ids out as
  // literals, so a part renamed here must be renamed there too.
  const id = (part: string) => `mp-${part}-${place}`;
  const name = (part: string) => ({ name: `P${place} ${part}` });
  // Colours the edge and the numeral: `accent` for the winner, `textDim` for the other two. That
  // is why the accent control lists `mp-edge-1` and `mp-rank-1` without their counterparts for
  // places 2 and 3, while the best lap is in accent on all three cards and is listed for each.
  const metal = wins ? 'accent' : 'textDim';
  // One shared timing, so that panel, edge and numeral arrive as a single piece before the texts.
  // The delay affects only the entrance: the exit is the same for every card, and the podium
  // leaves at once.
  const card = fades(delayMs);
  // biome-ignore format: one element a line
  return [
    panel(id('card'), [x, y, 456, 440], { fill: mixed('panel', wins ? 0.86 : 0.92, '#ffffff'), radius: 12 }, { ...name('card'), ...card }),
    panel(id('edge'), [x + 26, y, 404, 4], { background: metal }, { ...name('gold edge'), ...card }),
    text(id('rank'), [x + 24, y + 30, 404, 132], `0${place}`, { ink: metal, font: [116, 600], align: 'center' }, { ...name('numeral'), ...shrink(58), ...card }),
    value(id('driver'), [x + 24, y + 200, 408, 60], car(place, 'driverName'), { ink: 'text', font: [36, 700], align: 'center' }, { ...name('driver'), ...dash, ...shrink(18), ...fades(delayMs + 80) }),
    value(id('team'), [x + 24, y + 272, 408, 34], car(place, 'team'), { ink: faded('text', 0.8), font: [23, 600], align: 'center' }, { ...name('team'), ...dash, ...shrink(12), ...fades(delayMs + 100) }),
    value(id('best'), [x + 42, y + 344, 372, 40], car(place, 'bestLapTimeSec'), { ink: 'accent', font: [30, 600], align: 'center', numerals: 'tabular' }, { ...name('best lap'), prefix: 'BEST ', ...lapTime, ...shrink(15), ...fades(delayMs + 140) }),
  ];
}

// biome-ignore format: one element a line
const podiumElements = [
  panel('mp-stage', [180, 146, 1560, 792], stage, { name: 'Ceremony backdrop', ...fades() }),
  text('mp-kicker', [300, 184, 1320, 36], words('THE PODIUM', 'DAS PODIUM', 'EL PODIO', 'O PÓDIO'), { ink: 'accent', ...wideCapitals, font: [19, 700], align: 'center' }, { name: 'Ceremony heading', ...shrink(18), ...fades(100) }),
  value('mp-venue', [400, 231, 1120, 52], session('trackName'), { ink: 'text', font: [38, 700], align: 'center' }, { name: 'Venue', ...dash, ...shrink(19), ...fades(180) }),
  ...podiumCard({ place: 2, corner: [244, 378], delayMs: 300 }),
  ...podiumCard({ place: 1, corner: [732, 324], delayMs: 480 }),
  ...podiumCard({ place: 3, corner: [1220, 378], delayMs: 140 }),
  text('mp-note', [410, 870, 1100, 26], words('TOP THREE  /  OVERALL CLASSIFICATION', 'TOP DREI  /  GESAMTERGEBNIS', 'TOP TRES  /  RESULTADO GENERAL', 'TOP TRÊS  /  RESULTADO GERAL'), { ink: 'textDim', font: [18, 600], align: 'center', letterSpacing: 3 }, { name: 'Ceremony footer', ...shrink(18), ...fades(100) }),
];

// biome-ignore format: one text a line
const midnightPodium = template('midnightPodium', {
  name: ['Midnight podium', 'Midnight-Podium', 'Podio Midnight', 'Pódio Midnight'],
  about: ['A ceremony for the first three: third place comes first, the winner last', 'Eine Siegerehrung für die ersten drei: Platz drei kommt zuerst, der Sieger zuletzt', 'Una ceremonia para los tres primeros: el tercero aparece primero y el ganador al final', 'Uma cerimônia para os três primeiros: o terceiro aparece primeiro e o vencedor por último'],
  category: 'moments',
  purpose: 'results',
  pack: 'midnight',
  elements: podiumElements,
  controls: [
    accent({ 'mp-kicker': 'colorStyle', 'mp-best-2': 'colorStyle', 'mp-edge-1': 'fill', 'mp-rank-1': 'colorStyle', 'mp-best-1': 'colorStyle', 'mp-best-3': 'colorStyle' }),
    nameStyle('full', 'mp-driver-2', 'mp-driver-1', 'mp-driver-3'),
    show('lap-time', 'mp-best-2', 'mp-best-1', 'mp-best-3'),
    panelColour({ 'mp-card-2': 'fill', 'mp-card-1': 'fill', 'mp-card-3': 'fill' }),
    title('mp-kicker', 60),
    // A control changes twelve elements at most.
    entrance(podiumElements.slice(0, 12).map(({ id }) => id)),
  ],
});

/**
 * Used for the element itself and again by the "name" option of the sponsor choice, so going back
 * from "both" restores the full width. The "both" option keeps y, height and the right edge (728 +
 * 892 = 300 + 1320 = 1620) and gives up only the left part.
 */
const nameBox: Box = [300, 414, 1320, 134];
/**
 * Shares its centre with `nameBox`: 610 + 350 = 960 across and 400 + 81 = 481 down, so logo and
 * name can replace each other in place. The "name" option sets this box even though the logo is
 * off, which undoes the narrower box of "both". There the logo ends at 700, 28 before the name
 * starts.
 */
const logoBox: Box = [610, 400, 700, 162];
/**
 * Shared by the lines on either side of the introduction. They end at 606 and start again at 1314,
 * 46 away from the text box on both sides; widening that box means moving both lines.
 */
const goldRule: Look = { background: 'accent' };

// biome-ignore format: one element a line
const sponsorElements = [
  panel('ms-stage', [220, 238, 1480, 604], { ...stage, radius: 22 }, { name: 'Sponsor backdrop', ...fades() }),
  panel('ms-line-left', [296, 342, 310, 2], goldRule, { name: 'Gold rule left', ...fades() }),
  panel('ms-line-right', [1314, 342, 310, 2], goldRule, { name: 'Gold rule right', ...fades() }),
  text('ms-intro', [652, 324, 616, 40], words('PRESENTED BY', 'PRÄSENTIERT VON', 'PRESENTADO POR', 'APRESENTADO POR'), { ink: 'accent', ...wideCapitals, font: [24, 600], align: 'center' }, { name: 'Sponsor introduction', ...shrink(18), ...fades(100) }),
  text('ms-brand', nameBox, words('YOUR SPONSOR', 'IHR SPONSOR', 'SU PATROCINADOR', 'SEU PATROCINADOR'), { ink: 'text', font: [112, 800], align: 'center', letterSpacing: -2 }, { name: 'Replace with sponsor name', ...shrink(56), ...fades(240) }),
  leagueLogo('ms-logo', logoBox, { name: 'Sponsor logo', off: true, ...fades(240) }),
  text('ms-tagline', [388, 586, 1144, 60], words('Proud supporters of every lap.', 'Stolze Unterstützer jeder Runde.', 'Orgullosos de apoyar cada vuelta.', 'Orgulhosos de apoiar cada volta.'), { ink: 'textDim', font: [34, 600], align: 'center' }, { name: 'Replace with sponsor tagline', ...shrink(18), ...fades(340) }),
  panel('ms-footer-tile', [700, 712, 520, 56], { fill: faded('text', 0.07), radius: 28, borderWidth: 1, border: faded('text', 0.14) }, { name: 'Sponsor website plate', ...fades() }),
  text('ms-site', [718, 722, 484, 34], 'www.sponsor.example', { ink: 'accent', font: [24, 600], align: 'center', letterSpacing: 1 }, { name: 'Replace with sponsor website', ...shrink(18), ...fades(420) }),
];

/**
 * Its target must match the id given to `leagueLogo`. It says nothing about visibility: the logo
 * starts with `off: true`, and the `sponsor-as` choice is what turns it on.
 */
const sponsorLogo: QuickControl = {
  id: 'sponsor-logo',
  label: 'Sponsor logo',
  kind: 'image',
  targets: [{ elementId: 'ms-logo' }],
};

// biome-ignore format: one text a line
const midnightSponsor = template('midnightSponsor', {
  name: ['Midnight sponsor', 'Midnight-Sponsor', 'Patrocinador Midnight', 'Patrocinador Midnight'],
  about: ['Presents a sponsor in a break of the stream, by name, logo or both', 'Stellt in einer Pause einen Sponsor vor, mit Name, Logo oder beidem', 'Presenta a un patrocinador en una pausa, con nombre, logo o ambos', 'Apresenta um patrocinador em um intervalo, com nome, logo ou ambos'],
  category: 'stream',
  purpose: 'sponsors',
  pack: 'midnight',
  elements: sponsorElements,
  controls: [
    accent({ 'ms-line-left': 'fill', 'ms-line-right': 'fill', 'ms-intro': 'colorStyle', 'ms-site': 'colorStyle' }),
    textControl('title', 'Sponsor name', 'ms-brand', 60),
    choice('sponsor-as', 'Show sponsor as', 'name', {
      name: ['Name', { 'ms-brand': { off: false, box: nameBox, look: { align: 'center' } }, 'ms-logo': { off: true, box: logoBox } }],
      logo: ['Logo', { 'ms-brand': { off: true }, 'ms-logo': { off: false, box: logoBox } }],
      both: ['Logo and name', { 'ms-brand': { off: false, box: [728, 414, 892, 134], look: { align: 'left' } }, 'ms-logo': { off: false, box: [300, 400, 400, 162] } }],
    }),
    sponsorLogo,
    textControl('tagline', 'Tagline', 'ms-tagline', 80),
    textControl('website', 'Website', 'ms-site', 40),
    panelColour({ 'ms-footer-tile': 'fill' }),
    entrance(sponsorElements.map(({ id }) => id)),
  ],
});

/**
 * Leaves the colour to its users, as the record card sets `fill` and the battle backing sets
 * `background`. The record banner lies along the top of its card and repeats the 18 for its two
 * upper corners, so change both together or the corners no longer match.
 */
const pulseCard: Look = { radius: 18, ...softShadow };

// biome-ignore format: one element a line
const pulseFastestLap = template('pulseFastestLap', {
  name: ['Pulse fastest lap', 'Pulse: schnellste Runde', 'Vuelta rápida Pulse', 'Volta mais rápida Pulse'],
  about: ['The fastest lap of the session in large figures, and who drove it', 'Die schnellste Runde der Session in großen Ziffern, und wer sie fuhr', 'La vuelta rápida de la sesión en cifras grandes, y quién la hizo', 'A volta mais rápida da sessão em números grandes, e quem a fez'],
  category: 'popups',
  purpose: 'events',
  pack: 'pulse',
  elements: shownWhile(when(car('fastestLapHolder', 'carNumber'), 'isSet'), [
    panel('pf-body', [512, 336, 896, 392], { fill: 'panel', ...pulseCard }, { name: 'Record card', ...fades() }),
    panel('pf-banner', [512, 336, 896, 68], { fill: linear(115, 'accent', mixed('accent', 0.8, '#000000')), radiusCorners: { tl: 18, tr: 18 } }, { name: 'Record banner', ...fades() }),
    panel('pf-purple', [512, 404, 896, 6], { fill: '#7b44cc' }, { name: 'Timing purple', enter: move('wipe left', 420, 'ease-out', 120), exit }),
    text('pf-label', [558, 352, 792, 34], words('FASTEST LAP', 'SCHNELLSTE RUNDE', 'VUELTA RÁPIDA', 'VOLTA MAIS RÁPIDA'), { ink: 'panel', font: [24, 700], align: 'center', letterSpacing: 5 }, { name: 'Record heading', ...shrink(18), ...fades(100) }),
    value('pf-time', [574, 434, 772, 122], car('fastestLapHolder', 'bestLapTimeSec'), { ink: 'text', font: [104, 600], align: 'center', numerals: 'tabular' }, { name: 'Fastest lap time', ...lapTime, ...shrink(52), ...fades(240) }),
    panel('pf-rule', [572, 578, 776, 1], { fill: faded('text', 0.16) }, { name: 'Record divider', ...fades() }),
    value('pf-number', [574, 614, 138, 64], car('fastestLapHolder', 'carNumber'), { ink: 'accent', font: [46, 800] }, { name: 'Record holder number', prefix: '#', ...dash, ...shrink(23), ...fades(340) }),
    value('pf-driver', [740, 610, 604, 46], car('fastestLapHolder', 'driverName'), { ink: 'text', font: [36, 700] }, { name: 'Record holder name', ...dash, ...shrink(18), ...fades(340) }),
    value('pf-team', [742, 665, 598, 28], car('fastestLapHolder', 'team'), { ink: 'textDim', font: [21, 600] }, { name: 'Record holder team', ...dash, ...shrink(12), ...fades(380) }),
  ]),
  controls: [
    accent({ 'pf-banner': 'fill', 'pf-number': 'colorStyle' }),
    nameStyle('full', 'pf-driver'),
    show('number', 'pf-number'),
    panelColour({ 'pf-body': 'fill' }),
    title('pf-label', 60),
    entrance(['pf-body', 'pf-banner', 'pf-label', 'pf-time', 'pf-rule', 'pf-number', 'pf-driver', 'pf-team']),
  ],
});

/**
 * One half of the chase graphic. The position in `chaseSides` is significant: it becomes the
 * number in the ids and decides whether the half stands left or right.
 */
interface ChaseSide {
  /**
   * Handed to `car()` for number, driver and team alike, so a half cannot mix the data of two
   * cars.
   */
  readonly who: 'focusedAhead' | 'focused';
  readonly name: string;
  /**
   * Used for edge, role and number. The accent control names the ids ending in `-1`, so the side
   * in `accent` has to stay second in the list.
   */
  readonly colour: 'text' | 'accent';
  readonly role: Words;
}

// biome-ignore format: one side a line
const chaseSides: readonly ChaseSide[] = [
  { who: 'focusedAhead', name: 'Ahead', colour: 'text', role: words('CAR AHEAD', 'VORDERMANN', 'COCHE DELANTE', 'CARRO À FRENTE') },
  { who: 'focused', name: 'Focused', colour: 'accent', role: words('ON BOARD', 'ONBOARD', 'ONBOARD', 'ONBOARD') },
];

/**
 * Called through `flatMap`, which passes the array index as `side`. Each side gives five elements;
 * with backing and title before them they make twelve, exactly what the entrance control slices
 * off. A sixth part per side would push the last ones of the second side out of it.
 */
function chaseSide({ who, name, colour, role }: ChaseSide, side: number) {
  const id = (part: string) => `pb-${part}-${side}`;
  // Gives 288 for the left half and 1048 for the right. With an edge 584 wide they cover 288 to
  // 872 and 1048 to 1632, leaving 176 in the middle, which is the width and place of the title
  // box. Both halves keep 28 to the border of the backing.
  const x = 288 + side * 760;
  // biome-ignore format: one element a line
  return [
    panel(id('edge'), [x, 842, 584, 4], { background: colour }, { name: `${name} accent`, ...fades() }),
    text(id('role'), [x + 8, 793, 472, 24], role, { ink: colour, ...wideCapitals, font: [17, 600] }, { name: `${name} label`, ...shrink(17), ...fades(100) }),
    value(id('number'), [x + 8, 868, 94, 64], car(who, 'carNumber'), { ink: colour, font: [52, 800] }, { name: `${name} car number`, ...hide, ...shrink(26), ...fades(180) }),
    value(id('name'), [x + 120, 866, 452, 54], car(who, 'driverName'), { ink: 'text', font: [37, 700] }, { name: `${name} driver name`, ...dash, ...shrink(19), ...fades(180) }),
    value(id('team'), [x + 124, 936, 446, 32], car(who, 'team'), { ink: 'textDim', font: [22, 600] }, { name: `${name} team`, ...hide, ...shrink(12), ...fades(180) }),
  ];
}

// biome-ignore format: one element a line
const battleElements = [
  panel('pb-body', [260, 770, 1400, 252], { background: 'panel', ...pulseCard }, { name: 'Battle backing', ...fades() }),
  text('pb-title', [872, 786, 176, 32], words('THE CHASE', 'DIE JAGD', 'LA PERSECUCIÓN', 'A PERSEGUIÇÃO'), { ink: 'text', ...wideCapitals, font: [22, 600], align: 'center' }, { name: 'Battle heading', ...shrink(18), ...fades(100) }),
  ...chaseSides.flatMap(chaseSide),
  panel('pb-vs-circle', [906, 864, 108, 108], { fill: mixed('panel', 0.88, '#ffffff'), radius: 54 }, { name: 'Versus badge', ...fades() }),
  text('pb-vs', [916, 884, 88, 62], words('VS', 'VS', 'VS', 'VS'), { ink: 'text', font: [38, 600], align: 'center' }, { name: 'Versus label', ...shrink(19), ...fades(300) }),
];

// biome-ignore format: one text a line
const pulseBattle = template('pulseBattle', {
  name: ['Pulse chase', 'Pulse-Duell', 'Persecución Pulse', 'Perseguição Pulse'],
  about: ['The car on screen and the one that it hunts', 'Das Auto im Bild und das, das es jagt', 'El coche en pantalla y el que persigue', 'O carro na tela e o que ele persegue'],
  category: 'lowerThirds',
  purpose: 'events',
  pack: 'pulse',
  elements: battleElements,
  controls: [
    accent({ 'pb-edge-1': 'fill', 'pb-role-1': 'colorStyle', 'pb-number-1': 'colorStyle' }),
    nameStyle('full', 'pb-name-0', 'pb-name-1'),
    panelColour({ 'pb-body': 'fill', 'pb-vs-circle': 'fill' }),
    title('pb-title', 60),
    entrance(battleElements.slice(0, 12).map(({ id }) => id)),
  ],
});

export const midnightPulsePacks: readonly LibraryTemplate[] = [
  midnightPodium,
  midnightSponsor,
  pulseFastestLap,
  pulseBattle,
];
