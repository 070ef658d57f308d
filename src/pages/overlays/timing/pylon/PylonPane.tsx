import type { CSSProperties } from 'react';
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import { classTags } from './classTags.ts';
import { inStableOrder } from './inStableOrder.ts';
import { EmptyPylonRow, PylonRow } from './PylonRow.tsx';
import type { PylonSlots } from './pylonPanes.ts';
import type { PylonRowProps } from './pylonRowProps.ts';

interface Props {
  slots: PylonSlots;
  className: string;
  slot: 'topPane' | 'lowerPane';
  /** The rows are sorted by class and carry its name. */
  hasClassTags: boolean;
  rowOf: (car: StandingsCar, place: Pick<PylonRowProps, 'slot' | 'classTag'>) => PylonRowProps;
}

/** Rows that glide to their places. */
export function PylonPane({ slots, className, slot: paneSlot, hasClassTags, rowOf }: Props) {
  const tags = hasClassTags ? classTags(slots) : null;
  return (
    <div
      className={`pylon-pane ${className}`}
      style={{ '--rows': slots.length } as CSSProperties}
      data-slot={paneSlot}
    >
      {slots.map((car, slot) => !car && <EmptyPylonRow key={`empty-${slot}`} slot={slot} />)}
      {inStableOrder(slots).map(({ car, slot }) => (
        <PylonRow key={car.carIdx} {...rowOf(car, { slot, classTag: tags?.get(car.carIdx) ?? null })} />
      ))}
    </div>
  );
}
