// Whether a bundle from outside may be installed: the first thing that is wrong with it, else what is kept of it.
import { createPublicKey, hash, verify } from 'node:crypto';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { missingCustomFields } from '#common/document/data/customFieldRefs.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { validateCollections } from '#common/document/data/validateCollections.ts';
import { isDeeper, MAX_DOCUMENT_DEPTH } from '#common/document/isDeeper.ts';
import { isHeavyDrawing } from '#common/document/isHeavyDrawing.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { validateThemeDoc } from '#common/document/theme/validateThemeDoc.ts';
import { validateGraphicDoc } from '#common/document/validate/validateGraphicDoc.ts';
import { validateAssetDataUrl } from '#common/document/validateAssetDataUrl.ts';
import { type BundleManifest, bundleManifestKeys, bundleLimits as limits } from '#common/domain/bundles.ts';
import { hasBlockedMarkup } from '#common/domain/community.ts';
import { type LibraryItem, mediaLibraryLimits } from '#common/domain/mediaLibrary.ts';
import { canonicalJson } from '#common/lib/canonicalJson.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignRecord } from '../../settings/designs.ts';
import { isHugePicture } from '../images/isHugePicture.ts';
import { Refusal, refusalOf } from '../probes/refusal.ts';
import { checkCustomFont } from '../server/checkCustomFont.ts';
import { isMediaLibrary } from '../stores/checkMediaLibrary.ts';
import { validateClipPack } from '../stores/clipPack.ts';
import type { BundleContents, BundleTier, DeliveredBundleRecord } from './contracts.ts';
import { normalizeDesignComponents } from './normalizeDesignComponents.ts';

/** Public keys of the maker, as PEM. None is issued yet: until then every signed bundle is refused. */
export const bundleSigningKeys: readonly string[] = [];

/** Characters. */
export const manifestTexts = {
  bundleId: limits.bundleId,
  bundleName: 120,
  publisher: 40,
  version: 40,
  createdAt: 40,
  contentsHash: 64,
  changelog: 2000,
  signature: 1000,
} as const;
const optionalTexts = ['changelog', 'signature'];
/** `holder`: whom a signed bundle is meant for. */
const lockTexts = { mode: 40, holder: 120 } as const;

export type BundleCheck = { ok: true; record: DeliveredBundleRecord } | { ok: false; error: string };

/**
 * Stops at the first thing that is wrong, in the order of depth, size, manifest, origin and then
 * each section. The record takes its id from the manifest, so a file with the same `bundleId`
 * stands for the same bundle.
 */
export function validateContentBundle(
  bundle: unknown,
  keys: readonly string[] = bundleSigningKeys,
): Promise<BundleCheck> {
  return refusalOf(async () => {
    // Deeper than any design, it would break whoever reads it.
    if (!isRecord(bundle) || isTooDeep(bundle)) throw new Refusal('malformed');
    // Bytes, not characters: an "é" counts as two. Depth has to be checked before this, as
    // `JSON.stringify` recurses and could overflow the stack.
    if (Buffer.byteLength(JSON.stringify(bundle)) > limits.bytes) throw new Refusal('too_large');
    const { contents } = bundle;
    const manifest = checkManifest(bundle.manifest);
    if (!isRecord(contents) || !Array.isArray(contents.themes) || !Array.isArray(contents.overlays))
      throw new Refusal('malformed');
    // Hash and signature belong to the contents as they came, so this has to look at them and not
    // at what `checkContents` returns, where components have other names.
    const tier = checkOrigin(manifest, contents, keys);
    return {
      record: {
        id: manifest.bundleId,
        manifest,
        contents: await checkContents(contents, manifest.bundleId),
        tier,
        importedAt: new Date().toISOString(),
      },
    };
  });
}

/**
 * Export and check both use this, so a change to its result would make files exported earlier fail
 * with `hash_mismatch`.
 */
export function hashOfContents(contents: object): string {
  return hash('sha256', canonicalJson(contents));
}

function isTooDeep(bundle: unknown): boolean {
  try {
    // Designs stand three levels down.
    return isDeeper(bundle, MAX_DOCUMENT_DEPTH + 3);
  } catch {
    // A walk that itself fails counts as too deep, so the bundle is refused as malformed.
    return true;
  }
}

function checkManifest(manifest: unknown): BundleManifest {
  const refuse = (field: string) => new Refusal(`manifest_invalid:${field}`);
  if (!isRecord(manifest)) throw refuse('manifest');
  const unknown = Object.keys(manifest).find(
    (key) => !(bundleManifestKeys as readonly string[]).includes(key),
  );
  // The manifest is kept as it came, so an unknown field is refused and not dropped. Its name is
  // cut because the sender decides how long it is.
  if (unknown !== undefined) throw refuse(unknown.slice(0, 32));
  for (const [field, length] of Object.entries(manifestTexts)) {
    // Only `undefined` counts as absent: a changelog of null is refused.
    const isAbsent = manifest[field] === undefined && optionalTexts.includes(field);
    if (!isAbsent && !isTextWithin(manifest[field], length)) throw refuse(field);
  }
  if (!isPlainId(manifest.bundleId)) throw refuse('bundleId');
  if (!Number.isSafeInteger(manifest.schemaVersion)) throw refuse('schemaVersion');
  const { lock } = manifest;
  // Any key besides `mode` and `holder` is refused, as the lock is stored whole with the manifest.
  const isLock =
    isRecord(lock) &&
    Object.keys(lock).every((key) => Object.hasOwn(lockTexts, key)) &&
    isTextWithin(lock.mode, lockTexts.mode) &&
    (lock.holder === undefined || isTextWithin(lock.holder, lockTexts.holder));
  if (!isLock) throw refuse('lock');
  return manifest as unknown as BundleManifest;
}

/** Ids stand in addresses and in the scene's settings: none may pass for a path or for a part of the language. */
function isPlainId(id: unknown): boolean {
  // "goal.v2" passes; "", "..", "a/b" and "__proto__" don't. Blanks around the id are ignored for
  // the test only, the id itself keeps them.
  return typeof id === 'string' && /^(?!\.|__proto__$)[^\\/\p{Cc}]+$/u.test(id.trim());
}

function isTextWithin(value: unknown, length: number): boolean {
  // A text of exactly the given length passes, and so does an empty one.
  return typeof value === 'string' && value.length <= length;
}

function checkOrigin(manifest: BundleManifest, contents: object, keys: readonly string[]): BundleTier {
  if (manifest.publisher !== 'qor') throw new Refusal('bad_publisher');
  if (hashOfContents(contents) !== manifest.contentsHash) throw new Refusal('hash_mismatch');
  // The signature can't cover itself, so it is taken out first. The contents need no signature of
  // their own: their hash is in the signed part and has just been compared.
  const { signature, ...signed } = manifest;
  // An empty signature counts as none. Such a bundle is local and may not claim a lock.
  if (!signature) {
    if (manifest.lock.mode !== 'none') throw new Refusal('unsigned_lock');
    return 'local';
  }
  const data = Buffer.from(canonicalJson(signed));
  // With null as the algorithm, the type of the key decides on the digest. One key that fits is
  // enough.
  const isSignedBy = (key: string) =>
    verify(null, data, createPublicKey(key), Buffer.from(signature, 'base64'));
  if (!keys.some(isSignedBy)) throw new Refusal('bad_signature');
  return 'delivered';
}

/**
 * Overlays have to be valid before components are renamed in them, and clips and tables are then
 * checked against the renamed documents. The caller has made sure that themes and overlays are
 * lists.
 */
async function checkContents(contents: DesignRecord, bundleId: string): Promise<BundleContents> {
  const { customData } = contents;
  const given = { themes: contents.themes as unknown[], overlays: contents.overlays as unknown[] };
  if (given.themes.length > limits.themes) throw new Refusal('too_many_themes');
  if (given.overlays.length > limits.overlays) throw new Refusal('too_many_overlays');
  const themes = await checkEach(given.themes, 'theme_invalid', (theme) => validateThemeDoc(theme));
  const checkedOverlays = await checkEach(given.overlays, 'overlay_invalid', (overlay) =>
    validateGraphicDoc(migrateGraphicDoc(overlay)),
  );
  const fonts = await checkFonts(contents.fonts);
  const { components, overlays } = normalizeDesignComponents(contents.components, checkedOverlays, bundleId);
  // A bundle without media is checked as an empty library, but its record gets no `media` section.
  // The other two fields only complete the form that `isMediaLibrary` takes.
  const media = contents.media ?? [];
  if (!isMediaLibrary({ schemaVersion: 1, revision: 0, items: media }))
    throw new Refusal('media_library_invalid');
  const documents = [...overlays, ...(components ?? []).map(({ def }) => def)];
  const clips = await validateClipPack(contents.animatedGraphics, documents);
  if (!clips.ok) throw new Refusal(clips.error);
  // A file without tables goes on with an empty list, so graphics that refer to custom fields are
  // still held against it below.
  const collections = customData === undefined ? [] : checkTables(customData);
  if (missingCustomFields(documents, collections).length > 0) throw new Refusal('custom_data_missing');
  // Walks the contents as they came, so it also sees texts that the checks above don't pass on.
  await refuseHostileTexts(contents);
  // A section that the file lacks stays absent instead of becoming empty; clips are also left out
  // when there are none.
  return {
    themes,
    overlays,
    ...(clips.clips.length > 0 && { animatedGraphics: clips.clips }),
    ...(contents.media !== undefined && { media: media as LibraryItem[] }),
    ...(components && { components }),
    ...(fonts && { fonts }),
    ...(customData !== undefined && { customData: collections }),
  };
}

type Check<T> = (value: unknown) => { ok: true; value: T } | { ok: false; error: string };

/**
 * Takes the values one at a time and in order. The first failure refuses the whole bundle, with
 * the reason after the code.
 */
async function checkEach<T>(values: readonly unknown[], code: string, check: Check<T>): Promise<T[]> {
  const checked: T[] = [];
  for (const value of values) {
    const result = check(value);
    if (!result.ok) throw new Refusal(`${code}:${result.error}`);
    // Read from the checked value, since that is the one to be stored.
    if (!isPlainId((result.value as DesignRecord).id)) throw new Refusal(`${code}:id_invalid`);
    checked.push(result.value);
    // A large bundle comes in while a show is on air.
    await nextTurn();
  }
  return checked;
}

/**
 * Gives `undefined` for a file without fonts, while an empty list is kept as a section of its own.
 */
function checkFonts(fonts: unknown): Promise<DesignRecord[]> | undefined {
  if (fonts === undefined) return undefined;
  if (!Array.isArray(fonts)) throw new Refusal('malformed');
  if (fonts.length > limits.fonts) throw new Refusal('too_many_fonts');
  return checkEach(fonts, 'font_invalid', checkCustomFont);
}

function checkTables(tables: unknown): CustomDataCollection[] {
  // A truthy result means that something is wrong with the tables.
  if (validateCollections(tables)) throw new Refusal('custom_data_invalid');
  const collections = tables as CustomDataCollection[];
  // A picture may be null or left out; anything else has to pass as a data URL.
  const isPicture = (value: unknown) => (value ?? null) === null || validateAssetDataUrl(value).ok;
  for (const { fields, rows } of collections) {
    for (const { id, type, defaultValue } of fields) {
      if (type !== 'image') continue;
      // A bad default refuses the bundle even if each row has a picture of its own.
      if (![defaultValue, ...Object.values(rows).map((row) => row[id])].every(isPicture))
        throw new Refusal('custom_data_image_invalid');
    }
  }
  return collections;
}

/** Markup that could run has no place in a design. And few bytes can claim a picture that ends the page which draws it. */
async function refuseHostileTexts(contents: unknown): Promise<void> {
  // A set, so that a picture used in many designs is decoded once.
  const pictures = new Set<string>();
  // A list of open parts takes the place of recursion, and `Object.values` walks arrays and
  // objects alike.
  const open = [contents];
  while (open.length > 0) {
    const part = open.pop();
    if (typeof part === 'string') {
      if (part.startsWith('data:image/')) pictures.add(part);
      else if (!part.startsWith('data:') && hasBlockedMarkup(part)) throw new Refusal('code_not_allowed');
    } else if (typeof part === 'object' && part !== null)
      for (const value of Object.values(part)) open.push(value);
  }
  // Comes after the whole walk, so that blocked markup is refused before any picture is decoded.
  for (const picture of pictures) {
    const bytes = Buffer.from(picture.slice(picture.indexOf(',') + 1), 'base64');
    // An SVG passes through both checks: its text for how heavy it is to draw, then its bytes for
    // size like any other picture.
    if (picture.startsWith('data:image/svg') && isHeavyDrawing(drawingOf(picture, bytes)))
      throw new Refusal('image_invalid');
    if (await isHugePicture(bytes, mediaLibraryLimits.side)) throw new Refusal('image_invalid');
  }
}

/** The letters of an SVG, which may be written out. What isn't ASCII says nothing about how it is drawn. */
const drawingOf = (address: string, bytes: Buffer): string =>
  /^[^,]*;base64,/.test(address)
    ? bytes.toString()
    : address.replace(/%([\da-f]{2})/gi, (_, code) => String.fromCharCode(Number.parseInt(code, 16)));
