import type { OverlayLook } from './rows.ts';

/** For `unused`: a published design draws in its own way. */
export const isReplaced = (look: OverlayLook) => look.isReplaced;
