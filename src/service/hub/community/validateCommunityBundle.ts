// Whether a bundle may be shared, or taken from the library: one theme with its graphics, and nothing that could run.
import { communityLimits as limits } from '#common/domain/community.ts';
import { hasOnly } from '#common/lib/hasOnly.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { hashOfContents } from '../bundles/validateContentBundle.ts';
import type { Checked } from './checkInput.ts';
import { scanBundleContent } from './scanBundleContent.ts';

/**
 * What a bundle is cast to; this holds only once shapeFault has found nothing.
 */
export interface CommunityBundle {
  manifest: Fields & { bundleId: string; bundleName: string; contentsHash: string };
  contents: Fields & { themes: [Fields]; overlays: readonly unknown[] };
}
interface BundlePreview {
  base: string;
  colors: Record<string, string>;
  graphics: number;
  fontId?: string;
  motionFeel?: string;
}
export interface BundleSummary {
  bundleId: string;
  contentsHash: string;
  preview: BundlePreview | null;
  graphics: number;
}

const manifestTexts = ['bundleName', 'version', 'createdAt'];
/**
 * Any other key makes the bundle BUNDLE_SHAPE. The signature is listed although none is accepted,
 * so that a signed bundle gets as far as BUNDLE_LOCKED.
 */
const manifestKeys = [
  ...['schemaVersion', 'bundleId', 'publisher', 'changelog', 'lock', 'contentsHash', 'signature'],
  ...manifestTexts,
];
/**
 * Each of these may be left out, but must be an array when present.
 */
const lists = ['fonts', 'media', 'components', 'customData', 'animatedGraphics'];
const BUNDLE_ID = 64;

/**
 * Size goes first, then shape, then content, and the first fault ends it. The cast and themes[0]
 * below rely on shapeFault having returned null. That contentsHash fits the contents isn't checked
 * here; hasOwnHash does that, and callers run it afterwards.
 */
export function validateCommunityBundle(bundle: unknown, bytes: number): Checked<BundleSummary> {
  const code = sizeFault(bytes) ?? shapeFault(bundle);
  if (code) return { ok: false, code };
  const { manifest, contents } = bundle as CommunityBundle;
  const { bundleId, bundleName, changelog, contentsHash } = manifest;
  // Name and changelog lie outside the contents, so they get a scan of their own. A missing
  // changelog is undefined, which the scan lets pass.
  const fault = scanBundleContent(contents) ?? scanBundleContent({ bundleName, changelog });
  if (fault) return { ok: false, code: fault };
  const graphics = contents.overlays.length;
  const preview = bundlePreview(contents.themes[0], graphics);
  return { ok: true, value: { bundleId, contentsHash, preview, graphics } };
}

/** Only for a valid bundle: others may nest too deep. */
export function hasOwnHash({ manifest, contents }: CommunityBundle): boolean {
  return hashOfContents(contents) === manifest.contentsHash;
}

function sizeFault(bytes: number): string | null {
  // Written as a negation so that NaN fails too; `bytes <= 0` would let it through.
  if (!(bytes > 0)) return 'BUNDLE_SHAPE';
  return bytes > limits.bundleBytes ? 'BUNDLE_TOO_LARGE' : null;
}

function shapeFault(bundle: unknown): string | null {
  // The empty object leaves both names undefined, so a wrong outer shape fails on the next line
  // instead of throwing here.
  const { manifest, contents } = isRecord(bundle) && hasOnly(bundle, ['manifest', 'contents']) ? bundle : {};
  if (!isRecord(manifest) || !isRecord(contents) || !hasOnly(manifest, manifestKeys)) return 'BUNDLE_SHAPE';
  const { schemaVersion, bundleId, publisher, changelog, lock, contentsHash, signature } = manifest;
  const isWhole =
    schemaVersion === 1 &&
    typeof bundleId === 'string' &&
    bundleId.length > 0 &&
    bundleId.length <= BUNDLE_ID &&
    publisher === 'qor' &&
    manifestTexts.every((key) => typeof manifest[key] === 'string') &&
    (changelog === undefined || typeof changelog === 'string');
  if (!isWhole) return 'BUNDLE_SHAPE';
  if (!isRecord(lock) || lock.mode !== 'none' || !hasOnly(lock, ['mode']) || signature !== undefined)
    return 'BUNDLE_LOCKED';
  if (typeof contentsHash !== 'string' || !/^[\da-f]{64}$/.test(contentsHash)) return 'BUNDLE_SHAPE';

  // An unknown member of the contents counts as code, not as a wrong shape.
  if (!hasOnly(contents, ['themes', 'overlays', ...lists])) return 'CODE_NOT_ALLOWED';
  const { themes, overlays } = contents;
  if (!Array.isArray(themes) || themes.length !== 1 || !isRecord(themes[0])) return 'BUNDLE_ONE_LOOK';
  const areLists = lists.every((key) => contents[key] === undefined || Array.isArray(contents[key]));
  return Array.isArray(overlays) && areLists ? null : 'BUNDLE_SHAPE';
}

const COLOURS = 40;
const VALUE_LENGTH = 64;

/** What the library shows of a look before somebody takes it. */
function bundlePreview(theme: Fields, graphics: number): BundlePreview | null {
  const { base, colors, fontId, motionFeel } = theme;
  // Without a base there is no preview, but the bundle stays valid.
  if (typeof base !== 'string') return null;
  // Bad entries are dropped one by one: '#fff' and 'rgba(0, 0, 0, .5)' stay, 'red' and 'var(--x)'
  // go. The cut to COLOURS comes after this, so dropped entries take no place: of 45 with 3 bad
  // ones 42 remain, and the first 40 are shown.
  const shown = Object.entries(isRecord(colors) ? colors : {}).filter(
    (entry): entry is [string, string] =>
      /^[a-z][a-z\d]{0,39}$/i.test(entry[0]) &&
      typeof entry[1] === 'string' &&
      entry[1].length <= VALUE_LENGTH &&
      /^(?:#[\da-f]{3,8}|(?:rgb|hsl)a?\([\d.%,\s/-]+\))$/i.test(entry[1]),
  );
  return {
    base: base.slice(0, VALUE_LENGTH),
    colors: Object.fromEntries(shown.slice(0, COLOURS)),
    graphics,
    ...(typeof fontId === 'string' && /^[a-z\d-]{1,64}$/i.test(fontId) && { fontId }),
    ...(typeof motionFeel === 'string' && /^[a-z]{1,16}$/.test(motionFeel) && { motionFeel }),
  };
}
