import type { ColourValue } from '#common/document/format/style.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { colourToHex, parseCssColour, readableInk } from '../../../core/theme/colour.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { type ColourCss, colourValueCss, tokenCss } from './colourCss.ts';

type BoundColour = Extract<ColourValue, { bind: unknown }>;

/** Turns these colours into CSS; draws again when the live value behind one of them becomes another colour. */
export function useColours(values: readonly ColourValue[]): ColourCss {
  const bound = values.filter(isBound);
  const colours = useLiveValue(colourTopics(bound), (context) => readColours(bound, context));
  return colourResolver(bound, colours);
}

export function isBound(value: ColourValue): value is BoundColour {
  return 'bind' in value;
}

export function colourTopics(bound: readonly BoundColour[]): Topic[] {
  return [...new Set(bound.flatMap(({ bind }) => bindingTopics(bind)))];
}

/** One text for all, so that it can be compared. */
export function readColours(bound: readonly BoundColour[], context: BindingContext): string {
  return bound.map((value) => boundColour(value, context) ?? '').join('|');
}

export function colourResolver(bound: readonly BoundColour[], colours: string): ColourCss {
  if (bound.length === 0) return colourValueCss;
  const list = colours.split('|');
  const byValue = new Map<ColourValue, string | null>(bound.map((value, at) => [value, list[at] || null]));
  return (value) => colourValueCss(value, byValue.get(value));
}

function boundColour({ bind, ink }: BoundColour, context: BindingContext): string | null {
  const value = resolveDataPoint(bind, context);
  const colour = typeof value === 'string' ? colourOf(value) : null;
  if (colour === '#ffffff' && isWithoutClass(bind, context)) return tokenCss(ink ? 'panel' : 'text');
  return colour && ink ? readableInk(colour) : colour;
}

/** Simulators paint cars white where a race has no classes: nobody would see that on the panels of a light theme. */
function isWithoutClass(bind: DataBinding, context: BindingContext): boolean {
  const isOfClass = bind.scope === 'car' && (bind.field === 'classColor' || bind.field === 'teamColor');
  return isOfClass && !resolveDataPoint({ ...bind, field: 'className' }, context);
}

/** Read again with every frame, and a race has few of them. */
const known = new Map<string, string | null>();
const MOST_KNOWN = 500;

function colourOf(text: string): string | null {
  let colour = known.get(text);
  if (colour === undefined) {
    const parsed = parseCssColour(text);
    colour = parsed && colourToHex(parsed.rgb);
    if (known.size >= MOST_KNOWN) known.clear();
    known.set(text, colour);
  }
  return colour;
}
