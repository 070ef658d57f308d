import { isRecord } from '#common/lib/isRecord.ts';
import { OPERATOR_FRAMES } from './constants.ts';

// Far above what any real configuration or theme holds.
const MAX_DEPTH = 32;
const MAX_TEXT = OPERATOR_FRAMES.bytes;
const MAX_ITEMS = 20_000;
const MAX_KEYS = 20_000;
/** Names that would reach into the prototype of the records that they are merged into. */
const BANNED_KEYS = new Set(['__proto__', 'prototype', 'constructor']);

/** A bounded copy of a value from a page; undefined for what can't be kept. */
export function clampInbound(value: unknown, depth = 0): unknown {
  return clampValue(value, depth, () => {});
}

/** The copy, or null when not all of the value fits: half a configuration must never be stored as a whole one. */
export function clampWhole(value: Readonly<Record<string, unknown>>): Record<string, unknown> | null {
  let whole = true;
  const copy = clampValue(value, 0, () => {
    whole = false;
  });
  return whole ? (copy as Record<string, unknown>) : null;
}

function clampValue(value: unknown, depth: number, onCut: () => void): unknown {
  if (value === null || typeof value === 'boolean' || typeof value === 'number') return value;
  if (typeof value === 'string') {
    if (value.length > MAX_TEXT) onCut();
    return value.slice(0, MAX_TEXT);
  }
  const isList = Array.isArray(value);
  if (depth > MAX_DEPTH || !(isList || isPlainRecord(value))) {
    onCut();
    return undefined;
  }
  if (isList) {
    if (value.length > MAX_ITEMS) onCut();
    return value
      .slice(0, MAX_ITEMS)
      .map((item) => clampValue(item, depth + 1, onCut))
      .filter((item) => item !== undefined);
  }
  const keys = Object.keys(value).filter((key) => !BANNED_KEYS.has(key));
  if (keys.length > MAX_KEYS) onCut();
  const copy: Record<string, unknown> = {};
  for (const key of keys.slice(0, MAX_KEYS)) {
    const item = clampValue(value[key], depth + 1, onCut);
    if (item !== undefined) copy[key] = item;
  }
  return copy;
}

/** Dates, bytes and extensions also arrive as objects. */
function isPlainRecord(value: unknown): value is Readonly<Record<string, unknown>> {
  return isRecord(value) && Object.getPrototypeOf(value) === Object.prototype;
}
