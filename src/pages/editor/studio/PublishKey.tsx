import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useReadOnly } from '../graphic/ReadOnly.tsx';
import { PublishButton } from '../publish/PublishButton.tsx';
import { notify } from '../state/notice.ts';
import { saveFailureKey } from './saveStateView.ts';
import { usePublishState } from './usePublishState.ts';

/** Puts the open graphic on air as it is now. */
export function PublishKey() {
  const t = useTranslate();
  const builder = useBuilder();
  const published = usePublishState();
  return (
    <PublishButton
      disabled={useReadOnly()}
      model={{
        subject: 'graphic',
        changes: [],
        isFirst: published === null,
        isOnAir: published !== null,
        blockers: [],
        isBusy: false,
        tiles: [],
        async onPublish() {
          const answer = await builder.publish();
          notify(
            answer.ok ? null : 'control.studio.publishFailed',
            answer.ok ? undefined : { reason: t(saveFailureKey(answer.error)) },
          );
        },
      }}
    />
  );
}
