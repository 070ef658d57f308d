// Graphics carry copies of shared pictures: which of them are older than the library's.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { docLimits } from '#common/document/format/limits.ts';
import type { LibraryItem } from '#common/domain/mediaLibrary.ts';
import { sum } from '#common/lib/sum.ts';
import { bytesOf } from '../../doc/capacity.ts';
import type { Edit } from '../../doc/edit.ts';
import { pictureUses } from '../../doc/pictures.ts';

interface Copies {
  /** How often the graphic shows it, in any version. */
  readonly uses: number;
  /** Ids of the pictures that show an older version, and how often they do. */
  readonly outdated: readonly string[];
  readonly outdatedUses: number;
}

export function copiesOf(doc: GraphicDoc, { revisions }: LibraryItem): Copies {
  const versions = new Set(revisions.map(({ dataUrl }) => dataUrl));
  const latest = revisions.at(-1)?.dataUrl;
  const copies = (doc.assets ?? []).filter(({ dataUrl }) => versions.has(dataUrl));
  const outdated = copies.filter(({ dataUrl }) => dataUrl !== latest).map(({ id }) => id);
  const all = pictureUses(doc);
  const usesOf = (ids: readonly string[]) => all.filter(({ assetId }) => ids.includes(assetId)).length;
  return { uses: usesOf(copies.map(({ id }) => id)), outdated, outdatedUses: usesOf(outdated) };
}

/** All copies at once, or none. */
export const showLatest =
  (item: LibraryItem): Edit =>
  (doc) => {
    const latest = item.revisions.at(-1)?.dataUrl;
    const { outdated } = copiesOf(doc, item);
    if (latest === undefined || outdated.length === 0) return doc;
    const assets = (doc.assets ?? []).map((asset) =>
      outdated.includes(asset.id) ? { ...asset, dataUrl: latest } : asset,
    );
    const bytes = sum(assets.map(({ dataUrl }) => bytesOf(dataUrl)));
    return bytes > docLimits.assetBytes
      ? { refused: 'control.builder.media.exceedsLimit' }
      : { ...doc, assets };
  };
