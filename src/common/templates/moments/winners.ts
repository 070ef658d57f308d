// The winner, in the whole picture.
import type { LibraryTemplate } from '../types.ts';

export const winnerMoments: readonly LibraryTemplate[] = [];
