// Figures of the simulator sources and of the builder that makes snapshots from what they read.

// Snapshots

/** Slices of the lap in which a car's passing times are kept. */
export const LAP_SLICES = 200;
/** A car that was not seen for longer, in seconds, may have been moved. */
export const UNSEEN_SEC = 1;
/** The lap count and the time into the lap start afresh within this many seconds of each other. */
export const LAP_COUNT_LAG_SEC = 3;
/** From a start or restart on the cars need about so many seconds to get up to racing speed. */
export const SPEEDING_UP_SEC = 15;
/** Gaps that every source lost are kept this long. */
export const GAP_HOLD_MS = 3000;
/** Cars blink out of the world; after this many seconds one has left the race track. */
export const LEFT_TRACK_SEC = 3;
/** The session clock falling back this far, in seconds, means that another event runs under the same numbers. */
export const CLOCK_RESTART_SEC = 30;

// Pit stops

/** A car that leaves pit road over the grass is still on its visit for this many seconds. */
export const PIT_GRACE_SEC = 3;
/** Cars still brake when they come onto pit road, and speed is measured over a while: from here on it is the limit. */
export const PIT_BRAKING_SEC = 3;
/** A car that never gets slower than this in its stall, in km/h, only drives through. */
export const STANDING_KPH = 5;
/** A car that lost less time than this on pit road, in seconds, while nobody saw it has not stopped. */
export const SHORTEST_STOP_SEC = 2;
/** Before pit road a car lifts, and others pass it: its place is that of so many seconds before. */
export const PIT_APPROACH_SEC = 15;
/** Laps after a stop over which places won or lost are followed. */
export const PIT_CYCLE_LAPS = 5;

// Endurance records, newest kept

export const MAX_DRIVER_CHANGES = 200;
export const MAX_STINTS_PER_CAR = 40;
export const MAX_DRIVER_BESTS = 400;

// Keys of the simulator, as virtual-key codes

/** Shows and hides the simulator's own display. */
export const TOGGLE_UI_KEY = 0x20;

// Commands to iRacing

/** Between two chat lines, so that the simulator takes each of them. */
export const CHAT_GAP_MS = 400;
/** Until the chat box takes letters; before that they would work as keys. */
export const CHAT_OPEN_MS = 100;
/** What a race administrator's line should do shows within this time. */
export const CHAT_EFFECT_MS = 8000;
export const KEPT_CHAT_LINES = 50;
/** Until the simulator's display is gone from the picture. */
export const SHOT_SETTLE_MS = 250;
/** Until the picture is taken. */
export const SHOT_TAKEN_MS = 1200;

// The thread that reads iRacing

export const READ_MS = 100;
/** Between two looks whether the simulator runs. */
export const SEARCH_MS = 2000;
export const SEARCH_TIMEOUT_MS = 1000;
/** While the simulator starts: until its next look. */
export const LOADING_MS = 500;
/** The simulator writes 60 frames a second; one that takes longer is busy. */
export const FRAME_TIMEOUT_MS = 32;
export const DIAGNOSTICS_MS = 1000;
/** The state of an event is saved this often, in case of a restart. */
export const SAVE_STATE_MS = 5000;
/** Session text that can't be used for longer than this is reported. */
export const TEXT_FAILING_MS = 10_000;

// The watch over that thread

export const WATCH_MS = 500;
/** Without a state for this long the simulator loads or hangs. */
export const STALE_MS = 3000;
/** A thread that says nothing for this long hangs; a simulator in the network is asked anew. */
export const SILENT_MS = 10_000;
/** One in the network that says nothing for this long has ended: loading a session takes less. */
export const GONE_MS = 30_000;
export const FIRST_RESTART_MS = 1000;
export const LAST_RESTART_MS = 30_000;
/** Older figures of the simulator's own load say nothing. */
export const PERF_AGE_MS = 5000;
/** Until a thread has ended by itself. */
export const STOP_MS = 1000;

// Reading iRacing

/** After the green the simulator's flag bit can be gone at once. */
export const GREEN_SHOWN_SEC = 10;
/** What ends a session first, its laps or its time, changes only after this long. */
export const BINDING_HOLD_SEC = 10;
/** The simulator writes these for "no limit". */
export const UNLIMITED_LAPS = 32767;
export const UNLIMITED_SEC = 604_800;
/** The player's pedals belong to the focused car while its engine runs as fast, give or take this. */
export const SAME_RPM = 200;
