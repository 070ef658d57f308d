// The broadcast look: results and recaps.
import type { LibraryTemplate } from '../types.ts';

export const broadcastResults: readonly LibraryTemplate[] = [];
