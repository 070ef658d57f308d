import { type CSSProperties, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { useClassWord } from '../../kit/useClassWord.ts';
import { useWordRuler } from '../../kit/useNameInRoom.ts';
import { type ClassTag, classTags } from './classTags.ts';
import { inStableOrder } from './inStableOrder.ts';
import { PylonRow, slotStyle } from './PylonRow.tsx';
import type { PylonSlots } from './pylonPanes.ts';
import type { PylonRowProps } from './pylonRowProps.ts';

interface Props {
  slots: PylonSlots;
  className: string;
  slot: 'topPane' | 'lowerPane';
  /** The rows are sorted by class; its name stands beside them. */
  hasClassTags: boolean;
  /** For the names of its rows. */
  namePx: number;
  rowOf: (car: StandingsCar, slot: number) => PylonRowProps;
}

/** Rows that glide to their places. */
export function PylonPane({ slots, className, slot: paneSlot, hasClassTags, namePx, rowOf }: Props) {
  const [ground, setGround] = useState({ rows: slots.length, closesUp: false });
  if (ground.rows !== slots.length) setGround({ rows: slots.length, closesUp: slots.length < ground.rows });
  return (
    <div
      className={`pylon-pane ${className}`}
      style={{ '--rows': slots.length } as CSSProperties}
      data-slot={paneSlot}
      data-closes-up={ground.closesUp ? '' : undefined}
    >
      {hasClassTags && <ClassTags slots={slots} />}
      {inStableOrder(slots).map(({ car, slot }) => (
        <PylonRow key={car.carIdx} {...rowOf(car, slot)} namePx={namePx} />
      ))}
    </div>
  );
}

/** Upright at the edge, along all rows of the class. They stay when its first car glides away. */
function ClassTags({ slots }: { slots: PylonSlots }) {
  return classTags(slots).map((tag) => <ClassName key={tag.slot} {...tag} />);
}

/** As many as can be read along one row. */
const LETTERS_A_ROW = 6;

function ClassName({ slot, rows, name, colour }: ClassTag) {
  const classStyle = useClassStyle();
  const label = useClassWord(LETTERS_A_ROW * rows)(name).toUpperCase();
  const wide = useWordRuler(useOverlayThemeId());
  return (
    <b
      className="pp-class-tag"
      style={
        {
          ...slotStyle(slot),
          ...classStyle(colour),
          '--rows': rows,
          '--len': Math.max(2, label.length),
          '--wide': Math.max(1, wide(label)),
        } as CSSProperties
      }
      data-slot="className"
    >
      <span>{label}</span>
    </b>
  );
}
