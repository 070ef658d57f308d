// The broadcast look: small graphics.
import type { LibraryTemplate } from '../types.ts';

export const broadcastSmall: readonly LibraryTemplate[] = [];
