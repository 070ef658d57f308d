// Texts of built-in graphics that a look has made too large for their place. Measured where they are drawn.
import type { Translate } from '#common/lib/translateType.ts';
import type { SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { setParts } from '../../look/edits.ts';
import type { PreflightFinding } from '../findings.ts';

export interface PartCut {
  readonly slot: string;
  readonly labelKey: string;
  /** So many of all places of the part are cut. */
  readonly cut: number;
  readonly px: number;
  /** The largest size at which all fit, px; null: none does. */
  readonly fitPx: number | null;
}

/** Letters may lean so far out of their box, px. */
const TOLERANCE = 1;
/** Smaller than that nobody wants them, in parts of the size that the look gives. */
const SMALLEST = 0.5;

const isCut = (element: Element) => element.scrollWidth - element.clientWidth > TOLERANCE;

function textsIn(root: Element, selector: string): readonly HTMLElement[] {
  return [...root.querySelectorAll<HTMLElement>(selector)].filter(
    ({ clientWidth, textContent }) => clientWidth > 0 && textContent.trim() !== '',
  );
}

/** The page is afterwards as it was before. */
export function fitFontSize(root: Element, selector: string, px: number): number | null {
  const texts = textsIn(root, selector);
  if (texts.length === 0) return null;
  const before = texts.map(({ style }) => style.fontSize);
  try {
    for (let size = Math.ceil(px) - 1; size >= Math.max(1, Math.ceil(px * SMALLEST)); size--) {
      for (const { style } of texts) style.fontSize = `${size}px`;
      if (!texts.some(isCut)) return size;
    }
    return null;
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
    const cut = textsIn(root, known.selector).filter(isCut).length;
    if (cut === 0) return [];
    return [{ slot, cut, px, labelKey: known.labelKey, fitPx: fitFontSize(root, known.selector, px) }];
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
  scene: string,
  cuts: readonly PartCut[],
  t: Translate,
): readonly PreflightFinding[] {
  return cuts.map(({ slot, labelKey, cut, px, fitPx }) => ({
    id: `part-cut-${scene}-${slot}`,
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
    scene,
    place: { kind: 'scene', scene },
    ...(fitPx !== null && {
      lookMend: {
        hintKey: 'control.te.check.fix.partFontSize',
        apply: setParts(scene, { [slot]: { 'font-size': `${fitPx}px` } }),
      },
    }),
  }));
}
