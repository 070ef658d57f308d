import {
  bool,
  counter,
  filledText,
  idOrNull,
  int,
  oneOf,
  optional,
  orNull,
  record,
  required,
  section,
  text,
  type ValueOf,
} from '../section.ts';
import { band } from './band.ts';
import { designStings } from './designs.ts';
import { takeoverPresets } from './presets.ts';

const fire = record({
  id: required(filledText(200)),
  nonce: required(counter()),
  /** So much longer a full-screen sting covers the picture, because the simulator needs that long. */
  holdMs: optional(int(0, 0, 2500)),
  /** Who the replay is about. */
  subjectCarNumber: optional(filledText(8)),
  /** Which one it is, where several have the number. */
  subjectCarIdx: optional(counter()),
  incident: optional(
    record({ lap: int(0, 0, 99_999), kind: text(40), otherCarNumber: optional(filledText(8)) }),
  ),
});
export type StingFire = ValueOf<typeof fire>;

const previewFire = record({
  id: required(filledText(200)),
  dir: optional(oneOf(['replay', 'live'])),
  nonce: required(counter()),
});

/** The wipes into a replay and back, and the looks that all stings share. */
export const stings = section({
  enabled: bool(true),
  /** How long a band stays. */
  holdMs: int(2100, 800, 5000),
  fire: orNull(fire),
  /** A rehearsal: only preview pages play it. */
  previewFire: orNull(previewFire),
  takeoverPresets,
  /** A preset's id or a design's sting id; null = the band. */
  replayTakeover: idOrNull(),
  liveTakeover: idOrNull(),
  band,
  designs: designStings,
});
export type Stings = ValueOf<typeof stings>;
