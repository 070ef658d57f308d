/*
 * Draws an element that a cut or mask shapes as two parts: the element without its outer effects,
 * inside a box that carries those effects. CSS filters a node before it clips or masks it, so a
 * shadow on the cut node itself would be cut away too. The component resolves the effects from the
 * active states, takes them out of the element and its states, and hands what is left to `render`.
 */
import { type ReactNode, useMemo } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { patched } from '#common/lib/patched.ts';
import type { Assets } from '../elements/registry.ts';
import { stateStyle } from './activeStates.ts';
import { wrapperStyle } from './emphasis.tsx';
import { stackItemOf } from './stackItem.ts';
import { useActiveStates } from './useActiveStates.ts';
import { useElementStyle } from './useElementStyle.tsx';

interface Props {
  el: GraphicElement;
  assets: Assets;
  /** Draws the element that it is given. */
  render(el: GraphicElement): ReactNode;
}

/** Whether a cut or a mask would take away what lies around the element, now or while one of its states holds. */
export function isCutFromSurroundings(el: GraphicElement): boolean {
  const styles = [el.style, ...(el.states ?? []).map(({ style }) => style)].filter(
    (style) => style !== undefined,
  );
  const isCut = el.mask !== undefined || styles.some(({ clipPath }) => clipPath !== undefined);
  // Glass shows what lies behind it only while nothing is drawn around it.
  return isCut && styles.some(hasSurroundings) && !styles.some(({ backdropBlur }) => backdropBlur);
}

/** Glow and shadows of an element with a cut, around the shape that is left of it. */
export function AroundCut({ el, assets, render }: Props) {
  const active = useActiveStates(el);
  const { inside, around } = useMemo(() => {
    const { glow, glowGradient, filters, boxShadow, blendMode } = stateStyle(el, active).style;
    const { dropShadow } = filters ?? {};
    // The states lose these effects as well, or one that holds would lay its glow over the
    // stripped base style again, inside the cut.
    const inner: GraphicElement = patched(el, {
      style: el.style && withoutSurroundings(el.style),
      states: el.states?.map((state) =>
        patched(state, { style: state.style && withoutSurroundings(state.style) }),
      ),
    });
    // The blend mode moves out too: a filter on the box isolates what is inside it, so blending
    // there would never reach the backdrop.
    const style = {
      glow,
      glowGradient,
      boxShadow,
      blendMode,
      ...(dropShadow && { filters: { dropShadow } }),
    };
    return { inside: inner, around: patched<StyleSpec>({}, style) };
  }, [el, active]);

  const at = stackItemOf(el) ? undefined : el.frame;
  const { css, colour, layers } = useElementStyle(around, assets, { size: el.frame, at });
  // The blur of a box shadow is twice the deviation that `drop-shadow` takes, so 9 becomes 4.5px.
  // That function has no spread, and inset shadows stay with the element.
  const shadows = (around.boxShadow ?? [])
    .filter(({ inset }) => !inset)
    .map(({ x, y, blur, color }) => `drop-shadow(${x}px ${y}px ${blur / 2}px ${colour(color)})`);
  const filter = [...shadows, css.filter].filter(Boolean).join(' ');
  return (
    <div
      data-around=""
      style={{ ...wrapperStyle(el), ...(filter && { filter }), mixBlendMode: css.mixBlendMode }}
    >
      {render(inside)}
      {layers}
    </div>
  );
}

function hasSurroundings({ glow, filters, boxShadow }: StyleSpec): boolean {
  return Boolean(glow || filters?.dropShadow || boxShadow?.some(({ inset }) => !inset));
}

function withoutSurroundings(style: StyleSpec): StyleSpec {
  const { filters, boxShadow } = style;
  // Inset shadows lie within the shape, so the cut does them no harm. With outer shadows only, the
  // list becomes undefined, not empty.
  const insets = boxShadow?.filter(({ inset }) => inset);
  return patched(style, {
    glow: undefined,
    glowGradient: undefined,
    blendMode: undefined,
    boxShadow: insets?.length ? insets : undefined,
    ...(filters && { filters: patched(filters, { dropShadow: undefined }) }),
  });
}
