// Gives a whole graphic other colours and fonts. What a colour is for stays, and so do its shade and transparency.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import { type ThemeColourKey, themeColourOf } from '#common/domain/themes/colours.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { patched } from '#common/lib/patched.ts';
import { parseCssColour, toOklch } from '../../../core/theme/colour.ts';
import { textContrastFindings } from '../../checks/textContrast.ts';
import { isText } from '../../doc/place/textRoles.ts';
import { walkElements } from '../../doc/walk.ts';
import { pageRuler } from '../../graphic/textRuler.ts';
import { colourPatch } from '../../style/colourValue.ts';
import { colourPresets } from '../colourPresets.ts';
import { mapFree } from './mapFree.ts';
import { type Recolour, recolourElement } from './recolour.ts';
import { type RoleColours, type Shade, shadeFor, shadeIn } from './roles.ts';
import { codeOf, type WornColours, wornColours } from './wornColours.ts';

export type LookColours = Readonly<Record<ThemeColourKey, string>>;

/** Fonts that go together. */
export interface FontSet {
  readonly heading: string;
  readonly label: string;
}

/** The colours and the font of the look; a graphic follows them from then on. */
export const brandId = 'brand';

export interface StyleRequest {
  /** `brandId`, or one of `colourPresets`. */
  readonly paint?: string;
  readonly font?: typeof brandId | FontSet;
}

/** Locked elements stay as they are. */
export const restyle =
  ({ paint, font }: StyleRequest, look: LookColours) =>
  (doc: GraphicDoc): GraphicDoc => {
    const palette = colourPresets.find(({ id }) => id === paint)?.colors;
    const isPaint = palette !== undefined || paint === brandId;
    const painted = isPaint ? withReadableTexts(repaint(doc, palette), palette, look) : doc;
    return font ? withFonts(painted, font) : painted;
  };

function withAll(doc: GraphicDoc, change: (element: GraphicElement) => GraphicElement): GraphicDoc {
  const elements = mapFree(doc.elements, change);
  return elements === doc.elements ? doc : { ...doc, elements };
}

const palettes = colourPresets.map(({ id, colors }) => ({ id, colours: colors }));

export const wornBy: (doc: GraphicDoc) => WornColours = oncePer(({ elements }) =>
  wornColours(elements, palettes),
);

/** Without a palette in the colours of the look, by their names. */
function repaint(doc: GraphicDoc, palette: RoleColours | undefined): GraphicDoc {
  const worn = wornBy(doc);
  // What is written out is the palette's already.
  const isWorn = palette !== undefined && worn.roles === palette;
  const recolour: Recolour = (colour, use) => {
    if ('token' in colour) {
      const raw = palette?.[themeColourOf(colour.token)];
      return raw ? { raw, ...restOf(colour) } : colour;
    }
    if (!('raw' in colour) || isWorn) return colour;
    const parsed = parseCssColour(colour.raw);
    if (!parsed || parsed.a === 0) return colour;
    if (use === 'effect' && !worn.borders.has(codeOf(colour.raw))) return colour;
    const shade = shadeFor(parsed.rgb, use === 'effect' ? 'border' : use, worn.roles);
    if (!shade) return colour;
    const rest = withAlpha(restOf(colour), parsed.a);
    if (!palette) return { token: shade.role, ...brandShade(shade, worn), ...rest };
    const raw = shadeIn(shade, palette);
    return raw ? { raw, ...rest } : colour;
  };
  return withAll(doc, (element) => recolourElement(element, recolour));
}

type Rest = Pick<ColourValue, 'alpha' | 'mix'>;

function restOf({ alpha, mix }: ColourValue): Rest {
  return { ...(alpha !== undefined && { alpha }), ...(mix && { mix }) };
}

/** From there on nobody sees the difference. */
const OPAQUE = 0.995;

export function withAlpha({ alpha = 1, ...rest }: Rest, own: number): Rest {
  const share = Math.round(alpha * own * 1000) / 1000;
  return share < OPAQUE ? { ...rest, alpha: share } : rest;
}

/** A lighter or darker shade of a colour of the look, mixed with white or black. */
function brandShade({ role, shift }: Shade, { roles }: WornColours): Rest {
  if (shift === 0) return {};
  const { l } = toOklch(parseCssColour(roles[role] ?? '')?.rgb ?? [0, 0, 0]);
  const way = shift > 0 ? 1 - l : l;
  const amount = Math.round((1 - Math.min(1, Math.abs(shift) / Math.max(way, 0.01))) * 100) / 100;
  return { mix: { with: shift > 0 ? '#ffffff' : '#000000', amount } };
}

/** For letters on any ground, the usual ones first. */
const inks: readonly ThemeColourKey[] = ['text', 'panel', 'strip', 'textDim', 'accent', 'accent2', 'live'];

/**
 * Texts that can't be read any more take another colour of the palette: the one that stands out most where none can be
 * read everywhere, as on a gradient from black to white.
 */
export function withReadableTexts(
  doc: GraphicDoc,
  palette: RoleColours | undefined,
  look: LookColours,
): GraphicDoc {
  const colours = { ...look, ...palette };
  const hard = new Map(textContrastFindings(doc, colours).map((finding) => [finding.element, finding]));
  if (hard.size === 0) return doc;
  return withAll(doc, (element) => {
    const finding = isText(element) ? hard.get(element) : undefined;
    if (!finding) return element;
    const contrasts = inks.map((key) => finding.contrastOf(colours[key]));
    const best = contrasts.findIndex((one) => one >= Math.min(finding.min, Math.max(...contrasts)));
    const token = finding.token ?? inks[best] ?? 'text';
    const ink = palette ? { raw: colours[token] } : { token };
    return patched(element, { style: patched(element.style ?? {}, colourPatch('text', ink)) });
  });
}

/** Texts of that share of the largest one, and above, are headings. */
const HEADING = 0.6;

function withFonts(doc: GraphicDoc, font: typeof brandId | FontSet): GraphicDoc {
  const ruler = pageRuler();
  const sizeOf = (element: GraphicElement) => (isText(element) ? ruler.styleOf(element).fontSize : 0);
  const largest = Math.max(0, ...walkElements(doc).map(({ element }) => sizeOf(element)));
  return withAll(doc, (element) => {
    if (!isText(element)) return element;
    const ofSet =
      font === brandId ? undefined : sizeOf(element) >= HEADING * largest ? font.heading : font.label;
    const before = element.style ?? {};
    const style = patched(before, { fontId: ofSet });
    return style === before ? element : patched(element, { style });
  });
}
