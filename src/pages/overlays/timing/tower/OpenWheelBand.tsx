import './openWheel.css';
import type { CSSProperties } from 'react';

interface Props {
  /** "green-flag", "safety-car", "safety-car-ending" and the like. */
  state: string;
  title: string;
  after?: string | null;
  sub?: readonly string[];
}

/** Tells the state of the race below the head of the open-wheel tower. */
export function OpenWheelBand({ state, title, after, sub = [] }: Props) {
  return (
    <div className="ow-band" data-state={state} data-slot="stateBand" role="status">
      <b className="air-say" style={{ '--len': title.length } as CSSProperties} data-slot="stateTitle">
        {title}
      </b>
      {after && <span className="ow-band-after">{after}</span>}
      {sub.length > 0 && (
        <span className="ow-band-sub" data-slot="stateSub">
          {sub.join(' · ')}
        </span>
      )}
    </div>
  );
}
