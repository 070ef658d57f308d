// The sponsor card of the Kelp league.
import type { LibraryTemplate } from '../types.ts';

export const kelpLook: readonly LibraryTemplate[] = [];
