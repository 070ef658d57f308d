// What became of the operator's last steps.
import { useEffect } from 'react';
import type { LinkSendFailure } from '#common/domain/bridge/dataLink.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { useBriefState } from '../../../core/ui/useBriefState.ts';
import { trackShownError } from '../../../core/windows/trackUsage.ts';
import { gridRefusedText, useGridRefusedNotice } from '../../availability/fire/gridRefused.ts';
import '../shellTexts.ts';
import './bannerTexts.ts';

export function GridRefusedBanner() {
  const t = useTranslate();
  // The notice lives outside this component, and clear comes from the same hook, so the banner
  // keeps no state of its own.
  const [notice, clear] = useGridRefusedNotice();
  if (!notice) return null;
  return (
    <Banner
      lane
      alert
      level="warn"
      className="cp-grid-refused"
      fact={t('control.grid.refused.title')}
      actions={
        <Button kind="quiet" size="s" icon="x" label={t('control.grid.refused.dismiss')} onClick={clear} />
      }
    >
      {gridRefusedText(t, notice)}
    </Banner>
  );
}

const NOT_SENT_MS = 8000;

/** A press that changed nothing on air. */
export function NotSentNotice() {
  const t = useTranslate();
  const [isShown] = useLatest(subscribeNotSent, NOT_SENT_MS);
  if (!isShown) return null;
  return (
    <Banner lane alert level="warn" fact={t('control.cp.notSent.title')}>
      {t('control.cp.notSent.body')}
    </Banner>
  );
}

/**
 * Defined at module level because useLatest has it as an effect dependency: a function made during
 * render would unsubscribe and subscribe again each time.
 */
const subscribeNotSent = (tell: (kind: string) => void) => getOverlayHubClient().onNotSent(tell);

const SEND_FAILED_MS = 8000;

export function DataLinkSendFailedBanner() {
  const t = useTranslate();
  const [failure, setFailure] = useBriefState<Failure | null>(null, SEND_FAILED_MS);
  // The updater form merges into the failure now shown without making it a dependency, so the
  // subscription isn't renewed with every failure. A bridge without this event leaves nothing to
  // clean up.
  useEffect(
    () => getBridge().onDataLinkSendFailed?.((next) => setFailure((before) => withNext(before, next))),
    [setFailure],
  );
  // The effect depends on the boolean, not the failure itself: three failures in a row under one
  // showing are tracked once, and a new one after the banner has gone is tracked again.
  const isShown = failure !== null;
  useEffect(() => {
    if (isShown) trackShownError('data_link_failed');
  }, [isShown]);
  if (!failure) return null;
  return (
    <Banner
      lane
      alert
      level="warn"
      fact={
        failure.lines.length > 0
          ? t('control.dataLink.sendFailed.line', {
              line: failure.lines.join(' · '),
              sender: failure.senderName,
            })
          : t('control.dataLink.sendFailed', { sender: failure.senderName })
      }
      actions={
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t('control.dataLink.sendFailed.dismiss')}
          onClick={() => setFailure(null)}
        />
      }
    />
  );
}

/**
 * What the banner shows: the sender of the latest failure, and the lines gathered since the banner
 * appeared. With no lines, the text names the sender alone.
 */
interface Failure {
  readonly senderName: string;
  readonly lines: readonly string[];
}

/** A penalty that was lost stays named when a cut is lost right after it. */
function withNext(before: Failure | null, { senderName, line }: LinkSendFailure): Failure {
  // The set keeps the order of arrival and drops repeats: 'A', then 'B', then 'A' again gives A ·
  // B. A failure without a line adds nothing but keeps the lines already there, and with no
  // failure before it the set starts empty.
  const lines = new Set(before?.lines);
  if (line) lines.add(line);
  return { senderName, lines: [...lines] };
}

/** The latest event, for some time; and what takes it away before. `subscribe` stays the same function. */
function useLatest<E>(
  subscribe: (tell: (event: E) => void) => (() => void) | undefined,
  showMs: number,
): [event: E | null, clear: () => void] {
  // The event is wrapped in a new object each time, so a repeat of an equal event is still a
  // change of state.
  const [shown, setShown] = useBriefState<{ readonly event: E } | null>(null, showMs);
  useEffect(() => subscribe((event) => setShown({ event })), [subscribe, setShown]);
  return [shown?.event ?? null, () => setShown(null)];
}
