// The look of the Plov league: gold on black, with leaning plates.
import type { LibraryTemplate } from '../types.ts';

export const plovLook: readonly LibraryTemplate[] = [];
