import { type Field, filledText, type ListOptions, list, same } from './section.ts';

/** A built-in overlay or "custom:<id>". Keys that this version doesn't know stay stored. */
export function overlayKey(): Field<string> {
  return filledText(200);
}

export function overlayKeyList(options: ListOptions<string> = {}): Field<readonly string[]> {
  return list(overlayKey(), { by: same, ...options });
}
