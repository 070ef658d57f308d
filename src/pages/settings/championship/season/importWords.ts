/*
 * Finds the words for a failed hand-over and decides which review address may become a link.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { hostedFailure } from '../../../core/server/hostedFailure.ts';
import './seasonTexts.ts';

const ownErrors: Readonly<Record<string, string>> = {
  noLeague: 'control.champ.sheetRetire.wizard.noLeague',
  pickTarget: 'control.champ.sheetRetire.wizard.pickTarget',
  notDone: 'control.champ.panel.err.notDone',
};

export function stageErrorText(t: Translate, code: string): string {
  const own = ownErrors[code];
  if (own) return t(own);
  // The codes of the wizard itself are already dealt with here; what hostedFailure doesn't know
  // becomes 'failed'.
  const key = code.startsWith('INVALID_INPUT') ? 'invalid' : (hostedFailure(code) ?? 'failed');
  // 'INVALID_INPUT: no name' leaves 'no name'; other codes stay whole.
  const why = code.replace(/^INVALID_INPUT:?\s*/, '');
  return t(`control.champ.sheetRetire.wizard.err.${key}`, { why, code });
}

/** Null unless it leads to the league's own page over a safe connection. */
export function usableReviewUrl(address: string, hub: string): string | null {
  const url = URL.parse(address);
  return url?.protocol === 'https:' && url.host === URL.parse(hub)?.host ? url.href : null;
}
