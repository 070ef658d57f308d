import { type CSSProperties, useLayoutEffect, useRef, useState } from 'react';
import { popoutCellText, popoutFuelCell } from '../../../logic/tower/popoutCell.ts';
import { popoutTone } from '../../../logic/tower/valueTone.ts';
import { TyreChip } from '../../kit/TyreChip.tsx';
import { FuelBar } from './glyphs.tsx';
import type { TowerItem } from './TowerRowList.tsx';
import type { TowerPopoutColumn } from './usePopoutColumn.ts';

interface Props {
  popout: TowerPopoutColumn;
  /** The rows that it stands beside. */
  items: readonly TowerItem[];
}

const FUEL_PX = 60;

/** A statistic of every row, beside the tower for a while; nothing where the rows have its column. */
export function PopoutColumn({ popout, items }: Props) {
  const { stat, heading, exiting, context } = popout;
  const isBeside = stat !== null && popout.columns.length === 0;
  const [root, rowsTop] = useRowsTop(isBeside);
  if (!isBeside) return null;
  return (
    <div
      ref={root}
      className={exiting ? 'air-card lb-popout is-exiting' : 'air-card lb-popout'}
      style={{ '--rows-top': `${rowsTop}px` } as CSSProperties}
      data-slot="popout"
    >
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
                item.car.carIdx === popout.followedIdx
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

/** Where the rows of the tower begin, px below its top, so that the column stands beside them in every look. */
function useRowsTop(isShown: boolean) {
  const root = useRef<HTMLDivElement>(null);
  const [top, setTop] = useState(0);
  useLayoutEffect(() => {
    const tower = isShown ? root.current?.parentElement : null;
    let element = tower?.querySelector('.lb-rows')?.closest('.air-rows') ?? null;
    let sum = 0;
    while (element instanceof HTMLElement && element !== tower) {
      sum += element.offsetTop;
      element = element.offsetParent;
    }
    if (tower) setTop(sum);
  });
  return [root, top] as const;
}
