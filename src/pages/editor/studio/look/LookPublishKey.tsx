import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useLookEditor } from '../../look/lookEditor.ts';
import { PublishButton } from '../../publish/PublishButton.tsx';
import { useLookChanges } from '../../publish/useLookChanges.ts';
import { notify } from '../../state/notice.ts';
import { saveFailureKey } from '../saveStateView.ts';
import { useLookPublishState } from './useLookPublishState.ts';

/** Puts the open look on air, with all that waits for it. */
export function LookPublishKey() {
  const t = useTranslate();
  const editor = useLookEditor();
  const published = useLookPublishState();
  const changes = useLookChanges();
  return (
    <PublishButton
      model={{
        subject: 'look',
        changes,
        isFirst: published === null,
        isOnAir: true,
        blockers: [],
        isBusy: false,
        tiles: [],
        async onPublish() {
          const failures = await editor.applyLive();
          const [first] = failures;
          if (!first) return notify('control.te.publish.done', { name: editor.draft.name });
          notify('control.te.publish.failed', {
            names: failures.map(({ docName }) => docName).join(', '),
            reason: t(saveFailureKey(first.error)),
          });
        },
      }}
    />
  );
}
