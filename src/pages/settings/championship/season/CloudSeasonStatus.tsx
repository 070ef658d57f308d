/*
 * Shows the state of an official season: version and time of the last pull, the fate of the last
 * submit, errors and unmatched cars. Live data from the source comes first, and the pull stored in
 * the link fills in until it arrives. A failed submit leads to a button that sends again, while
 * any other submit goes on to the display of automatic confirmation. The sync itself belongs to
 * the parent, which passes in the busy flag and the callback.
 */
import equal from 'fast-deep-equal';
import { useState } from 'react';
import type { CloudSource } from '#common/domain/live/championshipSources.ts';
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import { AutoConfirmControl } from '../../../control/league/AutoConfirmControl.tsx';
import { LastResultConfirm } from '../../../control/league/LastResultConfirm.tsx';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { sheetErrorText } from '../sheetErrorText.ts';
import { CloudSubmitAutoConfirm } from './CloudSubmitAutoConfirm.tsx';
import { cloudErrorText, submitErrorText, unmatchedCarsText } from './seasonWords.ts';
import './seasonTexts.ts';

/**
 * The parent renders this block only for an official link and an existing championship, hence no
 * null in the first two fields.
 */
interface Props {
  championshipId: string;
  link: CloudSeasonLink;
  leagueName: string;
  /** Absent until the service has told. */
  source: CloudSource | undefined;
  busy: boolean;
  onSync: () => void;
}

/**
 * States with a text of their own; any other state of a source is shown as ready, so that a new
 * one doesn't produce a text key that doesn't exist.
 */
const knownStates: readonly string[] = ['syncing', 'stale', 'error'];

/** How the official season stands here, and what became of the last finish that was sent to it. */
export function CloudSeasonStatus({ championshipId, link, leagueName, source, busy, onSync }: Props) {
  const t = useTranslate();
  const locale = useFormatLocale();
  // The check of the entry list names them already.
  const unmatched = useTopic(
    'championship',
    ({ unmatchedLive, entryCheck }) => (entryCheck ? undefined : unmatchedLive),
    equal,
  );
  // A topic without data counts as not scored elsewhere.
  const isScoredElsewhere = useTopic('session', ({ yazrekActive }) => yazrekActive === true) ?? false;
  // Stays undefined without a source. For example 'stale' is kept, while a state outside the list
  // becomes 'ready'.
  const known = source && (knownStates.includes(source.state) ? source.state : 'ready');
  // The session flag matters only while no source has reported: it then chooses between setAside
  // and waiting. A reported state wins over it.
  const state = known ?? (isScoredElsewhere ? 'setAside' : 'waiting');
  // A null version from the source falls through as well: with null there and 7 in the last pull,
  // 7 is shown. Null is left only if neither has one.
  const version = source?.standingsVersion ?? link.lastPull?.standingsVersion ?? null;
  // Falls back separately from the version, so the time may come from the link while the version
  // comes from the source.
  const pulledAt = source?.lastSuccessAt ?? link.lastPull?.at;
  const submit = source?.lastSubmit;
  // Covers each result but 'failed', not just 'sent', and also tells TypeScript that submit exists
  // where it is used below.
  const isThere = submit !== undefined && submit.result !== 'failed';
  return (
    <div className="chp-status" data-testid="cloud-status" data-state={state}>
      <p className="chp-hint">
        <b>{t(`control.champ.panel.cloud.state.${state}`)}</b>{' '}
        {version === null
          ? t('control.champ.panel.cloud.noVersion')
          : t('control.champ.panel.cloud.version', { version })}
        {pulledAt !== undefined &&
          ` ${t('control.champ.panel.cloud.lastPull', {
            time: new Date(pulledAt).toLocaleTimeString(locale, { timeStyle: 'short' }),
          })}`}
      </p>
      <p className="chp-hint">{t('control.champ.panel.cloud.managed')}</p>
      {submit?.result === 'failed' && (
        <>
          <Message>
            {t('control.champ.panel.cloud.submit.failed', { why: submitErrorText(t, String(submit.error)) })}
          </Message>
          <SendAgain championshipId={championshipId} known={String(submit.error)} />
        </>
      )}
      {submit?.result === 'sent' && submit.afterReject === true && (
        <p className="chp-hint" data-testid="cloud-submit-after-reject">
          {t('control.champ.panel.cloud.submit.afterReject')}
        </p>
      )}
      {isThere && <CloudSubmitAutoConfirm submit={submit} leagueId={link.leagueId} />}
      {isThere && submit.offlineTest === true && (
        <p className="chp-hint" data-testid="cloud-submit-offline-test">
          {t('control.champ.panel.cloud.submit.offlineTest', { key: String(submit.captureKey) })}
        </p>
      )}
      {source?.appUpdateNeeded && (
        <div data-testid="cloud-update">
          <Message>{t('control.champ.panel.cloud.updateApp')}</Message>
        </div>
      )}
      {source?.error && (
        <div data-testid="cloud-error">
          <Message>{cloudErrorText(t, source.error)}</Message>
        </div>
      )}
      {unmatched && unmatched.count > 0 && (
        <div data-testid="cloud-unmatched">
          <Message>{unmatchedCarsText(t, unmatched)}</Message>
        </div>
      )}
      <Button icon="refresh" busy={busy} onClick={onSync}>
        {t('control.champ.panel.cloud.syncNow')}
      </Button>
      <LastResultConfirm
        championshipId={championshipId}
        submit={submit ?? null}
        lastSyncAt={source?.lastSuccessAt ?? null}
        variant="panel"
      />
      <AutoConfirmControl championshipId={championshipId} leagueName={leagueName} />
    </div>
  );
}

/** Whether the league took it stands in the season's status; here only why nothing could be sent. */
function SendAgain({ championshipId, known }: Pick<Props, 'championshipId'> & { known: string }) {
  // Its own sending flag is separate from the parent's busy flag, so a resend doesn't block the
  // sync button.
  const t = useTranslate();
  const [isSending, setSending] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const { pushChampionshipSheetNow: push } = getBridge();
  // Without the bridge method the button is left out; the hooks above have run by then, as React
  // requires.
  if (!push) return null;
  const send = async () => {
    setSending(true);
    // A rejection is turned into an ordinary failed answer, so that the lines after it still run
    // and the button leaves its busy state.
    const answer = await push(championshipId).catch((reason: unknown) => ({
      ok: false,
      error: String(reason),
    }));
    // Null means no error. A failure without a reason is stored as empty text, which differs from
    // null and so is still put into words.
    setError(answer.ok ? null : (answer.error ?? ''));
    setSending(false);
  };
  // The error is shown only if it differs from the known one, because the message above the button
  // already gives that reason.
  return (
    <>
      <Button busy={isSending} onClick={() => void send()}>
        {t('control.champ.panel.sheet.push')}
      </Button>
      {error !== null && error !== known && <p className="chp-hint">{sheetErrorText(error, t)}</p>}
    </>
  );
}
