// The file in which a league's set-up travels to another machine, with the pictures that it uses.

import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { readSeriesProfile, setupNameLength } from './setups.ts';

export const setupFormat = 'qor-tv-league-setup';
export const setupVersion = 1;

const MIB = 1024 * 1024;
/**
 * An image passes two checks: its own size against imageBytes, and the sum against allImagesBytes.
 * 64 images of 2 MiB would make 128 MiB, so the sum needs its own limit.
 */
export const setupLimits = {
  images: 64,
  imageBytes: 2 * MIB,
  allImagesBytes: 24 * MIB,
  profileLength: 4 * MIB,
  fileBytes: 48 * MIB,
} as const;

const IMAGE_TYPES = ['image/png', 'image/jpeg', 'image/webp', 'image/gif'] as const;

export interface SetupAsset {
  /** The address as it is written in the theme or the scene configuration. */
  readonly ref: string;
  readonly kind: 'carnum' | 'bumper';
  readonly mime: (typeof IMAGE_TYPES)[number];
  /** Base64. */
  readonly data: string;
}

export interface SetupBundle {
  readonly format: typeof setupFormat;
  readonly version: typeof setupVersion;
  readonly profile: SeriesProfile;
  readonly assets: readonly SetupAsset[];
  /** The profile keeps the camera links of the machine that it comes from. */
  readonly cameraIds: boolean;
}

type Checked<T> = { ok: true } & T;
type Refused = { ok: false; error: string };

/**
 * Answers with the first fault found. The bundle is built anew from checked values, so members of
 * the file that it doesn't know are left out.
 */
export function validateSetupFile(parsed: unknown): Checked<{ bundle: SetupBundle }> | Refused {
  if (!isRecord(parsed) || parsed.format !== setupFormat) return refused('not a setup file');
  if (parsed.version !== setupVersion) return refused('unsupported setup file version');
  const raw = parsed.profile;
  const profile = readSeriesProfile(raw);
  // readSeriesProfile gives undefined only for a missing name, so theme and scene config are
  // checked on the raw record; the theme 'road' is refused here.
  if (!profile || !isRecord(raw) || !isRecord(raw.theme) || !isRecord(raw.sceneConfig)) {
    return refused('setup is missing its name, theme or scene config');
  }
  // The name is measured after trimming: 80 characters pass, 81 don't.
  if (profile.name.length > setupNameLength) return refused('setup name too long');
  const images = checkAssets(parsed.assets);
  if (!images.ok) return images;
  // Measures the profile as it was sent, including members that were dropped from the read one.
  if (images.bytes > setupLimits.allImagesBytes || JSON.stringify(raw).length > setupLimits.profileLength) {
    return refused('setup file too large');
  }
  // Anything but true, also a missing member, takes the camera links out.
  const cameraIds = parsed.cameraIds === true;
  const sceneConfig = cameraIds ? profile.sceneConfig : withoutCameraIds(profile.sceneConfig);
  return {
    ok: true,
    bundle: {
      format: setupFormat,
      version: setupVersion,
      profile: { ...profile, sceneConfig },
      assets: images.assets,
      cameraIds,
    },
  };
}

/** Camera links show people's homes: they leave the machine only when asked for. */
export function withoutCameraIds(config: SceneConfig): SceneConfig {
  const members = config.broadcastTeam.members.map(({ cam: _cam, ...member }) => member);
  // Null takes driverCams out of the merged configuration.
  return mergeSceneConfig(config, { driverCams: null, broadcastTeam: { members } });
}

/**
 * Missing assets count as an empty list; null doesn't and is refused. The number of entries is
 * checked before the first one is read.
 */
function checkAssets(value: unknown): Checked<{ assets: SetupAsset[]; bytes: number }> | Refused {
  const entries = value === undefined ? [] : value;
  if (!Array.isArray(entries)) return refused('bad image entry');
  if (entries.length > setupLimits.images) return refused('too many images');
  const assets: SetupAsset[] = [];
  const seen = new Set<string>();
  let bytes = 0;
  for (const entry of entries) {
    const asset = checkAsset(entry, seen);
    // A checked asset has no error member, so this tells a refusal from an asset.
    if ('error' in asset) return asset;
    // Added after the check, or the asset would count as its own duplicate.
    seen.add(asset.ref);
    bytes += decodedSize(asset.data);
    assets.push(asset);
  }
  return { ok: true, assets, bytes };
}

function checkAsset(entry: unknown, seen: ReadonlySet<string>): SetupAsset | Refused {
  if (!isRecord(entry)) return refused('bad image entry');
  const { ref, kind, mime, data } = entry;
  if (
    typeof ref !== 'string' ||
    typeof kind !== 'string' ||
    typeof mime !== 'string' ||
    typeof data !== 'string'
  ) {
    return refused('bad image entry');
  }
  // Exactly one path segment after the folder, without query or fragment: /assets/carnum/../a has
  // one slash too many.
  const folder = /^\/assets\/(carnum|bumper)\/[^/?#]+$/.exec(ref)?.[1];
  // The kind must repeat the folder, so a carnum path with the kind bumper is refused.
  if (folder === undefined || folder !== kind || seen.has(ref)) return refused('bad image reference');
  const type = IMAGE_TYPES.find((known) => known === mime);
  if (!type) return refused('unsupported image type');
  const size = decodedSize(data);
  if (size === 0 || size > setupLimits.imageBytes) return refused('image too large or unreadable');
  return { ref, kind: folder as SetupAsset['kind'], mime: type, data };
}

/**
 * Worked out from length and padding without decoding: AAAA gives 3 bytes, an empty text 0.
 */
function decodedSize(base64: string): number {
  return Buffer.byteLength(base64, 'base64');
}

function refused(error: string): Refused {
  return { ok: false, error };
}
