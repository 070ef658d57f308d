export const CAMERA_OPEN_MS = 5000;
export const FIRST_FRAME_MS = 5000;
/** Without a picture for so long a camera is stalled. */
export const STALLED_MS = 1000;
export const WATCHDOG_MS = 250;
export const FRAME_POLL_MS = 100;
/** The first retry of a camera that failed, and each later one. */
export const RETRIES_MS = [10_000, 30_000] as const;
export const SELF_TEST_MS = 3000;
export const STATS_MS = 2000;
export const SNAPSHOT_FRAME_MS = 2000;
export const SNAPSHOT_WIDTH = 320;
export const MOST_SNAPSHOT_HEIGHT = 640;
export const SNAPSHOT_QUALITY = 0.7;
