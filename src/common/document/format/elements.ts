// What custom graphics consist of, as documents store it.
import type { PopoutStat } from '../../domain/columns/surfaces.ts';
import type { DataBinding } from '../../domain/data/binding.ts';
import type { ValueFormat } from '../../domain/data/formats.ts';
import type { ListSource } from '../../domain/data/listSource.ts';
import type { CarSelector } from '../../domain/data/selectors.ts';
import type { VisibilityCondition } from '../visibility.ts';
import type { ElementType, EngineElementType } from './elementTypes.ts';
import type { Easing, EmphasisSpec, KeyframeTrack, MotionSpec, TextAnimator } from './motion.ts';
import type { ColourValue, FillSpec, Frame, GradientFill, Inset, Point, Size, StyleSpec } from './style.ts';

/** The shape in which something is cut out. */
export type MaskShape =
  | { readonly kind: 'circle' | 'ellipse' }
  | { readonly kind: 'rounded'; readonly radiusPct: number }
  /** Points in percent. */
  | { readonly kind: 'polygon'; readonly points: readonly Point[] }
  | { readonly kind: 'inset'; readonly inset: Inset; readonly radiusPct?: number };

export const imageMaskFits = ['cover', 'contain', 'stretch'] as const;

export interface ImageMask {
  readonly kind: 'image';
  readonly assetId: string;
  readonly mode?: 'alpha' | 'luminance';
  readonly fit?: (typeof imageMaskFits)[number];
}

/** Another look while a condition holds. */
export interface ElementState {
  readonly id?: string;
  readonly when: VisibilityCondition;
  readonly style?: StyleSpec;
  readonly hide?: boolean;
  readonly variant?: { readonly groupId: string; readonly variantId: string };
  readonly transitionMs?: number;
  readonly transitionEasing?: Easing;
}

export const stackAligns = ['start', 'center', 'end', 'stretch'] as const;

/** How a child of a stack takes its place in it. */
export interface StackItem {
  readonly grow?: boolean;
  readonly shrink?: boolean;
  readonly hug?: boolean;
  readonly alignSelf?: (typeof stackAligns)[number];
}

interface Common<Type extends ElementType> {
  readonly id: string;
  readonly type: Type;
  readonly name?: string;
  /** From the corner of what holds it: the graphic, the row or the stack. */
  readonly frame: Frame;
  /** Stays in the document and isn't drawn. */
  readonly off?: boolean;
  /** In the editors. */
  readonly locked?: true;
  readonly style?: StyleSpec;
  readonly visible?: VisibilityCondition;
  readonly enter?: MotionSpec;
  readonly exit?: MotionSpec;
  readonly emphasis?: EmphasisSpec;
  readonly keyframes?: readonly KeyframeTrack[];
  readonly states?: readonly ElementState[];
  readonly mask?: MaskShape | ImageMask;
  readonly item?: StackItem;
}

export const textFits = ['clip', 'shrink', 'ellipsis'] as const;

interface Fitted {
  readonly fit?: (typeof textFits)[number];
  readonly minFontPx?: number;
  readonly maxLines?: number;
  readonly textAnimator?: TextAnimator;
}

export interface TextElement extends Common<'text'>, Fitted {
  readonly text: string;
  readonly i18nKey?: string;
  /** By language; `text` is in the document's own. */
  readonly versions?: Readonly<Record<string, string>>;
}

export const valueAnimations = ['count', 'roll', 'none'] as const;

/** What shows without a value. A plain text is shown as it is; "—" means the dash. */
export type TextFallback =
  string | { readonly mode: 'dash' | 'hide' } | { readonly mode: 'text'; readonly text: string };

/** Words of a gap; `lapsDown` holds "{n}" once. */
export interface FormatWords {
  readonly leader?: string;
  readonly lapsDown?: string;
  readonly notRunning?: string;
}

export interface DataTextElement extends Common<'dataText'>, Fitted {
  readonly binding: DataBinding;
  readonly format?: ValueFormat;
  readonly fallback?: TextFallback;
  readonly prefix?: string;
  readonly suffix?: string;
  readonly decimals?: number;
  readonly animateValue?: (typeof valueAnimations)[number];
  readonly flashOnChange?: boolean;
  readonly formatWords?: FormatWords;
}

/** A box that its style draws. */
export type PanelElement = Common<'panel'>;

export const imageFits = ['contain', 'cover', 'fill'] as const;
export const imageTintModes = ['original', 'tinted'] as const;

export interface ImageElement extends Common<'image'> {
  /** "asset:" and the id of a picture of the document, or one of `brandImageSources`. */
  readonly source?: string;
  /** Instead of `source`. */
  readonly binding?: DataBinding;
  readonly fit?: (typeof imageFits)[number];
  readonly tint?: ColourValue;
  readonly tintMode?: (typeof imageTintModes)[number];
  /** A video clip; the picture is its poster. */
  readonly animation?: { readonly id: string; readonly playback: 'once' | 'loop' };
}

/** Pictures of the theme and the series. */
export const brandImageSources = [
  'brand:leagueLogo',
  'brand:teamLogo',
  'brand:leagueLogoOnLight',
  'brand:leagueMark',
  'series:logo',
] as const;
export const assetPrefix = 'asset:';

export interface ProgressRange {
  readonly min: number;
  readonly max: number;
  /** What shows without a value. */
  readonly missing?: 'fallback' | 'hide';
}

export interface ProgressElement extends Common<'progress'> {
  readonly binding: DataBinding;
  readonly range?: ProgressRange;
  /** How full the bar is without a value: 0 to 1. */
  readonly fallback?: number;
  readonly orientation?: 'horizontal' | 'vertical';
}

export interface FlagElement extends Common<'flag'> {
  /** None: the flag of the session. */
  readonly binding?: DataBinding;
}

export const carRenderSources = ['livery', 'leagueArt'] as const;

export interface CarRenderElement extends Common<'carRender'> {
  readonly car: CarSelector;
  readonly sources?: readonly (typeof carRenderSources)[number][];
  readonly fallback?: 'hidden' | 'numberBadge';
  readonly fit?: (typeof imageFits)[number];
  readonly shadow?: boolean;
  /** Another car comes in with the element's entrance. */
  readonly replayEnter?: boolean;
}

/** "square" has the corners of its style. */
export const tyreShapes = ['circle', 'square'] as const;

export interface TyreElement extends Common<'tyre'> {
  readonly car: CarSelector;
  readonly shape?: (typeof tyreShapes)[number];
  readonly showLabel?: boolean;
  readonly fallback?: 'hidden' | 'neutral';
  readonly labelInk?: 'classic' | 'readable';
}

export interface SectorsElement extends Common<'sectors'> {
  readonly car: CarSelector;
  /** None: as many as the track has sectors. */
  readonly segments?: number;
  readonly gap?: number;
}

/** The skies that a weather icon tells apart. */
export const skyIcons = ['sun', 'partly-cloudy', 'cloud', 'rain', 'heavy-rain'] as const;
export const iconNames = [
  ...skyIcons,
  'fog',
  'wet-track',
  'thermometer',
  'wind',
  'chequered-flag',
  'warning-flag',
  'tyre',
  'pit-sign',
  'stopwatch',
  'trophy',
  'arrow-up',
  'arrow-down',
] as const;
export const iconMotions = ['none', 'auto', 'pulse', 'float', 'spin', 'rain', 'snow'] as const;

export interface WeatherIcon {
  readonly weatherFrom: 'trackWetness';
  readonly animate?: (typeof iconMotions)[number];
  /** Image sources that stand in for the icons. */
  readonly images?: Readonly<Partial<Record<(typeof skyIcons)[number], string>>>;
}

export interface IconElement extends Common<'icon'> {
  readonly icon: (typeof iconNames)[number] | WeatherIcon;
}

export interface TrackMapElement extends Common<'trackMap'> {
  readonly showCars?: boolean;
  readonly highlightFocused?: boolean;
  readonly showNumbers?: boolean;
  readonly thickness?: number;
}

export const rowSorts = ['position', 'classPosition', 'startPosition'] as const;
export const popoutStyles = ['column', 'sidePanel', 'swap'] as const;
export const cardPlacements = ['right', 'left', 'below', 'over'] as const;

/** A card of its own beside a row. */
export interface PopoutCard extends Size {
  readonly row: readonly GraphicElement[];
  readonly placement?: (typeof cardPlacements)[number];
  readonly gap?: number;
  /** With the pop-out, or for the cars that a trigger names. */
  readonly show?: 'popout' | 'trigger';
  readonly trigger?: string;
  readonly rows?: 'all' | 'focused';
  readonly enter?: MotionSpec;
  readonly exit?: MotionSpec;
}

/** A statistic that shows beside the rows for a while; "swap" puts it into them. */
export interface RepeaterPopout {
  readonly style: (typeof popoutStyles)[number];
  readonly stats: readonly PopoutStat[];
  readonly followLeaderboard?: boolean;
  readonly side?: 'left' | 'right';
  readonly width?: number;
  readonly holdSec?: number;
  readonly look?: Readonly<Partial<Record<'panel' | 'label' | 'value', StyleSpec>>>;
  readonly enter?: MotionSpec;
  readonly exit?: MotionSpec;
  readonly card?: PopoutCard;
}

export interface RepeaterElement extends Common<'repeater'> {
  readonly list: ListSource;
  readonly rowCount: number;
  readonly row: readonly GraphicElement[];
  readonly rowHeight: number;
  readonly rowGap?: number;
  readonly columns?: number;
  readonly columnGap?: number;
  readonly columnStagger?: number;
  readonly sort?: (typeof rowSorts)[number];
  /** Counts before `sort`. */
  readonly sortBy?: { readonly binding: DataBinding; readonly direction?: 'asc' | 'desc' };
  readonly emptyText?: string;
  readonly rowMotion?: 'reflow' | 'none';
  readonly rowEnter?: MotionSpec;
  readonly rowExit?: MotionSpec;
  readonly rowStagger?: { readonly stepMs: number; readonly from?: 'top' | 'bottom' };
  readonly rowSweep?: { readonly periodMs: number; readonly stepMs: number };
  readonly groupBy?: 'class';
  readonly groupHeader?: readonly GraphicElement[];
  readonly groupHeaderHeight?: number;
  readonly followLeaderboardRows?: boolean;
  readonly followLeaderboardClassView?: boolean;
  readonly popout?: RepeaterPopout;
}

export interface SceneElement extends Common<EngineElementType> {
  readonly partStyles?: PartStyles;
}

/** Slot of the overlay → CSS property → value. */
export type PartStyles = Readonly<Record<string, Readonly<Record<string, string>>>>;

export interface BuiltinSceneElement extends Common<'builtinScene'> {
  /** An overlay key. */
  readonly scene: string;
  readonly partStyles?: PartStyles;
}

export const stackDirections = ['row', 'column'] as const;
export const stackJustify = ['start', 'center', 'end', 'spaceBetween'] as const;
/** The point of the frame at which the content sits. */
export const stackAnchors = [
  'topLeft',
  'top',
  'topRight',
  'left',
  'center',
  'right',
  'bottomLeft',
  'bottom',
  'bottomRight',
] as const;
export const stackSizings = ['fixed', 'hug'] as const;

export interface StackElement extends Common<'stack'> {
  readonly direction: (typeof stackDirections)[number];
  readonly gap?: number;
  readonly padding?: number | Inset;
  readonly align?: (typeof stackAligns)[number];
  readonly justify?: (typeof stackJustify)[number];
  readonly anchor?: (typeof stackAnchors)[number];
  readonly sizeW?: (typeof stackSizings)[number];
  readonly sizeH?: (typeof stackSizings)[number];
  readonly minW?: number;
  readonly minH?: number;
  readonly childStagger?: { readonly stepMs: number };
  /** The part of a built-in overlay whose theme styles it takes. */
  readonly slot?: string;
  readonly children: readonly GraphicElement[];
}

export const lineJoins = ['miter', 'round', 'bevel'] as const;
export const lineCaps = ['butt', 'round', 'square'] as const;
export const fillRules = ['nonzero', 'evenodd'] as const;

export interface VectorPath {
  /** SVG path data. */
  readonly d: string;
  readonly fill?:
    | { readonly kind: 'none' }
    | Extract<FillSpec, { kind: 'solid' }>
    | Omit<GradientFill, 'animate'>;
  readonly stroke?: {
    readonly color: ColourValue;
    readonly width: number;
    readonly join?: (typeof lineJoins)[number];
    readonly cap?: (typeof lineCaps)[number];
    readonly dash?: readonly number[];
  };
  readonly fillRule?: (typeof fillRules)[number];
  readonly opacity?: number;
}

export interface VectorElement extends Common<'vector'> {
  readonly viewBox: Size;
  readonly preserveAspect?: 'contain' | 'stretch';
  readonly paths: readonly VectorPath[];
}

export interface RingSpec {
  readonly width: number;
  /** Not a bound one. */
  readonly color: ColourValue;
}

export const photoKinds = ['headshot'] as const;
export const photoFallbacks = ['initials', 'number', 'silhouette', 'hidden'] as const;

export interface DriverPhotoElement extends Common<'driverPhoto'> {
  readonly car: CarSelector;
  readonly photo?: (typeof photoKinds)[number];
  readonly fallback?: (typeof photoFallbacks)[number];
  /** Percent of the photo: the point that stays in the middle. */
  readonly focus?: Point;
  readonly treatment?:
    | { readonly kind: 'duotone'; readonly dark: ColourValue; readonly light: ColourValue }
    | { readonly kind: 'tint'; readonly color: ColourValue; readonly amount: number };
  readonly ring?: RingSpec;
  readonly shape?: MaskShape;
}

export const chartKinds = ['lapChart', 'line', 'bars'] as const;
export const chartMetrics = ['position', 'classPosition', 'gapToFirst', 'lapTime'] as const;
export const chartPalettes = ['brand', 'team', 'class'] as const;

export type ChartCars =
  | { readonly type: 'topN'; readonly n: number }
  | { readonly type: 'class'; readonly classId: number; readonly n: number }
  | { readonly type: 'chosen'; readonly carNumbers: readonly string[] }
  /** Around the focused car. */
  | { readonly type: 'focusedRivals'; readonly ahead: number; readonly behind: number };

export interface ChartElement extends Common<'chart'> {
  readonly chart: (typeof chartKinds)[number];
  readonly metric: (typeof chartMetrics)[number];
  readonly cars: ChartCars;
  readonly palette?: (typeof chartPalettes)[number];
  /** The last so many laps; none: all. */
  readonly lapWindow?: number;
  readonly lineWidth?: number;
  readonly showAverage?: boolean;
  readonly maxPoints?: number;
  readonly axes?: Readonly<Partial<Record<'x' | 'y' | 'labels' | 'grid', boolean>>>;
}

export const cameraAspects = ['16:9', '4:3', '1:1', '9:16'] as const;
export const cameraFallbacks = ['card', 'image', 'hidden'] as const;

export interface CameraFrameElement extends Common<'cameraFrame'> {
  readonly source:
    | { readonly kind: 'car'; readonly car: CarSelector }
    | { readonly kind: 'crew'; readonly memberId: string };
  readonly aspect?: (typeof cameraAspects)[number];
  readonly fallback?: (typeof cameraFallbacks)[number];
  /** An image source. */
  readonly fallbackSource?: string;
  readonly shape?: MaskShape;
  readonly ring?: RingSpec;
}

export const nationFlagShapes = ['rect', 'circle'] as const;
/** "empty" keeps the place. */
export const nationFlagFallbacks = ['hide', 'empty'] as const;

export interface NationFlagElement extends Common<'nationFlag'> {
  readonly binding?: DataBinding;
  readonly shape?: (typeof nationFlagShapes)[number];
  readonly fallback?: (typeof nationFlagFallbacks)[number];
}

export interface TickerElement extends Common<'ticker'> {
  readonly list: ListSource;
  readonly itemWidth: number;
  readonly gap?: number;
  readonly speedPxPerSec: number;
  readonly direction?: 'left' | 'right';
  readonly maxItems: number;
  readonly pageHoldMs?: number;
  readonly emptyText?: string;
  readonly row: readonly GraphicElement[];
}

export type GraphicElement =
  | TextElement
  | DataTextElement
  | PanelElement
  | ImageElement
  | ProgressElement
  | FlagElement
  | RepeaterElement
  | CarRenderElement
  | TyreElement
  | SectorsElement
  | IconElement
  | TrackMapElement
  | SceneElement
  | StackElement
  | VectorElement
  | DriverPhotoElement
  | ChartElement
  | CameraFrameElement
  | NationFlagElement
  | TickerElement
  | BuiltinSceneElement;
