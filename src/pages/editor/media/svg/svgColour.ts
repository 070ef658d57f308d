import type { ColourValue } from '#common/document/format/style.ts';
import { colourToHex, parseCssColour } from '../../../core/theme/colour.ts';

export interface SvgColour {
  /** "#rrggbb". */
  readonly hex: string;
  readonly alpha: number;
}

/** Null for what can't be read. `current`: what "currentColor" means. */
export function parseSvgColour(text: string, current = '#000000'): SvgColour | 'none' | null {
  const value = text.trim().toLowerCase();
  if (value === 'none' || value === 'transparent') return 'none';
  if (value === 'currentcolor') return current === value ? null : parseSvgColour(current);
  // Drawing programs write no hues; whoever does means a newer form than is read here.
  const colour = value.startsWith('hsl') ? null : parseCssColour(value);
  return colour && { hex: colourToHex(colour.rgb), alpha: colour.a };
}

export function colourValue({ hex, alpha }: SvgColour, opacity: number): ColourValue {
  const shown = Math.round(alpha * opacity * 1000) / 1000;
  return { raw: hex, ...(shown < 1 && { alpha: shown }) };
}
