/*
 * Connects a chart element to live race data. One subscription yields the cars to show with their
 * colours, another the recorded history, and both are merged into drawable data. In a design
 * without such data an invented race takes its place; elsewhere the box then stays without a
 * drawing.
 */
import equal from 'fast-deep-equal';
import { use, useCallback, useMemo } from 'react';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { useLiveValue } from '../../core/useLiveValue.ts';
import { DesignCanvasContext } from '../../DesignCanvasContext.ts';
import { useElementBox } from '../../look/useElementBox.ts';
import { StandInContext } from '../../StandInContext.ts';
import { followChart, useFollowed } from '../followOverlay.ts';
import type { ElementProps } from '../registry.ts';
import { ChartDrawing } from './ChartDrawing.tsx';
import { chartField } from './chartCars.ts';
import { chartData, sampleField, sampleHistory } from './chartData.ts';

/** So many cars have a line while a design has no race yet. */
const SAMPLE_CARS = 6;

/** How places, times or gaps of a few cars went, lap by lap. */
export function ChartElement(props: ElementProps<'chart'>) {
  // Settings switch no chart off.
  const el = useFollowed(props.el, followChart) ?? props.el;
  const overlayKey = use(StandInContext)?.overlayKey;
  const isDesign = use(DesignCanvasContext);
  // Outside a design the sample count is 0, so an empty list of cars stays empty.
  const read = useCallback(
    (context: BindingContext) =>
      chartField(el, context, { sampleCars: isDesign ? SAMPLE_CARS : 0, overlayKey }),
    [el, isDesign, overlayKey],
  );
  const field = useLiveValue(['standings', 'session', 'director'], read, equal);
  const history = useLiveValue(
    ['positionHistory'],
    ({ positionHistory }) => positionHistory?.history ?? null,
  );
  // Goes through all recorded laps, so it runs again only when the element, the history or the
  // cars change.
  const live = useMemo(() => chartData(el, history, field), [el, history, field]);
  const isSample = live === null && isDesign;
  // Both samples belong together: the field's last lap has to match the laps of the invented
  // history.
  const data = isSample ? chartData(el, sampleHistory(field.cars), sampleField(field)) : live;
  const { box, layers } = useElementBox(props);
  return (
    <div
      {...box}
      data-chart={el.chart}
      data-editor-revealed={isSample || undefined}
      data-chart-sample={isSample || undefined}
      aria-hidden
    >
      {data && <ChartDrawing el={el} data={data} width={el.frame.w} height={el.frame.h} />}
      {layers}
    </div>
  );
}
