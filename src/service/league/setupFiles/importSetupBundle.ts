import type { ClassLook, SeriesProfile } from '#common/domain/settings.ts';
import { isAsStored } from '#common/domain/themes/isAsStored.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { ApplicableTheme } from '#common/domain/themes/themeChanges.ts';
import { withLookOfItsOwn } from '#common/domain/themes/withLookOfItsOwn.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { pictureType } from '../../hub/images/pictureType.ts';
import { isNumberArt } from '../../hub/server/numberArt.ts';
import { type SetupAsset, setupFormat, setupVersion, validateSetupFile } from '../../settings/setupFile.ts';
import { setupNameLength } from '../../settings/setups.ts';
import { findMediaRefs, replaceMediaRefs } from './mediaRefs.ts';

export interface ImportOptions {
  /** Stores a picture and answers its address. */
  upload(kind: SetupAsset['kind'], bytes: Buffer): Promise<string>;
  existing: readonly Pick<SeriesProfile, 'name' | 'theme'>[];
  /** How this machine calls and colours the classes now. */
  classes: ClassLook;
  /** The operator's own look of that id, as a draft and as it was saved. */
  looks(id: string): readonly ApplicableTheme[];
  now: Date;
}

type Imported =
  { ok: true; profile: SeriesProfile; assets: number; skipped: number } | { ok: false; error: string };

const storedAddress: Readonly<Record<SetupAsset['kind'], RegExp>> = {
  carnum: /^\/assets\/carnum\/[\da-f]{16}\.(png|webp)$/,
  bumper: /^\/assets\/bumper\/[\da-f]{16}\.(png|jpg|webp|gif)$/,
};

/** Stores the pictures of a set-up file, and answers the set-up as this machine can show it. */
export async function importSetupBundle(parsed: unknown, options: ImportOptions): Promise<Imported> {
  const checked = validateSetupFile(withClasses(fromBareProfile(parsed), options.classes));
  if (!checked.ok) return checked;
  const { profile, assets } = checked.bundle;
  const images = assets.map((asset) => ({ ...asset, bytes: Buffer.from(asset.data, 'base64') }));
  for (const { kind, mime, bytes } of images) {
    if (pictureType(bytes) !== mime) {
      return refused('an image in the setup file is not what it claims to be');
    }
    if (kind === 'carnum' && !isNumberArt(bytes)) {
      return refused('a car-number image in the setup file is not valid number art');
    }
  }

  const addresses = new Map<string, string>();
  for (const { ref, kind, bytes } of images) {
    try {
      const address = await options.upload(kind, bytes);
      if (!storedAddress[kind].test(address)) throw new Error('unexpected storage reply');
      addresses.set(ref, address);
    } catch (error) {
      const reason = (error instanceof Error && error.message) || 'upload failed';
      return refused(`an image could not be stored (${reason})`);
    }
  }

  const { sceneConfig } = profile;
  const theme = lookHere(profile.theme, options);
  return {
    ok: true,
    profile: {
      ...profile,
      ...replaceMediaRefs({ theme, sceneConfig }, addresses),
      name: freeName(
        profile.name,
        options.existing.map(({ name }) => name),
      ),
      savedAt: options.now.toISOString(),
    },
    assets: images.length,
    skipped: findMediaRefs([theme, sceneConfig]).filter((ref) => !addresses.has(ref)).length,
  };
}

/**
 * The look of the set-up is all in it. One that is stored here under its id may be another version, or that of another
 * set-up: the editor would open that one, and publishing would put it on air.
 */
function lookHere(
  theme: ThemeState,
  { looks, existing }: Pick<ImportOptions, 'looks' | 'existing'>,
): ThemeState {
  const { customThemeId: id } = theme;
  const stored = looks(id);
  const isAnother = stored.length > 0 && !stored.some((look) => isAsStored(look, theme));
  const isTaken = existing.some((setup) => setup.theme.customThemeId === id);
  return isAnother || isTaken ? withLookOfItsOwn(theme) : theme;
}

const BARE_FORMAT = 'qor-tv-series-profile';

/** Some files hold the set-up alone. It comes without a league: that one's data stays on the other machine. */
function fromBareProfile(parsed: unknown): unknown {
  if (!isRecord(parsed) || parsed.format === setupFormat) return parsed;
  const profile = parsed._format === BARE_FORMAT ? parsed.profile : parsed;
  if (!isRecord(profile) || !isFilled(profile.theme) || !isFilled(profile.sceneConfig)) return null;
  const { name, theme, sceneConfig, localStorage } = profile;
  if (typeof name !== 'string') return null;
  return {
    format: setupFormat,
    version: setupVersion,
    cameraIds: true,
    profile: { name: name.trim() || 'Imported profile', theme, sceneConfig, localStorage },
  };
}

/** Older files say nothing of classes: to load one would take the names and colours away that stand here. */
function withClasses(file: unknown, classes: ClassLook): unknown {
  return isRecord(file) && isRecord(file.profile) ? { ...file, profile: { classes, ...file.profile } } : file;
}

const isFilled = (value: unknown) => isRecord(value) && Object.keys(value).length > 0;

function freeName(name: string, taken: readonly string[]): string {
  let free = name;
  for (let number = 2; taken.includes(free); number++) {
    const ending = ` ${number}`;
    free = name.slice(0, setupNameLength - ending.length).trimEnd() + ending;
  }
  return free;
}

export function refused(error: string): { ok: false; error: string } {
  return { ok: false, error };
}
