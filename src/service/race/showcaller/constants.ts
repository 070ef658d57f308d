// Figures of the show-caller. Fractions are of a lap; seconds run on the session clock unless a name says otherwise.

/** The session clock may step back this far without having been started afresh. */
export const REWIND_SEC = 2;
/** Pages get a new picture at most this often. */
export const BUILD_SEC = 0.2;
export const BIG_FIELD_BUILD_SEC = 0.5;
/** So many bad frames in a row mean that the state is spoilt, not the frame. */
export const FAILURES_TO_RESET = 5;
export const WARNING_INTERVAL_MS = 60_000;
/** Faults on purpose fill this much of each minute: enough frames for a reset. */
export const PURPOSE_FAULT_SEC = 1;
/** For a class in which nobody has a lap time yet. */
export const DEFAULT_LAP_SEC = 90;

/** Cars that stand or creep drift back this far. */
export const BACKWARD_TOLERANCE = 0.02;
/** No car laps in less than eight seconds; a longer way between two frames is a jump. */
export const TOP_LAPS_PER_SEC = 0.125;
/** A single frame may always show this much, however short it was. */
export const LEAST_JUMP = 0.02;
/** Between samples further apart nobody knows when a line was crossed. */
export const SAMPLE_GAP_SEC = 1;
/** Away for longer, a car has ended its lap. */
export const GONE_SEC = 3;
/** Here the lap count can't lag behind the line. */
export const MID_LAP = { from: 0.3, to: 0.7 };

/** A sector or lap slower than the class's best by this factor is no attempt. */
export const ABORT_FACTOR = 1.07;
export const ABORT_SLACK_SEC = 1;
/** Slow corners early in a sector put a fast car this far behind an even pace, as a share of the sector's time. */
export const UNEVEN_PACE = 0.1;
/** The simulator posts a new best lap within this time, or there is none. */
export const PENDING_SEC = 5;
/** If it does so later after all, the result is put right. */
export const LATE_SEC = 30;
/** A best lap that nobody was seen to drive counts once it has stood this long. */
export const SETTLE_SEC = 3;
/** Simulators time to a ten-thousandth; less is rounding. */
export const SAME_TIME_SEC = 0.00005;
/** Our own timing may differ this much from the simulator's. */
export const TIMING_ERROR_SEC = 0.5;

/** A car that has not covered this much stands. */
export const MOVED = 0.001;
/** It stands for this long before it is called stopped: a spin that is caught is over by then. */
export const STANDSTILL_SEC = 2.5;
/** On a very long lap `MOVED` takes a while: a slow corner is driven at more than an eighth of the sector's pace. */
export const SLOWEST_CORNER = 8;
/** Out of the world from the track for this long: the driver has given up the lap. Less than `GONE_SEC`. */
export const VANISHED_SEC = 2;
/** How long a stopped car is shown; a tow within this time is still told. */
export const STOP_HOLD_SEC = 15;
/** Session times are sums of frames. */
export const CLOCK_TOLERANCE_SEC = 0.001;

/** Events whose practice is remembered, and sessions whose bests are. */
export const KEPT_PRACTICE = 8;
export const KEPT_SESSIONS = 8;
/** Unchanged bests are saved again after this time, so that the file knows how far the session was. */
export const SAVE_SEC = 30;
export const WRITE_DELAY_MS = 1000;
