// Figures of race control. Seconds are those of the session clock.

/** A flag that flickers gives one cue, not several. */
export const CUE_SPACING_SEC = 5;
/** A restart that came while the simulator was away for longer is no news any more. */
export const FRESH_SEC = 3;
/** The white flag and the leader's lap count announce the same final lap, not always in the same moment. */
export const FINAL_LAP_SPACING_SEC = 30;

/** Slower than a walk. */
export const STOPPED_KPH = 5;
/** Slower than any corner of any track. */
export const SLOW_KPH = 50;
/** A car that runs wide or brakes late is no danger yet; one that goes on for this long is. */
export const DWELL_SEC = { offTrack: 1.5, stopped: 2, slow: 3 } as const;
/** A sector stays yellow for this long after the last car got going, in case it stops again. */
export const ZONE_CLEAR_SEC = 3;

/** The session clock may fall back a little between the steward's line and the car's flag. */
export const CLOCK_SLACK_SEC = 1;

/** The newest stay. Pages get these lists twice a second, so they must not grow through a 24-hour race. */
export const KEPT_CUES = 120;
export const KEPT_PENALTIES = 300;
/** All that a page can still offer: it keeps 200 rulings and 40 penalties. */
export const KEPT_OFFERS = 240;
