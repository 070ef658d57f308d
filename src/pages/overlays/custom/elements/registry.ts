// Where the code of each type of element stands. A graphic loads only the types that it has.
import type { ComponentType, ReactNode } from 'react';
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
  /** For the elements that stand inside of it; each shows as long as its condition holds. */
  drawChild: DrawElement;
}

export type DrawElement = (
  el: GraphicElement,
  assets: Assets,
  staggerMs?: number,
  exiting?: boolean,
) => ReactNode;

// biome-ignore format: one kind a line
export const elementLoaders: { readonly [K in ElementKind]: () => Promise<ComponentType<ElementProps<K>>> } = {
  builtinScene: () => import('../engine/BuiltinSceneElement.tsx').then((m) => m.BuiltinSceneElement),
  cameraFrame: () => import('./CameraFrameElement.tsx').then((m) => m.CameraFrameElement),
  carRender: () => import('./carRender/CarRenderElement.tsx').then((m) => m.CarRenderElement),
  chart: () => import('./chart/ChartElement.tsx').then((m) => m.ChartElement),
  dataText: () => import('./DataTextElement.tsx').then((m) => m.DataTextElement),
  driverPhoto: () => import('./DriverPhotoElement.tsx').then((m) => m.DriverPhotoElement),
  engine: () => import('../engine/EngineElement.tsx').then((m) => m.EngineElement),
  flag: () => import('./FlagElement.tsx').then((m) => m.FlagElement),
  icon: () => import('./icon/IconElement.tsx').then((m) => m.IconElement),
  image: () => import('./ImageElement.tsx').then((m) => m.ImageElement),
  nationFlag: () => import('./NationFlagElement.tsx').then((m) => m.NationFlagElement),
  panel: () => import('./PanelElement.tsx').then((m) => m.PanelElement),
  progress: () => import('./ProgressElement.tsx').then((m) => m.ProgressElement),
  repeater: () => import('../lists/RepeaterElement.tsx').then((m) => m.RepeaterElement),
  sectors: () => import('./SectorsElement.tsx').then((m) => m.SectorsElement),
  stack: () => import('../shapes/StackElement.tsx').then((m) => m.StackElement),
  text: () => import('./TextElement.tsx').then((m) => m.TextElement),
  ticker: () => import('../lists/TickerElement.tsx').then((m) => m.TickerElement),
  trackMap: () => import('./TrackMapElement.tsx').then((m) => m.TrackMapElement),
  tyre: () => import('./TyreElement.tsx').then((m) => m.TyreElement),
  vector: () => import('../shapes/VectorElement.tsx').then((m) => m.VectorElement),
};

const engineTypes: ReadonlySet<string> = new Set(engineElementTypes);

export function elementKind(type: ElementType): ElementKind {
  return engineTypes.has(type) ? 'engine' : (type as ElementKind);
}
