import type { TextFallback } from './elements.ts';

/** What a value shows when there is none, in the form of today: older graphics and templates hold a plain text. */
export function readFallback(fallback: TextFallback | undefined): Exclude<TextFallback, string> {
  if (fallback === undefined || fallback === '—') return { mode: 'dash' };
  return typeof fallback === 'string' ? { mode: 'text', text: fallback } : fallback;
}
