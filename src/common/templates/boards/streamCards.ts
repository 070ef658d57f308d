// Cards for breaks and for the line-up.
import type { LibraryTemplate } from '../types.ts';

export const streamCards: readonly LibraryTemplate[] = [];
