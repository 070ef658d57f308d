import { clamp } from '../../lib/clamp.ts';
import { TRIGGER_EVENTS, triggerValueRange } from '../control/triggerEvents.ts';
import {
  bool,
  decimal,
  int,
  list,
  oneOf,
  optional,
  record,
  required,
  text,
  type ValueOf,
  whenTrue,
} from './section.ts';

const events = TRIGGER_EVENTS.map((event) => event.id);

const trigger = record(
  {
    event: required(oneOf(events)),
    /** Laps or minutes, for events that need a number; absent = the event's usual one. */
    value: optional(int(0, 0, 100_000)),
    sequenceId: text(64),
    /** So long no change of camera fires anything, in seconds; absent = the usual time. */
    holdSec: optional(decimal(0, 0, 600)),
    enabled: bool(true),
  },
  ({ value, ...rest }) => {
    const range = triggerValueRange(rest.event);
    return range && value ? { ...rest, value: clamp(value, range.min, range.max) } : rest;
  },
);
export type EventTrigger = ValueOf<typeof trigger>;

/** Sequences that a moment of the race fires. */
export const triggers = list(trigger);

const cameraTrigger = record({
  /** Name of the simulator's camera group. */
  camera: text(120),
  sequenceId: text(64),
  /** Absent = when the camera is taken. */
  on: optional(oneOf(['leave'])),
  /** Ends the sequence when the camera is left, instead of firing one. */
  undo: whenTrue(),
  /** Counts more than a trigger of the race. */
  overridesRace: whenTrue(),
  enabled: bool(true),
});
export type CameraTrigger = ValueOf<typeof cameraTrigger>;

/** Sequences that a change of camera fires. */
export const cameraTriggers = list(cameraTrigger);
