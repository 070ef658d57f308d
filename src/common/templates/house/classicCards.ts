// More of the house look: cards that come and go by themselves.
import type { LibraryTemplate } from '../types.ts';

export const classicCards: readonly LibraryTemplate[] = [];
