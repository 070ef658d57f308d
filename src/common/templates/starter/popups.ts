// Pop-ups, a tower and results to start with.
import type { LibraryTemplate } from '../types.ts';

export const starterPopups: readonly LibraryTemplate[] = [];
