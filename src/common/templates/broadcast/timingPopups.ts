// The broadcast look: what happens in the race.
import type { LibraryTemplate } from '../types.ts';

export const broadcastPopups: readonly LibraryTemplate[] = [];
