import { type Field, filledText } from './section.ts';

/** Where a picture, video or sound lies. Small pictures are data addresses, which a cut would ruin: no length bound. */
export function address(): Field<string> {
  return filledText(Number.POSITIVE_INFINITY);
}
