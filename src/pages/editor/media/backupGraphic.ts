import type { GraphicDoc } from '#common/document/format/document.ts';
import { saveBundle } from '../../core/storage/saveBundle.ts';
import { type Answer, postJson } from '../api/requests.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { markSting } from '../graphic/markSting.ts';
import { notify } from '../state/notice.ts';
import '../editorTexts.ts';
import './mediaTexts.ts';

/**
 * The graphic as a file, with the fonts, tables, parts, pictures and clips that it needs: as it is open here, also when it
 * isn't stored yet, or another window has changed it. Where it comes in it is published, and a sting plays once.
 */
export function packGraphic(
  doc: GraphicDoc,
  bundleName: string,
): Promise<Answer<{ bundle?: object; lacksFont?: boolean }>> {
  return postJson('/bundle/export', { bundleName, overlayIds: [doc.id], overlays: [markSting(doc)] });
}

export async function backupGraphic({ draft }: BuilderController): Promise<void> {
  const answer = await packGraphic(draft, draft.name);
  if (!answer.ok) return notify('control.builder.backup.failed');
  saveBundle(answer.bundle, draft.name);
  notify(answer.lacksFont ? 'control.te.exportedWithoutFont' : 'control.builder.backup.done');
}
