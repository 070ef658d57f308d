import { type Fields, isRecord } from './isRecord.ts';

/**
 * The next value, with every part that equals the previous one replaced by the previous object. So readers that
 * compare by identity see only what changed; when nothing did, the previous value itself comes back. Runs on every
 * frame of every page, so it copies only what it replaces something in.
 */
export function keepSame<T>(previous: unknown, next: T): T {
  if (Object.is(previous, next)) return next;
  if (Array.isArray(previous) && Array.isArray(next)) return keepItems(previous, next) as T;
  if (isRecord(previous) && isRecord(next)) return keepFields(previous, next) as T;
  return next;
}

function keepItems(previous: readonly unknown[], next: readonly unknown[]): readonly unknown[] {
  let copy: unknown[] | null = null;
  let same = previous.length === next.length;
  for (const [index, item] of next.entries()) {
    const kept = keepSame(previous[index], item);
    if (!Object.is(kept, previous[index])) same = false;
    if (Object.is(kept, item)) continue;
    copy ??= [...next];
    copy[index] = kept;
  }
  return same ? previous : (copy ?? next);
}

function keepFields(previous: Fields, next: Fields): Fields {
  let copy: Record<string, unknown> | null = null;
  let same = true;
  let fields = 0;
  // Several times as fast as a list of keys.
  for (const key in next) {
    fields += 1;
    const item = next[key];
    const before = previous[key];
    if (item === before && item !== undefined) continue;
    const kept = keepSame(before, item);
    if (!Object.is(kept, before) || !Object.hasOwn(previous, key)) same = false;
    if (Object.is(kept, item)) continue;
    copy ??= { ...next };
    copy[key] = kept;
  }
  if (same) for (const _ in previous) fields -= 1;
  return same && fields === 0 ? previous : (copy ?? next);
}
