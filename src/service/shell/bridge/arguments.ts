// Checks for what pages pass to their calls.

export function asText(value: unknown): string {
  return typeof value === 'string' ? value : '';
}

/** Null for anything but a filled text. */
export function asName(value: unknown): string | null {
  return asText(value).trim() || null;
}
