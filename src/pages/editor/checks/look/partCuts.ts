// Texts of built-in graphics that a look has made too large for their place. Measured where they are drawn.
import type { Translate } from '#common/lib/translateType.ts';
import type { SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { setParts } from '../../look/edits.ts';
import type { PreflightFinding } from '../findings.ts';
import { isSpoiled, placeOf } from './spoiledText.ts';

export interface PartCut {
  readonly slot: string;
  readonly labelKey: string;
  /** So many of all places of the part are cut. */
  readonly cut: number;
  readonly px: number;
  /** The largest size at which all fit, px; null: none does. */
  readonly fitPx: number | null;
}

/** Smaller than that nobody wants them, in parts of the size that the look gives. */
const SMALLEST = 0.5;

/** How many of the texts can't be read whole, and the largest size at which all can. The page stays as it was. */
function measureCuts(root: Element, selector: string, px: number): Pick<PartCut, 'cut' | 'fitPx'> {
  const texts = [...root.querySelectorAll<HTMLElement>(selector)].filter(
    ({ clientWidth, textContent }) => clientWidth > 0 && textContent.trim() !== '',
  );
  const before = texts.map(({ style }) => style.fontSize);
  const setSize = (size: number) => {
    for (const { style } of texts) style.fontSize = `${size}px`;
  };
  const smallest = Math.max(1, Math.ceil(px * SMALLEST));
  try {
    setSize(smallest);
    // What lies on each other even then is meant to.
    const places = texts.map((text) => placeOf(text, root));
    setSize(px);
    const cut = places.filter(isSpoiled).length;
    if (cut === 0) return { cut, fitPx: px };
    for (let size = Math.ceil(px) - 1; size >= smallest; size--) {
      setSize(size);
      if (!places.some(isSpoiled)) return { cut, fitPx: size };
    }
    return { cut, fitPx: null };
  } finally {
    texts.forEach(({ style }, index) => {
      style.fontSize = before[index] ?? '';
    });
  }
}

type Styles = Readonly<Record<string, Readonly<Record<string, string>>>>;

/** `styles`: what the look says of the overlay's parts. */
export function measurePartCuts(
  root: Element,
  styles: Styles,
  slots: readonly SurfaceSlot[],
): readonly PartCut[] {
  return sizedParts(styles).flatMap(({ slot, px }) => {
    const known = slots.find(({ id }) => id === slot);
    if (!known) return [];
    const found = measureCuts(root, known.selector, px);
    return found.cut === 0 ? [] : [{ slot, px, labelKey: known.labelKey, ...found }];
  });
}

/** The parts that have a type size of their own. */
export function sizedParts(styles: Styles): readonly { readonly slot: string; readonly px: number }[] {
  return Object.entries(styles).flatMap(([slot, style]) => {
    const [, px] = /^([\d.]+)px$/.exec(style['font-size'] ?? '') ?? [];
    return px ? [{ slot, px: Number(px) }] : [];
  });
}

export function partCutFindings(
  overlayKey: string,
  cuts: readonly PartCut[],
  t: Translate,
): readonly PreflightFinding[] {
  return cuts.map(({ slot, labelKey, cut, px, fitPx }) => ({
    id: `part-cut-${overlayKey}-${slot}`,
    check: 'names',
    category: 'layout',
    severity: 'advisory',
    text: {
      key: 'control.te.preflight.partCut',
      one: 'control.te.preflight.partCutOne',
      vars: { count: cut, part: t(labelKey), size: px },
    },
    onAir:
      fitPx === null
        ? { key: 'control.te.check.air.partCutRoom' }
        : { key: 'control.te.check.air.partCut', vars: { fit: fitPx } },
    overlayKey,
    place: { kind: 'overlay', overlayKey },
    ...(fitPx !== null && {
      lookMend: {
        hintKey: 'control.te.check.fix.partFontSize',
        apply: setParts(overlayKey, { [slot]: { 'font-size': `${fitPx}px` } }),
      },
    }),
  }));
}
