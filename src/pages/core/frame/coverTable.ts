// Which overlay takes whose place: while one is shown, those that it names fade out where it lies over them.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';

/** Cards that share the foot of the picture. */
const footCards = ['driver-card', 'laps-led', 'stayed-out', 'sponsors', 'broadcast-team'] as const;
/** All that a strap as wide as two cards can lie over. */
const belowStraps = [
  ...footCards,
  ...(['career-card', 'booth-cams', 'horizontal-leaderboard', 'draft-packs', 'yazrek-movers'] as const),
] as const;
/** What stands at the side of the picture. */
const side = [
  'track-map',
  'relative',
  'movers',
  'qualifying-status',
  'car-render',
  'driver-cam-card',
] as const;

/** What the car in the picture does, between the tower and the foot. */
const readings = ['telemetry', 'sector-info', 'onboard-bug', 'corner-bug'] as const;

/** Cards of a league's set, which stand where the driver's card does or all along the foot. */
const footStories = ['norvane-career', 'norvane-head-to-head', 'norvane-track-facts'] as const;

/** What cards along the foot of the picture can lie over. */
const belowFootStories = [
  ...([
    'driver-card',
    'laps-led',
    'sponsors',
    'broadcast-team',
    'draft-packs',
    'pit-popup',
    'battle',
  ] as const),
  'driver-cam-card-2',
  ...readings,
  // Called up for a moment, while the field runs there all the time.
  'horizontal-leaderboard',
] as const;

/** What boards can lie over that fill the right of the picture. */
const belowBoards = [
  ...side,
  ...footCards,
  ...footStories,
  ...(['career-card', 'booth-cams', 'yazrek-movers', 'draft-packs', 'pit-popup', 'battle'] as const),
  ...(['radio', 'race-recap'] as const),
  ...(['fastest-lap', 'fastest-sector', 'driver-cam-card-2', 'free-pass', 'penalty', 'flag-board'] as const),
  // It is on for long, and as large as they are.
  'driver-cam-wall',
  // Boards are called up for a moment, while the field runs there all the time.
  'horizontal-leaderboard',
  // Those of many rows are as high as the picture.
  'replay-badge',
  // A table for each class begins beside the tower.
  'tower-popout',
] as const;

/** Boards at the right. */
const boards = [
  'battle-card',
  'position-chart',
  'ones-to-watch',
  'weather-banner',
  'championship-standings',
  'yazrek-next-round',
  'yazrek-title-fight',
  'restart-grid',
  'norvane-championship',
  'norvane-last-here',
] as const satisfies readonly OverlayKey[];

/** Cards that are called up in the tower's place. */
const towerCards = [
  'series-standings',
  'league-schedule',
  'championship-hero',
  'championship-titlefight',
  'championship-finals',
  'championship-bubble',
  'yazrek-season-card',
] as const satisfies readonly OverlayKey[];

/** News of a few seconds at the foot of the picture. */
const straps = ['ferro-flag-lt', 'ferro-penalty-lt', 'ferro-fastest-lt'] as const;

const calls: readonly string[] = [...straps, 'flag-banner', 'fastest-lap'];

/**
 * Whether it is called for some seconds only. What it hides will be back in a moment, so nothing else may come up in that
 * one's place meanwhile.
 */
export function isShortCall(key: string): boolean {
  return calls.includes(key);
}

const aboveOwnGraphics: readonly string[] = [...boards, ...towerCards, ...straps];

/** Whether an operator's own graphic gives way to it, as the built-in ones do. */
export function coversOwnGraphics(key: string): boolean {
  return aboveOwnGraphics.includes(key);
}

const belowOwnGraphics: readonly string[] = [...belowBoards, ...belowStraps, ...belowFootStories];

/** Whether it makes room for an operator's own graphic that leaves nothing of it to read. */
export function yieldsToOwnGraphics(key: string): boolean {
  return belowOwnGraphics.includes(key);
}

/** Of those that lie over each other, the one that came last has the place. */
const alternatives: readonly (readonly string[])[] = [
  // A card of many drivers has several columns, and reaches as far as the boards.
  [...boards, ...towerCards],
  [...footStories, 'career-card', 'booth-cams', 'yazrek-movers'],
];

export function areAlternatives(one: string, other: string): boolean {
  return one !== other && alternatives.some((group) => group.includes(one) && group.includes(other));
}

/** A list of many drivers reaches below the tower, as far as the calls, and in several columns all across the picture. */
const besideLongLists = [
  ...readings,
  ...belowBoards,
  ...(['status', 'caution-counter', 'stage-counter', 'stayed-out'] as const),
] as const;

/** What calls of flags can lie over: for a few seconds, and titles stand there. */
const belowFlags = [
  ...boards,
  ...(['free-pass', 'stage-counter', 'championship-bubble', 'championship-finals'] as const),
  // It says the same.
  'flag-board',
] as const;

/** What hides the card ends the introduction, too: else there would be neither card nor sponsors. */
const driverCard = ['driver-card', 'driver-intro'] as const;

/** The driver's card can be set to stand at the right. */
const belowBattles = ['driver-cam-card-2', 'draft-packs', ...driverCard] as const;

/** Whether both have the same place, each for its time. */
export function takeTurns(one: string, other: string): boolean {
  return [one, other].sort().join() === 'driver-card,sponsors';
}

type CoverRow = readonly (OverlayKey | 'driver-intro' | 'tower-popout')[] | 'all';
/** These are parts of overlays, and cover for themselves. */
type CoverPart =
  | 'driver-intro'
  | 'driver-shown'
  | 'ferro-flag-lt'
  | 'ferro-penalty-lt'
  | 'ferro-fastest-lt'
  | 'ferro-winner'
  | 'norvane-battle'
  | 'pylon-dock'
  | 'pylon-tower'
  | 'tower';

export const coverTable = {
  battle: belowBattles,
  // Beside a long pylon it reaches the readings.
  'battle-card': [...belowBoards, ...readings],
  'booth-cams': [
    ...footCards,
    ...(['draft-packs', 'pit-popup', 'battle', 'horizontal-leaderboard', 'driver-cam-card-2'] as const),
    ...readings,
  ],
  // Beside a long pylon it reaches the stops, and in two rows the readings.
  'broadcast-team': ['driver-card', 'sponsors', 'pit-popup', 'draft-packs', ...readings],
  'car-render': ['track-map'],
  'career-card': belowFootStories,
  'championship-bubble': ['leaderboard', ...besideLongLists],
  'championship-finals': ['leaderboard', ...besideLongLists],
  'championship-hero': ['leaderboard'],
  // With teams and many rows it reaches the middle of the picture, nearly at its top.
  'championship-standings': [...belowBoards, 'stage-counter'],
  'championship-ticker': ['ticker'],
  'championship-titlefight': ['leaderboard'],
  'driver-cam-card': ['track-map', 'relative', 'movers', 'car-render'],
  // It grows up as far as what stands at the side.
  'driver-cam-card-2': [...side, ...driverCard, 'radio'],
  'driver-cam-wall': [
    ...side,
    ...(['fastest-lap', 'fastest-sector', 'radio', 'race-recap', 'battle', 'driver-cam-card-2'] as const),
    ...(['pit-popup', ...driverCard] as const),
    // Four pictures reach down to what stands at the foot.
    ...(['horizontal-leaderboard', 'booth-cams', 'yazrek-movers'] as const),
  ],
  // Its rake is higher than the other cards; in the middle or at the right it stands where packs do.
  'driver-card': [...readings, 'draft-packs'],
  // Who comes into the picture is introduced; after that the sponsors have their place back.
  'driver-intro': ['sponsors'],
  // Packs ask how far it reaches.
  'driver-shown': [],
  // The board of several laps is long.
  'fastest-lap': ['fastest-sector', ...side, 'race-recap'],
  'ferro-fastest-lt': belowStraps,
  // All three have the same place; penalties wait for flags.
  'ferro-flag-lt': [...belowStraps, 'fastest-lap'],
  'ferro-penalty-lt': [...belowStraps, 'fastest-lap'],
  'ferro-winner': belowStraps,
  'flag-banner': belowFlags,
  // Where several cars are waved around it needs the place above it as well, and reaches the lamps below.
  'free-pass': ['stage-counter', 'flag-board'],
  'green-light': 'all',
  'horizontal-leaderboard': [...footCards, 'draft-packs', 'pit-popup', 'battle', 'driver-cam-card-2'],
  'hot-lap-cards': 'all',
  'laps-led': ['driver-card', 'sponsors', 'broadcast-team'],
  'league-schedule': ['leaderboard', ...readings],
  movers: ['track-map', 'relative', 'car-render'],
  'norvane-career': [...belowFootStories, 'stayed-out'],
  'norvane-championship': belowBoards,
  'norvane-head-to-head': [...belowFootStories, 'stayed-out', 'radio'],
  'norvane-last-here': belowBoards,
  'onboard-bug': ['corner-bug', 'sector-info', 'telemetry'],
  // Twice as wide as other themes' battles.
  'norvane-battle': ['pit-popup', 'radio', ...belowBattles],
  'norvane-track-facts': [...footCards, 'draft-packs', 'horizontal-leaderboard'],
  // Its three cards reach far to the left.
  'ones-to-watch': [...belowBoards, ...readings],
  penalty: ['flag-board'],
  'pit-popup': ['draft-packs'],
  'position-chart': belowBoards,
  // Some of its cards are wider than the tower.
  'pylon-dock': readings,
  // What stands below it asks how far it reaches.
  'pylon-tower': [],
  'qualifying-status': ['track-map', 'relative', 'movers', 'car-render', 'driver-cam-card'],
  'race-info': 'all',
  'race-recap': side,
  relative: ['track-map', 'car-render'],
  'restart-grid': [...belowBoards, 'stage-counter'],
  'sector-info': ['telemetry', 'corner-bug'],
  'stayed-out': ['driver-card', 'career-card', 'laps-led', 'draft-packs', 'sponsors', 'broadcast-team'],
  'series-standings': ['leaderboard'],
  sponsors: ['driver-card'],
  stewards: ['ticker', 'championship-ticker'],
  telemetry: ['corner-bug'],
  // What stands beside it asks how wide it is.
  tower: [],
  'weather-banner': belowBoards,
  // Beside a long pylon it reaches the stops.
  'yazrek-movers': [
    ...footCards,
    ...readings,
    ...(['draft-packs', 'horizontal-leaderboard', 'pit-popup'] as const),
  ],
  'yazrek-next-round': belowBoards,
  'yazrek-season-card': ['leaderboard'],
  'yazrek-title-fight': belowBoards,
  'zeb-safety-car': [...belowFlags, 'flag-banner'],
} as const satisfies { readonly [K in OverlayKey | CoverPart]?: CoverRow };

export type CoverKey = keyof typeof coverTable;
