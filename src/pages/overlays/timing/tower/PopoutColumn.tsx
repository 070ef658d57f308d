import type { CSSProperties } from 'react';
import type { PopoutStat } from '../../../../common/domain/columns/surfaces.ts';
import { type PopoutCellContext, popoutCellText, popoutFuelCell } from '../../../logic/tower/popoutCell.ts';
import { popoutTone } from '../../../logic/tower/valueTone.ts';
import { TyreChip } from '../../graphics/kit/TyreChip.tsx';
import { FuelBar } from './glyphs.tsx';
import type { TowerItem } from './TowerRowList.tsx';

interface Props {
  stat: PopoutStat;
  heading: string;
  exiting: boolean;
  /** The rows that it stands beside. */
  items: readonly TowerItem[];
  context: PopoutCellContext;
  followedIdx: number | null;
}

const FUEL_PX = 60;

/** A statistic of every row, beside the tower for a while. */
export function PopoutColumn({ stat, heading, exiting, items, context, followedIdx }: Props) {
  return (
    <div className={exiting ? 'air-card lb-popout is-exiting' : 'air-card lb-popout'} data-slot="popout">
      <header className="air-head lb-head" data-slot="popoutLabel">
        <b className="air-say">{heading}</b>
      </header>
      <div className="air-rows">
        {items.map((item, index) => {
          if (item.kind === 'class') return <i key={item.key} className="air-head lb-popout-cell" />;
          const text = popoutCellText(item.car, stat, context);
          const fuel = popoutFuelCell(item.car, stat, context);
          return (
            <span
              key={item.key}
              className={
                item.car.carIdx === followedIdx
                  ? 'air-row lb-popout-cell is-followed'
                  : 'air-row lb-popout-cell'
              }
              style={{ '--step': index } as CSSProperties}
              data-slot="popoutValue"
              data-tone={popoutTone(text, stat) ?? undefined}
            >
              {fuel ? (
                <FuelBar {...fuel} widthPx={FUEL_PX} showPct={fuel.showPct} />
              ) : stat === 'compound' ? (
                <TyreChip code={item.car.tyreCompound} />
              ) : (
                text || '—'
              )}
            </span>
          );
        })}
      </div>
    </div>
  );
}
