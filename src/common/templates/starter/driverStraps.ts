// More names at the bottom of the picture.
import type { LibraryTemplate } from '../types.ts';

export const driverStraps: readonly LibraryTemplate[] = [];
