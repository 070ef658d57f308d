// The championship, also as it would stand with this race.
import type { LibraryTemplate } from '../types.ts';

export const championshipBoards: readonly LibraryTemplate[] = [];
