// The service's clock. What it stamps with a time can't be compared with the page's own one: on another PC that may be
// minutes off.

let aheadMs = 0;
let isHeard = false;

/** A frame is on its way for a moment: the quickest one knows best. */
export function hearServiceTime(serviceMs: number): void {
  const ms = serviceMs - Date.now();
  aheadMs = isHeard ? Math.max(aheadMs, ms) : ms;
  isHeard = true;
}

/** From the next frame on it counts anew: that may be of another service, or of a clock that was set right. */
export function renewServiceTime(): void {
  isHeard = false;
}

/** Wall clock, ms; the page's own before the first frame. */
export function serviceNow(): number {
  return Date.now() + aheadMs;
}
