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
const ownErrors: Readonly<Record<string, string>> = {
  noLeague: 'control.champ.sheetRetire.wizard.noLeague',
  pickTarget: 'control.champ.sheetRetire.wizard.pickTarget',
  notDone: 'control.champ.panel.err.notDone',
};

export function stageErrorText(t: Translate, code: string): string {
  const own = ownErrors[code];
  if (own) return t(own);
  const key = errorClasses.find(([begins]) => code.startsWith(begins))?.[1] ?? 'failed';
  const why = code.replace(/^INVALID_INPUT:?\s*/, '');
  return t(`control.champ.sheetRetire.wizard.err.${key}`, { why, code });
}

/** Null unless it leads to the league's own page over a safe connection. */
export function usableReviewUrl(address: string, hub: string): string | null {
  const url = URL.parse(address);
  return url?.protocol === 'https:' && url.host === URL.parse(hub)?.host ? url.href : null;
}
