// More of the Plov look: battle and corner.
import type { LibraryTemplate } from '../types.ts';

export const plovCards: readonly LibraryTemplate[] = [];
