// Which graphics follow the colours of the look, and what makes the others do so.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { parseCssColour } from '../../../core/theme/colour.ts';
import { mapElementsDeep } from '../../doc/mapElements.ts';
import { type Recolour, recolourElement } from './recolour.ts';
import { type LookColours, withAlpha, withReadableTexts } from './restyle.ts';
import { shadeFor } from './roles.ts';

export interface BrandUsage {
  /** Colours that follow the look, or the data. */
  readonly brand: number;
  readonly bound: number;
  /** Colours that are written out. */
  readonly fixed: number;
}

export const brandUsage: (doc: GraphicDoc) => BrandUsage = oncePer((doc) => {
  const counts = { brand: 0, bound: 0, fixed: 0 };
  recolourAll(doc, (colour, use) => {
    if (use === 'effect') return colour;
    if ('token' in colour) counts.brand++;
    else if ('bind' in colour) counts.bound++;
    else if ((parseCssColour(colour.raw)?.a ?? 0) > 0) counts.fixed++;
    return colour;
  });
  return counts;
});

export const followsBrand = (doc: GraphicDoc): boolean => brandUsage(doc).fixed === 0;

function recolourAll(doc: GraphicDoc, recolour: Recolour): GraphicDoc {
  const elements = mapElementsDeep(doc.elements, (element) => recolourElement(element, recolour));
  return elements === doc.elements ? doc : { ...doc, elements };
}

/** Each colour that is written out becomes the nearest one of the look, in locked elements too. */
export const withBrandColours =
  (look: LookColours) =>
  (doc: GraphicDoc): GraphicDoc => {
    const next = recolourAll(doc, (colour, use) => {
      const parsed = 'raw' in colour && use !== 'effect' ? parseCssColour(colour.raw) : null;
      const nearest = parsed && parsed.a > 0 && use !== 'effect' ? shadeFor(parsed.rgb, use, look) : null;
      if (!parsed || !nearest) return colour;
      const { alpha, mix } = colour;
      const rest = { ...(alpha !== undefined && { alpha }), ...(mix && { mix }) };
      return { token: nearest.role, ...withAlpha(rest, parsed.a) };
    });
    return next === doc ? doc : withReadableTexts(next, undefined, look);
  };

export interface DesignUsage extends BrandUsage {
  readonly id: string;
  readonly name: string;
  readonly source: 'draft' | 'published';
  readonly doc: GraphicDoc;
  /** What viewers have doesn't follow the look. */
  readonly isPublishedFixed: boolean;
}

/** Each graphic once; those that don't follow the look come first, and then all by their names. */
export function designUsageRows(
  drafts: readonly GraphicDoc[],
  published: readonly GraphicDoc[],
  language?: string,
): readonly DesignUsage[] {
  const row = (
    doc: GraphicDoc,
    source: DesignUsage['source'],
    onAir: GraphicDoc | undefined,
  ): DesignUsage => ({
    id: doc.id,
    name: doc.name,
    source,
    doc,
    ...brandUsage(doc),
    isPublishedFixed: onAir !== undefined && !followsBrand(onAir),
  });
  const drafted = new Set(drafts.map(({ id }) => id));
  const rows = [
    ...drafts.map((doc) =>
      row(
        doc,
        'draft',
        published.find(({ id }) => id === doc.id),
      ),
    ),
    ...published.filter(({ id }) => !drafted.has(id)).map((doc) => row(doc, 'published', doc)),
  ];
  const { compare } = new Intl.Collator(language);
  return rows.sort((a, b) => Number(a.fixed === 0) - Number(b.fixed === 0) || compare(a.name, b.name));
}
