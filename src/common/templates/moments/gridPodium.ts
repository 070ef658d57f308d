// The grid and the podium, in the whole picture.
import type { LibraryTemplate } from '../types.ts';

export const ceremonyMoments: readonly LibraryTemplate[] = [];
