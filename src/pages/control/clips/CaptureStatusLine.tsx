import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useCaptureStatus } from './captureQueue.ts';

/** What is being saved, and how many wait. */
export function CaptureStatusLine() {
  const t = useTranslate();
  const { running, queued, failed } = useCaptureStatus();
  return (
    <div role="status" className={running || failed ? `clp-status ${failed ? 'bad' : ''}` : 'ui-unseen'}>
      {running && <b>{t('control.clips.capturing', { label: running })}</b>}
      {queued > 0 && <span>{t('control.clips.capturingQueued', { n: queued })}</span>}
      {failed && t('control.clips.failed', { label: failed })}
    </div>
  );
}
