import type { CSSProperties } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { NorvaneFlagMode } from '../tower/norvaneFlag.ts';
import type { TowerField } from '../tower/useTowerField.ts';
import { useTowerHead } from '../tower/useTowerHead.ts';

/** Tells the safety car and the last lap; else it counts the distance of the race. */
export function NorvaneFlagBar({ flag, view }: { flag: NorvaneFlagMode; view: TowerField }) {
  const t = useTranslate();
  const { share } = useTowerHead(view);
  const word = { sc: 'overlay.flags.safetyCar', fin: 'overlay.progress.finalLap', green: null }[flag];
  return (
    <div className="twA-flag" role="status">
      {word ? (
        t(word).toUpperCase()
      ) : (
        <i className="air-line has-end" data-slot="lapRail" style={{ '--v': share } as CSSProperties}>
          <i />
        </i>
      )}
    </div>
  );
}
