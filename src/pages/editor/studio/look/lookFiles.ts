// A look as a file: for another installation, as a copy of the draft, and from somebody else.
import { bundleFileExtension } from '#common/domain/bundles.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { exportTheme } from '../../../settings/themes/exportTheme.ts';
import { importRefusal } from '../../../settings/themes/importBundle.ts';
import { importBundleIntoStudio } from '../../bundles/importBundleIntoStudio.ts';
import type { ThemeEditorController } from '../../look/lookEditor.ts';
import { notify } from '../../state/notice.ts';
import { saveOpenWork } from '../../state/openWork.ts';

/** `suffix`: after its name in the file. */
export async function exportLook(editor: ThemeEditorController, suffix = ''): Promise<void> {
  const { draft } = editor;
  const isSaved = (await saveOpenWork()) && (await editor.save()).ok;
  const isDone = isSaved && (await exportTheme({ ...draft, name: `${draft.name}${suffix}` }));
  notify(isDone ? 'control.te.exportedOk' : 'control.te.exportFailed');
}

export function importLook(editor: ThemeEditorController, t: Translate): void {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = `${bundleFileExtension},application/json`;
  input.addEventListener('change', () => {
    const file = input.files?.[0];
    if (file) void bringIn(file, editor, t);
  });
  input.click();
}

async function bringIn(file: File, editor: ThemeEditorController, t: Translate): Promise<void> {
  const bundle: unknown = await file
    .text()
    .then(JSON.parse)
    .catch(() => undefined);
  if (bundle === undefined) return notify('control.te.importFailed', { reason: '' });
  const outcome = await importBundleIntoStudio(editor, bundle);
  if (outcome.kind === 'editing') return notify('control.te.importedEditing', { name: outcome.name });
  if (outcome.kind !== 'failed') return notify('control.te.importedOk');
  if (outcome.reason === 'unsupported') return notify('control.te.importUnsupported');
  const reason = importRefusal(outcome.detail, outcome.limit, t) ?? outcome.detail;
  notify('control.te.importFailed', { reason });
}
