// How elements look, in few words. What is written here always ends in the same fields of the document: plain theme
// colours as names, all others as colour values.

import { overStyle } from '../../document/format/paints.ts';
import {
  type ColourValue,
  type FillSpec,
  type GradientFill,
  type ImageFill,
  type StyleSpec,
  texturePrefix,
  type textures,
} from '../../document/format/style.ts';
import type { DataBinding } from '../../domain/data/binding.ts';
import type { ColourToken } from '../../domain/themes/colours.ts';

/**
 * A colour of the theme, or a CSS colour. A whole colour value stays one, also for a plain theme colour: states and
 * options need that where the element's own colour is a value.
 */
export type Paint = ColourToken | `#${string}` | `rgb${string}` | ColourValue;

/** `paint` is the colour "rgba(0,0,0,0.5)" and `spread` 0 unless given. */
export type Shadow = readonly [x: number, y: number, blur: number, paint?: Paint, spread?: number];

type Reworded =
  | 'fill'
  | 'color'
  | 'colorRaw'
  | 'colorStyle'
  | 'backgroundRaw'
  | 'borderColor'
  | 'borderColorRaw'
  | 'borderColorStyle'
  | 'fontSize'
  | 'fontWeight'
  | 'boxShadow'
  | 'textShadow'
  | 'textStroke'
  | 'clipPath';

/** The fields of a style, but for those of which the document has several that say the same. */
export interface Look extends Omit<StyleSpec, Reworded> {
  readonly font?: readonly [px: number, weight?: number];
  /** Of the text. */
  readonly ink?: Paint;
  readonly fill?: Paint | FillSpec;
  readonly border?: Paint;
  readonly shadows?: readonly Shadow[];
  /** Shadows inside the box; they lie after the others. */
  readonly insets?: readonly Shadow[];
  readonly textShadow?: Shadow;
  readonly textStroke?: readonly [px: number, paint: Paint];
  /** Corners of the shape that is left, in percent. */
  readonly clip?: readonly (readonly [x: number, y: number])[];
}

/** For whatever takes a style of the document itself, such as the states of an element. */
export function style(look: Look): StyleSpec {
  const { font, ink, fill, border, shadows, insets, textShadow, textStroke, clip, ...rest } = look;
  const [fontSize, fontWeight] = font ?? [];
  return {
    ...(fill !== undefined && { fill: fillOf(fill) }),
    ...(typeof ink === 'string' && isThemeColour(ink) ? { color: ink } : ink && { colorStyle: colour(ink) }),
    ...(fontSize !== undefined && { fontSize }),
    ...(fontWeight !== undefined && { fontWeight }),
    ...rest,
    ...(typeof border === 'string' && isThemeColour(border)
      ? { borderColor: border }
      : border && { borderColorStyle: colour(border) }),
    ...((shadows || insets) && {
      boxShadow: [
        ...(shadows ?? []).map((shadow) => boxShadow(shadow)),
        ...(insets ?? []).map((shadow) => ({ ...boxShadow(shadow), inset: true })),
      ],
    }),
    ...(textShadow && { textShadow: shadowOf(textShadow) }),
    ...(textStroke && { textStroke: { width: textStroke[0], color: colour(textStroke[1]) } }),
    ...(clip && { clipPath: { points: clip.map(([x, y]) => ({ x, y })) } }),
  };
}

/** The style with the look over it. */
export function restyle(old: StyleSpec | undefined, look: Look): StyleSpec {
  return overStyle(old, style(look));
}

export function colour(paint: Paint): ColourValue {
  if (typeof paint !== 'string') return paint;
  return isThemeColour(paint) ? { token: paint } : { raw: paint };
}

/** `share`: how much of the paint is left; the rest is the other CSS colour. */
export function mixed(paint: Paint, share: number, other: `#${string}`): ColourValue {
  return { ...colour(paint), mix: { with: other, amount: share } };
}

export function faded(paint: Paint, alpha: number): ColourValue {
  return { ...colour(paint), alpha };
}

/** A colour that comes with the data. */
export function bound(bind: DataBinding): ColourValue {
  return { bind };
}

/** What can be read on a colour that comes with the data. */
export function inkOn(bind: DataBinding): ColourValue {
  return { bind, ink: true };
}

/** A colour, or one with its place from 0 to 1. Those without stand at even distances. */
type Stop = Paint | readonly [at: number, paint: Paint];

export function linear(angle: number, ...stops: readonly [Stop, Stop, ...Stop[]]): GradientFill {
  return { kind: 'linear', angle, stops: stopsOf(stops) };
}

export function radial(...stops: readonly [Stop, Stop, ...Stop[]]): GradientFill {
  return { kind: 'radial', stops: stopsOf(stops) };
}

const textureModes = { carbonFibre: 'tile', brushedMetal: 'cover', chequer: 'tile' } as const;

export function texture(
  name: (typeof textures)[number],
  options: Partial<Omit<ImageFill, 'kind' | 'assetId'>> = {},
): ImageFill {
  return { kind: 'image', assetId: `${texturePrefix}${name}`, mode: textureModes[name], ...options };
}

function isThemeColour(paint: string): paint is ColourToken {
  return !paint.startsWith('#') && !paint.startsWith('rgb');
}

function fillOf(fill: Paint | FillSpec): FillSpec {
  return typeof fill === 'object' && 'kind' in fill ? fill : { kind: 'solid', color: colour(fill) };
}

function stopsOf(stops: readonly Stop[]): GradientFill['stops'] {
  return stops.map((stop, index) => {
    const [at, paint] = isPlaced(stop) ? stop : [index / (stops.length - 1), stop];
    return { at, color: colour(paint) };
  });
}

function isPlaced(stop: Stop): stop is readonly [number, Paint] {
  return Array.isArray(stop);
}

function shadowOf([x, y, blur, paint = 'rgba(0,0,0,0.5)']: Shadow) {
  return { x, y, blur, color: colour(paint) };
}

function boxShadow(shadow: Shadow) {
  return { ...shadowOf(shadow), spread: shadow[4] ?? 0 };
}
