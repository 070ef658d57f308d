// The order at the end of a session.
import type { LibraryTemplate } from '../types.ts';

export const resultsBoards: readonly LibraryTemplate[] = [];
