import type { Translate } from '#common/lib/translateType.ts';
import './seasonTexts.ts';

/** Each begins the error that it stands for. */
const errorClasses: readonly (readonly [begins: string, key: string])[] = [
  ['INVALID_INPUT', 'invalid'],
  ['NOT_SIGNED_IN', 'signedOut'],
  ['UNAUTHENTICATED', 'signedOut'],
  ['FORBIDDEN', 'forbidden'],
  ['NOT_FOUND', 'gone'],
  ['unreachable', 'offline'],
  ['timeout', 'offline'],
];
const ownErrors: readonly string[] = ['noLeague', 'pickTarget'];

export function stageErrorText(t: Translate, code: string): string {
  if (ownErrors.includes(code)) return t(`control.champ.sheetRetire.wizard.${code}`);
  const key = errorClasses.find(([begins]) => code.startsWith(begins))?.[1] ?? 'failed';
  const why = code.replace(/^INVALID_INPUT:?\s*/, '');
  return t(`control.champ.sheetRetire.wizard.err.${key}`, { why, code });
}

/** Null unless it leads to the league's own page over a safe connection. */
export function usableReviewUrl(address: string, hub: string): string | null {
  const url = URL.parse(address);
  return url?.protocol === 'https:' && url.host === URL.parse(hub)?.host ? url.href : null;
}
