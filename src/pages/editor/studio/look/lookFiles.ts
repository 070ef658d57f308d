// A look as a file: for another installation, as a copy of the draft, and from somebody else.
import { bundleFileExtension, bundleLimits } from '#common/domain/bundles.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { saveBundle } from '../../../core/storage/saveBundle.ts';
import { packTheme } from '../../../settings/themes/exportTheme.ts';
import { importRefusal } from '../../../settings/themes/importBundle.ts';
import { importBundleIntoStudio, readBundle } from '../../bundles/importBundleIntoStudio.ts';
import type { LookEditor } from '../../look/lookEditor.ts';
import { type Notice, notify } from '../../state/notice.ts';
import { saveOpenWork } from '../../state/openWork.ts';

/** `suffix`: after its name in the file. */
export async function exportLook(editor: LookEditor, suffix = ''): Promise<void> {
  // The two saves run in this order, and the second is skipped when the first fails. Either
  // failure ends the export before anything is packed.
  const isSaved = (await saveOpenWork()) && (await editor.saveNewest()).ok;
  if (!isSaved) return notify('control.te.exportFailed');
  // Read only after the saves, so the draft is the one the editor holds then, not one picked up
  // before the waiting.
  const { draft } = editor;
  const name = `${draft.name}${suffix}`;
  // The suffix goes into a copy: with " 2", a draft "Night" is packed and saved as "Night 2" while
  // the editor's draft keeps its name.
  const packed = await packTheme({ ...draft, name });
  if (!packed.ok) {
    const { key, vars } = exportFault(packed.error);
    return notify(key, vars);
  }
  saveBundle(packed.bundle, name);
  notify(packed.lacksFont ? 'control.te.exportedWithoutFont' : 'control.te.exportedOk');
}

function exportFault(error: string): Notice {
  // Tested by its beginning, so a code with more after "_missing" matches too; the codes below
  // must match exactly.
  if (/^(overlay|scene_override)_missing/.test(error)) return { key: 'control.te.backup.missing_overlay' };
  if (error === 'too_large') {
    return { key: 'control.te.backup.too_large', vars: { max: { bytes: bundleLimits.bytes } } };
  }
  if (error === 'too_many_fonts') {
    return { key: 'control.te.backup.too_many_fonts', vars: { max: bundleLimits.fonts } };
  }
  return { key: 'control.te.exportFailed' };
}

/**
 * Returns before a file is chosen. Without a choice nothing happens, as the work starts in the
 * change listener.
 */
export function importLook(editor: LookEditor, t: Translate): void {
  const input = document.createElement('input');
  input.type = 'file';
  // This only filters the picker. People can still choose another file, so `readBundle` has to
  // judge the content.
  input.accept = `${bundleFileExtension},application/json`;
  input.addEventListener('change', () => {
    const file = input.files?.[0];
    if (file) void bringIn(file, editor, t);
  });
  input.click();
}

async function bringIn(file: File, editor: LookEditor, t: Translate): Promise<void> {
  const bundle = await readBundle(file, t);
  // A string is the reason why reading failed, null a file that isn't supported; only what is left
  // is a bundle.
  if (typeof bundle === 'string') return notify('control.te.importFailed', { reason: bundle });
  if (bundle === null) return notify('control.te.importUnsupported');
  const outcome = await importBundleIntoStudio(editor, bundle);
  // Comes first because such an outcome needs no second notice, and the lines below rely on
  // `kind`.
  if ('isTold' in outcome) return;
  if (outcome.kind === 'editing') return notify('control.te.importedEditing', { name: outcome.name });
  if (outcome.kind === 'already') return notify('control.studio.create.import.already');
  // Every kind not named above counts as a success here, so a new kind of refusal needs its own
  // line before this one.
  if (outcome.kind !== 'failed') return notify('control.te.importedOk');
  if (outcome.reason === 'unsupported') return notify('control.te.importUnsupported');
  // Without words for the refusal, the raw detail is shown.
  const reason = importRefusal(outcome.detail, outcome.limit, t) ?? outcome.detail;
  notify('control.te.importFailed', { reason });
}
