// What installed bundles add to the operator's own fonts and clips.
import { graphicClipIds } from '#common/document/graphicClipIds.ts';
import type { ClipPackEntry } from '#common/domain/clips.ts';
import { isCustomFontId } from '#common/domain/themes/fonts.ts';
import type { DesignRecord, DesignStore } from '../../settings/designs.ts';
import { bundleSection, delivered } from '../../settings/publishedGraphics.ts';
import type { ClipLibrary } from '../stores/contracts.ts';

type Designs = Pick<DesignStore, 'received' | 'fonts' | 'bundles'>;

/** One for each id: that of the machine whose race is shown here, then the operator's own, then a delivered one. */
export function listFonts(designs: Designs): DesignRecord[] {
  const all = [...designs.received.fonts.list(), ...designs.fonts.list(), ...delivered(designs, 'fonts')];
  return [...new Map(all.toReversed().map((font) => [font.id, font])).values()].reverse();
}

export function deliveredClips(designs: Pick<DesignStore, 'bundles'>): ClipPackEntry[] {
  return delivered(designs, 'animatedGraphics') as unknown as ClipPackEntry[];
}

/** Copies into the library what these graphics play and only a bundle has. Answers why that failed, else null. */
export async function ensureOverlayClips(
  documents: readonly unknown[],
  clips: ClipLibrary | undefined,
  designs: Pick<DesignStore, 'bundles'>,
): Promise<string | null> {
  const wanted = graphicClipIds(documents);
  if (wanted.size === 0) return null;
  if (!clips) return 'store_unavailable';
  const listed = clips.list();
  // Nobody can tell then, and the operator's work must not wait for it.
  if (!listed.ok) return null;
  for (const { id } of listed.records) wanted.delete(id);
  if (wanted.size === 0) return null;
  const known = deliveredClips(designs);
  const missing = [...wanted].map((id) => known.find((clip) => clip.id === id));
  if (!missing.every((clip) => clip !== undefined)) return 'clip_missing';
  for (const { dataBase64, name } of missing) {
    const added = await clips.add(Buffer.from(dataBase64, 'base64'), name);
    if (!added.ok) return added.error;
  }
  return null;
}

/** Graphics of a bundle go on air as they came: their clips reach the library when the first page plays them. */
export function withDeliveredClips(clips: ClipLibrary, designs: Pick<DesignStore, 'bundles'>): ClipLibrary {
  return {
    ...clips,
    async fileOf(id) {
      const file = await clips.fileOf(id);
      const clip = file ? undefined : deliveredClips(designs).find((entry) => entry.id === id);
      if (!clip) return file;
      const added = await clips.add(Buffer.from(clip.dataBase64, 'base64'), clip.name);
      return added.ok ? clips.fileOf(id) : null;
    },
  };
}

/** The uploaded fonts that looks or graphics are set in. */
export function namedFonts(designed: unknown): Set<string> {
  const ids = new Set<string>();
  const open = [designed];
  while (open.length > 0) {
    const part = open.pop();
    if (typeof part !== 'object' || part === null) continue;
    const { fontId, numberFontId } = part as DesignRecord;
    for (const id of [fontId, numberFontId]) if (isCustomFontId(id)) ids.add(id);
    open.push(...Object.values(part));
  }
  return ids;
}

/** Before a bundle goes: what the operator has made with its fonts, or has on air with them, stays as it is. */
export function keepUsedFonts(designs: DesignStore, bundle: DesignRecord, show: object): void {
  const { themes, graphics, templates, fonts } = designs;
  const own = [themes.draft, themes.published, graphics.draft, graphics.published, templates];
  const used = namedFonts([show, ...own.map((shelf) => shelf.list())]);
  for (const font of bundleSection(bundle, 'fonts')) {
    const id = String(font.id);
    if (used.has(id) && !fonts.get(id)) fonts.save({ ...font, id });
  }
}
