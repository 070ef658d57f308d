/*
 * Tells in one status line which clip is being captured, how many wait and which one failed.
 */
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useCaptureStatus } from './captureQueue.ts';

/** What is being saved, and how many wait. */
export function CaptureStatusLine() {
  const t = useTranslate();
  const { running: own, queued, failed } = useCaptureStatus();
  const elsewhere = useTopic('desk', ({ replayUse }) => (replayUse?.for === 'clip' ? replayUse.what : null));
  // This window's own capture goes first. Otherwise the desk topic names one that runs elsewhere,
  // but only while the replay is in use for a clip.
  const running = own ?? elsewhere;
  return (
    <div role="status" className={running || failed ? `clp-status ${failed ? 'bad' : ''}` : 'ui-unseen'}>
      {running && <b>{t('control.clips.capturing', { label: running })}</b>}
      {queued > 0 && <span>{t('control.clips.capturingQueued', { n: queued })}</span>}
      {failed && t('control.clips.failed', { label: failed })}
    </div>
  );
}
