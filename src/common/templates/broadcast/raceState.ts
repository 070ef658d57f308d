// The broadcast look: flags, battles and the state of the race.
import type { LibraryTemplate } from '../types.ts';

export const broadcastRaceState: readonly LibraryTemplate[] = [];
