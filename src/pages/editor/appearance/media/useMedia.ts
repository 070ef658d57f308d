import type { GraphicElement } from '#common/document/format/elements.ts';
import { activeElement, type ElementPatch, patchElements } from '../../doc/elements.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';

interface Media<E> {
  readonly element: E;
  /** Changes with the same mark are one step. */
  readonly change: (patch: ElementPatch, mark?: string) => void;
  /** Shows a change without making it; null ends that. */
  readonly tryOut: (patch: ElementPatch | null) => void;
}

/** The selected photo, camera or car; null when it is something else. */
export function useMedia<T extends GraphicElement['type']>(
  ...types: readonly T[]
): Media<Extract<GraphicElement, { type: T }>> | null {
  const builder = useBuilder();
  const element = useGraphic((draft, { selection }) => activeElement(draft, selection));
  if (!element || !types.some((type) => type === element.type)) return null;
  return {
    element: element as Extract<GraphicElement, { type: T }>,
    change: (patch, mark) => void builder.change(patchElements(patch), mark),
    tryOut: (patch) => builder.tryOut(patch && patchElements(patch)),
  };
}
