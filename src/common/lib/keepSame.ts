import { isRecord } from './isRecord.ts';

/**
 * The next value, with every part that equals the previous one replaced by the previous object. So readers that
 * compare by identity see only what changed; when nothing did, the previous value itself comes back.
 */
export function keepSame<T>(previous: unknown, next: T): T {
  if (Object.is(previous, next)) return next;
  if (Array.isArray(previous) && Array.isArray(next)) {
    const kept = next.map((item, index) => keepSame(previous[index], item));
    const same =
      kept.length === previous.length && kept.every((item, index) => Object.is(item, previous[index]));
    return (same ? previous : kept) as T;
  }
  if (isRecord(previous) && isRecord(next)) {
    const kept = Object.fromEntries(
      Object.entries(next).map(([key, item]) => [key, keepSame(previous[key], item)]),
    );
    const keys = Object.keys(kept);
    const same =
      keys.length === Object.keys(previous).length &&
      keys.every((key) => Object.hasOwn(previous, key) && Object.is(kept[key], previous[key]));
    return (same ? previous : kept) as T;
  }
  return next;
}
