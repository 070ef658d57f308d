/*
 * Offers an update in a dialog and remembers which version the operator has already answered.
 * UpdatePopup decides whether the dialog is open and keeps track of an install that was started,
 * UpdateDialog shows the notes, and UpdateActions picks the buttons from the state of the
 * download. Later and install both mark the version as dismissed, so either one closes the dialog.
 * What the operator does with the offer is reported as usage on the way.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { UpdateStatus } from '#common/domain/bridge/maintenance.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../../core/bridge/useBridgeStatus.ts';
import { useStoredText } from '../../../core/storage/useStoredText.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { trackUpdatePrompt } from '../../../core/windows/trackUsage.ts';
import { ChangelogBody } from './ChangelogBody.tsx';
import texts from './texts.en.json' with { type: 'json' };
import { useUpdateStatus } from './useUpdateStatus.ts';

// Runs when the module loads, so the texts are there before a component asks for them.
addTexts(texts);

/** Offers a newer version once, never during a session. */
export function UpdatePopup() {
  const status = useUpdateStatus();
  // Holds a version and not a yes or no, so the next version is offered again.
  const [dismissed, setDismissed] = useStoredText('qor.update.popup.dismissedVersion');
  // An install that fails must not vanish with its dialog.
  const [installing, setInstalling] = useState<string | null>(null);
  const version = status?.version ?? null;
  // Counts only an error for the version whose install was started here. A failed download alone
  // does not bring back a dialog that was put off.
  const hasFailed = status?.downloadState === 'error' && installing !== null && installing === version;
  // A failure lifts the dismissal and nothing else: during a session the dialog stays away even
  // then, and comes back when the session is over.
  const isOpen =
    status?.updateAvailable && version !== null && !status.inSession && (version !== dismissed || hasFailed);
  if (!isOpen) return null;

  const putOff = () => setDismissed(version);
  // The key gives each version a fresh dialog, so the "shown" and "read" reports start anew if the
  // version changes while it is open.
  return (
    <UpdateDialog
      key={version}
      status={status}
      version={version}
      onLater={() => {
        trackUpdatePrompt('put_off', status.mandatory);
        // Without this, Later would have no effect after a failed install: hasFailed would stay
        // true and hold the dialog open in spite of the dismissal.
        setInstalling(null);
        putOff();
      }}
      onInstall={() => {
        // The version is noted along with the dismissal, so that an error in the status can open
        // the dialog again.
        setInstalling(version);
        putOff();
        // A rejection is dropped here because the dialog reacts to the download state and not to
        // this promise. Where the bridge has no such call, the optional chain skips the catch as
        // well.
        void getBridge()
          .installUpdate?.()
          .catch(() => {});
      }}
    />
  );
}

interface Props {
  status: UpdateStatus;
  version: string;
  onLater: () => void;
  onInstall: () => void;
}

function UpdateDialog({ status, version, onLater, onInstall }: Props) {
  const t = useTranslate();
  const [current] = useBridgeStatus(getBridge().getAppVersion);
  const publishedAt = usePublicationDate(status.publishedAt);
  const { mandatory, downloadState } = status;
  // A ref and not state, since noting the first read needs no new drawing.
  const wasRead = useRef(false);
  // Scrolling, pressing and focusing all end up here, and scrolling does so many times over; only
  // the first one is reported.
  const noteRead = () => {
    if (!wasRead.current) trackUpdatePrompt('changelog_viewed', mandatory);
    wasRead.current = true;
  };
  // The effect event reads mandatory without making it a dependency, so a later change of it does
  // not report the dialog as shown again.
  const tellShown = useEffectEvent(() => trackUpdatePrompt('shown', mandatory));
  useEffect(() => tellShown(), []);
  // Reports each arrival at the error state, so a retry that fails again counts once more. A
  // dialog that opens with the error already there reports it, too.
  useEffect(() => {
    if (downloadState === 'error') trackUpdatePrompt('failed', mandatory);
  }, [downloadState, mandatory]);

  // Notes made only of blanks shrink to nothing and get the same text as missing notes.
  const notes = status.releaseNotes?.trim();
  return (
    <Dialog
      wide
      title={t('control.update.popup.title', { version })}
      onClose={onLater}
      actions={
        <>
          <Button kind="quiet" onClick={onLater}>
            {t('control.update.popup.later')}
          </Button>
          <UpdateActions status={status} onInstall={onInstall} />
        </>
      }
    >
      <p>
        <Badge>{t('control.update.popup.kicker')}</Badge>{' '}
        {current
          ? t('control.update.popup.subtitle', { current })
          : t('control.update.popup.subtitleNoCurrent')}
      </p>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it only notices that it is being read. */}
      <div onScrollCapture={noteRead} onPointerDown={noteRead} onFocus={noteRead}>
        {notes ? <ChangelogBody text={notes} /> : <p>{t('control.update.popup.noNotes')}</p>}
      </div>
      {mandatory && <p>{t('control.update.popup.required')}</p>}
      {publishedAt && (
        <p className="ui-faint">{t('control.update.popup.publishedAt', { date: publishedAt })}</p>
      )}
    </Dialog>
  );
}

function UpdateActions({ status, onInstall }: Pick<Props, 'status' | 'onInstall'>) {
  const t = useTranslate();
  const check = () =>
    void getBridge()
      .checkForUpdates?.()
      .catch(() => {});
  // Asked before the download state, so an update that can be installed offers the restart
  // whatever that state says.
  if (status.canInstall) {
    return (
      <Button kind="primary" onClick={onInstall}>
        {t('control.update.popup.restartInstall')}
      </Button>
    );
  }
  switch (status.downloadState) {
    // A check that is under way looks like a download, and the disabled button keeps a second
    // check from being started.
    case 'downloading':
    case 'checking':
      return <Button disabled>{t('control.update.popup.downloading')}</Button>;
    // There is no download to start in this state, so the button goes straight to the same handler
    // as a ready update.
    case 'unsupported':
      return (
        <Button kind="primary" onClick={onInstall}>
          {t('control.update.popup.updateNow')}
        </Button>
      );
    // Retry repeats the check, while the main button opens the download page; neither one closes
    // the dialog.
    case 'error':
      return (
        <>
          <Button onClick={check}>{t('control.update.popup.retry')}</Button>
          <Button
            kind="primary"
            onClick={() =>
              void getBridge()
                .openDownloadPage?.()
                .catch(() => {})
            }
          >
            {t('control.update.popup.updateNow')}
          </Button>
        </>
      );
    default:
      return (
        <Button kind="primary" onClick={check}>
          {t('control.update.popup.download')}
        </Button>
      );
  }
}

function usePublicationDate(publishedAt: string | null): string | null {
  const locale = useFormatLocale();
  const date = new Date(publishedAt ?? '');
  // An unreadable date has NaN as its time. It becomes null, so the dialog leaves the line out
  // instead of printing "Invalid Date".
  return Number.isNaN(date.getTime()) ? null : date.toLocaleDateString(locale, { dateStyle: 'long' });
}
