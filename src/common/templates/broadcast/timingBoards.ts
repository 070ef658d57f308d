// The broadcast look: timing boards.
import type { LibraryTemplate } from '../types.ts';

export const broadcastTiming: readonly LibraryTemplate[] = [];
