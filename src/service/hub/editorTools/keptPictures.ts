// Pictures within a look travel as text, megabytes of it: a model gets a word in their place, and may hand it back.
import { isRecord } from '#common/lib/isRecord.ts';

const KEPT = '(image, unchanged)';

export function hidePictures(value: unknown): unknown {
  if (typeof value === 'string') return value.startsWith('data:') ? KEPT : value;
  if (Array.isArray(value)) return value.map(hidePictures);
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, hidePictures(member)]));
}

/** Each comes back from the place at which the word stands. */
export function restorePictures(changed: unknown, stored: unknown): unknown {
  if (changed === KEPT) return stored;
  if (!isRecord(changed) || !isRecord(stored)) return changed;
  return Object.fromEntries(
    Object.entries(changed).map(([key, member]) => [
      key,
      restorePictures(member, Object.hasOwn(stored, key) ? stored[key] : undefined),
    ]),
  );
}
