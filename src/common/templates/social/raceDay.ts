// A picture for posts: the poster of the race day.
import type { LibraryTemplate } from '../types.ts';

export const socialRaceDay: readonly LibraryTemplate[] = [];
