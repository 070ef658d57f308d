/** How often the scene is looked at for other cameras. */
export const REFRESH_MS = 1000;
/** After each question of the settings the cameras stay ready for the next. */
export const SETUP_HOLD_MS = 30_000;
/** The hidden browser has to start first. */
export const LINK_WAIT_MS = 8000;
export const ENUMERATE_WAIT_MS = 3000;
export const RECOVERY_WAIT_MS = 12_000;
export const RECOVERY_POLL_MS = 250;
/** One camera may need 5 s to open, 5 s for its first picture and 2 s for another. */
export const snapshotWaitMs = (devices: number) => 5000 + 13_000 * devices;
export const MOST_SHOTS = 32;
export const MOST_IMAGE_LENGTH = 512 * 1024;

/** Pictures that are encoded at once: graphics cards allow few, and the stream needs its own. */
export const ENCODER_CAP = 6;
export const MOST_CANDIDATES = 32;
/** Offers in quick succession; a page that is still busy then is asked on, with time to answer. */
export const QUICK_OFFERS = 5;
export const ANSWER_WAIT_MS = 3000;
export const BUSY_ANSWER_WAIT_MS = 15_000;
export const UNDELIVERED_RETRY_MS = 500;

/** After the page with the cameras has died. */
export const RECREATE_MS = 2000;
/** After it couldn't be opened at all. */
export const LOAD_RETRY_MS = 30_000;
/** The page lets go of all cameras. */
export const LET_GO_MS = 300;
/** The browser starts another process for them. */
export const CAPTURE_RESTART_MS = 500;
