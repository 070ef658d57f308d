// What kind of design a graphic is, as an operator would call it. Nobody is asked for it, so its shape tells.
import { canvasOffAir, docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { contentBounds } from '../../doc/place/contentBounds.ts';
import { soleShowTrigger } from '../../preview/race/graphicPurpose.ts';
import { type DesignType, type DesignTypeId, findDesignType } from '../../state/designTypes.ts';

/** Null where nothing speaks for one of them. */
export const typeOfGraphic: (graphic: GraphicDoc) => DesignTypeId | null = oncePer((graphic) => {
  if (canvasOffAir(graphic)) return 'social';
  const bounds = contentBounds(graphic);
  if (!bounds) return null;
  const { w, h } = docCanvas(graphic);
  if (bounds.w >= w * 0.9 && bounds.h >= h * 0.9) return 'fullScreen';
  const isTall = bounds.h > bounds.w;
  if (isTall && graphic.elements.some(({ type }) => type === 'repeater')) return 'leaderboard';
  if (soleShowTrigger(graphic)) return 'popup';
  const isLow = bounds.y + bounds.h / 2 > h * 0.66;
  return isLow && bounds.w > bounds.h * 2 ? 'lowerThird' : null;
});

/** What it is called: what it was begun as, and else what its shape tells. */
export function kindOfGraphic(graphic: GraphicDoc): DesignType | undefined {
  return findDesignType(graphic.begunAs ?? typeOfGraphic(graphic));
}
