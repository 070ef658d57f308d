// The pictures that a graphic carries, and what shows them.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { assetPrefix } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { texturePrefix } from '#common/document/format/style.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { sum } from '#common/lib/sum.ts';
import { bytesOf } from './capacity.ts';
import { newId } from './newId.ts';
import { type ElementVisit, walkElements } from './walk.ts';

export interface PictureUse {
  readonly assetId: string;
  readonly visit: ElementVisit;
  readonly as: 'source' | 'fill' | 'textImage' | 'mask' | 'icon';
}

/** In the order of the elements. */
export function pictureUses(doc: GraphicDoc): PictureUse[] {
  return walkElements(doc).flatMap(usesOf);
}

function usesOf(visit: ElementVisit): PictureUse[] {
  const { element } = visit;
  const { style, mask } = element;
  const uses: PictureUse[] = [];
  const add = (as: PictureUse['as'], assetId: string | undefined) => {
    if (assetId && !assetId.startsWith(texturePrefix)) uses.push({ assetId, visit, as });
  };
  if (element.type === 'image') add('source', pictureOf(element.source));
  if (element.type === 'cameraFrame') add('source', pictureOf(element.fallbackSource));
  if (style?.fill?.kind === 'image') add('fill', style.fill.assetId);
  add('textImage', style?.textImage?.assetId);
  if (mask?.kind === 'image') add('mask', mask.assetId);
  if (element.type === 'icon' && typeof element.icon === 'object')
    for (const source of Object.values(element.icon.images ?? {})) add('icon', pictureOf(source));
  return uses;
}

/** The id in the source of an image; none for those of the theme and the series. */
function pictureOf(source: string | undefined): string | undefined {
  return source?.startsWith(assetPrefix) ? source.slice(assetPrefix.length) : undefined;
}

/** A picture that is there already isn't stored twice. Elements show it as "asset:" and the id. */
export function withPicture(doc: GraphicDoc, dataUrl: string): { doc: GraphicDoc; assetId: string } {
  const { assets = [] } = doc;
  const known = assets.find((asset) => asset.dataUrl === dataUrl);
  if (known) return { doc, assetId: known.id };
  const assetId = newId('picture');
  return { doc: { ...doc, assets: [...assets, { id: assetId, dataUrl }] }, assetId };
}

/** Bytes that its pictures may still take, as if the replaced one were gone. 0 when it has as many as it may have. */
export function imageBudgetLeft({ assets = [] }: GraphicDoc, replaced?: string): number {
  const others = assets.filter(({ id }) => id !== replaced);
  if (others.length >= docLimits.assets) return 0;
  return Math.max(0, docLimits.assetBytes - sum(others.map(({ dataUrl }) => bytesOf(dataUrl))));
}

/** Pictures of the graphic that nothing in it names: not in any look, any choice or any component either. */
export const unusedPictures: (doc: GraphicDoc) => readonly string[] = oncePer(
  ({ assets = [], ...design }) => {
    if (assets.length === 0) return [];
    const words = new Set<string>();
    collectWords(design, words);
    return assets.map(({ id }) => id).filter((id) => !words.has(id) && !words.has(`asset:${id}`));
  },
);

function collectWords(value: unknown, words: Set<string>): void {
  if (typeof value === 'string') words.add(value);
  else if (Array.isArray(value)) for (const entry of value) collectWords(entry, words);
  else if (isRecord(value)) for (const entry of Object.values(value)) collectWords(entry, words);
}
