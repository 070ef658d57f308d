/** Wait before a failed overlay is tried again; each further failure doubles it. */
export const SCENE_RETRY_MS = 1000;
export const SCENE_RETRY_MAX_MS = 30_000;
/** An overlay that has stood for so long starts anew when it fails. */
export const SCENE_HEALTHY_MS = 10_000;
