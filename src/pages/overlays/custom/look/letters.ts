// Letters through which a gradient or a picture shows.
import type { CSSProperties } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Assets } from '../elements/registry.ts';
import type { ColourCss } from './colourCss.ts';
import { assetUrl } from './fillCss.ts';
import { gradientCss, gradientMotionStyle, isGradient } from './gradients.ts';

/**
 * What shows in the letters in place of their colour; none where they have one. It lies over the text, which keeps its
 * outline, its shadow and its ground.
 */
export function letterPaint(
  { textGradient, textImage }: StyleSpec,
  assets: Assets,
  { colour, loops }: { colour: ColourCss; loops: boolean },
): CSSProperties | undefined {
  const picture = textImageStyle(textImage, assets);
  if (picture || !isGradient(textGradient)) return picture;
  const moving = loops ? gradientMotionStyle(textGradient, colour) : undefined;
  return { backgroundImage: gradientCss(textGradient, colour), ...moving };
}

/** None when the document lacks the picture. */
function textImageStyle(image: StyleSpec['textImage'], assets: Assets): CSSProperties | undefined {
  const url = image && assetUrl(image.assetId, assets);
  if (!url) return undefined;
  const { fit, scale } = image;
  const place: CSSProperties =
    fit === 'tile'
      ? {
          backgroundRepeat: 'repeat',
          ...(scale && scale > 0 && { backgroundSize: `${Math.round(scale * 100)}% auto` }),
        }
      : {
          backgroundRepeat: 'no-repeat',
          backgroundPosition: 'center',
          backgroundSize: fit === 'contain' ? 'contain' : 'cover',
        };
  return { backgroundImage: `url("${url}")`, ...place };
}

/** Lies exactly over the text of the box around it, and shows its background in the letters alone. */
export const overText: CSSProperties = {
  position: 'absolute',
  inset: 0,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'inherit',
  boxSizing: 'border-box',
  padding: 'inherit',
  pointerEvents: 'none',
  WebkitBackgroundClip: 'text',
  backgroundClip: 'text',
  color: 'transparent',
  WebkitTextFillColor: 'transparent',
  WebkitTextStroke: '0',
  textShadow: 'none',
};
