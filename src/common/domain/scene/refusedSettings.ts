import { isRecord } from '../../lib/isRecord.ts';

export interface RefusedSetting {
  /** As in "safetyCar.since". */
  readonly path: string;
  readonly asked: unknown;
  readonly kept: unknown;
}

/** What a patch asks for and the configuration that came of it doesn't hold: values that their settings don't take. */
export function refusedSettings(patch: unknown, result: unknown, path = ''): RefusedSetting[] {
  const refused = [{ path, asked: patch, kept: result }];
  if (isRecord(patch)) {
    const held = isRecord(result) ? result : {};
    const below = (key: string) => (path ? `${path}.${key}` : key);
    return Object.entries(patch).flatMap(([key, value]) => refusedSettings(value, held[key], below(key)));
  }
  if (Array.isArray(patch)) {
    if (!Array.isArray(result) || result.length < patch.length) return isEmpty(patch) ? [] : refused;
    return patch.flatMap((value, index) => refusedSettings(value, result[index], `${path}.${index}`));
  }
  return isTaken(patch, result) ? [] : refused;
}

/** Settings may round a number, trim a text, and leave out what says nothing. */
function isTaken(asked: unknown, kept: unknown): boolean {
  if (typeof asked === 'number' && typeof kept === 'number') return Math.abs(asked - kept) < 1;
  if (typeof asked === 'string' && typeof kept === 'string') return asked.trim() === kept.trim();
  return Object.is(asked, kept) || isEmpty(asked);
}

const isEmpty = (value: unknown) =>
  value === undefined ||
  value === null ||
  value === '' ||
  value === false ||
  (Array.isArray(value) && value.length === 0);
