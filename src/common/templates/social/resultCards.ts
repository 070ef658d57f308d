// Pictures for posts: results.
import type { LibraryTemplate } from '../types.ts';

export const socialResults: readonly LibraryTemplate[] = [];
