import { isColourToken, isColourValue } from '#common/domain/themes/colours.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { keyframeLimits as limits } from '../../format/limits.ts';
import { type KeyframeProp, keyframeRest } from '../../format/motion.ts';
import type { Inset } from '../../format/style.ts';
import { firstError, isListOf, isOneOf, isOptional, isRecordOf, isWithin } from '../checks.ts';
import { isMix, isShare } from '../colour.ts';
import type { DocContext } from '../context.ts';
import { isEasing } from '../motion.ts';

export function validateKeyframes({ keyframes }: Fields, context: DocContext): string | null {
  if (keyframes === undefined) return null;
  if (!Array.isArray(keyframes)) return 'keyframes_invalid';
  const seen = new Set<unknown>();
  return firstError(keyframes, (track) => {
    if (!isTrack(track) || seen.has(track.prop)) return 'keyframes_invalid';
    seen.add(track.prop);
    return trackError(track, context);
  });
}

interface Track {
  readonly prop: KeyframeProp;
  readonly keys: readonly unknown[];
  readonly repeat?: 'once' | 'loop';
}

function isTrack(track: unknown): track is Track {
  return (
    isRecordOf(track, ['prop', 'keys', 'repeat']) &&
    typeof track.prop === 'string' &&
    Object.hasOwn(keyframeRest, track.prop) &&
    isOptional(track.repeat, (word) => isOneOf(word, ['once', 'loop'])) &&
    isListOf(track.keys, 2, limits.keys)
  );
}

function trackError({ prop, keys, repeat }: Track, { counts, warnings }: DocContext): string | null {
  const times: number[] = [];
  const error = firstError(keys, (key) => {
    if (!isRecordOf(key, ['t', 'v', 'ease'])) return 'keyframes_invalid';
    const { t, v, ease } = key;
    if (!isWholeWithin(t, 0, limits.timeMs) || t <= (times.at(-1) ?? -1)) return 'keyframes_invalid';
    times.push(t);
    if (!isKeyValue(prop, v)) return 'keyframe_value_invalid';
    return isOptional(ease, isEasing) ? null : 'easing_invalid';
  });
  if (error !== null) return error;
  counts.keyframes += keys.length;
  if (counts.keyframes > limits.allKeys) return 'too_many_keyframes';
  const span = Number(times.at(-1)) - Number(times[0]);
  if (prop === 'opacity' && repeat === 'loop' && span < limits.opacityLoopMs) return 'keyframe_loop_too_fast';
  if (repeat !== 'loop' && !isAtRest(prop, (keys.at(-1) as Fields).v)) warnings.add('keyframes_end_not_rest');
  return null;
}

function isKeyValue(prop: KeyframeProp, value: unknown): boolean {
  switch (prop) {
    case 'opacity':
      return isShare(value);
    case 'scale':
      return isWithin(value, 0, limits.scale);
    case 'clip':
      return isInset(value);
    case 'color':
      return isPlainColour(value);
    default:
      return isWithin(value, -limits[prop], limits[prop]);
  }
}

/** A colour that needs no data: keys are played without asking again. */
function isPlainColour(value: unknown): boolean {
  if (!isRecord(value) || value.bind !== undefined) return false;
  const { alpha, mix, token, raw } = value;
  if (!isOptional(alpha, isShare) || !isOptional(mix, isMix)) return false;
  return token === undefined ? isColourValue(raw) : isColourToken(token);
}

const sides = ['t', 'r', 'b', 'l'];

/** Percent from each side, with something left between them. */
export function isInset(value: unknown): value is Inset {
  if (!isRecordOf(value, sides) || !sides.every((side) => isWithin(value[side], 0, 100))) return false;
  const { t, r, b, l } = value as unknown as Inset;
  return t + b < 100 && l + r < 100;
}

function isAtRest(prop: KeyframeProp, value: unknown): boolean {
  if (prop === 'color') return true;
  if (prop !== 'clip') return value === keyframeRest[prop];
  return Object.values(value as Inset).every((side) => side === 0);
}
