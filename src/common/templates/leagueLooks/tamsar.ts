// The look of the Tamsar league: silver, navy and blue, in italics.
import type { LibraryTemplate } from '../types.ts';

export const tamsarLook: readonly LibraryTemplate[] = [];
