import type { ComponentType } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';

/** Draws the document of a published graphic, for pages that have it at hand. */
export const graphicLoader = (): Promise<ComponentType<{ def: GraphicDoc }>> =>
  import('./custom/live/LiveGraphic.tsx').then((m) => m.LiveGraphic);
