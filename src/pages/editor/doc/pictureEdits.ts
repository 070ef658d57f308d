// Puts pictures into a graphic, and takes them out.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { assetPrefix, type GraphicElement, type skyIcons } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { overStyle } from '#common/document/format/paints.ts';
import type { Size } from '#common/document/format/style.ts';
import { validateAssetDataUrl } from '#common/document/validateAssetDataUrl.ts';
import { patched } from '#common/lib/patched.ts';
import { capacityOf } from './capacity.ts';
import type { Edit, Refusal } from './edit.ts';
import { activeElement, changeElements, type Selection } from './elements.ts';
import { newId } from './newId.ts';
import { imageBudgetLeft, pictureUses, unusedPictures, withPicture } from './pictures.ts';
import { addElements } from './place/addElements.ts';
import type { Spot } from './place/spot.ts';

/** What an element shows it as. "weather": in place of the icon for that sky. */
export type PicturePlace =
  'image' | 'texture' | 'textImage' | 'mask' | { readonly weather: (typeof skyIcons)[number] };

/** Why the graphic can't carry the picture. `replaced`: the one whose place it takes. */
export function pictureRefusal(doc: GraphicDoc, dataUrl: string, replaced?: string): Refusal | null {
  // Comes first, so that a file of the wrong type or size gets its own reason, however full the
  // graphic is.
  const checked = validateAssetDataUrl(dataUrl);
  if (!checked.ok)
    return {
      refused:
        checked.error === 'asset_too_large' ? 'control.builder.dropTooLarge' : 'control.builder.dropBadType',
    };
  // The replaced picture is left out, so its slot counts as free: with the full number of
  // pictures, one fewer remains here and the check on the number passes.
  const others = (doc.assets ?? []).filter(({ id }) => id !== replaced);
  // withPicture will use the stored copy again, so this takes no more room and passes even in a
  // full graphic.
  if (others.some((asset) => asset.dataUrl === dataUrl)) return null;
  // Must stand before the check on bytes: imageBudgetLeft also gives 0 when there are too many
  // pictures, and the refusal would then blame the size.
  if (others.length >= docLimits.assets)
    return { refused: 'control.builder.dropTooMany', vars: { max: docLimits.assets } };
  // A picture that fills the budget to the last byte still fits.
  return checked.bytes > imageBudgetLeft(doc, replaced)
    ? { refused: 'control.builder.image.budgetFull' }
    : null;
}

/**
 * From the place asked for to the `as` of a PictureUse. The weather has no entry, so a picture
 * shown for a sky is never offered as spare.
 */
const shownAs = { image: 'source', texture: 'fill', textImage: 'textImage', mask: 'mask' } as const;

/** The picture that another one may take the room of, if it takes its place there: nothing else names it. */
export function sparePicture(doc: GraphicDoc, selection: Selection, place: PicturePlace): string | undefined {
  const element = activeElement(doc, selection);
  const as = typeof place === 'string' && shownAs[place];
  // Elements are compared by identity, so both sides must come from the same `doc`.
  const use = pictureUses(doc).find((one) => one.visit.element === element && one.as === as);
  if (!element || !use) return undefined;
  const only = { ...selection, ids: [element.id] };
  // A trial on a copy: the picture is taken out of this one element, and if the rest of the
  // document still names it, it isn't spare.
  const without = changeElements(doc, only, (one) => withoutPicture(one, use.assetId));
  return unusedPictures(without).find((id) => id === use.assetId);
}

/** It stays, to be chosen again, as long as there is room for both. */
export function withoutSpare(doc: GraphicDoc, spare: string | undefined): GraphicDoc {
  const { assets, storage } = capacityOf(doc);
  // Measured with the new picture already in the document. Being exactly at a limit isn't over it,
  // so the old one then stays.
  const isFull = assets.used > assets.max || storage.used > storage.max;
  // Looked up again in the finished document, because the trial in sparePicture clears every place
  // of the element, while showPicture changes just one.
  if (!spare || !isFull || !unusedPictures(doc).includes(spare)) return doc;
  return patched(doc, { assets: doc.assets?.filter(({ id }) => id !== spare) });
}

/** Of several selected elements the active one shows it. */
export const showPicture =
  (dataUrl: string, place: PicturePlace): Edit =>
  (doc, { ids, listId }) => {
    // Has to be found before the change, as afterwards the element no longer names its old
    // picture.
    const spare = sparePicture(doc, { ids, ...(listId !== undefined && { listId }) }, place);
    const refused = pictureRefusal(doc, dataUrl, spare);
    if (refused) return refused;
    const { doc: next, assetId } = withPicture(doc, dataUrl);
    // The active element is the last of the selected ids.
    const active = { ids: ids.slice(-1), ...(listId !== undefined && { listId }) };
    const shown = changeElements(next, active, (element) => withShown(element, assetId, place));
    // The same document back means that no element took the picture. The original is returned
    // then, not `next`, which would carry a picture that nothing shows.
    return shown === next ? doc : withoutSpare(shown, spare);
  };

/** The very same element when it can't show a picture there. */
function withShown(element: GraphicElement, assetId: string, place: PicturePlace): GraphicElement {
  const { style = {} } = element;
  const restyle = (change: object) => patched(element, { style: overStyle(style, change) });
  // The binding goes in the same step, so the element isn't left with both a binding and a picture
  // of its own.
  if (place === 'image')
    return element.type === 'image'
      ? patched(element, { source: assetPrefix + assetId, binding: undefined })
      : element;
  if (place === 'texture') return restyle({ fill: { kind: 'image', assetId, mode: 'cover' } });
  // The order of the spread matters: "cover" is only a default that an earlier fit overrides,
  // while the new id comes last and wins.
  if (place === 'textImage')
    return element.type === 'text' || element.type === 'dataText'
      ? restyle({ textImage: { fit: 'cover', ...style.textImage, assetId } })
      : element;
  if (place === 'mask')
    return patched(restyle({ clipPath: undefined }), { mask: { kind: 'image', assetId, fit: 'cover' } });
  // Only the weather is left here. An icon that isn't an object has nowhere to keep pictures by
  // sky.
  if (element.type !== 'icon' || typeof element.icon !== 'object') return element;
  // The other skies keep their pictures; one already set for this sky is overwritten.
  const images = { ...element.icon.images, [place.weather]: assetPrefix + assetId };
  return patched(element, { icon: { ...element.icon, images } });
}

/** As an element of its own. */
export const addPicture =
  (
    dataUrl: string,
    size: Size,
    more: Partial<Pick<Extract<GraphicElement, { type: 'image' }>, 'animation' | 'name'>> = {},
    spot: Spot = {},
  ): Edit =>
  (doc, selection) => {
    const refused = pictureRefusal(doc, dataUrl);
    if (refused) return refused;
    const { doc: next, assetId } = withPicture(doc, dataUrl);
    const source = assetPrefix + assetId;
    const frame = { x: 0, y: 0, w: size.w, h: size.h };
    const image = { id: newId('image'), type: 'image', source, fit: 'contain', frame, ...more } as const;
    // Works on `next`, which carries the picture already. If a full row refuses the element, that
    // refusal is returned and `next` is dropped, so the picture isn't left behind.
    return addElements([image], spot)(next, selection);
  };

/** Whatever shows it loses it, too. */
export const removePicture =
  (assetId: string): Edit =>
  (doc) => {
    const assets = doc.assets?.filter(({ id }) => id !== assetId);
    // Equal lengths mean that there was no such picture. That holds without any assets too, where
    // both sides are undefined.
    if (assets?.length === doc.assets?.length) return doc;
    // The uses are listed once, from the original document, but each step finds its element by id
    // in the latest one. An element that shows the picture twice is visited twice, and the second
    // visit has nothing left to clear.
    return pictureUses(doc)
      .filter((use) => use.assetId === assetId)
      .reduce<GraphicDoc>(
        (next, { visit: { element, listId } }) =>
          changeElements(next, { ids: [element.id], ...(listId !== undefined && { listId }) }, (shown) =>
            withoutPicture(shown, assetId),
          ),
        patched(doc, { assets: assets?.length ? assets : undefined }),
      );
  };

/**
 * Clears every place in the element that names the picture and leaves other pictures alone.
 * removePicture applies it for good, sparePicture only as a trial.
 */
function withoutPicture(element: GraphicElement, assetId: string): GraphicElement {
  const { style, mask } = element;
  const source = assetPrefix + assetId;
  const { fill, textImage } = style ?? {};
  // A condition that fails spreads nothing, so that field stays untouched; one that holds patches
  // it with undefined, which drops it.
  const clean = patched(element, {
    ...(mask?.kind === 'image' && mask.assetId === assetId && { mask: undefined }),
    ...(style && {
      style: patched(style, {
        ...(fill?.kind === 'image' && fill.assetId === assetId && { fill: undefined }),
        ...(textImage?.assetId === assetId && { textImage: undefined }),
      }),
    }),
  });
  // A clip can't be without the picture that shows until it plays.
  if (clean.type === 'image' && clean.source === source)
    return patched(clean, { source: undefined, animation: undefined });
  // The fallback setting goes together with the picture it relied on.
  if (clean.type === 'cameraFrame' && clean.fallbackSource === source)
    return patched(clean, { fallbackSource: undefined, fallback: undefined });
  if (clean.type !== 'icon' || typeof clean.icon !== 'object') return clean;
  // The same picture may stand for several skies, and all of them are dropped. With none left,
  // `images` itself goes rather than staying as an empty object.
  const images = Object.entries(clean.icon.images ?? {}).filter(([, shown]) => shown !== source);
  return patched(clean, {
    icon: patched(clean.icon, { images: images.length > 0 ? Object.fromEntries(images) : undefined }),
  });
}

/** Everything that showed the old one shows the new one. */
export const replacePicture =
  (assetId: string, dataUrl: string): Edit =>
  (doc) => {
    if (!doc.assets?.some(({ id }) => id === assetId)) return doc;
    // Passed as the replaced one, so only the other pictures count against the limits.
    const refused = pictureRefusal(doc, dataUrl, assetId);
    if (refused) return refused;
    // Only the data changes. The id stays, so no element has to be touched.
    return {
      ...doc,
      assets: doc.assets.map((asset) => (asset.id === assetId ? { ...asset, dataUrl } : asset)),
    };
  };
