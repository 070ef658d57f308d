// What happens in the race: stops, battles, sectors.
import type { LibraryTemplate } from '../types.ts';

export const racePopups: readonly LibraryTemplate[] = [];
