// Puts the operator's looks and graphics into a bundle, with all that they need elsewhere.
import { randomUUID } from 'node:crypto';
import { collectionsForExport } from '#common/document/data/collectionsForExport.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { bundleComponents, type TemplateRecord } from '#common/document/groups/components.ts';
import type { StoredTheme } from '#common/document/theme/validateThemeDoc.ts';
import { type StoredGraphic, validateGraphicDoc } from '#common/document/validate/validateGraphicDoc.ts';
import { bundleLimits as limits } from '#common/domain/bundles.ts';
import type { LibraryItem } from '#common/domain/mediaLibrary.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignRecord, DesignStore } from '../../settings/designs.ts';
import { bundleSection, delivered, latestBundles } from '../../settings/publishedGraphics.ts';
import { Refusal, refusalOf } from '../probes/refusal.ts';
import { checkCustomFont } from '../server/checkCustomFont.ts';
import { mediaItemsForOverlays } from '../stores/checkMediaLibrary.ts';
import { buildClipPack } from '../stores/clipPack.ts';
import type { ClipLibrary, MediaLibraryStore } from '../stores/contracts.ts';
import { deliveredClips, listFonts, namedFonts } from './bundleParts.ts';
import type { BundleContents, QorBundle } from './contracts.ts';
import { hashOfContents, manifestTexts, validateContentBundle } from './validateContentBundle.ts';

export interface ExportStores {
  designs: DesignStore;
  mediaLibrary: MediaLibraryStore | undefined;
  clips: ClipLibrary | undefined;
  /** The tables as the operator edits them; none while they can't be read. */
  tables(): readonly CustomDataCollection[];
}

/**
 * A `Refusal` thrown anywhere below becomes the error of the result. `gather` collects, `pack`
 * wraps, and the same check that an import runs has the last word.
 */
export function exportBundle(
  stores: ExportStores,
  request: DesignRecord,
): Promise<{ ok: true; bundle: QorBundle; lacksFont: boolean } | { ok: false; error: string }> {
  return refusalOf(async () => {
    const contents = await gather(stores, request);
    const bundle = pack(contents, request);
    // Whoever gets the file would be the first to see what is wrong with it.
    const checked = await validateContentBundle(bundle);
    if (!checked.ok) throw new Refusal(checked.error);
    // The packed fonts are kept out of the search for names. If the designs name two fonts and
    // only one is packed, `lacksFont` is true, and the bundle goes out all the same.
    const { fonts = [], ...designed } = contents;
    // One that is gone is drawn as a usual one, here too.
    const lacksFont = [...namedFonts(designed)].some((name) => fonts.every(({ id }) => id !== name));
    return { bundle, lacksFont };
  });
}

/**
 * Each export gets a new id, so two exports of the same designs count as two bundles and don't
 * replace each other.
 */
function pack(contents: BundleContents, { bundleName, version, changelog }: DesignRecord): QorBundle {
  const name = typeof bundleName === 'string' ? bundleName.trim() : '';
  // Texts are cut to the lengths that `checkManifest` accepts, and the lock mode has to be "none",
  // as `checkOrigin` refuses any other without a signature.
  return {
    manifest: {
      schemaVersion: 1,
      bundleId: randomUUID(),
      bundleName: name.slice(0, manifestTexts.bundleName) || 'QOR bundle',
      publisher: 'qor',
      version: typeof version === 'string' ? version.slice(0, manifestTexts.version) : '1.0.0',
      createdAt: new Date().toISOString(),
      ...(typeof changelog === 'string' && { changelog: changelog.slice(0, manifestTexts.changelog) }),
      lock: { mode: 'none' },
      contentsHash: hashOfContents(contents),
    },
    contents,
  };
}

/**
 * Works from the chosen designs outwards: first the graphics with their bases and components, then
 * the tables, media and clips that those documents use, and fonts last, as themes can name them
 * too.
 */
async function gather(stores: ExportStores, request: DesignRecord): Promise<BundleContents> {
  const { designs, mediaLibrary, clips: library } = stores;
  const themeIds = textsOf(request.themeIds);
  const overlayIds = textsOf(request.overlayIds);
  const fontIds = textsOf(request.fontIds);
  // Duplicates are gone by now, so they don't count towards the limits.
  if (themeIds.length > limits.themes) throw new Refusal('too_many_themes');
  if (overlayIds.length > limits.overlays) throw new Refusal('too_many_overlays');
  if (fontIds.length > limits.fonts) throw new Refusal('too_many_fonts');
  // Fonts alone make no bundle.
  if (themeIds.length + overlayIds.length === 0) throw new Refusal('empty_bundle');

  const themes = themeIds.map(
    (id) => designs.themes.draft.get(id) ?? designs.themes.published.get(id) ?? missing('theme', id),
  );
  const open = openGraphics(request.overlays);
  // What was sent as open goes before what is stored, and an id found nowhere ends the export.
  const chosen = overlayIds.map((id) => open.get(id) ?? findGraphic(designs, id) ?? missing('overlay', id));
  // Looks at the ids asked for, not at the bases that `withBases` adds later.
  for (const theme of themes) refuseLooseOverrides(theme, overlayIds);
  const { overlays, components } = checked(
    bundleComponents(
      withBases(designs, chosen) as unknown as StoredGraphic[],
      [...designs.templates.list(), ...delivered(designs, 'components')] as unknown as TemplateRecord[],
    ),
  );
  // Component definitions are searched like graphics, so that a table, picture or clip used only
  // inside a component comes along.
  const documents = [...overlays, ...components.map(({ def }) => def as unknown as DesignRecord)];

  const { collections } = checked(collectionsForExport(documents, allTables(stores)), 'custom_data_missing');
  // If the library is absent or can't be read, only media from bundles can be found.
  const state = mediaLibrary?.get();
  const { items: media } = checked(
    mediaItemsForOverlays(documents, [
      ...(delivered(designs, 'media') as unknown as LibraryItem[]),
      ...(state?.ok ? state.state.items : []),
    ]),
  );
  const { clips } = checked(await buildClipPack(documents, library ?? null, deliveredClips(designs)));
  const fonts = findFonts(designs, fontIds, [documents, themes]);
  // Empty optional sections are left out, while themes and overlays are there even when empty: the
  // check asks for both lists.
  return {
    themes: themes as unknown as StoredTheme[],
    overlays,
    ...(clips.length > 0 && { animatedGraphics: clips }),
    ...(media.length > 0 && { media }),
    ...(components.length > 0 && { components }),
    ...(fonts.length > 0 && { fonts }),
    ...(collections.length > 0 && { customData: collections }),
  };
}

/**
 * A given `code` takes the place of the result's own error.
 */
function checked<T extends { ok: boolean }>(result: T, code?: string): Extract<T, { ok: true }> {
  if (result.ok) return result as Extract<T, { ok: true }>;
  throw new Refusal(code ?? (result as unknown as { error: string }).error);
}

/**
 * As it never returns, it can end a chain of `??` and leave no null in the type.
 */
function missing(kind: string, id: string): never {
  throw new Refusal(`${kind}_missing:${id}`);
}

/**
 * Anything but a list counts as empty. ['a', 'b', 'a', 7] gives ['a', 'b'].
 */
function textsOf(list: unknown): string[] {
  return Array.isArray(list) ? [...new Set(list.filter((id) => typeof id === 'string'))] : [];
}

/** As somebody has them on the screen: another window may have stored something else meanwhile. */
function openGraphics(sent: unknown): ReadonlyMap<unknown, DesignRecord> {
  // One invalid graphic refuses the whole export, even if it isn't among the chosen ones.
  const graphics = Array.isArray(sent) ? sent.map((doc) => checked(validateGraphicDoc(doc)).value) : [];
  return new Map(graphics.map((doc) => [doc.id, doc as unknown as DesignRecord]));
}

/** Also one that stays with a look that came from another operator; the maker's own come from the maker. */
function findGraphic(designs: DesignStore, id: string): DesignRecord | null {
  const { graphics } = designs;
  // A function, so that bundles are searched only when there is neither a draft nor a published
  // graphic.
  const brought = () =>
    latestBundles(designs)
      .filter(({ tier }) => tier === 'local')
      .flatMap((bundle) => bundleSection(bundle, 'overlays'))
      .find((doc) => doc.id === id);
  const draft = graphics.draft.get(id);
  const onAir = graphics.published.get(id);
  // Whoever gets the file has it on air as it comes, and only what is published tells that it plays once.
  if (draft && onAir?.isSting) return { ...draft, isSting: true, stingMs: onAir.stingMs };
  return draft ?? onAir ?? brought() ?? null;
}

/** A theme that puts a graphic in an overlay's place needs it in the same bundle. */
function refuseLooseOverrides(
  { sceneOverrides, pageOverrides }: DesignRecord,
  overlayIds: readonly string[],
) {
  for (const overrides of [sceneOverrides, pageOverrides]) {
    for (const id of Object.values(isRecord(overrides) ? overrides : {})) {
      // An empty string names no graphic and passes.
      if (typeof id === 'string' && id !== '' && !overlayIds.includes(id)) missing('scene_override', id);
    }
  }
}

/** Variants bring the graphic along that they are another size or look of. */
function withBases(designs: DesignStore, chosen: readonly DesignRecord[]): DesignRecord[] {
  // With A a variant of B and B of C, choosing A adds B, then the loop reaches B and adds C. Two
  // that name each other don't go on forever, as both are already found. If a base is gone, its
  // variant loses the link and stands alone; setting an id that is already in the map brings no
  // second visit.
  const found = new Map(chosen.map((overlay) => [overlay.id, overlay]));
  // Grows while it is walked.
  for (const [id, overlay] of found) {
    const { variantOf, ...alone } = overlay;
    if (typeof variantOf !== 'string' || found.has(variantOf)) continue;
    const base = findGraphic(designs, variantOf);
    if (base) found.set(variantOf, base);
    else found.set(id, alone);
  }
  // Counted again, since the bases may have taken a permitted choice over the limit.
  if (found.size > limits.overlays) throw new Refusal('too_many_overlays');
  return [...found.values()];
}

/** Graphics that came in a file read its tables also before the operator has taken these over. */
function allTables({ designs, tables }: ExportStores): CustomDataCollection[] {
  const brought = delivered(designs, 'customData') as unknown as CustomDataCollection[];
  // In a Map the last entry for an id wins: the operator's tables over those that were brought,
  // and among the latter the one that `delivered` lists first.
  return [...new Map([...brought.toReversed(), ...tables()].map((table) => [table.id, table])).values()];
}

function findFonts(designs: DesignStore, asked: readonly string[], designed: unknown): DesignRecord[] {
  const known = new Map(listFonts(designs).map((font) => [font.id, font]));
  // A font asked for by id has to exist, while one that is only named in a design is skipped if
  // unknown and shows up in `lacksFont`.
  const ids = new Set([...asked, ...[...namedFonts(designed)].filter((id) => known.has(id))]);
  if (ids.size > limits.fonts) throw new Refusal('too_many_fonts');
  return [...ids].map((id) => {
    const font = checkCustomFont(known.get(id) ?? missing('font', id));
    if (!font.ok) throw new Refusal('font_invalid');
    return font.value;
  });
}
