import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useGraphic } from '../graphic/builder.ts';
import { useReadOnly } from '../graphic/ReadOnly.tsx';
import { NextStepStrip } from '../publish/NextStepStrip.tsx';
import { PublishButton } from '../publish/PublishButton.tsx';
import { usePublishGraphic } from '../publish/usePublishGraphic.tsx';
import { notify } from '../state/notice.ts';
import { saveFailureKey } from './saveStateView.ts';

/** Publishes the open graphic as it is now, and says what is still to do until viewers see it. */
export function PublishKey() {
  const t = useTranslate();
  const docId = useGraphic(({ id }) => id);
  const { model, next, dismissNext } = usePublishGraphic((error) =>
    notify('control.studio.publishFailed', { reason: t(saveFailureKey(error)) }),
  );
  return (
    <>
      <PublishButton disabled={useReadOnly()} model={model} />
      {next && <NextStepStrip docId={docId} step={next} onDismiss={dismissNext} />}
    </>
  );
}
