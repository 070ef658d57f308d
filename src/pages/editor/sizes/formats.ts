import {
  type CanvasSize,
  canvasSizes,
  docCanvas,
  isDefaultCanvas,
  isOnAirCanvas,
} from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';

/** "stream": it can go on air in its own size. "social": it is saved as a picture. */
export type Purpose = 'stream' | 'social';

/** By their size the names of the formats. */
const names: Readonly<Record<string, string>> = {
  '1920x1080': 'standard',
  '1080x1350': 'portrait',
  '1080x1080': 'square',
  '1080x1920': 'story',
  '2560x1080': 'ultrawide',
};

export interface Format extends CanvasSize {
  readonly id: string;
}

export const formats: readonly Format[] = canvasSizes.map((size) => ({
  ...size,
  id: names[`${size.w}x${size.h}`] ?? 'standard',
}));

export const formatOf = (doc: GraphicDoc): Format | undefined => {
  const { w, h } = docCanvas(doc);
  return formats.find((format) => format.w === w && format.h === h);
};

/** The standard size is for the stream anyway, and the small ones never are. */
export const hasPurpose = ({ w, h }: CanvasSize): boolean =>
  isOnAirCanvas({ w, h }) && !isDefaultCanvas({ canvas: { w, h } });

/** Wide screens show a race; upright ones are mostly telephones. */
export const usualPurpose = (source: GraphicDoc, { w, h }: CanvasSize): Purpose =>
  source.canvasOnAir || w > h ? 'stream' : 'social';
