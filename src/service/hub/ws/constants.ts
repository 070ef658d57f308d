// Limits of the hub's connections. A broadcast has some thirty pages.

export const MAX_CLIENTS = 256;
/** Those who may change nothing leave the rest of the places to the show's own pages. */
export const MAX_GUESTS = 192;

/** Each frame of a client takes a token; the bucket fills again by so many a second. */
export const TOKENS = 200;
export const TOKENS_PER_SEC = 100;

/** A client with more unsent bytes misses frames until its buffer has drained. */
export const SEND_BUFFER_BYTES = 8 * 1024 * 1024;

export interface FrameLimits {
  readonly bytes: number;
  /** Numbers, texts, lists and so on: reading takes time for each of them. */
  readonly values: number;
  /** Beyond this the socket itself gives up, and with it the connection. */
  readonly socketBytes: number;
}

const MIB = 1024 * 1024;
/** Larger frames are dropped: a theme with its pictures fits, and a configuration with all saved looks. */
export const OPERATOR_FRAMES: FrameLimits = { bytes: 4 * MIB, values: 200_000, socketBytes: 16 * MIB };
/** Who may change nothing only subscribes, tells what it shows and answers cameras. It must not hold up the show. */
export const GUEST_FRAMES: FrameLimits = { bytes: 96 * 1024, values: 1000, socketBytes: MIB };

/** A client that doesn't answer from one beat to the next is gone: a dead source must not keep a show "live". */
export const HEARTBEAT_MS = 15_000;

/** Different programs, overlays and sizes that are told apart. */
export const MAX_OBS_ENTRIES = 64;

/** Graphics that one page may show, or want a place for; the program page shows all there are. */
export const MAX_CLAIMS = 256;

/** Waiting graphics give up, and changed settings take hold, within this time. */
export const REGION_TICK_MS = 500;

/** How long a browser source that was closed may take to come back before its advert counts as over. */
export const BUMPER_GRACE_MS = 10_000;
/** Added to the length of an advert: videos take a moment to begin. */
export const BUMPER_TAIL_MS = 1500;

/** Long enough for a pop-up to come, be read and go. */
export const TEST_SIGNAL_MS = 8000;
