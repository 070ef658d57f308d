import type { Frame, Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';

/** The frame in the shape of the picture, around the same middle. Its shorter side stays; it fits into the box. */
export function fitFrameToImage<F extends Frame>(frame: F, picture: Size, box: Size): F {
  const { x, y, w, h } = frame;
  if (!(picture.w > 0 && picture.h > 0 && w > 0 && h > 0)) return frame;
  const ratio = picture.w / picture.h;
  const keepsHeight = w > h || (w === h && ratio >= 1);
  const wanted = keepsHeight ? { w: h * ratio, h } : { w, h: w / ratio };
  const by = Math.min(1, box.w / wanted.w, box.h / wanted.h);
  const size = { w: Math.max(1, Math.round(wanted.w * by)), h: Math.max(1, Math.round(wanted.h * by)) };
  const middle = { x: Math.round(x + (w - size.w) / 2), y: Math.round(y + (h - size.h) / 2) };
  const wasInside = x >= 0 && y >= 0 && x + w <= box.w && y + h <= box.h;
  const corner = wasInside
    ? { x: clamp(middle.x, 0, box.w - size.w), y: clamp(middle.y, 0, box.h - size.h) }
    : middle;
  return { ...frame, ...corner, ...size };
}
