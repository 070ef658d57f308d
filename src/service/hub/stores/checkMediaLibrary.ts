// What the media library may hold.
import { hash } from 'node:crypto';
import * as v from 'valibot';
import { validateAssetDataUrl } from '#common/document/validateAssetDataUrl.ts';
import {
  type LibraryItem,
  mediaLibraryLimits as limits,
  type MediaLibrary,
} from '#common/domain/mediaLibrary.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { jsonPieces } from '#common/lib/jsonPieces.ts';
import { oncePer } from '#common/lib/oncePer.ts';

/**
 * Holds the rules for stored media and checks single pictures, whole libraries and the items that
 * go into a bundle. `readPicture` is the base: a save uses it for the incoming picture, and the
 * library schema runs it again over each stored revision to compare checksums. `isMediaLibrary`
 * adds the size limit to the schema, and `mediaItemsForOverlays` puts its selection through that
 * same check.
 */
const isBlank = (text: string) => text.trim() === '';
/**
 * The length is counted before trimming, so surrounding spaces use up room too.
 */
const shortText = (maxLength: number) =>
  v.pipe(
    v.string(),
    v.maxLength(maxLength),
    v.check((text) => !isBlank(text)),
  );
/**
 * Takes whatever `Date.parse` understands, not only ISO text.
 */
const date = v.pipe(
  v.string(),
  v.check((text) => !Number.isNaN(Date.parse(text))),
);

/**
 * Shared by the input of a save and by stored items, so that what one accepts the other can't
 * refuse.
 */
const details = {
  name: shortText(limits.name),
  tags: v.pipe(v.array(shortText(limits.tag)), v.maxLength(limits.tags)),
  origin: v.optional(v.literal('simShot')),
  capturedAt: v.optional(v.pipe(date, v.maxLength(40))),
};
/** What a picture is saved with. */
export const mediaDetails = v.object(details);

const revision = v.pipe(
  v.object({ revision: v.number(), dataUrl: v.string(), checksum: v.string(), createdAt: date }),
  v.check(({ dataUrl, checksum }) => {
    // The checksum is worked out again from the picture, so a stored one that was altered, or a
    // picture swapped beneath it, makes the whole library invalid.
    const picture = readPicture(dataUrl);
    return picture.ok && picture.checksum === checksum;
  }),
);
/**
 * Revisions must be numbered 1, 2, 3 without a gap and in order, with at least one per item, and
 * no two items may share an id.
 */
const library = v.object({
  schemaVersion: v.literal(1),
  revision: v.pipe(v.number(), v.safeInteger(), v.minValue(0)),
  items: v.pipe(
    v.array(
      v.object({
        ...details,
        id: v.pipe(v.string(), v.regex(/^media-[\w-]{1,64}$/)),
        revisions: v.pipe(
          v.array(revision),
          v.minLength(1),
          v.maxLength(limits.revisions),
          v.check((all) => all.every((entry, index) => entry.revision === index + 1)),
        ),
      }),
    ),
    v.maxLength(limits.items),
    v.check((items) => new Set(items.map(({ id }) => id)).size === items.length),
  ),
});

export function isMediaLibrary(value: unknown): value is MediaLibrary {
  // The schema goes first: `libraryBytes` relies on `items` being an array of items.
  return v.is(library, value) && libraryBytes(value as MediaLibrary) <= limits.bytes;
}

export type ReadPicture = { ok: true; bytes: Buffer; checksum: string } | { ok: false; error: string };

/** Checks a picture and names it by its bytes. */
export function readPicture(dataUrl: unknown): ReadPicture {
  // Without a match the fallback to an empty list leaves `data` undefined. Empty data does match,
  // and is left to `validateAssetDataUrl`.
  const [, data] = /^data:image\/(?:png|jpeg|webp);base64,([a-zA-Z\d+/]*={0,2})$/.exec(String(dataUrl)) ?? [];
  if (data === undefined) return { ok: false, error: 'image_invalid' };
  const asset = validateAssetDataUrl(dataUrl);
  if (!asset.ok) return asset;
  const bytes = Buffer.from(data, 'base64');
  // The hash covers the decoded bytes, not the text of the data URL.
  return { ok: true, bytes, checksum: hash('sha256', bytes) };
}

const itemBytes = oncePer((item: LibraryItem) =>
  jsonPieces(item).reduce((sum, piece) => sum + Buffer.byteLength(piece), 0),
);

/** The size of the library's file. */
export function libraryBytes(state: MediaLibrary): number {
  // The pieces of the items hold no commas between them: three items need two more bytes, and an
  // empty library none.
  const commas = Math.max(0, state.items.length - 1);
  // The shell around the items, such as {"schemaVersion":1,"revision":0,"items":[]} with its 43
  // characters; with three items that makes 45 before their own bytes are added.
  const rest = JSON.stringify({ ...state, items: [] }).length + commas;
  return state.items.reduce((sum, item) => sum + itemBytes(item), rest);
}

/** The pictures that these graphics use, for the bundle that carries them. Of two with one id the later candidate counts. */
export function mediaItemsForOverlays(
  overlays: readonly Readonly<Record<string, unknown>>[],
  candidates: readonly LibraryItem[],
): { ok: true; items: readonly LibraryItem[] } | { ok: false; error: 'media_library_invalid' } {
  // Entries that are no record put `false` in the set, which equals no `dataUrl`.
  const used = new Set(
    overlays
      .flatMap(({ assets }) => (Array.isArray(assets) ? assets : []))
      .map((asset) => isRecord(asset) && asset.dataUrl),
  );
  // Any revision counts, not just the latest, so a graphic that still shows an earlier picture
  // brings the item along with all its revisions.
  const isUsed = ({ revisions }: LibraryItem) => revisions.some(({ dataUrl }) => used.has(dataUrl));
  const items = [...new Map(candidates.filter(isUsed).map((item) => [item.id, item])).values()];
  // Wrapped as a library of its own, so the limits on number and bytes hold for a bundle too.
  return isMediaLibrary({ schemaVersion: 1, revision: 0, items })
    ? { ok: true, items }
    : { ok: false, error: 'media_library_invalid' };
}
