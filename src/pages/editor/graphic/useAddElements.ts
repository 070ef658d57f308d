import { useCallback } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { addElements, type Spot } from '../doc/place/addElements.ts';
import { useBuilder } from './builder.ts';
import { canvasPlace } from './canvasPlace.ts';
import { useTextSetting } from './useTextSetting.ts';

/**
 * The one way in which panels bring new elements into the graphic: into what is seen of it, unless a spot is named.
 * False when they can't come in; the reason is shown.
 */
export function useAddElements(): (made: readonly GraphicElement[], spot?: Spot) => boolean {
  const builder = useBuilder();
  const texts = useTextSetting();
  return useCallback(
    (made, spot) => builder.change(addElements(made, { view: canvasPlace.get().view, texts, ...spot })),
    [builder, texts],
  );
}
