import { overlayKey, overlayKeyList } from './overlayKeys.ts';
import {
  bool,
  counter,
  decimal,
  filledText,
  int,
  list,
  oneOf,
  optional,
  orNull,
  record,
  required,
  same,
  text,
  type ValueOf,
} from './section.ts';

export const MAX_SEQUENCE_COMMANDS = 12;

const move = record({
  key: required(overlayKey()),
  x: int(0, -100_000, 100_000),
  y: int(0, -100_000, 100_000),
  scale: optional(decimal(1, 0.1, 4)),
  anim: oneOf(['slide', 'fade']),
  speedMs: int(600, 50, 5000),
});
export type SequenceMove = ValueOf<typeof move>;

const sequence = record(
  {
    id: required(filledText(64)),
    name: text(80),
    shows: overlayKeyList(),
    hides: overlayKeyList(),
    moves: list(move),
    /** Commands that run with it, as keys and controllers call them. */
    commands: optional(list(filledText(200), { max: MAX_SEQUENCE_COMMANDS, by: same, filled: true })),
    /** Switches off every overlay that it doesn't show. */
    hideOthers: bool(false),
    /** What follows by itself after the hold: the end of this sequence, or another one. */
    autoAdvance: optional(
      record({ holdMs: int(15_000, 1000, 600_000), nextSequenceId: text(64), undo: bool(false) }),
    ),
    /** Runs when this one is ended; absent = its changes are undone. */
    offSequenceId: optional(filledText(64)),
  },
  (value) => ({ ...value, hides: value.hides.filter((key) => !value.shows.includes(key)) }),
);
export type Sequence = ValueOf<typeof sequence>;

/** Looks of the picture that one press brings up. */
export const sequences = list(sequence, { by: (one) => one.id });

/** The moves of the last fire, which pages animate. */
export const sequenceFire = orNull(record({ moves: list(move), nonce: required(counter()) }));
export type SequenceFire = ValueOf<typeof sequenceFire>;
