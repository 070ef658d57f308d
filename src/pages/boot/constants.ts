/** Wait before a broken page is loaded again; doubles with each time in a row. */
export const RELOAD_MS = 1000;
export const RELOAD_MAX_MS = 60_000;
/** A page that has stood for so long longer than its last wait is in order again. */
export const RELOAD_HEALTHY_MS = 30_000;
/** Longer routes are cut in the notice about an address without a graphic. */
export const ROUTE_SHOWN_CHARS = 80;
/** Entries about requests that the browser keeps between two sweeps. */
export const RESOURCE_BUFFER_SIZE = 100;
export const SWEEP_MS = 60_000;
