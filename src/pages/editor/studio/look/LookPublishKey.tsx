import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useLookEditor } from '../../look/lookEditor.ts';
import { PublishButton } from '../../publish/PublishButton.tsx';
import { usePublishLook } from '../../publish/usePublishLook.tsx';
import { saveFailureKey } from '../saveStateView.ts';
import { showFinding } from './showFinding.ts';

/** Puts the open look on air, with all that waits for it, or gives it to its league. */
export function LookPublishKey() {
  const t = useTranslate();
  const editor = useLookEditor();
  return (
    <PublishButton model={usePublishLook(saveFailureKey, (place) => void showFinding(place, editor, t))} />
  );
}
