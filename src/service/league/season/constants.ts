const HOUR_MS = 3_600_000;

/** Names the way in which points are counted here. A league that counts in another shows its own table. */
export const ENGINE_HASH = 'qor-points-1';
/** An event is open this long after its start: a long race with its practice and delays. */
export const EVENT_GRACE_MS = 12 * HOUR_MS;
/** A race that was put off counts for its event until the evening after. */
export const RECENT_EVENT_MS = 36 * HOUR_MS;
/** A race may begin so much sooner than its calendar says. */
export const EARLY_START_MS = 10 * 60_000;
/** How soon after a failed one the events are looked for again, before a finish is sent without its event. */
export const EVENTS_WAIT_MS = 250;
export const EVENTS_TRIES = 40;
/** After the flag simulators still correct places. Nobody tells when they stand once the simulator is closed. */
export const FINISH_SETTLED_MS = 30_000;
