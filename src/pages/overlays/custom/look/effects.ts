// What styles do to the whole box: turn it, colour it, and cut it out.
import type { CSSProperties } from 'react';
import { styleDefaults } from '#common/document/format/defaults.ts';
import type { ImageMask, MaskShape } from '#common/document/format/elements.ts';
import { type StyleFilter, type StyleSpec, styleFilters } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { Assets } from '../elements/registry.ts';
import type { ColourCss } from './colourCss.ts';
import { assetUrl } from './fillCss.ts';

/** `transform` is empty where nothing turns. */
export function transformCss(style: StyleSpec): { transform: string; origin: string } {
  const { rotate, skewX, skewY, tiltX, tiltY, flipX, flipY } = style;
  // A turn of 0 drops out like a missing one, so an element that nothing turns gets an empty
  // string.
  const turn = (name: string, degrees: number | undefined) => (degrees ? `${name}(${degrees}deg)` : '');
  // The order counts: CSS applies the last function to the box first. With `rotate(10deg)
  // scale(-1, 1)` the box is mirrored, then turned. Perspective has to stand before the tilts to
  // have an effect on them.
  const parts = [
    tiltX || tiltY ? `perspective(${style.perspective || styleDefaults.perspective}px)` : '',
    turn('rotate', rotate),
    turn('skewX', skewX),
    turn('skewY', skewY),
    turn('rotateX', tiltX),
    turn('rotateY', tiltY),
    flipX || flipY ? `scale(${flipX ? -1 : 1}, ${flipY ? -1 : 1})` : '',
  ];
  return { transform: parts.filter(Boolean).join(' '), origin: originCss(style.transformOrigin) };
}

/** "top-left" is "left top" for CSS, which wants the side first. */
function originCss(origin: StyleSpec['transformOrigin'] = styleDefaults.transformOrigin): string {
  if (origin === 'center') return origin;
  // A side that isn't named becomes the centre: "top" gives "center top", and "left" gives "left
  // center".
  const side = /left|right/.exec(origin)?.[0] ?? 'center';
  return `${side} ${/top|bottom/.exec(origin)?.[0] ?? 'center'}`;
}

/** Empty where no filter has an effect. */
export function filterCss(filters: StyleSpec['filters'], colour: ColourCss): string {
  if (!filters) return '';
  // Goes through the table of filters, not the document's keys, so the order of the functions,
  // which affects the result, doesn't hang on how a style was written.
  const parts = Object.entries(styleFilters).flatMap(([name, { range, neutral }]) => {
    const value = filters[name as StyleFilter];
    if (typeof value !== 'number' || !Number.isFinite(value)) return [];
    // Clamped before the comparison, so a value that only reaches neutral through its limit is
    // left out too.
    const held = clamp(value, range[0], range[1]);
    return held === neutral ? [] : [filterFunction(name as StyleFilter, held)];
  });
  const { dropShadow } = filters;
  // The shadow comes last, so it is cast by the filtered picture and its own colour isn't
  // filtered. One with an unusable number or no colour is skipped, while the other filters stay.
  if (
    dropShadow &&
    [dropShadow.x, dropShadow.y, dropShadow.blur].every(Number.isFinite) &&
    dropShadow.color
  ) {
    const { x, y, blur, color } = dropShadow;
    // CSS rejects a negative blur, and the whole `filter` with it.
    parts.push(`drop-shadow(${x}px ${y}px ${Math.max(0, blur)}px ${colour(color)})`);
  }
  return parts.join(' ');
}

function filterFunction(name: StyleFilter, value: number): string {
  if (name === 'hueRotate') return `hue-rotate(${value}deg)`;
  return name === 'blur' ? `blur(${value}px)` : `${name}(${value})`;
}

/** The `clip-path` of a shape; undefined when it has none. */
export function clipShapeCss(shape: MaskShape | ImageMask | undefined): string | undefined {
  switch (shape?.kind) {
    case 'circle':
      // The circle touches the nearest sides and so stays within the box, while the ellipse below
      // reaches all four.
      return 'circle(closest-side)';
    case 'ellipse':
      return 'ellipse(50% 50%)';
    case 'rounded':
      return Number.isFinite(shape.radiusPct) ? `inset(0 ${rounding(shape.radiusPct)})` : undefined;
    case 'polygon':
      return polygonCss(shape.points);
    case 'inset': {
      const { t, r, b, l } = shape.inset;
      // Opposite sides must leave something between them: 60 at the top and 40 at the bottom add
      // up to 100 and give no clip. NaN fails these comparisons as well.
      const isValid = [t, r, b, l].every((side) => side >= 0 && side <= 100) && t + b < 100 && l + r < 100;
      if (!isValid) return undefined;
      const round = Number.isFinite(shape.radiusPct) ? ` ${rounding(shape.radiusPct)}` : '';
      return `inset(${t}% ${r}% ${b}% ${l}%${round})`;
    }
    default:
      return undefined;
  }
}

/**
 * Radii of 50% already meet in the middle of each side, so 80 is held to 50.
 */
function rounding(radiusPct = 0): string {
  return `round ${clamp(radiusPct, 0, 50)}%`;
}

/** Points in percent; none for fewer than three. */
export function polygonCss(points: readonly { x: number; y: number }[] | undefined): string | undefined {
  if (!Array.isArray(points) || points.length < 3) return undefined;
  // One unusable point voids the whole shape, as leaving it out would draw a different one.
  if (!points.every(({ x, y }) => Number.isFinite(x) && Number.isFinite(y))) return undefined;
  return `polygon(${points.map(({ x, y }) => `${x}% ${y}%`).join(', ')})`;
}

/** The picture of the document through which an element shows; empty when the document lacks it. */
export function imageMaskStyle(mask: MaskShape | ImageMask | undefined, assets: Assets): CSSProperties {
  const url = mask?.kind === 'image' ? assetUrl(mask.assetId, assets) : undefined;
  // An asset that is missing, or whose address isn't image data, gives no mask, so the element
  // shows whole.
  if (mask?.kind !== 'image' || !url?.startsWith('data:image/')) return {};
  // Any other fit, a missing one included, covers the box. By default the alpha of a picture
  // masks; with `luminance` its brightness counts too.
  return {
    ...maskCss(url, mask.fit === 'stretch' ? '100% 100%' : mask.fit === 'contain' ? 'contain' : 'cover'),
    ...(mask.mode === 'luminance' && { maskMode: 'luminance' }),
  };
}

/** Both spellings: browsers in older OBS know only the prefixed one. */
export function maskCss(url: string, size: string): CSSProperties {
  const place = { image: `url("${url}")`, size, position: 'center', repeat: 'no-repeat' };
  return {
    WebkitMaskImage: place.image,
    maskImage: place.image,
    WebkitMaskSize: place.size,
    maskSize: place.size,
    WebkitMaskPosition: place.position,
    maskPosition: place.position,
    WebkitMaskRepeat: place.repeat,
    maskRepeat: place.repeat,
  };
}
