import { createContext } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';

export interface ElementFilter {
  excludes(element: GraphicElement): boolean;
  /** Called before the element's states are looked at. */
  adjust(element: GraphicElement): GraphicElement;
  /** Where hidden elements are revealed: not this one. */
  keepsBack?(element: GraphicElement): boolean;
}

/** What a host around a graphic leaves out of it, or draws differently. */
export const ElementFilterContext = createContext<ElementFilter | null>(null);
