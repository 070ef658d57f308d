import type { CSSProperties, ReactNode } from 'react';
import type { Size, StyleSpec } from '#common/document/format/style.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import type { Assets } from '../elements/registry.ts';
import { type ColourCss, colourValueCss, tokenCss } from './colourCss.ts';

export interface ElementLook {
  css: CSSProperties;
  /** The style with what the theme's text style adds to it. */
  themed: StyleSpec;
  /** For the colours of the style; live ones are followed. */
  colour: ColourCss;
  /** Drawn inside the styled node, after its content. */
  layers: ReactNode;
}

interface Options {
  /** The node holds the element's text. */
  text?: boolean;
  /** Of the element. */
  size?: Size;
}

export function useElementStyle(
  style: StyleSpec = {},
  _assets: Assets = [],
  _options: Options = {},
): ElementLook {
  const css: CSSProperties = {
    color: style.colorStyle ? colourValueCss(style.colorStyle) : tokenCss(style.color ?? 'text'),
    ...(style.fill?.kind === 'solid' && { background: colourValueCss(style.fill.color) }),
    ...(style.fontId && { fontFamily: fontStack(style.fontId) }),
    ...(style.fontSize && { fontSize: style.fontSize }),
    ...(style.fontWeight && { fontWeight: style.fontWeight }),
    ...(style.align && { textAlign: style.align }),
  };
  return { css, themed: style, colour: colourValueCss, layers: null };
}
