// How elements look, as documents store it.
import type { DataBinding } from '../../domain/data/binding.ts';
import type { ColourToken } from '../../domain/themes/colours.ts';
import type { VisibilityCondition } from '../visibility.ts';

export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Size {
  readonly w: number;
  readonly h: number;
}

export interface Frame extends Point, Size {}

/** Percent of the frame, from each side. */
export interface Inset {
  readonly t: number;
  readonly r: number;
  readonly b: number;
  readonly l: number;
}

/** Where several are given the first of token, raw and bind counts. */
export type ColourValue = (
  | { readonly token: ColourToken }
  /** A CSS colour. */
  | { readonly raw: string }
  /** `ink`: not the colour itself, but one that can be read on it. */
  | { readonly bind: DataBinding; readonly ink?: true }
) & {
  readonly alpha?: number;
  /** `amount` is the share of the colour itself. */
  readonly mix?: { readonly with: string; readonly amount: number };
};

export const gradientMotions = ['rotate', 'shift'] as const;
export const imageFillModes = ['cover', 'contain', 'tile'] as const;
/** Pictures that come with the program; a fill names one as "builtin:<name>". */
export const textures = ['carbonFibre', 'brushedMetal', 'chequer'] as const;
export const texturePrefix = 'builtin:';

export interface GradientFill {
  readonly kind: 'linear' | 'radial';
  /** Degrees. */
  readonly angle?: number;
  readonly stops: readonly { readonly at: number; readonly color: ColourValue }[];
  readonly animate?: { readonly kind: (typeof gradientMotions)[number]; readonly periodMs: number };
}

export interface ImageFill {
  readonly kind: 'image';
  readonly assetId: string;
  readonly mode: (typeof imageFillModes)[number];
  readonly opacity?: number;
  readonly scale?: number;
}

export type FillSpec = { readonly kind: 'solid'; readonly color: ColourValue } | GradientFill | ImageFill;

export const materialIds = [
  'carbon-fibre',
  'brushed-metal',
  'chrome',
  'glass-frosted',
  'matte',
  'gloss',
  'metallic-accent',
  'graphite',
  'heavy-broadcast',
  'neon-glow',
  'sponsor-paper',
] as const;
export type MaterialId = (typeof materialIds)[number];

/** Points of a box that transforms turn about. */
export const transformOrigins = [
  'top-left',
  'top',
  'top-right',
  'left',
  'center',
  'right',
  'bottom-left',
  'bottom',
  'bottom-right',
] as const;

export const blendModes = [
  'normal',
  'multiply',
  'screen',
  'overlay',
  'darken',
  'lighten',
  'color-dodge',
  'color-burn',
  'hard-light',
  'soft-light',
  'difference',
  'exclusion',
  'hue',
  'saturation',
  'color',
  'luminosity',
] as const;

/** In the order in which they apply. */
export const styleFilters = {
  brightness: { range: [0, 3], neutral: 1 },
  contrast: { range: [0, 3], neutral: 1 },
  saturate: { range: [0, 3], neutral: 1 },
  hueRotate: { range: [-180, 180], neutral: 0 },
  grayscale: { range: [0, 1], neutral: 0 },
  sepia: { range: [0, 1], neutral: 0 },
  invert: { range: [0, 1], neutral: 0 },
  blur: { range: [0, 20], neutral: 0 },
} as const satisfies Record<string, { range: readonly [number, number]; neutral: number }>;
export type StyleFilter = keyof typeof styleFilters;

export const textTransforms = ['uppercase', 'lowercase', 'capitalize'] as const;
export const numeralForms = ['tabular', 'proportional'] as const;
export const textImageFits = ['cover', 'contain', 'tile'] as const;

interface ShadowSpec extends Point {
  readonly blur: number;
  readonly color: ColourValue;
}

/** A light that runs over the element again and again. */
export interface SheenSpec {
  readonly color: ColourValue;
  readonly periodMs: number;
  readonly angle?: number;
  /** Percent. */
  readonly width?: number;
  readonly delayMs?: number;
  readonly when?: VisibilityCondition;
  readonly lettersOnly?: boolean;
}

export interface StyleSpec {
  /** A text style of the theme, which these fields change. */
  readonly textStyleId?: string;

  // Colours: of each kind the value counts before the raw text, and that before the name.
  readonly color?: ColourToken;
  readonly background?: ColourToken;
  readonly borderColor?: ColourToken;
  readonly colorRaw?: string;
  readonly backgroundRaw?: string;
  readonly borderColorRaw?: string;
  readonly colorStyle?: ColourValue;
  readonly borderColorStyle?: ColourValue;
  readonly fill?: FillSpec;

  readonly fontId?: string;
  readonly fontSize?: number;
  readonly fontWeight?: number;
  readonly letterSpacing?: number;
  readonly lineHeight?: number;
  readonly italic?: boolean;
  readonly uppercase?: boolean;
  readonly textTransform?: (typeof textTransforms)[number];
  readonly numerals?: (typeof numeralForms)[number];
  readonly align?: 'left' | 'center' | 'right';
  readonly textStroke?: { readonly width: number; readonly color: ColourValue };
  readonly textShadow?: ShadowSpec;
  readonly textGradient?: GradientFill;
  readonly textImage?: {
    readonly assetId: string;
    readonly fit: (typeof textImageFits)[number];
    readonly scale?: number;
  };

  readonly opacity?: number;
  readonly padding?: number;
  readonly radius?: number;
  readonly radiusCorners?: Readonly<Partial<Record<'tl' | 'tr' | 'br' | 'bl', number>>>;
  readonly borderWidth?: number;
  readonly borderSides?: Readonly<Partial<Record<'top' | 'right' | 'bottom' | 'left', number>>>;
  readonly borderGradient?: GradientFill;
  readonly boxShadow?: readonly (ShadowSpec & { readonly spread: number; readonly inset?: boolean })[];
  readonly backdropBlur?: number;
  readonly materialId?: MaterialId;
  readonly glow?: { readonly color: ColourValue; readonly blur: number };
  readonly glowGradient?: GradientFill;
  readonly sheen?: SheenSpec;

  /** Degrees, as all angles. */
  readonly rotate?: number;
  readonly skewX?: number;
  readonly skewY?: number;
  readonly tiltX?: number;
  readonly tiltY?: number;
  readonly perspective?: number;
  readonly transformOrigin?: (typeof transformOrigins)[number];
  readonly flipX?: boolean;
  readonly flipY?: boolean;
  readonly clipPath?: { readonly points: readonly Point[] };
  readonly blendMode?: (typeof blendModes)[number];
  readonly filters?: Readonly<Partial<Record<StyleFilter, number>>> & { readonly dropShadow?: ShadowSpec };
}
