// The first three, in a card.
import type { LibraryTemplate } from '../types.ts';

export const podiumCards: readonly LibraryTemplate[] = [];
