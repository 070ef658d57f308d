import { clamp } from '#common/lib/clamp.ts';
import type { Rect } from '#common/lib/rects.ts';
import { filledText, int, list, oneOf, orNull, positiveId, record, type ValueOf } from '../section.ts';

export const FRAME = { w: 1920, h: 1080 } as const;
/** Smaller windows show nothing that a viewer could make out. */
export const MIN_WINDOW_SIDE = 64;
export const MAX_FRAME_WINDOWS = 4;

/** The rectangle in whole pixels, moved and cut so that it lies inside the picture. */
export function clampFrameWindow<R extends Rect>(rect: R): R {
  const whole = (value: number): number => (Number.isFinite(value) ? Math.round(value) : 0);
  const w = clamp(whole(rect.w), MIN_WINDOW_SIDE, FRAME.w);
  const h = clamp(whole(rect.h), MIN_WINDOW_SIDE, FRAME.h);
  return { ...rect, x: clamp(whole(rect.x), 0, FRAME.w - w), y: clamp(whole(rect.y), 0, FRAME.h - h), w, h };
}

const pixels = int(0, -FRAME.w, FRAME.w);

const frameWindow = record(
  {
    x: pixels,
    y: pixels,
    w: pixels,
    h: pixels,
    /** "transparent" = the race shows through. */
    source: oneOf(['transparent', 'driverCam', 'crewCam']),
    /** Of a driver's camera, and of one of the crew: each stays chosen while the window shows something else. */
    custId: orNull(positiveId()),
    crewId: orNull(filledText(64)),
  },
  clampFrameWindow,
);
export type FrameWindow = ValueOf<typeof frameWindow>;

/** Holes in an advert through which the race or a camera shows. */
export const frameWindows = list(frameWindow, { max: MAX_FRAME_WINDOWS });
