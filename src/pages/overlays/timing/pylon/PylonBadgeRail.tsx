import type { CSSProperties } from 'react';
import { slotStyle } from './PylonRow.tsx';
import type { PylonSlots } from './pylonPanes.ts';

interface Props {
  /** Holds the fastest lap; null while nobody does, or while it isn't to be shown. */
  carIdx: number | null;
  top: PylonSlots;
  lower: PylonSlots;
  /** The page-transition class of the lower pane. */
  paneClass: string;
  placement: 'left' | 'right';
}

/** A stopwatch beside the row of the fastest car. */
export function PylonBadgeRail({ carIdx, top, lower, paneClass, placement }: Props) {
  const slotIn = (slots: PylonSlots) => slots.findIndex((car) => car.carIdx === carIdx);
  const [topSlot, lowerSlot] = [slotIn(top), slotIn(lower)];
  if (topSlot < 0 && lowerSlot < 0) return null;
  return (
    <div className="pylon-badge-rail" data-beside="" data-placement={placement} aria-hidden="true">
      <div className="pylon-pane pylon-top10" style={{ '--rows': top.length } as CSSProperties}>
        {topSlot >= 0 && <Badge slot={topSlot} />}
      </div>
      <div className={`pylon-pane pylon-lower ${paneClass}`}>{topSlot < 0 && <Badge slot={lowerSlot} />}</div>
    </div>
  );
}

function Badge({ slot }: { slot: number }) {
  return (
    <div className="pylon-badge" style={slotStyle(slot)} data-badge="fastest">
      <svg viewBox="0 0 24 24" aria-hidden="true">
        <path d="M12 6.5a7.25 7.25 0 1 0 0 14.5a7.25 7.25 0 0 0 0-14.5M12 10v4l2.6 1.8M9.5 2.8h5M12 2.8v3.7M18.2 6.6l1.6 1.6" />
      </svg>
    </div>
  );
}
