// The weather at the track.
import type { LibraryTemplate } from '../types.ts';

export const weatherCards: readonly LibraryTemplate[] = [];
