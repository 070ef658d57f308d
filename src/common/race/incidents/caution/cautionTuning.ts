// When a car is held to have brought out a caution. Times in session seconds.

/** Parts of the lap, each with a usual speed. */
export const BINS = 50;
/** A share of the usual speed; less is slow. */
export const SLOW_FACTOR = 0.6;
/** km/h; no car drives so slowly by choice. */
export const STOP_KPH = 10;
/** A car that is slow for less has only lifted. */
export const SLOW_HOLD_SEC = 1.5;
/** Race control needs a while to see it: most yellows come within this time. */
export const CAUSE_WINDOW_SEC = 20;
/** So soon after a stage the yellow is for its end: nobody has brought it out. */
export const STAGE_YELLOW_SEC = 15;
/** A car that must be repaired may be told so just after the yellow. */
export const MEATBALL_LEAD_SEC = 5;
/** A car may be gone that long before its incident is found. */
export const PRESENCE_MARGIN_SEC = 3;

/** So long before the yellow, or after it, a car leaves because of what happened. */
export const EARLY_LEAVE_SEC = 20;
export const LATE_LEAVE_SEC = 20;
export const SLOW_BEFORE_LEAVE_SEC = 20;
/** Connections blink: who is back sooner never left. */
export const LEAVE_CONFIRMED_SEC = 5;

/** Cars that fell behind so long before the yellow and lost it so soon after it are the likely cause. */
export const FALLING_WINDOW_SEC = 10;
export const LIKELY_WAIT_SEC = 8;
export const LIKELY_COUNT = 3;
/** Shares of a car's usual pace beside the field. */
export const FALLING_RATIO = 0.85;
/** Well below the pace car's speed: the head of the field slows down behind it before the others do. */
export const FAR_SLOWER_RATIO = 0.25;
/** A car that falls for longer than that has a new usual pace; it settles with this time constant. */
export const NORM_HOLD_SEC = 20;
export const NORM_SETTLES_SEC = 30;
/** Of a new speed in the usual one. */
export const REFERENCE_WEIGHT = 0.2;

/** Longer than any window that reads the marks. */
export const MARK_LIFE_SEC = 60;
/** A cause that isn't known by then stays unknown. */
export const CONTEXT_LIFE_SEC = 60;
