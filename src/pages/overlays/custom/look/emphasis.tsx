import type { CSSProperties, ReactNode } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { stackItemOf, stackItemStyle } from './stackItem.ts';
import { useEmphasis } from './useElementMotion.ts';

/** Whether the element's own look already uses what its emphasis moves. */
export function emphasisNeedsWrapper(el: GraphicElement): boolean {
  const styles = [el.style, ...(el.states ?? []).map(({ style }) => style)].filter(
    (style) => style !== undefined,
  );
  const hasKeyframes = (el.keyframes?.length ?? 0) > 0;
  switch (el.emphasis?.kind) {
    case 'pulse':
    case 'drift':
      return hasKeyframes || styles.some(turns);
    case 'glow':
      return el.mask !== undefined || styles.some(colours);
    case 'blink':
      return hasKeyframes || styles.some(({ opacity }) => typeof opacity === 'number');
    default:
      return false;
  }
}

function turns({ rotate, skewX, skewY, tiltX, tiltY, flipX, flipY }: StyleSpec): boolean {
  return Boolean(rotate || skewX || skewY || tiltX || tiltY || flipX || flipY);
}

function colours({ glow, glowGradient, clipPath, filters }: StyleSpec): boolean {
  return Boolean(glow || glowGradient || clipPath || (filters && Object.keys(filters).length > 0));
}

/** Draws the eye to the element that stands in it, which has no emphasis of its own. */
export function EmphasisWrapper({ el, children }: { el: GraphicElement; children: ReactNode }) {
  const animation = useEmphasis(el.emphasis);
  return (
    <div data-emph="" style={{ ...wrapperStyle(el), ...animation }}>
      {children}
    </div>
  );
}

/** Of a node that has its effect on all of the element, and leaves it in its place. */
export function wrapperStyle(el: GraphicElement): CSSProperties {
  const item = stackItemOf(el);
  const { x, y, w, h } = el.frame;
  return item
    ? { ...stackItemStyle(el), display: 'flex', flexDirection: item.direction, alignItems: 'stretch' }
    : {
        position: 'absolute',
        inset: 0,
        transformOrigin: `${x + w / 2}px ${y + h / 2}px`,
      };
}
