// Where the code of each type of element stands. A graphic loads only the types that it has.
import type { ComponentType } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, SceneElement } from '#common/document/format/elements.ts';
import {
  type ElementType,
  type EngineElementType,
  engineElementTypes,
} from '#common/document/format/elementTypes.ts';

export type Assets = NonNullable<GraphicDoc['assets']>;

/** All elements that draw a built-in overlay are of one kind. */
export type ElementKind = Exclude<ElementType, EngineElementType> | 'engine';

export interface ElementProps<K extends ElementKind> {
  el: K extends 'engine' ? SceneElement : Extract<GraphicElement, { readonly type: K }>;
  assets: Assets;
  /** How much later than the graphic it comes in. */
  staggerMs: number;
  /** It plays its exit. */
  exiting: boolean;
}

// biome-ignore format: one kind a line
export const elementLoaders: { readonly [K in ElementKind]?: () => Promise<ComponentType<ElementProps<K>>> } = {
  text: () => import('./TextElement.tsx').then((m) => m.TextElement),
};

const engineTypes: ReadonlySet<string> = new Set(engineElementTypes);

export function elementKind(type: ElementType): ElementKind {
  return engineTypes.has(type) ? 'engine' : (type as ElementKind);
}
