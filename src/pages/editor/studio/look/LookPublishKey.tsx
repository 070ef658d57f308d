import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { editScene } from '../../broadcast/editScene.ts';
import { openPage, showLook } from '../../broadcast/scenes/lookView.ts';
import type { FindingPlace } from '../../checks/findings.ts';
import { type ThemeEditorController, useLookEditor } from '../../look/lookEditor.ts';
import { changePreview } from '../../preview/settings.ts';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { PublishButton } from '../../publish/PublishButton.tsx';
import { usePublishLook } from '../../publish/usePublishLook.tsx';
import { notify } from '../../state/notice.ts';
import { saveFailureKey } from '../saveStateView.ts';

/** Puts the open look on air, with all that waits for it, or gives it to its league. */
export function LookPublishKey() {
  const t = useTranslate();
  const editor = useLookEditor();
  const show = (place: FindingPlace) => void showFinding(place, editor, t);
  return <PublishButton model={usePublishLook(saveFailureKey, show)} />;
}

async function showFinding(
  place: FindingPlace,
  editor: ThemeEditorController,
  t: ReturnType<typeof useTranslate>,
): Promise<void> {
  if (place.kind === 'save') return void (await editor.save());
  if (place.kind === 'output') return changePreview({ openPart: 'screen' });
  if (!('scene' in place)) return showLook({ kind: 'sheet', page: null });
  openPage(place.scene);
  if (place.kind === 'scene') return;
  const scene = sheetOverlays.find((key) => key === place.scene);
  const refused = scene && (await editScene(editor, scene, t));
  if (refused) notify(refused);
}
