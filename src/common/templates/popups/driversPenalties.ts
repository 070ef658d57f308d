// Figures of a driver, and penalties as they are given.
import type { LibraryTemplate } from '../types.ts';

export const driverPopups: readonly LibraryTemplate[] = [];
