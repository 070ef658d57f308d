/** A whole number from 0 to 2³² - 1, the same for the same text on every machine (FNV-1a). No secret. */
export function textHash(text: string): number {
  let hash = 0x811c9dc5;
  for (const byte of new TextEncoder().encode(text)) hash = Math.imul(hash ^ byte, 0x01000193);
  return hash >>> 0;
}
