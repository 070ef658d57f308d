// Times and thresholds of the runtime.

/** Graphics of a simulator that was closed, or a race that was left, go after this long. */
export const STALE_OVERLAYS_MS = 300_000;
/** After the service's start a simulator that runs has answered by then. */
export const AWAIT_RACE_MS = 3000;
export const HEALTH_MS = 1000;
/** Places that haven't changed for so long after a race stand. */
export const PLACES_STAND_SEC = 10;
export const LEAGUE_SYNC_MS = 5000;
export const DIAGNOSTICS_MS = 2000;
/** The way out goes on when a service doesn't end; the whole service has 4 s. */
export const STOP_STEP_MS = 500;

// Back to the live race

export const GO_LIVE_TRIES = 5;
export const GO_LIVE_TRY_MS = 140;
/** How long the control window says that the replay didn't come back. */
export const STALL_SHOWN_MS = 60_000;

// Telemetry that hangs

export const HANG_RESTART_MS = 30_000;
export const RESTART_COOLDOWN_MS = 60_000;
/** A simulator that comes and goes counts as attached once within this time. */
export const ATTACH_WINDOW_MS = 60_000;

// Load of the machine

/** Each look at the processors takes as long as building a snapshot of the race; the window still holds six. */
export const PERF_SAMPLE_MS = 5000;
/** While a session loads, every machine is busy. */
export const PERF_WARM_UP_MS = 30_000;
export const PERF_WINDOW_MS = 30_000;
/** In percent; the warning goes at the lower figure, so that it doesn't flicker. */
export const MACHINE_MAXED = { on: 92, off: 82 } as const;
/** The simulator's own figures: from about here on it drops frames. */
export const SIM_MAXED = { on: 97, off: 90 } as const;

// Display numbers

export const KNOWN_SIM_NUMBERS = 2000;
