// Lower thirds and strips to start with.
import type { LibraryTemplate } from '../types.ts';

export const starterStrips: readonly LibraryTemplate[] = [];
