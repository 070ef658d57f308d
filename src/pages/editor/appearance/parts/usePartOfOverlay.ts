/*
 * Gives the pane what is set for a part, what the canvas really draws, and the functions that
 * change, try out or reset it. Set values come straight from the element, drawn ones from
 * measuring the page, and writing goes through setPartStyle to the builder.
 */
import { useEffect, useState } from 'react';
import type { GraphicElement, PartStyles } from '#common/document/format/elements.ts';
import type { Declarations } from '../../../core/theme/cssRules.ts';
import type { SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { measurePart } from '../../style/parts/measurePart.ts';
import { clearedPatch, type PartPatch, type PartStyle } from '../../style/parts/partStyle.ts';
import { setPartStyle } from './setPartStyle.ts';

const none: Declarations = {};

/** How the overlay of this graphic draws the part, and the way back to how the look does. */
export function usePartOfOverlay(
  element: GraphicElement,
  slot: SurfaceSlot,
): PartStyle & { readonly reset: () => void } {
  const builder = useBuilder();
  const styles: PartStyles = ('partStyles' in element && element.partStyles) || {};
  // The even variant is kept in the same record under its own id: a slot 'row' would have
  // 'row:even' beside it.
  const evenId = `${slot.id}:even`;
  const { [slot.id]: declared = none, [evenId]: even = none } = styles;
  const [drawn, setDrawn] = useState<Declarations>(none);
  // Measures again whenever the element or the slot changes. The cleanup cancels a frame still
  // waiting, so an outdated measurement can't overwrite a newer one.
  useEffect(() => {
    // The canvas follows the graphic with its next frame.
    const frame = requestAnimationFrame(() => {
      const root = document.querySelector(`.cv-picture [data-el="${CSS.escape(element.id)}"]`);
      setDrawn(measurePart(root, slot.selector));
    });
    return () => cancelAnimationFrame(frame);
  }, [element, slot]);

  // The mark carries the part's id, so the same property changed on two parts doesn't merge into
  // one step.
  const write = (id: string) => (patch: PartPatch, mark?: string) =>
    void builder.change(setPartStyle({ [id]: patch }), mark && `part:${id}:${mark}`);
  return {
    declared,
    even,
    drawn,
    set: write(slot.id),
    setEven: write(evenId),
    tryOut: (patch, isEven) => builder.tryOut(patch && setPartStyle({ [isEven ? evenId : slot.id]: patch })),
    // Both variants are cleared in a single edit, so a reset is one change.
    reset: () =>
      void builder.change(setPartStyle({ [slot.id]: clearedPatch(declared), [evenId]: clearedPatch(even) })),
  };
}
