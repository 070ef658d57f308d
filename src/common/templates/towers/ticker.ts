// The running order as one line.
import type { LibraryTemplate } from '../types.ts';

export const tickers: readonly LibraryTemplate[] = [];
