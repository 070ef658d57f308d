import { type CSSProperties, type ReactNode, useContext, useId, useMemo } from 'react';
import type { ColourValue, GradientFill, Point, Size, StyleSpec } from '#common/document/format/style.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { MotionSwitchContext } from '../contexts.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import type { Assets } from '../elements/registry.ts';
import type { ColourCss } from './colourCss.ts';
import { elementStyleCss } from './elementStyle.ts';
import { showsBackdrop } from './fillAlpha.ts';
import { isGradient } from './gradients.ts';
import { letterPaint } from './letters.ts';
import { styleLayers } from './styleLayers.tsx';
import { textStyleFields } from './textStyle.ts';
import { colourResolver, colourTopics, isBound, readColours } from './useColours.ts';
import './look.css';

export interface ElementLook {
  css: CSSProperties;
  /** The style with what the theme's text style adds to it. */
  themed: StyleSpec;
  /** For the colours of the style; live ones are followed. */
  colour: ColourCss;
  /** Drawn inside the styled node, after its content. */
  layers: ReactNode;
  /** For the `LetterLayer` of a text. */
  letters: CSSProperties | undefined;
}

interface Options {
  /** The node holds the element's text. */
  text?: boolean;
  /** Of the element: a glow in several colours needs it. */
  size?: Size;
  /** Where the element stands in the styled node, when that is one around it. */
  at?: Point | undefined;
}

/** How an element looks now. It is drawn again only when that changes. */
export function useElementStyle(
  style: StyleSpec = plain,
  assets: Assets = noAssets,
  { text = false, size = noSize, at = corner }: Options = {},
): ElementLook {
  const loops = useContext(MotionSwitchContext);
  const glowId = glowFilterId(useId());
  const { topics, read, bound } = liveParts(style);
  const { colours, textStyle, blursBackdrop } = useLiveValue(topics, read, isSameLook);
  return useMemo(() => {
    const themed = textStyle ? { ...textStyleFields(textStyle, style), ...style } : style;
    const colour = colourResolver(bound, colours);
    const options = { colour, text, loops, glowId, blursBackdrop };
    return {
      css: elementStyleCss(themed, assets, options),
      themed,
      colour,
      layers: styleLayers(themed, { ...options, assets, size, at }),
      letters: text ? letterPaint(themed, assets, { colour, loops }) : undefined,
    };
  }, [style, assets, text, size, at, loops, glowId, bound, colours, textStyle, blursBackdrop]);
}

const plain: StyleSpec = {};
const noAssets: Assets = [];
const noSize: Size = { w: 0, h: 0 };
const corner: Point = { x: 0, y: 0 };

/** React's own ids hold signs that `url(#…)` doesn't take. */
export function glowFilterId(uniqueId: string): string {
  return `qor-glow-${uniqueId.replace(/[^\w-]/g, '')}`;
}

interface LiveLook {
  colours: string;
  textStyle: TextStyle | undefined;
  blursBackdrop: boolean;
}

interface LiveParts {
  bound: ReturnType<typeof boundColours>;
  topics: readonly Topic[];
  read(context: BindingContext): LiveLook;
}

const known = new WeakMap<StyleSpec, LiveParts>();

/** What of the style follows the broadcast. All rows of a list share one style. */
function liveParts(style: StyleSpec): LiveParts {
  const before = known.get(style);
  if (before) return before;
  const bound = boundColours(style);
  const { textStyleId } = style;
  const topics = new Set(colourTopics(bound));
  if (textStyleId || style.backdropBlur) topics.add('session');
  const parts: LiveParts = {
    bound,
    topics: [...topics],
    read: (context) => ({
      colours: readColours(bound, context),
      textStyle: textStyleId
        ? context.session?.theme?.textStyles?.find(({ id }) => id === textStyleId)
        : undefined,
      blursBackdrop: showsBackdrop(style, context.session?.theme?.colors),
    }),
  };
  known.set(style, parts);
  return parts;
}

function boundColours(style: StyleSpec) {
  return styleColours(style).filter(isBound);
}

function isSameLook(a: LiveLook, b: LiveLook): boolean {
  return a.colours === b.colours && a.textStyle === b.textStyle && a.blursBackdrop === b.blursBackdrop;
}

/** All colours of the style but the sheen's, which sees to itself. */
export function styleColours(style: StyleSpec): ColourValue[] {
  const { fill, textStroke, textShadow, boxShadow, borderColorStyle, textGradient, colorStyle } = style;
  const { glow, borderGradient, glowGradient, filters } = style;
  const colours = [
    ...(fill?.kind === 'solid' ? [fill.color] : stopColours(fill)),
    textStroke?.color,
    textShadow?.color,
    ...(boxShadow ?? []).map(({ color }) => color),
    borderColorStyle,
    ...stopColours(textGradient),
    colorStyle,
    glow?.color,
    ...stopColours(borderGradient),
    ...stopColours(glowGradient),
    filters?.dropShadow?.color,
  ];
  return colours.filter((colour) => colour !== undefined);
}

function stopColours(fill: StyleSpec['fill'] | GradientFill): ColourValue[] {
  return isGradient(fill) ? fill.stops.map(({ color }) => color) : [];
}
