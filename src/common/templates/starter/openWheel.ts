// Graphics of open-wheel series, which belong together.
import type { LibraryTemplate } from '../types.ts';

export const openWheelPack: readonly LibraryTemplate[] = [];
