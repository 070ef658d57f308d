// The house look: it takes the colours of whichever theme is on air.
import type { LibraryTemplate } from '../types.ts';

export const classicLook: readonly LibraryTemplate[] = [];
