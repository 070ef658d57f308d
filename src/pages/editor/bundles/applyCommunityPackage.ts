/*
 * Fetches a package through the bridge, imports its bundle and turns the result into one outcome
 * for the caller. The use is recorded only after the import or the reopening has worked.
 */
import { getBridge } from '../../core/bridge/getBridge.ts';
import type { LookEditor } from '../look/lookEditor.ts';
import { type Dress, importBundleIntoStudio, isBundleShape, openOnlyLook } from './importBundleIntoStudio.ts';

/** Codes of the library, "IMPORT_REFUSED" or "BUNDLE_SHAPE". `refusal`: what the service said to the import. */
export type PackageOutcome =
  | {
      readonly kind: 'failed';
      readonly code: string;
      readonly refusal?: { readonly detail: string; readonly limit?: number };
    }
  | { readonly kind: 'editing'; readonly name: string }
  | { readonly kind: 'imported' };

/** Uses a package of the community's library. */
export async function applyCommunityPackage(
  editor: LookEditor,
  packageId: string,
  dress?: Dress,
): Promise<PackageOutcome> {
  const bridge = getBridge();
  // A bridge without this method and a promise that rejects both end as undefined, which the next
  // line reports as "OFFLINE". A refusal with a code of its own keeps that code.
  const answer = await Promise.resolve(bridge.communityUse?.(packageId)).catch(() => undefined);
  if (!answer?.ok) return { kind: 'failed', code: answer?.code ?? 'OFFLINE' };
  const { bundle, download, name } = answer;
  const outcome = await packageOutcome(editor, bundle, dress);
  if (outcome.kind !== 'failed') {
    const { version } = download;
    // Waits for the record but ignores its failure: the package is in use by then, and the outcome
    // must not change.
    await Promise.resolve(bridge.communityRecordUse?.({ packageId, version, name })).catch(() => {});
  }
  return outcome;
}

async function packageOutcome(editor: LookEditor, bundle: object, dress?: Dress): Promise<PackageOutcome> {
  const outcome = await importBundleIntoStudio(editor, bundle, dress);
  switch (outcome.kind) {
    case 'failed':
      return outcome.reason === 'refused'
        ? { kind: 'failed', code: 'IMPORT_REFUSED', refusal: outcome }
        : { kind: 'failed', code: 'BUNDLE_SHAPE' };
    // An installed bundle isn't imported again; its only look is opened instead. With no look or
    // several there is nothing to open, and that counts as a failure.
    case 'already': {
      const opened = isBundleShape(bundle)
        ? await openOnlyLook(editor, bundle.manifest.bundleId, dress)
        : null;
      return opened === null ? { kind: 'failed', code: 'IMPORT_REFUSED' } : { kind: 'editing', name: opened };
    }
    case 'imported':
      return { kind: 'imported' };
    // Only "editing" is left here, which has the shape that callers expect.
    default:
      return outcome;
  }
}
