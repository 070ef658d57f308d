import equal from 'fast-deep-equal';
import { useCallback, useMemo } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { fieldSectorBests } from '#common/race/carTables.ts';
import { type BindingContext, carsOf } from '#common/race/dataPoints/context.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { sectorDisplayState, useCarSectorStates } from '../../../logic/tower/sectorTiming.ts';
import { SAME_SECTOR_SEC } from '../../../logic/tower/towerSectors.ts';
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
      const cars = carsOf(context);
      const car = selectCar(selector, context);
      // A row keeps its car; elsewhere the best times of whoever is shown next must be known by then.
      const watched = selector.type === 'row' ? (car ? [car] : []) : cars;
      return {
        car: car && timesOf(car),
        watched: watched.map(timesOf),
        bests: fieldSectorBests(cars),
      };
    },
    [selector],
  );
  const topics = useMemo(() => [...new Set([...selectorTopics(selector), 'standings' as const])], [selector]);
  const { car, watched, bests } = useLiveValue(topics, read, equal);
  const states = useCarSectorStates(watched).get(car?.carIdx ?? -1) ?? [];
  const times = car?.sectorTimes ?? [];
  const known = times.length || bests.length || elementDefaults.sectors.segments;
  const { box, themed, layers } = useElementBox(props);

  return (
    <div {...box} className="sector-segments" style={{ ...box.style, display: 'flex', gap }}>
      {Array.from({ length: Math.max(1, Math.round(segments ?? known)) }, (_, sector) => (
        <div
          key={sector}
          className="sector-seg"
          data-status={sectorDisplayState(states[sector] ?? 'none', isBest(times[sector], bests[sector]))}
          style={{ borderRadius: themed.radius ?? 2 }}
        />
      ))}
      {layers}
    </div>
  );
}

const timesOf = ({ carIdx, sectorTimes }: StandingsCar) => ({ carIdx, sectorTimes });

function isBest(time: number | null | undefined, best: number | null | undefined): boolean {
  return !!time && !!best && time <= best + SAME_SECTOR_SEC;
}
