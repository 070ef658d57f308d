// Towers without a panel of their own.
import type { LibraryTemplate } from '../types.ts';

export const editorialTowers: readonly LibraryTemplate[] = [];
