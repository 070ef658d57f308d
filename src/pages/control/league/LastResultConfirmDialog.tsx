/*
 * Asks the operator for the final yes on a league's last finish, drawn from the check in the
 * dialog state. Closing and confirming go back to the hook behind LastResult, which owns the state
 * shown here. While a request runs the dialog stays open with Cancel disabled, and a refusal or
 * stale answer appears in the same place, so the newer check is read before the next press.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Dialog } from '../../core/ui/Dialog.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { raceLabel } from './lastResult.ts';
import { PendingNote } from './PendingNote.tsx';
import type { LastResult } from './useLastResultConfirm.ts';

interface Props {
  last: LastResult;
  /**
   * Passed apart from last so that its null is already ruled out by the type.
   */
  dialog: NonNullable<LastResult['dialog']>;
  /** Absent where the league has no page. */
  onReview: (() => void) | undefined;
}

/** What follows from a yes can't be taken back from here. */
export function LastResultConfirmDialog({ last, dialog, onReview }: Props) {
  const t = useTranslate();
  const { refusal, state } = last;
  const { check, isStale } = dialog;
  const { summary } = check;
  // ask() opens with a summary and confirm() keeps the shown check when the new one lacks it, so
  // this mostly narrows the type.
  if (!summary) return null;
  const isBusy = state === 'confirming';
  const { seasonName, drivers: n, winner } = summary;
  // An absent list counts as empty. While busy, PendingNote is hidden and this picks the wording
  // for a longer wait.
  const isPending = (check.pending ?? []).length > 0;
  return (
    <Dialog
      title={t('control.champ.lastResult.dialog.title', { race: raceLabel(check), season: seasonName })}
      onClose={last.close}
      actions={
        <>
          {refusal && onReview && (
            <Button icon="external-link" onClick={onReview}>
              {t('control.champ.lastResult.review')}
            </Button>
          )}
          <Button kind="quiet" autoFocus disabled={isBusy} onClick={last.close}>
            {t('control.champ.lastResult.cancel')}
          </Button>
          {last.isOffered && (
            <Button kind="primary" busy={isBusy} onClick={() => void last.confirm()}>
              {t('control.champ.lastResult.confirm')}
            </Button>
          )}
        </>
      }
    >
      <p>
        {winner
          ? t('control.champ.lastResult.dialog.field', { n, winner })
          : t('control.champ.lastResult.dialog.fieldNoWinner', { n })}
      </p>
      <p>{t('control.champ.lastResult.dialog.effect')}</p>
      {!isBusy && <PendingNote check={check} />}
      {isStale && <Message>{t('control.champ.lastResult.dialog.stale')}</Message>}
      {refusal && <Message>{refusal.text}</Message>}
      {isBusy && (
        <p role="status">
          {t(isPending ? 'control.champ.lastResult.confirmingSlow' : 'control.champ.lastResult.confirming')}
        </p>
      )}
    </Dialog>
  );
}
