// Names at the bottom of the picture.
import type { LibraryTemplate } from '../types.ts';

export const nameStraps: readonly LibraryTemplate[] = [];
