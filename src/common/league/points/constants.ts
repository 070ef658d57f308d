/** The season rounds of races that nobody has confirmed yet start here; the projection of the race being run has the last. */
export const FIRST_PROVISIONAL_ROUND = 9998;
export const PROJECTION_ROUND = 9999;
/** Drivers that the entry check names, as many as an operator reads at a glance; its counts cover all. */
export const ENTRY_CHECK_ROWS = 12;
