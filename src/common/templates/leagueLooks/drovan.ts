// The look of the Drovan series: navy and silver.
import type { LibraryTemplate } from '../types.ts';

export const drovanLook: readonly LibraryTemplate[] = [];
