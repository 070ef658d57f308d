/*
 * Merges frame, mask, look and motion into one style object for an element's single node. The look
 * comes from `useElementStyle` and is handed on with the box, so the caller can also draw the
 * layers and letters.
 */
import { type CSSProperties, useMemo } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Assets } from '../elements/registry.ts';
import { imageMaskStyle } from './effects.ts';
import { frameBox } from './frameBox.ts';
import { centringCss, textBoxCss } from './textBox.ts';
import { useElementMotion } from './useElementMotion.ts';
import { type ElementLook, useElementStyle } from './useElementStyle.tsx';

export interface ElementBox extends ElementLook {
  /** To spread over the element's outermost node. */
  box: { 'data-el': string; style: CSSProperties };
}

/** Place, look and movement of an element that is one node; `layers` go into it, after its content. */
export function useElementBox(
  {
    el,
    assets,
    staggerMs,
    exiting,
  }: { el: GraphicElement; assets: Assets; staggerMs: number; exiting: boolean },
  { text = false } = {},
): ElementBox {
  const look = useElementStyle(el.style, assets, { text, size: el.frame });
  const motion = useElementMotion(el, staggerMs, exiting);
  return useMemo(() => {
    const box = frameBox(el);
    // Later spreads win. The text box rules can be overridden by the look, the centring rules
    // override it, and motion beats them all. `frameBox` comes first as the base.
    const style = {
      ...box.style,
      ...imageMaskStyle(el.mask, assets),
      ...(text && textBoxCss(look.themed)),
      ...look.css,
      ...(text && centringCss(look.themed)),
      ...motion,
    };
    // Keeps the other fields of `box`, such as `data-el`, and replaces only its style.
    return { ...look, box: { ...box, style } };
  }, [el, assets, text, look, motion]);
}
