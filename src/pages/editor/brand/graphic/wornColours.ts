// Which palette a graphic wears, read from the colours that are written out in it.
import type { GraphicElement } from '#common/document/format/elements.ts';
import { colourToHex, parseCssColour, type Rgb, toOklch } from '../../../core/theme/colour.ts';
import { hexOf } from '../../../core/ui/canonicalColour.ts';
import { mapFree } from './mapFree.ts';
import { recolourElement } from './recolour.ts';
import { oddnessIn, type PaintedUse, type RoleColours } from './roles.ts';

interface UsedColour {
  readonly rgb: Rgb;
  readonly use: PaintedUse;
}

export interface WornColours {
  /** The palette whose colours they are; none when they are nobody's. */
  readonly paletteId?: string;
  /** The graphic's own colour for each role that it has. */
  readonly roles: RoleColours;
  /** The codes of borders: effects in one of them go with it. */
  readonly borders: ReadonlySet<string>;
}

export interface KnownPalette {
  readonly id: string;
  readonly colours: RoleColours;
}

export function wornColours(
  elements: readonly GraphicElement[],
  palettes: readonly KnownPalette[],
): WornColours {
  const used = usedColours(elements);
  const borders = new Set(used.filter(({ use }) => use === 'border').map(({ rgb }) => colourToHex(rgb)));
  const known = palettes
    .map(({ id, colours }) => ({ paletteId: id, roles: colours, odd: oddnessIn(used, colours) }))
    .filter(({ odd }) => odd !== null)
    .sort((a, b) => (a.odd ?? 0) - (b.odd ?? 0))[0];
  if (!known || used.length === 0) return { roles: ownRoles(used), borders };
  return { paletteId: known.paletteId, roles: known.roles, borders };
}

function usedColours(elements: readonly GraphicElement[]): readonly UsedColour[] {
  const used: UsedColour[] = [];
  mapFree(elements, (element) =>
    recolourElement(element, (colour, use) => {
      const parsed = 'raw' in colour ? parseCssColour(colour.raw) : null;
      if (parsed && parsed.a > 0 && use !== 'effect') used.push({ rgb: parsed.rgb, use });
      return colour;
    }),
  );
  return used;
}

/** From that strength on a colour is no grey any more. */
const COLOURFUL = 0.07;

/** The colours that a graphic uses most for each purpose. */
function ownRoles(used: readonly UsedColour[]): RoleColours {
  const byCount = (test: (colour: UsedColour, strength: number) => boolean): readonly string[] => {
    const counts = new Map<string, number>();
    for (const colour of used) {
      if (!test(colour, toOklch(colour.rgb).c)) continue;
      const code = colourToHex(colour.rgb);
      counts.set(code, (counts.get(code) ?? 0) + 1);
    }
    return [...counts].sort(([, a], [, b]) => b - a).map(([code]) => code);
  };
  const greys = (use: PaintedUse) =>
    byCount((colour, strength) => colour.use === use && strength < COLOURFUL);
  const [accent, accent2] = byCount((_, strength) => strength >= COLOURFUL);
  const [panel, strip] = greys('surface');
  const texts = greys('text').slice(0, 2);
  const [line] = greys('border');
  // The quiet one of two texts is nearer to its ground.
  const lightness = (code: string | undefined) => toOklch(parseCssColour(code ?? '#000')?.rgb ?? [0, 0, 0]).l;
  const [text, textDim] = texts.sort(
    (a, b) => Math.abs(lightness(b) - lightness(panel)) - Math.abs(lightness(a) - lightness(panel)),
  );
  const roles = { accent, accent2, panel, strip, text, textDim, line };
  return Object.fromEntries(Object.entries(roles).filter(([, code]) => code !== undefined));
}

/** The code of an effect's colour, without its transparency. */
export function codeOf(colour: string): string {
  return hexOf(colour)?.slice(0, 7) ?? colour;
}
