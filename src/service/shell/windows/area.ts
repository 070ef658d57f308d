import type { Area } from '../host/desktopHost.ts';
import type { Size } from './windowTable.ts';

/** The area moved and shrunk into the display, not below the least size while the display has room. */
export function fitInto(display: Area, area: Area, least: Size): Area {
  const w = Math.min(display.w, Math.max(least.w, area.w));
  const h = Math.min(display.h, Math.max(least.h, area.h));
  return {
    x: Math.min(Math.max(area.x, display.x), display.x + display.w - w),
    y: Math.min(Math.max(area.y, display.y), display.y + display.h - h),
    w,
    h,
  };
}

/** The largest 16:9 area in the middle of the display. */
export function largestPicture(display: Area): Area {
  const w = Math.min(display.w, Math.floor((display.h * 16) / 9));
  const h = Math.floor((w * 9) / 16);
  return {
    x: display.x + Math.floor((display.w - w) / 2),
    y: display.y + Math.floor((display.h - h) / 2),
    w,
    h,
  };
}
