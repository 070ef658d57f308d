/*
 * Turns the place of a finding into a step in the editor: saving, opening the screen part of the
 * preview, or showing a page of the look. Places without an overlay are settled first. For the
 * others the page opens before anything else, so it stays in view even when the scene can't be
 * edited.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { editScene } from '../../broadcast/editScene.ts';
import { openPage, showLook } from '../../broadcast/scenes/lookView.ts';
import type { FindingPlace } from '../../checks/findings.ts';
import type { LookEditor } from '../../look/lookEditor.ts';
import { changePreview } from '../../preview/settings.ts';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { notify } from '../../state/notice.ts';

/** Leads to what a finding of the look is about. */
export async function showFinding(place: FindingPlace, editor: LookEditor, t: Translate): Promise<void> {
  if (place.kind === 'save') return void (await editor.save());
  if (place.kind === 'output') return changePreview({ openPart: 'screen' });
  if (!('overlayKey' in place)) return showLook({ kind: 'sheet', page: null });
  openPage(place.overlayKey);
  if (place.kind === 'overlay') return;
  // `find` gives the key back in the list's own type; an overlay that isn't on the list gives
  // undefined, and `editScene` is skipped.
  const overlayKey = sheetOverlays.find((key) => key === place.overlayKey);
  const refused = overlayKey && (await editScene(editor, overlayKey, t));
  if (refused) notify(refused);
}
