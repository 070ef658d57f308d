import equal from 'fast-deep-equal';

/**
 * What is typed, without the fields that are as stored or blank like them. In a draft that outlasts its window these would
 * hide what somebody else stores later, and take it back.
 */
export function changedFields<T extends object>(stored: Partial<T> | undefined, typed: T): T {
  const before: Readonly<Record<string, unknown>> = { ...stored };
  const changed = Object.entries(typed).filter(([key, value]) => !equal(before[key] ?? '', value ?? ''));
  return Object.fromEntries(changed) as T;
}
