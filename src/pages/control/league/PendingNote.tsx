import type { ConfirmCheck } from '#common/domain/bridge/league.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import './leagueDeskTexts.ts';

/** The league has yet to do its part, which takes its time. */
export function PendingNote({ check }: { check: ConfirmCheck }) {
  const t = useTranslate();
  return (check.pending ?? []).length > 0 && <p>{t('control.champ.lastResult.pending')}</p>;
}
