import type { CSSProperties, ReactNode } from 'react';
import { coversBoard } from '../../takeovers/coversBoard.ts';
import { clothLook } from './clothRenderer.ts';
import { type WipeInputs, type WipeState, wipeTimes } from './flagSequence.ts';
import { PylonClothFlag } from './PylonClothFlag.tsx';
import { PylonWipeInfo } from './PylonWipeInfo.tsx';
import type { WipeInfo } from './wipeInfo.ts';
import './wipes.css';

interface Props {
  state: WipeState | null;
  variant: WipeInputs['variant'];
  /** Runs along the edge of the wipe. */
  stripText: ReactNode;
  info: WipeInfo | null;
  /** With it, a flag waves across; its speed is the operator's factor on the times. */
  cloth?: { readonly speed: number } | null;
}

/** The wipe of a moment of the race, over the rows of the pylon tower. */
export function PylonTakeover({ state, variant, stripText, info, cloth }: Props) {
  if (!state) return null;
  const { kind, phase, n, restart, red } = state;
  const times = wipeTimes({ speed: cloth?.speed ?? 1, variant }, kind);
  return (
    <div
      className={`pylon-takeover ${phase}`}
      ref={coversBoard.rows}
      data-kind={kind}
      data-variant={kind === 'yellow' && variant !== 'redWipe' ? variant : undefined}
      data-red={red && ''}
      data-restart={info && restart ? '' : undefined}
      data-n={info ? n : undefined}
      data-big={info && kind === 'onetogreen' ? '1' : undefined}
      style={{ '--tk-enter': `${times.enter}ms`, '--tk-exit': `${times.exit}ms` } as CSSProperties}
    >
      <div className="hold-body">
        <i className="wash" />
        <i className="wipe" />
        {cloth && (
          <PylonClothFlag
            look={clothLook[red ? 'red' : kind]}
            phase={phase}
            enterMs={times.enter}
            exitMs={times.exit}
          />
        )}
        <div className="strip">{stripText}</div>
        {info && <PylonWipeInfo info={info} />}
      </div>
    </div>
  );
}
