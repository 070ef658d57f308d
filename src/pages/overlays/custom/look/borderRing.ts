// A border of several colours: a layer whose middle is cut out, in the padding of the box.
import type { CSSProperties } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import { isGradient } from './gradients.ts';

export type Sides = Readonly<Record<'top' | 'right' | 'bottom' | 'left', number>>;

/** How wide the border is at each side; null without one. */
export function borderWidths({ borderWidth, borderSides }: StyleSpec): Sides | null {
  const width = (side: keyof Sides) => positive(borderSides ? borderSides[side] : borderWidth);
  const sides = { top: width('top'), right: width('right'), bottom: width('bottom'), left: width('left') };
  return Object.values(sides).some(Boolean) ? sides : null;
}

/** The same for a border of several colours only. */
export function gradientRingWidths(style: StyleSpec): Sides | null {
  return isGradient(style.borderGradient) ? borderWidths(style) : null;
}

export function gradientRingStyle(gradientImage: string, widths: Sides): CSSProperties {
  const solid = 'linear-gradient(#000, #000)';
  return {
    position: 'absolute',
    inset: 0,
    boxSizing: 'border-box',
    borderRadius: 'inherit',
    padding: sidesCss(widths),
    backgroundImage: gradientImage,
    WebkitMask: `${solid} content-box, ${solid}`,
    WebkitMaskComposite: 'xor',
    maskComposite: 'exclude',
    pointerEvents: 'none',
  };
}

/** What stands between the edge and the content, a border of several colours included. */
export function innerSides(style: StyleSpec, { top, right, bottom, left } = evenSides(style.padding)): Sides {
  const ring = gradientRingWidths(style) ?? evenSides();
  return {
    top: top + ring.top,
    right: right + ring.right,
    bottom: bottom + ring.bottom,
    left: left + ring.left,
  };
}

export function evenSides(px = 0): Sides {
  return { top: px, right: px, bottom: px, left: px };
}

/** Four lengths, clockwise from the top. */
export function sidesCss({ top, right, bottom, left }: Sides): string {
  return [top, right, bottom, left].map((px) => `${px}px`).join(' ');
}

function positive(value: number | undefined): number {
  return typeof value === 'number' && Number.isFinite(value) && value > 0 ? value : 0;
}
