// The session, sponsors, the pit lane and replays.
import type { LibraryTemplate } from '../types.ts';

export const sessionStrips: readonly LibraryTemplate[] = [];
