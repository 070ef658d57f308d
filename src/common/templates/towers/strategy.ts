// Towers for long races: classes, stints and stops.
import type { LibraryTemplate } from '../types.ts';

export const strategyTowers: readonly LibraryTemplate[] = [];
