// Figures of the simulator sources and of the builder that makes snapshots from what they read.

// Snapshots

/** Slices of the lap in which a car's passing times are kept. */
export const LAP_SLICES = 200;
/** A car that was not seen for longer, in seconds, may have been moved. */
export const UNSEEN_SEC = 1;
/** The lap count and the time into the lap start afresh within this many seconds of each other. */
export const LAP_COUNT_LAG_SEC = 3;
/** Gaps that every source lost are kept this long. */
export const GAP_HOLD_MS = 3000;
/** Cars blink out of the world; after this many seconds one has left the race track. */
export const LEFT_TRACK_SEC = 3;
/** The session clock falling back this far, in seconds, means that another event runs under the same numbers. */
export const CLOCK_RESTART_SEC = 30;

// Pit stops

/** A car that leaves pit road over the grass is still on its visit for this many seconds. */
export const PIT_GRACE_SEC = 3;
/** A car that never gets slower than this in its stall, in km/h, only drives through. */
export const STANDING_KPH = 5;
/** Laps after a stop over which places won or lost are followed. */
export const PIT_CYCLE_LAPS = 5;

// Endurance records, newest kept

export const MAX_DRIVER_CHANGES = 200;
export const MAX_STINTS_PER_CAR = 40;
export const MAX_DRIVER_BESTS = 400;

// Keys of the simulator, as virtual-key codes

/** Shows and hides the simulator's own display. */
export const TOGGLE_UI_KEY = 0x20;
/** Null: no key is known that returns a replay to live, so the director does it. */
export const GO_LIVE_KEY: number | null = null;
