// Two packs: "midnight" and "pulse".
import type { LibraryTemplate } from '../types.ts';

export const midnightPulsePacks: readonly LibraryTemplate[] = [];
