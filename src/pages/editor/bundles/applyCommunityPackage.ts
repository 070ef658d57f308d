import { getBridge } from '../../core/bridge/getBridge.ts';
import type { ThemeEditorController } from '../look/lookEditor.ts';
import { importBundleIntoStudio, isBundleShape, openOnlyLook } from './importBundleIntoStudio.ts';

/** Codes of the library, "IMPORT_REFUSED" or "BUNDLE_SHAPE". */
type PackageOutcome =
  | { readonly kind: 'failed'; readonly code: string }
  | { readonly kind: 'editing'; readonly name: string }
  | { readonly kind: 'imported' };

/** Uses a package of the community's library. */
export async function applyCommunityPackage(
  editor: ThemeEditorController,
  packageId: string,
): Promise<PackageOutcome> {
  const bridge = getBridge();
  const answer = await Promise.resolve(bridge.communityUse?.(packageId)).catch(() => undefined);
  if (!answer?.ok) return { kind: 'failed', code: answer?.code ?? 'OFFLINE' };
  const { bundle, download, name } = answer;
  const outcome = await packageOutcome(editor, bundle);
  if (outcome.kind !== 'failed') {
    const { version } = download;
    await Promise.resolve(bridge.communityRecordUse?.({ packageId, version, name })).catch(() => {});
  }
  return outcome;
}

async function packageOutcome(editor: ThemeEditorController, bundle: object): Promise<PackageOutcome> {
  const outcome = await importBundleIntoStudio(editor, bundle);
  switch (outcome.kind) {
    case 'failed':
      return { kind: 'failed', code: outcome.reason === 'refused' ? 'IMPORT_REFUSED' : 'BUNDLE_SHAPE' };
    case 'already': {
      const opened = isBundleShape(bundle) ? await openOnlyLook(editor, bundle.manifest.bundleId) : null;
      return opened === null ? { kind: 'failed', code: 'IMPORT_REFUSED' } : { kind: 'editing', name: opened };
    }
    case 'imported':
      return { kind: 'imported' };
    default:
      return outcome;
  }
}
