import { saveBundle } from '../../core/storage/saveBundle.ts';
import { editorApi } from '../api/editorApi.ts';
import { postJson } from '../api/requests.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { designs } from '../graphic/designs.ts';
import { notify } from '../state/notice.ts';
import './mediaTexts.ts';

/** Saves the graphic as a file, with the fonts, tables, parts, pictures and clips that it needs. */
export async function backupGraphic(builder: BuilderController): Promise<void> {
  const { id, name } = builder.draft;
  const isKnown = () => designs.get().drafts.some((draft) => draft.id === id);
  const isStored =
    (await builder.save()).ok && (isKnown() || (await editorApi.saveOverlayDraft(builder.draft)).ok);
  const answer = isStored
    ? await postJson<{ bundle: unknown }>('/bundle/export', { bundleName: name, overlayIds: [id] })
    : null;
  if (!answer?.ok) return notify('control.builder.backup.failed');
  saveBundle(answer.bundle, name);
  notify('control.builder.backup.done');
}
