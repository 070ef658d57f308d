// Texts of built-in graphics that nobody can read in the colours that a look gives their parts. Measured where they are
// drawn; where something other than plain colours lies behind letters nobody can tell, and nothing is said.
import type { Translate } from '#common/lib/translateType.ts';
import {
  colourDistance,
  colourToHex,
  contrastRatio,
  minContrastFor,
  parseCssColour,
  type Rgb,
  readableInk,
} from '../../../core/theme/colour.ts';
import type { SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { setParts } from '../../look/edits.ts';
import type { PreflightFinding } from '../findings.ts';
import { over } from '../measureColour.ts';
import { wordsIn } from './spoiledText.ts';

export interface PartContrast {
  readonly slot: string;
  readonly labelKey: string;
  /** So many of its texts can't be read. */
  readonly hard: number;
  /** For its letters; null where these aren't the part's own, or lie on several grounds. */
  readonly ink: string | null;
}

type Styles = Readonly<Record<string, Readonly<Record<string, string>>>>;

/** Parts whose letters or ground have a colour of their own. */
export const colouredParts = (styles: Styles): readonly string[] =>
  Object.entries(styles).flatMap(([slot, style]) => (style.color || style['background-color'] ? [slot] : []));

export function measurePartContrast(
  root: Element,
  styles: Styles,
  slots: readonly SurfaceSlot[],
): readonly PartContrast[] {
  const parts = colouredParts(styles).flatMap((slot) => slots.find(({ id }) => id === slot) ?? []);
  // Words in a name that stands in a row are those of the name.
  const ownerOf = (words: Element) =>
    parts
      .flatMap((part) => {
        const place = words.closest(part.selector);
        return place ? [{ part, place }] : [];
      })
      .reduce((inner, one) => (inner.place.contains(one.place) ? one : inner));
  const hard = wordsIn(root)
    .filter((words) => words.checkVisibility() && parts.some(({ selector }) => words.closest(selector)))
    .flatMap((words) => {
      const ground = hardGroundOf(words, root);
      if (!ground) return [];
      const { part, place } = ownerOf(words);
      return [{ ground, part, follows: goesWith(words, place) }];
    });
  return [...Map.groupBy(hard, ({ part }) => part)].map(([{ id: slot, labelKey }, texts]) => {
    const [ground, ...others] = new Set(texts.map((text) => text.ground));
    const canMend = others.length === 0 && texts.every(({ follows }) => follows);
    const ink = styles[slot]?.color && ground && canMend ? readableInk(ground) : null;
    return { slot, labelKey, hard: texts.length, ink };
  });
}

/** Whether the text has the colour of the part's letters, or that of its second texts. */
function goesWith(text: Element, part: Element): boolean {
  const { color } = getComputedStyle(text);
  const own = getComputedStyle(part);
  const soft = parseCssColour(own.getPropertyValue('--soft'));
  return color === own.color || (soft !== null && colourDistance(color, colourToHex(soft.rgb)) === 0);
}

/** The ground on which it can't be read; null for a text that can be, or of which nobody knows. */
function hardGroundOf(text: Element, root: Element): string | null {
  const { color, fontSize, fontWeight, webkitTextFillColor } = getComputedStyle(text);
  const ink = parseCssColour(webkitTextFillColor || color);
  const ground = groundOf(text, root);
  if (!ink || ink.a === 0 || !ground) return null;
  const bg = colourToHex(ground);
  const min = minContrastFor({ fontSize: Number.parseFloat(fontSize), fontWeight: Number(fontWeight) });
  return (contrastRatio(colourToHex(over(ink.rgb, ground, ink.a)), bg) ?? 21) < min ? bg : null;
}

function groundOf(text: Element, root: Element): Rgb | null {
  const veils: { readonly rgb: Rgb; readonly a: number }[] = [];
  for (let at: Element | null = text; at && at !== root; at = at.parentElement) {
    const { backgroundColor, backgroundImage, opacity } = getComputedStyle(at);
    const colour = parseCssColour(backgroundColor);
    if (!colour || backgroundImage !== 'none' || Number(opacity) < 1 || hasPaintBelow(at, text)) return null;
    if (colour.a >= 1) return veils.reduceRight((under, { rgb, a }) => over(rgb, under, a), colour.rgb);
    if (colour.a > 0) veils.push(colour);
  }
  return null;
}

/** Something else that is drawn between the element and its letters: an own layer, or a neighbour that lies below. */
function hasPaintBelow(element: Element, text: Element): boolean {
  const paints = (style: CSSStyleDeclaration) =>
    style.backgroundImage !== 'none' || (parseCssColour(style.backgroundColor)?.a ?? 1) > 0;
  const isLayered = ['::before', '::after'].some((name) => {
    const layer = getComputedStyle(element, name);
    return layer.content !== 'none' && layer.content !== 'normal' && paints(layer);
  });
  const own = text.getBoundingClientRect();
  const neighbours = element === text ? [] : [...element.children].filter((child) => !child.contains(text));
  return (
    isLayered ||
    neighbours.some((child) => {
      const { left, right, top, bottom } = child.getBoundingClientRect();
      const lies = left < own.right && right > own.left && top < own.bottom && bottom > own.top;
      return lies && paints(getComputedStyle(child));
    })
  );
}

export function partContrastFindings(
  overlayKey: string,
  parts: readonly PartContrast[],
  t: Translate,
): readonly PreflightFinding[] {
  return parts.map(({ slot, labelKey, hard, ink }) => ({
    id: `part-contrast-${overlayKey}-${slot}`,
    check: 'textContrast',
    category: 'layout',
    severity: 'advisory',
    text: {
      key: 'control.te.preflight.partContrast',
      one: 'control.te.preflight.partContrastOne',
      vars: { count: hard, part: t(labelKey) },
    },
    onAir: { key: 'control.te.check.air.textContrast' },
    overlayKey,
    place: { kind: 'overlay', overlayKey },
    ...(ink && {
      lookMend: {
        hintKey: 'control.te.check.fix.textContrast',
        apply: setParts(overlayKey, { [slot]: { color: ink } }),
      },
    }),
  }));
}
