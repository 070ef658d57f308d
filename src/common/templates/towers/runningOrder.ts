// Towers of the running order, the cars around one, and the grid.
import type { LibraryTemplate } from '../types.ts';

export const runningOrderTowers: readonly LibraryTemplate[] = [];
