/*
 * Builds what a style needs beside the CSS of its box: a fill layer, a filter for a gradient glow,
 * a gradient border and a sheen. The options say whether gradients move, and a style that needs
 * none of these layers gives null.
 */
import type { CSSProperties, ReactNode } from 'react';
import type { FillSpec, Point, Size, StyleSpec } from '#common/document/format/style.ts';
import type { Assets } from '../elements/registry.ts';
import { gradientRingStyle, gradientRingWidths } from './borderRing.ts';
import { hasFillLayer, type StyleOptions } from './elementStyle.ts';
import { fillCss } from './fillCss.ts';
import { GradientGlowFilter } from './glow.tsx';
import { gradientCss, gradientMotionStyle, isGradient } from './gradients.ts';
import { Sheen } from './Sheen.tsx';

/**
 * Required makes the caller settle each option, so nothing here needs a default.
 */
type Options = Required<StyleOptions> & { assets: Assets; size: Size; at: Point };

/** What a style draws besides the box itself; it stands inside the box. */
export function styleLayers(style: StyleSpec, options: Options): ReactNode {
  const { colour, text, loops, glowId, size, at } = options;
  const ring = gradientRingWidths(style);
  const { borderGradient, glow, glowGradient, sheen } = style;
  // A glow without a gradient makes no layer here.
  const hasGlow = glow !== undefined && isGradient(glowGradient);
  // Letters carry their own light.
  const hasSheen = sheen !== undefined && !(text && sheen.lettersOnly);
  // False where hasFillLayer says no, even if the style has a fill.
  const fill = hasFillLayer(style, loops) && style.fill;
  if (!fill && !hasGlow && !ring && !hasSheen) return null;
  return (
    <>
      {fill && <span style={fillLayerStyle(fill, options)} aria-hidden />}
      {hasGlow && (
        <GradientGlowFilter
          id={glowId}
          size={size}
          at={at}
          blur={glow.blur}
          gradient={glowGradient}
          colour={colour}
          moves={loops}
        />
      )}
      {ring && isGradient(borderGradient) && (
        <span
          data-gradient-border=""
          style={{
            ...gradientRingStyle(gradientCss(borderGradient, colour), ring),
            ...(loops && gradientMotionStyle(borderGradient, colour)),
          }}
          aria-hidden
        />
      )}
      {hasSheen && <Sheen sheen={sheen} />}
    </>
  );
}

function fillLayerStyle(fill: FillSpec, { assets, colour, loops }: Options): CSSProperties {
  // The negative z-index puts the layer below the letters. The fill's CSS follows the fixed values
  // and the motion comes last, so each can replace what stands before it. A fill may also be a
  // picture, hence the test for a gradient.
  return {
    position: 'absolute',
    inset: 0,
    zIndex: -1,
    borderRadius: 'inherit',
    pointerEvents: 'none',
    ...fillCss(fill, assets, colour),
    ...(loops && isGradient(fill) && gradientMotionStyle(fill, colour)),
  };
}
