// More of the Tamsar look: battle, corner, recap and results.
import type { LibraryTemplate } from '../types.ts';

export const tamsarBoards: readonly LibraryTemplate[] = [];
