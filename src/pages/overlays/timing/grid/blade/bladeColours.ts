import { canMixColours, contrastRatio } from '../../../../core/theme/colour.ts';

/** Text on a field of this colour; white also for what is no colour of six digits. */
export function bladeTextColour(colour: string): string {
  const luminance = luminanceOf(colour);
  return luminance !== null && luminance > 0.45 ? '#0b0e13' : '#ffffff';
}

/** The class colour as the card shows it: one that is nearly black would vanish on the panels. */
export function bladeClassColour(colour: string): string {
  const luminance = luminanceOf(colour);
  if (luminance === null) return 'var(--bc-dimmer)';
  const hex = withHash(colour);
  if (luminance >= 0.06) return hex;
  return canMixColours ? `color-mix(in srgb, ${hex} 62%, var(--bc-ink))` : 'var(--bc-dimmer)';
}

/** 0 for black to 1 for white; null for what is no colour of six digits. */
function luminanceOf(colour: string): number | null {
  if (!/^#?[\da-f]{6}$/i.test(colour)) return null;
  const ratio = contrastRatio(withHash(colour), '#000000');
  return ratio === null ? null : (ratio - 1) * 0.05;
}

function withHash(colour: string): string {
  return colour.startsWith('#') ? colour : `#${colour}`;
}
