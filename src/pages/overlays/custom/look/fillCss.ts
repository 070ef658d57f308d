/*
 * Turns a fill into background properties: a flat colour, a gradient, a built-in texture or a
 * picture of the document. The two empty results differ: for undefined `elementStyleCss` falls
 * back to the style's plain background, while an empty object counts as a fill and leaves the box
 * bare.
 */
import type { CSSProperties } from 'react';
import { type FillSpec, type ImageFill, texturePrefix } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { builtinTextures, type Texture } from '../builtinTextures.ts';
import type { Assets } from '../elements/registry.ts';
import type { ColourCss } from './colourCss.ts';
import { gradientCss, isGradient } from './gradients.ts';

/** The background that the fill gives; none for one that can't be drawn. */
export function fillCss(fill: FillSpec, assets: Assets, colour: ColourCss): CSSProperties | undefined {
  if (fill.kind === 'solid') return { backgroundColor: colour(fill.color) };
  if (fill.kind === 'image') return imageFillCss(fill, assets);
  return isGradient(fill) ? { backgroundImage: gradientCss(fill, colour) } : undefined;
}

function imageFillCss(
  { assetId, mode, scale, opacity }: ImageFill,
  assets: Assets,
): CSSProperties | undefined {
  // This is the opacity of the whole node, content included; `elementStyleCss` multiplies the
  // style's own onto it.
  const see = typeof opacity === 'number' ? { opacity: clamp(opacity, 0, 1) } : {};
  if (assetId.startsWith(texturePrefix)) {
    const name = assetId.slice(texturePrefix.length);
    // A material that isn't known leaves the box empty.
    if (!Object.hasOwn(builtinTextures, name)) return {};
    const texture = builtinTextures[name as keyof typeof builtinTextures];
    return {
      ...texture,
      ...(scale && scale > 0 && scaled(texture, scale)),
      backgroundRepeat: 'repeat',
      ...see,
    };
  }
  const url = assetUrl(assetId, assets);
  if (!url) return undefined;
  // Tiles take their width from the scale, so 2 gives 200px; without one they keep the picture's
  // own size. Other modes are passed on as the CSS size.
  const place: CSSProperties =
    mode === 'tile'
      ? { backgroundRepeat: 'repeat', ...(scale && scale > 0 && { backgroundSize: `${scale * 100}px` }) }
      : { backgroundRepeat: 'no-repeat', backgroundPosition: 'center', backgroundSize: mode };
  return { backgroundImage: `url("${url}")`, ...place, ...see };
}

function scaled({ backgroundPosition, backgroundSize }: Texture, scale: number): CSSProperties {
  // Only numbers directly before `px` grow: at scale 2, `0 0, 11px 11px` becomes `0 0, 22px 22px`.
  const larger = (sizes: string) => sizes.replace(/[\d.]+(?=px)/g, (px) => String(Number(px) * scale));
  return { backgroundPosition: larger(backgroundPosition), backgroundSize: larger(backgroundSize) };
}

/** A picture of the document. */
export function assetUrl(assetId: string, assets: Assets): string | undefined {
  return assets.find(({ id }) => id === assetId)?.dataUrl;
}
