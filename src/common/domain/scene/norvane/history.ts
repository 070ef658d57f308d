import { isRecord } from '#common/lib/isRecord.ts';
import {
  bool,
  field,
  filledText,
  int,
  oneOf,
  optional,
  orNull,
  positiveId,
  read,
  record,
  type ValueOf,
} from '../section.ts';

/** Which seasons of the league's history count; the latest one, all, or one by its id. */
export type SeasonChoice = 'all' | 'latest' | { readonly seasonId: string };

const seasons = field<SeasonChoice>('all', (value) => {
  if (value === 'all' || value === 'latest') return value;
  const seasonId = isRecord(value) && filledText(64).parse(value.seasonId);
  return seasonId ? { seasonId } : undefined;
});
const layout = oneOf(['standard', 'wide', 'compact']);
const holdSec = int(12, 4, 60);
/** A card that comes by itself: how long its subject must last, and when the same one may come again. */
const dwellSec = (fallback: number) => int(fallback, 2, 60);
const cooldownMin = int(15, 1, 120);

const history = record({
  /** null = the broadcast's own league. */
  leagueId: orNull(filledText(64)),
  lastHere: record({ races: oneOf([1, 3, 5], 3), seasons, autoPreRace: bool(false), holdSec, layout }),
  career: record({
    seasons,
    autoOnCamera: bool(false),
    dwellSec: dwellSec(10),
    cooldownMin,
    holdSec,
    layout,
  }),
  championship: record({
    rows: oneOf([5, 10, 15], 10),
    gapTo: oneOf(['leader', 'ahead']),
    autoAtFlag: bool(false),
    holdSec: int(20, 4, 120),
    layout,
  }),
  headToHead: record({
    /** The focused car's battle, or the two drivers `a` and `b`. */
    pair: oneOf(['battle', 'pick']),
    a: orNull(positiveId()),
    b: orNull(positiveId()),
    seasons,
    autoOnBattle: bool(false),
    dwellSec: dwellSec(15),
    cooldownMin,
    holdSec,
    layout,
  }),
});
export type NorvaneHistorySettings = ValueOf<typeof history>;

/** The cards that tell of the league's past races. */
export const norvaneHistory = optional(history);

/** The stored settings with every field filled; without any, the defaults. */
export function normalizeStatCardData(value?: unknown): NorvaneHistorySettings {
  return read(history, value);
}

/** Whether a card shows by itself at its moment of the race; null for other overlays. */
export function hasOwnMoment(key: string, settings = normalizeStatCardData()): boolean | null {
  switch (key) {
    case 'norvane-last-here':
      return settings.lastHere.autoPreRace;
    case 'norvane-career':
      return settings.career.autoOnCamera;
    case 'norvane-championship':
      return settings.championship.autoAtFlag;
    case 'norvane-head-to-head':
      return settings.headToHead.autoOnBattle;
    default:
      return null;
  }
}
