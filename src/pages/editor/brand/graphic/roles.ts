// Which colour of a palette a colour of a graphic stands for.
import type { ThemeColourKey } from '#common/domain/themes/colours.ts';
import { clamp } from '#common/lib/clamp.ts';
import {
  colourToHex,
  type Oklch,
  parseCssColour,
  type Rgb,
  shadeOf,
  toOklch,
} from '../../../core/theme/colour.ts';
import type { ColourUse } from './recolour.ts';

export type RoleColours = Readonly<Partial<Record<ThemeColourKey, string>>>;
export type PaintedUse = Exclude<ColourUse, 'effect'>;

/** The likeliest first. */
const rolesFor: Readonly<Record<PaintedUse, readonly ThemeColourKey[]>> = {
  text: ['text', 'textDim', 'accent', 'accent2', 'live', 'panel', 'strip', 'line'],
  surface: ['panel', 'strip', 'accent', 'accent2', 'live', 'text', 'textDim', 'line'],
  border: ['line', 'accent', 'accent2', 'live', 'text', 'textDim', 'strip', 'panel'],
};

/** Colours nearer than that in lightness are one. */
const SAME = 0.02;
/** A shade further away than that would be another colour. */
const FURTHEST = 0.15;

export interface Shade {
  readonly role: ThemeColourKey;
  /** How much lighter than the role's own colour, 0 to 1. */
  readonly shift: number;
}

/** The role whose colour is nearest by hue and strength, and then by lightness. */
export function shadeFor(rgb: Rgb, use: PaintedUse, colours: RoleColours): Shade | null {
  const own = toOklch(rgb);
  let best: (Shade & { readonly far: number }) | null = null;
  for (const role of rolesFor[use]) {
    const colour = lookOf(colours[role]);
    if (!colour) continue;
    const apart = own.l - colour.l;
    const far = Math.hypot(x(own) - x(colour), y(own) - y(colour)) + Math.abs(apart) / 2;
    const shift = Math.abs(apart) < SAME ? 0 : clamp(apart, -FURTHEST, FURTHEST);
    if (!best || far < best.far - 0.001) best = { role, shift, far };
  }
  return best;
}

/** "#rrggbb"; the very colour of the role without a shift. */
export function shadeIn({ role, shift }: Shade, colours: RoleColours): string | null {
  const colour = lookOf(colours[role]);
  if (!colour) return null;
  if (shift === 0) return colours[role] ?? null;
  return colourToHex(shadeOf({ ...colour, l: clamp(colour.l + shift, 0, 1) }));
}

/** How far the colours are from what a palette would make: 0 when each has its likeliest role; null when one isn't its. */
export function oddnessIn(
  used: readonly { readonly rgb: Rgb; readonly use: PaintedUse }[],
  colours: RoleColours,
): number | null {
  let odd = 0;
  for (const { rgb, use } of used) {
    const at = rolesFor[use].findIndex((role) => isShadeOf(rgb, colours[role]));
    if (at < 0) return null;
    odd += at;
  }
  return odd;
}

/** Allows for the rounding of channels. */
function isShadeOf(rgb: Rgb, colour: string | undefined): boolean {
  const role = lookOf(colour);
  if (!role) return false;
  const l = clamp(toOklch(rgb).l, role.l - FURTHEST, role.l + FURTHEST);
  return shadeOf({ ...role, l: clamp(l, 0, 1) }).every(
    (channel, at) => Math.abs(channel - (rgb[at] ?? 0)) <= 2,
  );
}

function lookOf(colour: string | undefined): Oklch | null {
  const parsed = parseCssColour(colour ?? '');
  return parsed && toOklch(parsed.rgb);
}

const x = ({ c, h }: Oklch) => c * Math.cos((h * Math.PI) / 180);
const y = ({ c, h }: Oklch) => c * Math.sin((h * Math.PI) / 180);
