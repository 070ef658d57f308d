// The broadcast look: grid and podium.
import type { LibraryTemplate } from '../types.ts';

export const broadcastCeremony: readonly LibraryTemplate[] = [];
