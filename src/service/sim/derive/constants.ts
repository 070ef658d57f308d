// Figures of the per-tick derivations. Fractions are of a lap.

/** Backward moves up to this are noise of a car that stands or creeps. */
export const PCT_JITTER = 0.005;
/** Speed is measured over at most this many seconds, so it follows braking. */
export const SPEED_WINDOW_SEC = 1;
/** Below this span the measured distance is mostly noise. */
export const SPEED_MIN_SPAN_SEC = 0.25;
/** Weight of the newest speed in the smoothed one. */
export const SPEED_ALPHA = 0.3;
/** No race car is faster; such a figure comes from a jump. */
export const MAX_SPEED_KPH = 500;
/** Length of track that a ring speed is measured over, in metres: about ten slices, each known to one. */
export const RING_WINDOW_M = 200;

/** Half a second of tape; a simulator that shows the live race never sits exactly at the tape's end. */
export const LIVE_EDGE_FRAMES = 30;

/** The start of a race shuffles places; this many seconds after the green count as the start. */
export const START_WINDOW_SEC = 15;

/** Laps kept of one stint; more than any fuel load lasts. */
export const STINT_LAP_CAP = 60;
/** A lap slower than the class's by this factor was no racing lap. */
export const OUTLIER_FACTOR = 1.2;
/** Newest clean laps that the average pace is taken from. */
export const PACE_LAP_COUNT = 5;
/** Laps averaged at each end of a stint for its fall-off. */
export const FALLOFF_WINDOW = 3;
/** Two readings of one lap time may differ by rounding, in seconds. */
export const SAME_LAP_TIME_SEC = 0.0005;

/** The sectors of a lap add up to its time, give or take this many seconds. */
export const SECTOR_SUM_SEC = 0.1;
/** A lap time can come this many seconds before the place that it brings. */
export const PLACE_LAG_SEC = 5;

/** A car this little ahead of the one it is placed behind is alongside it, in seconds. */
export const ALONGSIDE_SEC = 1;
/** From the first to the last box at the speed of the race, in seconds. */
export const PIT_LANE_SEC = 8;
/** A gap that jumps by more than this many seconds from one tick to the next is checked before it is shown. */
export const GAP_JUMP_SEC = 3;
/** Ticks that a jumped or missing gap is held back; half a second. */
export const GAP_HOLD_TICKS = 5;

/** So near to the line the lap count and the lap fraction may not have changed together yet. */
export const NEAR_LINE = 0.05;
/** Cars nearer than this are side by side and keep their official order: about two metres. */
export const LIVE_ORDER_TOLERANCE = 0.001;

/** Samples further apart than this many seconds say nothing about a line crossing. */
export const SAMPLE_GAP_SEC = 1;
/** A lap count that rose is a crossing when the line was not seen within this many seconds. */
export const RISE_CONFIRM_SEC = 1;
/** The chequered flag may reach us this many seconds after the winner crossed. */
export const CROSSING_WINDOW_SEC = 5;
/** Out of the world for this many seconds: retired. */
export const RETIRED_SEC = 60;
