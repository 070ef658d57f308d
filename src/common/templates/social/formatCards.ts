// Pictures for posts: one announcement in four sizes.
import type { LibraryTemplate } from '../types.ts';

export const socialFormats: readonly LibraryTemplate[] = [];
