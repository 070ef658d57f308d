import { colourToHex, parseCssColour } from '../theme/colour.ts';

/** What browsers answer for colours that were mixed: "color(srgb 1 0 0 / 0.5)", each channel from 0 to 1. */
const mixedForm = /^color\(\s*srgb\s+([\d.]+)\s+([\d.]+)\s+([\d.]+)\s*(?:\/\s*([\d.]+%?)\s*)?\)$/i;

/** A colour that CSS calculates, as "#rrggbb" or "#rrggbbaa"; everything else, codes and names too, as it is. */
export function canonicalColour(text: string): string {
  const mixed = mixedForm.exec(text.trim());
  const [, r, g, b, alpha] = mixed ?? [];
  const channels = [r, g, b].map((channel) => Math.round(Math.min(Number(channel), 1) * 255));
  const form = mixed ? `rgb(${channels.join(' ')} / ${alpha ?? 1})` : text;
  return /^\s*rgb/i.test(form) ? (hexOf(form) ?? text) : text;
}

/** "#rrggbb" or "#rrggbbaa" for whatever can be read; null for the rest. */
export function hexOf(colour: string): string | null {
  const parsed = parseCssColour(colour);
  if (!parsed) return null;
  const alpha = Math.round(parsed.a * 255);
  return `${colourToHex(parsed.rgb)}${alpha < 255 ? alpha.toString(16).padStart(2, '0') : ''}`;
}

/** Whether two colours look the same. */
export function isSameColour(a: string, b: string): boolean {
  return (hexOf(a) ?? a) === (hexOf(b) ?? b);
}

/** Codes are typed without their sign, too. */
export function withHash(text: string): string {
  const typed = text.trim();
  return /^(?:[\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i.test(typed) ? `#${typed}` : typed;
}
