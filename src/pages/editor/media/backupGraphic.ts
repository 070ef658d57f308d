import { saveBundle } from '../../core/storage/saveBundle.ts';
import { postJson } from '../api/requests.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { notify } from '../state/notice.ts';
import '../editorTexts.ts';
import './mediaTexts.ts';

/**
 * Saves the graphic as a file, with the fonts, tables, parts, pictures and clips that it needs: as it is open here, also
 * when another window has changed it.
 */
export async function backupGraphic({ draft }: BuilderController): Promise<void> {
  const { id, name } = draft;
  const what = { bundleName: name, overlayIds: [id], overlays: [draft] };
  const answer = await postJson<{ bundle: unknown; lacksFont?: boolean }>('/bundle/export', what);
  if (!answer.ok) return notify('control.builder.backup.failed');
  saveBundle(answer.bundle, name);
  notify(answer.lacksFont ? 'control.te.exportedWithoutFont' : 'control.builder.backup.done');
}
