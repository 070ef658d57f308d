// The sizes that custom graphics are drawn for. Most are pictures for social media; three also fit a stream.
import { isRecord } from '../../lib/isRecord.ts';

export interface CanvasSize {
  readonly w: number;
  readonly h: number;
}

export const defaultCanvas: CanvasSize = { w: 1920, h: 1080 };
export const ultrawideCanvas: CanvasSize = { w: 2560, h: 1080 };

const onAirCanvases: readonly CanvasSize[] = [defaultCanvas, { w: 1080, h: 1920 }, ultrawideCanvas];
export const canvasSizes: readonly CanvasSize[] = [
  defaultCanvas,
  { w: 1080, h: 1350 },
  { w: 1080, h: 1080 },
  { w: 1080, h: 1920 },
  ultrawideCanvas,
];

interface CanvasDoc {
  readonly canvas?: unknown;
  /** The operator wants it on air in its own size. */
  readonly canvasOnAir?: unknown;
}

/** Some screens don't show what lies nearer to the edge of the picture, px. */
export const safeMargin = ({ w, h }: CanvasSize): number => Math.round(Math.min(w, h) * 0.05);

export function isCanvasSize(value: unknown): value is CanvasSize {
  return isOneOf(canvasSizes, value);
}

export function isOnAirCanvas(value: unknown): value is CanvasSize {
  return isOneOf(onAirCanvases, value);
}

export function docCanvas({ canvas }: CanvasDoc): CanvasSize {
  return isRecord(canvas) && typeof canvas.w === 'number' && typeof canvas.h === 'number'
    ? { w: canvas.w, h: canvas.h }
    : defaultCanvas;
}

export function isDefaultCanvas(doc: CanvasDoc): boolean {
  const { w, h } = docCanvas(doc);
  return w === defaultCanvas.w && h === defaultCanvas.h;
}

/** Whether the graphic can't go on air because of its size. */
export function canvasOffAir(doc: CanvasDoc): boolean {
  return !isDefaultCanvas(doc) && !(doc.canvasOnAir === true && isOnAirCanvas(docCanvas(doc)));
}

function isOneOf(sizes: readonly CanvasSize[], value: unknown): boolean {
  if (!isRecord(value) || Object.keys(value).some((key) => key !== 'w' && key !== 'h')) return false;
  return sizes.some(({ w, h }) => value.w === w && value.h === h);
}
