import type { Rect } from '../frame/covers.tsx';

export interface StageBox {
  readonly w: number;
  readonly h: number;
}

/** Where the stage's top left corner lies in the window, and its scale. */
export interface StageFit {
  readonly scale: number;
  readonly x: number;
  readonly y: number;
}

/** The whole canvas, as large as the window allows. */
export function fitCanvas(room: StageBox, box: StageBox): StageFit {
  return { scale: Math.min(room.w / box.w, room.h / box.h) || 1, x: 0, y: 0 };
}

/** The overlay alone, as large as the window allows. */
export function fitOverlay(room: StageBox, overlay: Rect): StageFit | null {
  const scale = Math.min(room.w / overlay.w, room.h / overlay.h);
  return scale > 0 ? { scale, x: -scale * overlay.x, y: -scale * overlay.y } : null;
}
