/*
 * Packs a series profile and the pictures it refers to into one bundle that another machine can
 * import. References are searched in the very scene configuration that is exported, after the
 * camera ids have been taken out if they are unwanted. A picture that can't come along is listed
 * in `skipped`, and its reference stays in the profile.
 */
import type { SeriesProfile } from '#common/domain/settings.ts';
import { pictureType } from '../../hub/images/pictureType.ts';
import { isNumberArt } from '../../hub/server/numberArt.ts';
import {
  type SetupAsset,
  type SetupBundle,
  setupFormat,
  setupLimits,
  setupVersion,
  withoutCameraIds,
} from '../../settings/setupFile.ts';
import { findMediaRefs, kindOfRef } from './mediaRefs.ts';

/** `skipped`: pictures and videos that stay behind. */
export async function buildSetupBundle(
  profile: SeriesProfile,
  options: { includeCameraIds: boolean; readAsset(ref: string): Promise<Buffer | null> },
): Promise<{ bundle: SetupBundle; skipped: string[] }> {
  const { includeCameraIds: cameraIds, readAsset } = options;
  const sceneConfig = cameraIds ? profile.sceneConfig : withoutCameraIds(profile.sceneConfig);
  const assets: SetupAsset[] = [];
  const skipped: string[] = [];
  let total = 0;
  for (const ref of findMediaRefs([profile.theme, sceneConfig])) {
    const kind = kindOfRef(ref);
    // Once the bundle holds its full number of pictures, the rest are skipped without being read.
    const bytes = assets.length < setupLimits.images ? await readAsset(ref) : null;
    const mime = bytes && (pictureType(bytes) as SetupAsset['mime'] | null);
    // The limits count raw bytes, not the longer base64 text. A picture that would exceed the
    // total is passed over, but a smaller one after it may still fit. Number pictures must also
    // pass `isNumberArt`.
    const isTaken =
      mime &&
      bytes.length <= setupLimits.imageBytes &&
      total + bytes.length <= setupLimits.allImagesBytes &&
      (kind === 'bumper' || isNumberArt(bytes));
    if (isTaken) {
      total += bytes.length;
      assets.push({ ref, kind, mime, data: bytes.toString('base64') });
    } else skipped.push(ref);
  }
  const bundle: SetupBundle = {
    format: setupFormat,
    version: setupVersion,
    profile: { ...profile, sceneConfig },
    assets,
    cameraIds,
  };
  return { bundle, skipped };
}
