/*
 * Draws a row of segments, one per sector, and marks each with a tone that the stylesheet can
 * colour. The reader picks the car, compares its sectors with the bests of the field and returns
 * the list of tones, which the component draws in order.
 */
import equal from 'fast-deep-equal';
import { useCallback, useMemo } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import { lapsOwner } from '#common/race/dataPoints/carDerived.ts';
import { type BindingContext, carsOf } from '#common/race/dataPoints/context.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { fieldSectorBests, sectorTone } from '#common/race/sectorBests.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { useElementBox } from '../look/useElementBox.ts';
import './elements.css';
import type { ElementProps } from './registry.ts';
import { selectorTopics } from './selectorTopics.ts';

/** The sectors of a car's lap, in the colours of how fast they were. */
export function SectorsElement(props: ElementProps<'sectors'>) {
  const { el } = props;
  const { car: selector, segments, gap = elementDefaults.sectors.gap } = el;
  const read = useCallback(
    (context: BindingContext) => {
      const shared = selectCar(selector, context);
      const car = shared && lapsOwner(shared, context);
      const field = fieldSectorBests(carsOf(context));
      // The car's own sector times set the number, then those of the field, then the default; ||
      // also passes over a length of 0. A number in the element overrides them all.
      const known = shared?.sectorTimes.length || field.length || elementDefaults.sectors.segments;
      // Rounded and never below one: 2.6 gives 3 segments, 0 gives 1. Without a car they are all
      // 'none'.
      return Array.from({ length: Math.max(1, Math.round(segments ?? known)) }, (_, sector) =>
        car ? sectorTone(car, sector, field) : 'none',
      );
    },
    [selector, segments],
  );
  const topics = useMemo(
    () => [...new Set([...selectorTopics(selector), 'standings' as const, 'session' as const])],
    [selector],
  );
  // Each reading makes a new array, so tones are compared by content.
  const tones = useLiveValue(topics, read, equal);
  const { box, themed, layers } = useElementBox(props);

  return (
    <div {...box} className="sector-segments" style={{ ...box.style, display: 'flex', gap }}>
      {tones.map((tone, sector) => (
        <div
          key={sector}
          className="sector-seg"
          data-status={tone}
          style={{ borderRadius: themed.radius ?? 2 }}
        />
      ))}
      {layers}
    </div>
  );
}
