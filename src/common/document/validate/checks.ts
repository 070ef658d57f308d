// Small tests that all checks of documents share. A check gives the code of the first fault, or null.
import { type Fields, isRecord } from '../../lib/isRecord.ts';

export type Test = (value: unknown) => boolean;

/** Never true for what is no number, or NaN. */
export function isWithin(value: unknown, min: number, max: number): value is number {
  return typeof value === 'number' && value >= min && value <= max;
}

export function isText(value: unknown): value is string {
  return typeof value === 'string';
}

export function isNonEmptyText(value: unknown): value is string {
  return typeof value === 'string' && value !== '';
}

/** Not blank. */
export function isFilledText(value: unknown, maxLength = Number.POSITIVE_INFINITY): value is string {
  return typeof value === 'string' && value.length <= maxLength && value.trim() !== '';
}

export function isBoolean(value: unknown): value is boolean {
  return typeof value === 'boolean';
}

/** A text, a number or a switch. */
export function isScalar(value: unknown): value is string | number | boolean {
  return isText(value) || isBoolean(value) || Number.isFinite(value);
}

export function isOneOf<const T>(value: unknown, words: readonly T[]): value is T {
  return (words as readonly unknown[]).includes(value);
}

/** A list with so many entries. */
export function isListOf(value: unknown, min: number, max: number): value is readonly unknown[] {
  return Array.isArray(value) && value.length >= min && value.length <= max;
}

/** A record without any other keys. */
export function isRecordOf(value: unknown, keys: readonly string[]): value is Fields {
  return isRecord(value) && Object.keys(value).every((key) => keys.includes(key));
}

/** Absent, or passes the test. */
export function isOptional(value: unknown, test: Test): boolean {
  return value === undefined || test(value);
}

export function areDistinct(values: readonly unknown[]): boolean {
  return new Set(values).size === values.length;
}

/** `{x, y}` in percent. */
export function isPercentPoint(value: unknown): value is { readonly x: number; readonly y: number } {
  return isRecord(value) && isWithin(value.x, 0, 100) && isWithin(value.y, 0, 100);
}

/** The first code that the check gives for any of the items. */
export function firstError<T>(items: readonly T[], check: (item: T) => string | null): string | null {
  for (const item of items) {
    const error = check(item);
    if (error !== null) return error;
  }
  return null;
}

/** The code when one of the fields is there and fails the test. */
export function fieldError(record: Fields, keys: readonly string[], test: Test, code: string): string | null {
  return keys.every((key) => isOptional(record[key], test)) ? null : code;
}
