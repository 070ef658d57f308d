// Figures of the files that outlive a restart, and of the laps kept in memory.

/** Files of one kind that stay; a league weekend makes about ten. */
export const KEPT_FILES = 20;
/** The largest field that any simulator sends. */
export const REPORT_CARS = 64;
/** Entries of one list in a saved event: far above the driver changes of 60 cars in a 24-hour race. */
export const SAVED_LIST_ENTRIES = 20_000;
/** A crash may lose this much of the event's state. */
export const EVENT_SAVE_DELAY_MS = 1000;
/** What happened longer ago belongs to another event on the same track. */
export const LISTS_EXPIRE_MS = 12 * 3600 * 1000;
/** A finish report is written again at most this often while the order still settles. */
export const REPORT_INTERVAL_MS = 2000;
/** A finish that nobody confirmed within a week is forgotten. */
export const FINISHES_EXPIRE_MS = 7 * 24 * 3600 * 1000;

/** No sector is shorter. Laps that end within this time cost one write to the disk. */
export const LAP_SAMPLE_MS = 1000;
/** Newest laps that a follower can be sent one by one; one further behind gets everything. */
export const CHANGE_RING_ROWS = 4096;
/** Rows a lap log may hold beyond those that count, so that it is not written anew with every lap. */
export const LAP_LOG_SLACK_ROWS = 2000;
