import type { ComponentType } from 'react';
import type { PublishedGraphic } from './custom/usePublishedGraphics.ts';

/** Draws the document of a published graphic, for pages that have it at hand; null = such graphics can't be drawn yet. */
export const graphicLoader: (() => Promise<ComponentType<{ def: PublishedGraphic }>>) | null = null;
