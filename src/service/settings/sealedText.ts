import type { SecretBox } from './secretBox.ts';

const MARK = 'sealed:';

/** Encrypted text as it stands in the settings file; null without a key store. */
export function seal(box: SecretBox, text: string): string | null {
  const sealed = box.encrypt(text);
  return sealed === null ? null : MARK + sealed;
}

export function isSealed(stored: string): boolean {
  return stored.startsWith(MARK);
}

/** "" for what can't be opened. */
export function unseal(box: SecretBox, stored: string): string {
  return isSealed(stored) ? (box.decrypt(stored.slice(MARK.length)) ?? '') : stored;
}
