// Pictures that fill the screen while nothing is raced.
import type { LibraryTemplate } from '../types.ts';

export const streamScreens: readonly LibraryTemplate[] = [];
