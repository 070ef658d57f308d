import type { ComponentType } from 'react';

/** What lies over the graphic, the lowest first; each reads `useBuilder` and `useCanvasView`. */
// biome-ignore format: one layer a line
export const canvasLayers: readonly (() => Promise<ComponentType>)[] = [
  () => import('../canvas/ElementAreas.tsx').then((module) => module.ElementAreas),
  () => import('../canvas/inPlace/InPlace.tsx').then((module) => module.InPlace),
  () => import('../toolbar/SelectionKeys.tsx').then((module) => module.SelectionKeys),
];
