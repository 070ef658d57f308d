import equal from 'fast-deep-equal';
import { isRecord } from '#common/lib/isRecord.ts';
import type { CustomTheme } from '../state/look.ts';

/** What two windows have made of `base`, in one look. Null where both have changed the same. */
export function mergeLooks(base: CustomTheme, mine: CustomTheme, theirs: CustomTheme): CustomTheme | null {
  const { updatedAt } = theirs;
  const merged = merge({ ...base, updatedAt }, { ...mine, updatedAt }, theirs);
  return merged === CLASH ? null : (merged as CustomTheme);
}

const CLASH = Symbol();

function merge(base: unknown, mine: unknown, theirs: unknown): unknown {
  if (equal(mine, theirs) || equal(theirs, base)) return mine;
  if (equal(mine, base)) return theirs;
  if (!isRecord(mine) || !isRecord(theirs)) return CLASH;
  const before = isRecord(base) ? base : {};
  const keys = [...new Set([...Object.keys(mine), ...Object.keys(theirs)])];
  const parts = keys.map((key) => [key, merge(before[key], mine[key], theirs[key])] as const);
  if (parts.some(([, part]) => part === CLASH)) return CLASH;
  // What one of them has taken out stays out.
  return Object.fromEntries(parts.filter(([, part]) => part !== undefined));
}
