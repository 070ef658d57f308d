/*
 * Checks how elements move: entrances and exits, emphasis effects and easing curves. The
 * validators take an absent motion as valid and otherwise return the code of the first field that
 * fails, so the order of their checks decides what is reported. The two predicates are exported
 * for other checks that accept sides and easings.
 */
import { isRecord } from '../../lib/isRecord.ts';
import { motionLimits } from '../format/limits.ts';
import { easings, emphasisKinds, motionKinds, motionSides } from '../format/motion.ts';
import { isListOf, isOneOf, isOptional, isWithin } from './checks.ts';
import { styleColorError } from './colour.ts';
import { validateVisibility } from './condition.ts';
import type { DocContext } from './context.ts';

/** How something comes or goes. */
export function validateAnim(motion: unknown): string | null {
  if (motion === undefined) return null;
  if (!isRecord(motion)) return 'anim_invalid';
  const { kind, from, durationMs, delayMs, easing } = motion;
  // Kind and duration are required; from, delayMs and easing may be absent. Easing here must be a
  // name, not the list of control points that isEasing also takes.
  if (!isOneOf(kind, motionKinds)) return 'anim_kind_invalid';
  if (!isOptional(from, isSide)) return 'anim_direction_invalid';
  if (!isWithin(durationMs, ...motionLimits.durationMs)) return 'anim_duration_invalid';
  if (!isOptional(delayMs, (ms) => isWithin(ms, ...motionLimits.delayMs))) return 'anim_delay_invalid';
  return isOptional(easing, (name) => isOneOf(name, easings)) ? null : 'anim_easing_invalid';
}

export function validateEmphasis(emphasis: unknown, context: DocContext): string | null {
  if (emphasis === undefined) return null;
  if (!isRecord(emphasis)) return 'emphasis_invalid';
  const { kind, durationMs, when, strength, color } = emphasis;
  if (!isOneOf(kind, emphasisKinds)) return 'emphasis_kind_invalid';
  // Blinking has a range of its own, because its lower bound leads to a separate error below.
  const [shortest, longest] = kind === 'blink' ? motionLimits.blinkMs : motionLimits.emphasisMs;
  if (!isOptional(durationMs, (ms) => isWithin(ms, shortest, longest))) {
    // Only a finite number below the bound counts as too fast. A blink with a duration that is too
    // long, or is the string '10', gives the general duration error.
    const isTooFast = kind === 'blink' && Number.isFinite(durationMs) && Number(durationMs) < shortest;
    return isTooFast ? 'emphasis_blink_too_fast' : 'emphasis_duration_invalid';
  }
  // Passed on even when undefined, so the condition check decides whether an emphasis may do
  // without one.
  const error = validateVisibility(when, context);
  if (error !== null) return error;
  if (!isOptional(strength, (value) => isWithin(value, ...motionLimits.emphasisStrength)))
    return 'emphasis_invalid';
  return color === undefined ? null : styleColorError(color, context);
}

export function isSide(value: unknown): boolean {
  return isOneOf(value, motionSides);
}

/** A name, or the control points of a curve. */
export function isEasing(value: unknown): boolean {
  if (isOneOf(value, easings)) return true;
  if (!isListOf(value, 4, 4)) return false;
  const [x1, y1, x2, y2] = value;
  // The x values are shares of the time and must stay within 0 and 1, so that each moment has one
  // value. The y values may overshoot: [0.3, 1.5, 0.6, 1] passes, [1.2, 0, 1, 1] doesn't.
  return isWithin(x1, 0, 1) && isWithin(y1, -1, 2) && isWithin(x2, 0, 1) && isWithin(y2, -1, 2);
}
