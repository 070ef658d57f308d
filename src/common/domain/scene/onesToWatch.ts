/*
 * Describes the settings of a graphic that shows either a list of drivers in pages or a single
 * one. The constant tuples serve twice: as the values that the spotlight's lists accept and as the
 * source of literal types. The spotlight's record sits in the section as `feature`, and a last
 * step over the parsed values ties `count` and `pool` together, which a range on each field alone
 * can't do.
 */
import { watchDefaultStats, watchKeys } from '../columns/surfaces.ts';
import { championshipBadge } from './championshipBadge.ts';
import {
  bool,
  colour,
  decimal,
  filledText,
  int,
  list,
  oneOf,
  optional,
  record,
  same,
  section,
  text,
  type ValueOf,
} from './section.ts';

export const SPOTLIGHT_BLOCKS = [
  'profile',
  'live',
  'championship',
  'career',
  'camera',
  'sponsors',
  'fields',
] as const;
export type SpotlightBlock = (typeof SPOTLIGHT_BLOCKS)[number];
export const SPOTLIGHT_LIVE_LINES = ['current', 'started', 'gained'] as const;
/**
 * Of these, just `rank` and `points` are in the fallback of `champLines`, while `liveLines` falls
 * back to its whole tuple.
 */
export const SPOTLIGHT_CHAMP_LINES = ['rank', 'rankToCut', 'rankBehindLeader', 'points'] as const;

/** The single-driver spotlight. */
const feature = record({
  /** The picked driver, or whoever is in focus. */
  subject: oneOf(['manual', 'focus']),
  titleMode: oneOf(['watch', 'spotlight', 'focus', 'custom'], 'spotlight'),
  blocks: list(oneOf(SPOTLIGHT_BLOCKS), { by: same, fallback: ['profile', 'live', 'championship'] }),
  showPhoto: bool(false),
  showSocials: bool(false),
  showBio: bool(true),
  showHighlights: bool(true),
  camMuted: bool(true),
  layout: oneOf(['card', 'docked']),
  blockLayout: oneOf(['cells', 'lines']),
  liveLines: list(oneOf(SPOTLIGHT_LIVE_LINES), { by: same, fallback: SPOTLIGHT_LIVE_LINES }),
  champLines: list(oneOf(SPOTLIGHT_CHAMP_LINES), { by: same, fallback: ['rank', 'points'] }),
  champLabel: optional(filledText(24)),
  nameAccent: oneOf(['none', 'surname']),
  badge: championshipBadge(),
});
export type Spotlight = ValueOf<typeof feature>;

export const onesToWatch = section(
  {
    style: oneOf(['feature', 'spotlight'], 'spotlight'),
    source: oneOf(['gainers', 'losers', 'swing', 'top', 'irating', 'manual']),
    /** Drivers on a page, and in the whole list. */
    count: int(3, 1, 6),
    pool: int(6, 1, 12),
    /** 0 = the pages don't turn. */
    rotateSec: int(10, 0, 120),
    /** How long a list stands before it may change. */
    holdSec: int(20, 0, 120),
    /** Places a car must have moved to be a story. */
    minMove: int(2, 0, 40),
    sameClassOnly: bool(false),
    manualCars: list(filledText(8), { by: same, max: 60 }),
    stats: list(oneOf(watchKeys), { by: same, fallback: watchDefaultStats }),
    title: text(48),
    subtitle: text(48),
    showTitle: bool(true),
    accent: oneOf(['class', 'team', 'theme', 'custom']),
    accentColor: colour(),
    corner: oneOf(['raked', 'square', 'round']),
    density: oneOf(['comfortable', 'compact']),
    showRank: bool(true),
    showMfr: bool(false),
    showDelta: bool(true),
    showCar: bool(true),
    showTeam: bool(false),
    showFlag: bool(false),
    showClass: bool(true),
    showDivision: bool(false),
    showNumberArt: bool(false),
    carScale: decimal(1, 0.5, 2),
    feature,
  },
  (watch) => {
    // The `feature` style has one driver, so the stored count gives way to 1, and `pool` is then
    // raised to hold at least one page. Count 5 with pool 3 becomes 5 and 5 in the `spotlight`
    // style, but 1 and 3 in `feature`. As count ends at 6 and pool at 12, the raise can't take
    // pool out of its own range.
    const count = watch.style === 'feature' ? 1 : watch.count;
    return { ...watch, count, pool: Math.max(watch.pool, count) };
  },
);
export type OnesToWatch = ValueOf<typeof onesToWatch>;
