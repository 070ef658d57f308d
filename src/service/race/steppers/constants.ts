// Figures of what is counted along a race. Fractions are of a lap.

/** No track is lapped faster, in seconds: more laps in less time are a jump of the reading. */
export const MIN_LAP_SEC = 8;
/** A doubtful leader lap is waited out for this many seconds. */
export const LAP_HOLD_SEC = 5;
/** Cars this near on the road run together. */
export const PACK_PROXIMITY = 0.1;

/** A caution that is waved off and thrown again within this many seconds is one caution. */
export const CAUTION_SPACING_SEC = 20;

/** More leaders than a field has drivers. */
export const MAX_LEADERS = 80;
export const MAX_LAP_RUNS = 500;
/** A lap that two cars may have led waits this many seconds for the official order. */
export const CREDIT_WAIT_SEC = 2;
/** The results tell of a completed lap up to this many seconds after the line. */
export const RESULTS_LAG_SEC = 1;
/** Cars that cross the line within this many seconds of each other may be told apart wrongly. */
export const TIE_SEC = 0.05;
/** A car further beyond the line than this many seconds crossed it too long ago to judge a tie. */
export const FRESH_CROSSING_SEC = 1;

export const MAX_PIT_LOG = 256;

/** Laps kept of each car by the lap recorder. */
export const MAX_LAP_ROWS = 200;
export const MAX_CHART_CARS = 80;
/** Laps of lap times on the chart. */
export const LAP_TIME_WINDOW = 60;
/** Whoever is further behind the leader has no line in the chart of lap times. */
export const MOST_LAPS_BEHIND = 240;
/** A higher lap number is a broken reading. */
export const MAX_LAP_NUMBER = 10_000;
/** Frames further apart than this many seconds may hide crossings. */
export const FRAME_GAP_SEC = 2;
/** The lap count may rise this many seconds before or after the crossing. */
export const COUNT_LAG_SEC = 1;
/** Laps whose crossings are kept: further behind, places change no more. */
export const LEDGER_LAPS = 8;

/** Laps down and the car foreseen for the free pass must hold for this many seconds. */
export const FREE_PASS_CONFIRM_SEC = 3;
/** A longer step between two frames counts as this many seconds. */
export const MAX_STEP_SEC = 1;
/** More passes in one frame are a new running order, not racing. */
export const MAX_SWAPS = 3;
