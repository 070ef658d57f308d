// Towers for qualifying.
import type { LibraryTemplate } from '../types.ts';

export const qualifyingTowers: readonly LibraryTemplate[] = [];
