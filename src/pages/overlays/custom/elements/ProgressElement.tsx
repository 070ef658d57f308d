/*
 * Draws a track with a bar in it whose length is a live value's share of a range. progressPercent
 * turns the data into whole percents or null, and the component hides on null. The range is the
 * element's own, or else the usual one of the data point, which for laps depends on the session.
 */
import type { CSSProperties } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { ProgressElement as Progress, ProgressRange } from '#common/document/format/elements.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { tokenCss } from '../look/colourCss.ts';
import { useElementBox } from '../look/useElementBox.ts';
import type { ElementProps } from './registry.ts';

/** A bar that a live value fills. */
export function ProgressElement(props: ElementProps<'progress'>) {
  const { el } = props;
  const { box, layers } = useElementBox(props);
  // The session is always listened to, since the usual range may need the number of laps; the set
  // drops it where the binding names it already.
  const percent = useLiveValue([...new Set([...bindingTopics(el.binding), 'session' as const])], (context) =>
    progressPercent(el, context),
  );
  if (percent === null) return null;
  // Colour and background are taken out of the box's style so that they can be dealt out anew
  // between bar and track.
  const { color, backgroundColor, backgroundImage, backgroundSize, ...rest } = box.style;
  const { fill, backgroundRaw, background = 'strip' } = el.style ?? {};
  const filled = { backgroundColor, backgroundImage, backgroundSize };
  // A fill alone is that of the bar; beside a colour it lies behind it.
  const fillsBar = fill !== undefined && !color;
  const paint = fillsBar ? filled : { backgroundColor: color ?? tokenCss('accent') };
  const track = { backgroundColor: backgroundRaw ?? tokenCss(background), ...(fill && !fillsBar && filled) };
  const style: CSSProperties = { ...rest, ...track, overflow: 'hidden' };
  const isUpright = (el.orientation ?? elementDefaults.progress.orientation) === 'vertical';
  const bar: CSSProperties = isUpright
    ? { left: 0, bottom: 0, width: '100%', height: `${percent}%` }
    : { left: 0, top: 0, width: `${percent}%`, height: '100%' };
  return (
    <div {...box} style={style}>
      <div style={{ position: 'absolute', ...paint, ...bar }} />
      {layers}
    </div>
  );
}

/** Null: the bar hides. */
export function progressPercent(
  { binding, range, fallback = 0 }: Pick<Progress, 'binding' | 'range' | 'fallback'>,
  context: BindingContext,
): number | null {
  const value = resolveDataPoint(binding, context);
  const span = range ?? usualRange(binding, context);
  // A range whose ends are equal is turned down because it would divide by zero.
  const isShare =
    typeof value === 'number' && Number.isFinite(value) && span !== null && span.max !== span.min;
  // Hiding is a choice of the element's own range; without one a missing value falls back to the
  // share in fallback.
  if (!isShare && range?.missing === 'hide') return null;
  // A value of 30 in 20 to 60 is 10 / 40 = 0.25, so 25 percent. A range that runs backwards works
  // too: 25 in 100 to 0 is -75 / -100 = 0.75.
  const share = isShare ? (value - span.min) / (span.max - span.min) : fallback;
  return Math.round(clamp(share, 0, 1) * 100);
}

/** Null while the length of the race isn't known. */
function usualRange(
  { scope, field }: Progress['binding'],
  { session }: BindingContext,
): ProgressRange | null {
  const { range } = findDataPoint(scope, field) ?? {};
  if (range !== 'laps') return range ?? { min: 0, max: 1 };
  const laps = session?.sessionLapsTotal;
  // A total of 0 laps counts as unknown, like a missing one.
  return laps ? { min: 0, max: laps } : null;
}
