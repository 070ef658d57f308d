// What a graphic gets in the way of once it is switched on, for whoever switches it on.
import { isDefaultCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { regionRule } from '#common/domain/regions.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { coversOwnGraphics } from '../../../core/frame/coverTable.ts';
import { drawnParts, type OnScreenGraphic, placementOf } from './board.ts';
import { coveredBy, type PlacementContext } from './overlap.ts';
import { showConditionsOf } from './together.ts';
import type { Around } from './useOnScreen.ts';

export interface Covers {
  /** What the published version would cover once it is switched on. */
  readonly covers: readonly OnScreenGraphic[];
  /** Those of them that it would give way to. */
  readonly hiddenBy: readonly OnScreenGraphic[];
}

export function coversOnceOn(onAir: GraphicDoc | undefined, board: Around): Covers {
  const isFree = !onAir || !meetsOthers(onAir, board.config);
  const covers = isFree ? [] : coveredBy(placed(onAir, board, null), board.others);
  return { covers, hiddenBy: covers.filter(({ key }) => coversOwnGraphics(key)) };
}

/** A sting is made to cover the others, and what has a size of its own goes on air in a source of its own. */
export const meetsOthers = (doc: GraphicDoc, { stings }: SceneConfig) =>
  isDefaultCanvas(doc) && doc.begunAs !== 'sting' && !stings.designs?.some(({ id }) => id === doc.id);

export function placed(
  doc: GraphicDoc,
  { config, drawn }: Pick<Around, 'config' | 'drawn'>,
  overlayKey: string | null,
): PlacementContext {
  const key = overlayKey ?? graphicKey(doc.id);
  const { place: onPicture, scale } = placementOf(config, key);
  return {
    parts: drawnParts(doc, drawn).map(onPicture),
    region: regionRule(config, key, doc),
    scale,
    when: showConditionsOf(doc),
  };
}
