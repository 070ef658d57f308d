import { colourToHex, parseCssColour } from '../../../core/theme/colour.ts';

/**
 * What somebody types as a colour, as "#rrggbb"; null for the rest. `isTyping`: only what can't be the beginning of
 * another one.
 */
export function parseColourCode(text: string, isTyping = false): string | null {
  const typed = text.trim().replace(/\s+/g, ' ').toLowerCase();
  const digits = /^#?([\da-f]+)$/.exec(typed)?.[1];
  if (digits?.length === 6) return `#${digits}`;
  if (isTyping && !/^(?:rgb|hsl)a?\(.*\)$/.test(typed)) return null;
  if (digits?.length === 3) return `#${digits.replace(/./g, '$&$&')}`;
  if (digits) return digits.length === 8 ? `#${digits.slice(0, 6)}` : null;
  const colour = parseCssColour(typed);
  return colour && colour.a > 0 ? colourToHex(colour.rgb) : null;
}
