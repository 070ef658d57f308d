/*
 * Builds the readable names under which uploaded pictures and their uses are listed. The two
 * exported functions take the uses found in the document, a translator and, for a use, a function
 * that names layers; they return plain text and change nothing.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import { assetPrefix, type GraphicElement } from '#common/document/format/elements.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { PictureUse } from '../../doc/pictures.ts';

/** After the first named layer that shows it, else by its number. */
export function pictureName(uses: readonly PictureUse[], index: number, t: Translate): string {
  // A name of blanks trims to an empty string, which find(Boolean) passes over like a missing one.
  // With no name left, the picture at index 0 is called by number 1.
  const named = uses.map(({ visit }) => visit.element.name?.trim()).find(Boolean);
  return named ?? t('control.builder.assets.graphicN', { n: index + 1 });
}

/**
 * Has no entry for icon, because labelOfUse handles that case before it looks in here.
 */
const kinds = { source: 'refSource', fill: 'refFill', textImage: 'refTextImage', mask: 'refMask' } as const;

/** "Logo - picture in the row of Running order". */
export function labelOfUse(
  doc: GraphicDoc,
  { visit: { element, listId }, as, assetId }: PictureUse,
  nameOf: (element: GraphicElement) => string,
  t: Translate,
): string {
  const kind =
    as === 'icon'
      ? t('control.builder.assets.refIcon', { bucket: skyOf(element, assetId, t) })
      : t(`control.builder.assets.${kinds[as]}`);
  // The type is checked along with the id, so the row part is added only when listId belongs to a
  // repeater of this document.
  const list = doc.elements.find(({ id, type }) => id === listId && type === 'repeater');
  const row = list ? ` ${t('control.builder.assets.refInRow', { name: nameOf(list) })}` : '';
  return `${nameOf(element)} - ${kind}${row}`;
}

/** The weather in which the icon shows it. */
function skyOf(element: GraphicElement, assetId: string, t: Translate): string {
  const images =
    element.type === 'icon' && typeof element.icon === 'object' ? element.icon.images : undefined;
  // Compares whole sources, prefix included, and takes the first key that matches; if two keys
  // show the same picture, only the first is named. No match gives an empty text.
  const sky = Object.entries(images ?? {}).find(([, source]) => source === assetPrefix + assetId)?.[0];
  return sky === undefined ? '' : t(`control.builder.inspector.weatherBucket.${sky}`);
}
