// The look of the Rastil dirt series: night black, blue and chrome.
import type { LibraryTemplate } from '../types.ts';

export const rastilLook: readonly LibraryTemplate[] = [];
