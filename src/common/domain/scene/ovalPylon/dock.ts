import {
  bool,
  counter,
  decimal,
  list,
  oneOf,
  optional,
  orNull,
  read,
  record,
  required,
  same,
  section,
  type ValueOf,
} from '../section.ts';
import { cardAuto, DOCK_KINDS } from './cardAuto.ts';

const kind = oneOf(DOCK_KINDS);

/** The side card of the pylon tower. */
export const dock = section(
  {
    items: list(kind, { by: same }),
    holdSec: decimal(12, 0, 120),
    /** The nonce is the wall clock in milliseconds: pages tell a fresh fire from an old one. */
    fire: orNull(record({ kind: required(kind), nonce: required(counter()) })),
    held: orNull(kind),
    cards: section({
      chaseTop: optional(cardAuto('chaseTop')),
      chaseBubble: optional(cardAuto('chaseBubble')),
      spotlight: optional(cardAuto('spotlight')),
      fastestLaps: optional(cardAuto('fastestLaps')),
      pitStops: optional(cardAuto('pitStops')),
      stayedOut: optional(cardAuto('stayedOut')),
      telemetry: optional(cardAuto('telemetry')),
    }),
    /** Follows from the pit-stop card's moments. */
    autoPitStops: bool(false),
    telemetryLayout: oneOf(['wide', 'tall']),
  },
  (value) => ({
    ...value,
    autoPitStops: value.cards.pitStops?.moments.includes('cycleClose') ?? false,
  }),
);
export type PylonDock = ValueOf<typeof dock>;

export function normalizePylonDock(settings: unknown): PylonDock {
  return read(dock, settings);
}
