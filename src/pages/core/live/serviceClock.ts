// The service's clock. What it stamps with a time can't be compared with the page's own one: on another PC that may be
// minutes off.

let aheadMs = 0;
let isHeard = false;

/** What a later frame counts for. */
const LATE_SHARE = 0.05;

/**
 * A frame is on its way for a moment: the quickest one knows best. Only when all come later, the clock has been set back,
 * or is now that of the machine at the other end of a link.
 */
export function hearServiceTime(serviceMs: number): void {
  const ms = serviceMs - Date.now();
  aheadMs = isHeard && ms < aheadMs ? aheadMs + (ms - aheadMs) * LATE_SHARE : ms;
  isHeard = true;
}

/** From the next frame on it counts anew: that may be of another service, or of a clock that was set right. */
export function renewServiceTime(): void {
  isHeard = false;
}

/** Wall clock, whole ms as everything stored expects; the page's own before the first frame. */
export function serviceNow(): number {
  return Math.round(Date.now() + aheadMs);
}
