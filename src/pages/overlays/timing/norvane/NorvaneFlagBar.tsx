import type { CSSProperties } from 'react';
import type { NorvaneFlagMode } from '../tower/norvaneFlag.ts';
import type { TowerField } from '../tower/useTowerField.ts';
import { useTowerHead } from '../tower/useTowerHead.ts';

/** Tells the safety car and the last lap; else it counts the distance of the race. */
export function NorvaneFlagBar({ flag, view }: { flag: NorvaneFlagMode; view: TowerField }) {
  const { share } = useTowerHead(view);
  const word = { sc: 'SAFETY CAR', fin: 'FINAL LAP', green: null }[flag];
  return (
    <div className="twA-flag" role="status">
      {word ?? (
        <i className="air-line has-end" data-slot="lapRail" style={{ '--v': share } as CSSProperties}>
          <i />
        </i>
      )}
    </div>
  );
}
