// Letters through which a gradient or a picture shows.
import type { CSSProperties } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { Assets } from '../elements/registry.ts';
import type { ColourCss } from './colourCss.ts';
import { assetUrl } from './fillCss.ts';
import { gradientCss, gradientMotionStyle, isGradient } from './gradients.ts';

export function lettersShowBackground({ textGradient, textImage }: StyleSpec): boolean {
  return isGradient(textGradient) || textImage !== undefined;
}

/** What shows in the letters in place of their colour; none where they have one. */
export function letterBackground(
  { textGradient, textImage }: StyleSpec,
  assets: Assets,
  { colour, loops }: { colour: ColourCss; loops: boolean },
): CSSProperties | undefined {
  const picture = textImageStyle(textImage, assets);
  if (picture || !isGradient(textGradient)) return picture;
  const moving = loops ? gradientMotionStyle(textGradient, colour) : undefined;
  return { backgroundImage: gradientCss(textGradient, colour), ...moving, ...lettersOnly };
}

/** The fill lies behind the letters, in the same background: a layer would cover them. */
export function overFill(letters: CSSProperties, fill: CSSProperties): CSSProperties {
  if (!(fill.backgroundColor || fill.backgroundImage)) return letters;
  // Each picture of a material has a position.
  const pictures = String(fill.backgroundPosition ?? '').split(',').length;
  const both = (front: unknown, back: unknown, rest: string) => {
    const list = String(back ?? rest).split(',');
    return [front ?? rest, ...Array.from({ length: pictures }, (_, at) => list[at % list.length])].join(', ');
  };
  // Of two that move alike both have the letters' pace.
  const animation = [fill.animation, letters.animation].filter(Boolean).join(', ');
  const clip = both('text', undefined, 'border-box');
  return {
    ...letters,
    backgroundImage: `${letters.backgroundImage}, ${fill.backgroundImage ?? 'none'}`,
    backgroundPosition: both(letters.backgroundPosition, fill.backgroundPosition, '0% 0%'),
    backgroundSize: both(letters.backgroundSize, fill.backgroundSize, 'auto'),
    backgroundRepeat: both(letters.backgroundRepeat, fill.backgroundRepeat, 'repeat'),
    backgroundColor: fill.backgroundColor,
    WebkitBackgroundClip: clip,
    backgroundClip: clip,
    ...(animation && { animation }),
  };
}

/** Letters through which a picture shows; none when the document lacks it. */
export function textImageStyle(image: StyleSpec['textImage'], assets: Assets): CSSProperties | undefined {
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
  return { backgroundColor: 'transparent', backgroundImage: `url("${url}")`, ...place, ...lettersOnly };
}

/** The background shows in the letters alone. */
export const lettersOnly: CSSProperties = {
  WebkitBackgroundClip: 'text',
  backgroundClip: 'text',
  color: 'transparent',
  WebkitTextFillColor: 'transparent',
};
