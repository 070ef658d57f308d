/** The optional module that sends pictures as an NDI source. */
export const NDI_MODULE = 'qor-ndi-sender';

/** The hidden browser has to start first. */
export const LOAD_MS = 15_000;
export const WATCH_MS = 1000;
/** Above the pace without receivers, so that a page that rests isn't asked all the time. */
export const REPAINT_AFTER_MS = 2000;
export const STALL_MS = 5000;
/** Without receivers the page paints once a second. */
export const IDLE_STALL_FACTOR = 4;
/** After it earlier failures no longer count. */
export const HEALTHY_MS = 30_000;
export const FIRST_RETRY_MS = 1000;
export const LAST_RETRY_MS = 60_000;
export const EMPTY_FRAMES_LOG_MS = 60_000;

/** So long a receiver waits at most for a whole picture. */
export const KEYFRAME_MS = 5000;
/** A sender that nobody listens to takes a second for each picture. */
export const SEND_STALL_MS = 3000;
export const READY_MS = 10_000;
export const STOP_MS = 2000;

export const STATS_MS = 1000;
export const TICK_MS = 250;
/** A still page goes out so often. */
export const REPEAT_MS = 1000;
