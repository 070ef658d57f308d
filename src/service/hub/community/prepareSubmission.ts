/*
 * Checks the details first, then the bundle, then its hash, and returns the first failure as it
 * is. The bundle is serialised only once, so the size that is checked, the size in the metadata
 * and the buffer to send agree.
 */
import type { SubmissionMeta } from '#common/domain/bridge/community.ts';
import { type Checked, checkMeta } from './checkInput.ts';
import {
  type BundleSummary,
  type CommunityBundle,
  hasOwnHash,
  validateCommunityBundle,
} from './validateCommunityBundle.ts';

export interface PreparedSubmission {
  meta: SubmissionMeta & BundleSummary & { bytes: number };
  /** What goes to the library. */
  file: Buffer;
}

/** A design as the library takes it, or what keeps it from there. */
export function prepareSubmission(input: unknown, bundle: unknown): Checked<PreparedSubmission> {
  const meta = checkMeta(input);
  if (!meta.ok) return meta;
  // An undefined bundle has no JSON, so it becomes 0 bytes, which the validator turns away as
  // BUNDLE_SHAPE.
  const file = Buffer.from(JSON.stringify(bundle) ?? '');
  const checked = validateCommunityBundle(bundle, file.length);
  if (!checked.ok) return checked;
  if (!hasOwnHash(bundle as CommunityBundle)) return { ok: false, code: 'BUNDLE_HASH' };
  return { ok: true, value: { meta: { ...meta.value, ...checked.value, bytes: file.length }, file } };
}
