// One tower in many styles.
import type { LibraryTemplate } from '../types.ts';

export const styledTowers: readonly LibraryTemplate[] = [];
