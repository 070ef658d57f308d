// Two packs: "aurora" with rounded cards and a ribbon, "editorial" like a printed page.
import type { LibraryTemplate } from '../types.ts';

export const auroraEditorialPacks: readonly LibraryTemplate[] = [];
