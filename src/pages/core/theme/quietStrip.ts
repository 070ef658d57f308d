import { colourToHex, parseCssColour } from './colour.ts';
import { mixRgb } from './mixRgb.ts';

/** A little lighter or darker than the plates, so that both are seen. */
export function quietStrip({ panel, text }: { readonly panel: string; readonly text: string }): string {
  const [from, to] = [parseCssColour(panel), parseCssColour(text)];
  return from && to ? colourToHex(mixRgb(from.rgb, to.rgb, 0.05)) : panel;
}
