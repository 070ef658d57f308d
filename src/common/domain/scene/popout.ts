import { popoutKeys } from '../columns/surfaces.ts';
import {
  bool,
  counter,
  int,
  list,
  map,
  oneOf,
  optional,
  orNull,
  record,
  required,
  same,
  section,
  type ValueOf,
  whole,
} from './section.ts';

export const POPOUT_LOOKS = ['pylon', 'openWheel', 'supercars', 'road', 'imsa', 'standard'] as const;
export type PopoutLook = (typeof POPOUT_LOOKS)[number];

const stat = oneOf(popoutKeys);
const holdSec = int(6, 1, 60);

const timed = section({
  enabled: bool(false),
  intervalSec: int(60, 10, 600),
  stats: list(stat, { by: same, fallback: ['gap', 'last'] }),
  greenOnly: bool(true),
  skipCaution: bool(true),
  skipReplay: bool(true),
  skipTakeover: bool(true),
  /** Its own hold; absent = the pop-out's. */
  holdSec: optional(holdSec),
});
export type TimedPopout = ValueOf<typeof timed>;

/** The statistic that pops out beside the tower's rows. A saved look has no fire and no hold: those on air stay. */
export const popout = section({
  holdSec,
  auto: bool(true),
  fire: orNull(record({ column: required(stat), nonce: counter(), holdSec: optional(holdSec) })),
  held: orNull(stat),
  previewFire: orNull(record({ column: required(stat), nonce: counter() })),
  /** Counts how often the operator took off what had popped out, by itself too. */
  cleared: counter(),
  /** The statistic that each look pops out by itself. */
  autoStat: whole(map(stat, { keys: POPOUT_LOOKS })),
  timed,
});
export type Popout = ValueOf<typeof popout>;
