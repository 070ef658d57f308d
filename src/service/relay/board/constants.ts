/** Boards that all guests together may get in a second, the room's own connection counted with them. */
export const VIEWER_BUDGET_HZ = 40;
/** Who missed a frame is right again after this long. */
export const KEY_FRAME_MS = 10_000;
/** Between two boards written for viewers, unless everything changed. */
export const STORE_MS = 2000;
export const HISTORY_MS = 5000;
export const CHUNK_LAPS = 500;
export const CHUNKS_AT_ONCE = 4;

/** The least time between two statuses for controllers. */
export const STATUS_MS = 1000;
/** Who has just come may not listen yet: the status is said again after each of these. */
export const GREETINGS_MS = [1500, 4000];

export const MAX_INCIDENTS = 80;
