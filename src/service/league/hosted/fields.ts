// Reads the fields of what services on the internet answer: anything may be missing, or of another kind.
import { type Fields, isRecord } from '#common/lib/isRecord.ts';

export function textOf(value: unknown): string {
  return typeof value === 'string' ? value : '';
}

/** 0 for what is no number. */
export function numberOf(value: unknown): number {
  return Number.isFinite(value) ? (value as number) : 0;
}

export function recordOf(value: unknown): Fields {
  return isRecord(value) ? value : {};
}

/** The records of a list. */
export function recordsOf(value: unknown): Fields[] {
  return Array.isArray(value) ? value.filter(isRecord) : [];
}
