/** How often the room tells the backend that it is alive. */
export const HEARTBEAT_MS = 30_000;
/** Asks for a new token this long before the old one ends: several heartbeats, as one may be lost. */
export const REFRESH_LEAD_MS = 120_000;

/** More boards than can be sent between two heartbeats. */
export const UNKNOWN_BOARDS = 1000;
/** After a crash the room opens again by itself, unless it was away for longer: then nobody waits there any more. */
export const GUESTS_WAIT_MS = 15 * 60_000;
/** Until it is tried again. */
export const RESUME_MS = 10_000;

/** The first wait after a cut connection; each further one is twice as long. */
export const RECONNECT_MS = 1000;
export const LONGEST_RECONNECT_MS = 30_000;
/** Part of the wait that chance adds, so that not all rooms come back at the same moment. */
export const RECONNECT_SPREAD = 0.3;

/** Guests read that the room has closed. The program that quits doesn't wait longer for it. */
export const GOODBYE_MS = 400;

/** What one guest may ask for: more than a steward may chat, or that limit would never count. */
export const COMMAND_LIMIT = { most: 30, withinMs: 5000 } as const;
/** What is listened to at all. Beyond it, answers and log lines would carry a flood on. */
export const HEARD_LIMIT = { most: 60, withinMs: 5000 } as const;
/** Commands that are known to be repeated. */
export const REMEMBERED_COMMANDS = 256;

export const CHAT_ENTRIES = 200;
/** What a steward who comes in reads of the chat. */
export const CHAT_HISTORY = 50;
export const MAX_CHAT_TEXT = 512;
