/** How often the page looks whether the picked overlay shows anything. */
export const PICK_CHECK_MS = 400;
/** Longer than the pause between two cards of an overlay that pages. */
export const PICK_EMPTY_GRACE_MS = 1500;
/** So near to the middle of the stage, in stage pixels, an overlay is drawn to it. */
export const SNAP_PX = 12;
