import { int, type NumberField } from './section.ts';

/** Seconds between two takeovers, or two sponsor videos, that come by themselves. */
export function takeoverInterval(): NumberField {
  return int(300, 60, 3600);
}
