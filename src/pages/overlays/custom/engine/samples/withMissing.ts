import { isRecord } from '#common/lib/isRecord.ts';

/** The record with samples in place of what it lacks; itself when it lacks nothing. */
export function withMissing<T extends object>(record: T, samples: Partial<T>): T {
  const missing = Object.entries(samples).filter(([name]) => isEmpty(record[name as keyof T]));
  return missing.length === 0 ? record : { ...record, ...Object.fromEntries(missing) };
}

export function isEmpty(value: unknown): boolean {
  if (value === undefined || value === null || value === '') return true;
  if (Array.isArray(value)) return value.length === 0;
  return isRecord(value) && Object.keys(value).length === 0;
}
