// They cover the whole picture between two shots.
import type { LibraryTemplate } from '../types.ts';

export const stings: readonly LibraryTemplate[] = [];
