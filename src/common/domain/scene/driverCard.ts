/*
 * Settings of the driver card, put together from smaller parts: the statistics list, the pylon
 * plate and an optional section for sponsor videos. The values for statistics come from the shared
 * column keys, so a card can name just what that list knows. Old names are translated while a
 * value is read, before the check against the keys.
 */
import { driverCardDefaultStats, driverCardKeys } from '../columns/surfaces.ts';
import { address } from './address.ts';
import { championshipBadge } from './championshipBadge.ts';
import {
  bool,
  counter,
  decimal,
  int,
  list,
  oneOf,
  optional,
  record,
  required,
  same,
  section,
  text,
  type ValueOf,
} from './section.ts';
import { takeoverInterval } from './takeoverInterval.ts';

export const PLATE_CHAMP_STATS = ['champRank', 'behindLeader', 'toCut'] as const;

/**
 * `champStats` starts with the championship rank alone.
 */
const pylonPlate = record({
  /** A tab with the starting position. */
  startingTab: bool(false),
  badge: championshipBadge(),
  statLayout: oneOf(['rotate', 'stack']),
  champStats: list(oneOf(PLATE_CHAMP_STATS), { by: same, fallback: ['champRank'] }),
  championLabel: text(24),
  nameAccent: oneOf(['none', 'surname']),
});
export type PylonPlate = ValueOf<typeof pylonPlate>;

/** Videos of partners that take turns on the card. */
export const MAX_CARD_CLIPS = 12;

/**
 * Optional on the card, so readers must cope with its absence. A clip needs an address, while its
 * duration starts at 0 and goes up to 120,000 ms, two minutes.
 */
const sponsorVideo = section({
  enabled: bool(false),
  intervalSec: takeoverInterval(),
  clips: list(record({ url: required(address()), durationMs: int(0, 0, 120_000) }), { max: MAX_CARD_CLIPS }),
  fire: counter(),
});
export type SponsorVideo = ValueOf<typeof sponsorVideo>;

/**
 * Kept apart so that the wrapper below can call its `parse` and take over its other members
 * unchanged.
 */
const known = oneOf(driverCardKeys);
/** Older cards called the overall position "classpos". */
const stat = {
  ...known,
  // Renaming comes first: "classpos" reaches the check as "overallpos", and other values pass
  // through as they are.
  parse: (value: unknown) => known.parse(value === 'classpos' ? 'overallpos' : value),
};

export const driverCard = section({
  style: oneOf(['classic', 'road', 'pylon-plate', 'rake']),
  position: oneOf(['left', 'center', 'right']),
  finish: oneOf(['glass', 'solid', 'carbon']),
  showCar: bool(false),
  showFlag: bool(true),
  carScale: decimal(1, 0.5, 2.5),
  stats: list(stat, { by: same, fallback: driverCardDefaultStats }),
  block: oneOf(['none', 'sectors']),
  sectorBenchmark: oneOf(['personal', 'class', 'field']),
  sectorsPerPage: int(3, 2, 6),
  sectorPageSec: int(5, 2, 30),
  showPhoto: bool(false),
  showSocials: bool(false),
  showCam: bool(false),
  showMfr: bool(false),
  showLapsLed: bool(false),
  showPitDelta: bool(false),
  sponsorLogos: oneOf(['off', 'header', 'footer', 'corner']),
  camSizePct: int(100, 50, 150),
  signalPhotoPct: int(100, 50, 150),
  signalPicture: oneOf(['photo', 'car']),
  signalGapBehind: bool(true),
  statRotateSec: int(6, 3, 20),
  posPrefix: oneOf(['matched', 'always', 'never']),
  pylonPlate,
  sponsorVideo: optional(sponsorVideo),
});
export type DriverCard = ValueOf<typeof driverCard>;
