// Which part of a canvas a picture shows, and how large.
import type { CanvasSize } from '#common/document/format/canvas.ts';
import type { Rect } from '#common/lib/rects.ts';

/** Where the canvas's top left corner lies in the frame, and its scale. */
interface PictureFit {
  readonly scale: number;
  readonly x: number;
  readonly y: number;
}

/** How much of the frame a graphic alone may take. */
const ALONE = 0.84;
/** Of longer strips only the beginning is shown: whole they would be a line. */
const LONGEST = { small: 8, large: 25 } as const;
/** So little more of a strip is shown, too: it would look cut off by mistake. */
const REST = 1.25;
/** So wide a picture shows even long strips, in px. */
const LARGE = 400;
/** In a smaller one nobody can read a whole tower: it shows the top, this high for its width. */
const TINY = { width: 160, height: 0.62 } as const;

/** The whole canvas, or the part where the graphic stands, in the middle of its frame. */
export function fitPicture(room: CanvasSize, canvas: CanvasSize, drawn: Rect | null): PictureFit {
  const view = drawn ? inCanvas(drawn, canvas) : { x: 0, y: 0, ...canvas };
  const share = drawn ? ALONE : 1;
  if (!(view.w > 0 && view.h > 0)) return { scale: 0, x: 0, y: 0 };
  const longest = view.h * LONGEST[room.w < LARGE ? 'small' : 'large'];
  const w = view.w > REST * longest ? longest : view.w;
  const h = drawn && room.w < TINY.width ? Math.min(view.h, w * TINY.height) : view.h;
  const scale = Math.min((room.w * share) / w, (room.h * share) / h);
  return {
    scale,
    x: (room.w - w * scale) / 2 - view.x * scale,
    y: (room.h - h * scale) / 2 - view.y * scale,
  };
}

/** Whether the graphic has moved or grown so far that the picture must follow; figures that change don't count. */
export function isOtherView(a: Rect, b: Rect): boolean {
  const slack = 4 + Math.max(a.w, a.h) / 50;
  return [a.x - b.x, a.y - b.y, a.x + a.w - b.x - b.w, a.y + a.h - b.y - b.h].some(
    (distance) => Math.abs(distance) > slack,
  );
}

/** What stands beyond the edges isn't on air. */
function inCanvas({ x, y, w, h }: Rect, canvas: CanvasSize): Rect {
  const left = Math.max(0, x);
  const top = Math.max(0, y);
  return { x: left, y: top, w: Math.min(canvas.w, x + w) - left, h: Math.min(canvas.h, y + h) - top };
}
