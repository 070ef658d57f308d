/*
 * Shows how the result sent last stands with the league and offers to confirm it or to look at it
 * in the hub. The outer component reads the raw record and gives each result a block of its own.
 * The block takes its state from `useLastResultConfirm` and shares that same object with the
 * dialog. `isSettled` decides when a block that is there only to ask goes away, and `statusKey`
 * which text describes the state.
 */
import { useState } from 'react';
import { deployment } from '#common/domain/deployment.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { LastResultConfirmDialog } from './LastResultConfirmDialog.tsx';
import { blockerText, checkFailureText, lastResultWarnings, raceLabel } from './lastResult.ts';
import { PendingNote } from './PendingNote.tsx';
import { readSubmittedResult, type SubmittedResult } from './submittedResult.ts';
import { type LastResult, useLastResultConfirm } from './useLastResultConfirm.ts';
import './leagueDeskTexts.ts';
import './league.css';

interface Props {
  championshipId: string;
  /** What the service tells of the finish that was sent last. */
  submit: Readonly<Record<string, unknown>> | null;
  /** When the standings came last, by the wall clock. */
  lastSyncAt: number | null;
  /** "popup": beside the report of the race. */
  variant: 'popup' | 'panel';
  /** It stands there only to ask. */
  onClose?: (() => void) | undefined;
}

/** A finish counts in its league only after a yes of the league's staff, which the operator can give here. */
export function LastResultConfirm({ submit, ...props }: Props) {
  const result = readSubmittedResult(submit);
  if (!result) return null;
  // Another championship or result set gives another key, so React mounts a new block, and notes
  // or an open dialog of the former result don't carry over.
  const key = `${props.championshipId} ${result.resultSetId}`;
  return <SubmittedResultBlock key={key} {...props} result={result} />;
}

function SubmittedResultBlock({
  championshipId,
  result,
  lastSyncAt,
  variant,
  onClose,
}: Omit<Props, 'submit'> & { result: SubmittedResult }) {
  const t = useTranslate();
  const last = useLastResultConfirm(championshipId, result, lastSyncAt);
  // Set when the last try to open the hub found no address; the next try that finds one clears it.
  const [hasNoPage, setNoPage] = useState(false);
  const { state, check, refusal, dialog, isOffered } = last;
  // With any of these three the warnings go, and the popup's heading tells the status instead of
  // saying that the result awaits a review.
  const isConfirmed = state === 'confirmed' || state === 'probablyConfirmed' || state === 'autoConfirmed';
  const status = t(`control.champ.lastResult.${statusKey(last, result, lastSyncAt)}`);
  /** Without a hub there is nowhere to look. */
  const hasHub = deployment.leagueHubUrl !== '';
  // A missing bridge method, a rejected call and an empty address all end the same way: no window,
  // but a message.
  const review = async () => {
    const address = await getBridge()
      .leagueResultHubUrl?.(championshipId)
      .catch(() => null);
    setNoPage(!address);
    // "noreferrer" also keeps the opened page from reaching back to this window.
    if (address) window.open(address, '_blank', 'noreferrer');
  };
  const race = raceLabel(check);
  // Only a block that can be closed vanishes by itself, and not while its dialog is open, which
  // would be torn away with it. Without `onClose` the block stays and shows the outcome.
  if (onClose && !dialog && isSettled(last)) return null;
  return (
    <section
      className={`lrc lrc-${variant}`}
      data-state={state}
      aria-label={t('control.champ.lastResult.title')}
    >
      {variant === 'panel' ? (
        <>
          <h4>{t('control.champ.lastResult.title')}</h4>
          {check?.reason !== 'notFound' && <p role="status">{status}</p>}
        </>
      ) : (
        <h4 role="status">{isConfirmed ? status : t('control.champ.lastResult.sentForReview')}</h4>
      )}
      {race && <p className="lrc-race">{race}</p>}
      {!isConfirmed && (
        <ul className="lrc-warnings">
          {lastResultWarnings(t, check, result).map((warning) => (
            <li key={warning}>{warning}</li>
          ))}
        </ul>
      )}
      {isOffered && check && <PendingNote check={check} />}
      {state === 'signedOut' && <p>{t('control.champ.lastResult.signedOut')}</p>}
      {state === 'checkFailed' && check && <Message>{checkFailureText(t, check)}</Message>}
      {state === 'blocked' && check && <Message>{blockerText(check)}</Message>}
      {refusal && !dialog && <Message>{refusal.text}</Message>}
      {hasNoPage && <Message>{t('control.champ.lastResult.hubUnavailable')}</Message>}
      <div className="lrc-keys">
        {hasHub && (
          <Button size="s" icon="external-link" onClick={() => void review()}>
            {t('control.champ.lastResult.review')}
          </Button>
        )}
        {isOffered && (
          <Button size="s" kind="primary" busy={state === 'confirming'} onClick={last.ask}>
            {t(
              state === 'confirming'
                ? 'control.champ.lastResult.confirming'
                : 'control.champ.lastResult.confirm',
            )}
          </Button>
        )}
        {onClose && (
          <Button
            size="s"
            kind="quiet"
            icon="x"
            label={t('control.champ.lastResult.close')}
            onClick={onClose}
          />
        )}
      </div>
      {onClose && <p>{t('control.champ.lastResult.later')}</p>}
      {dialog && (
        <LastResultConfirmDialog
          last={last}
          dialog={dialog}
          onReview={hasHub ? () => void review() : undefined}
        />
      )}
    </section>
  );
}

/** Nobody here has to decide about it. */
function isSettled({ state, confirmedAt }: LastResult): boolean {
  if (state === 'reviewed' || state === 'viewer' || state === 'unavailable') return true;
  // `confirmedAt` settles it whatever the state is called. "probablyConfirmed" without such a time
  // is not settled, so the block stays.
  return state === 'autoConfirmed' || confirmedAt !== null;
}

function statusKey(
  { state, confirmedAt }: LastResult,
  { afterReject }: SubmittedResult,
  lastSyncAt: number | null,
): string {
  switch (state) {
    case 'confirmed':
      // Until standings newer than the confirmation have come, the text says that they are being
      // updated: confirmed at 5000 with a sync at 4000 is updating, with one at 6000 it is done.
      // No sync yet counts as 0 and so as older; without a time of confirmation it is plainly
      // confirmed.
      return (lastSyncAt ?? 0) < (confirmedAt ?? 0) ? 'confirmedUpdating' : 'status.confirmed';
    case 'autoConfirmed':
    case 'probablyConfirmed':
    case 'reviewed':
      // The state's name is part of the text key, so renaming a state here needs its text renamed
      // too.
      return `status.${state}`;
    default:
      // Everything undecided lands here, also "blocked", "signedOut" and "checkFailed", whose
      // details the block shows separately. A result sent again after a rejection is told apart
      // from a first one.
      return afterReject ? 'status.rejectedSentAgain' : 'status.waiting';
  }
}
