/*
 * Draws one statistic for the cars on show as a column beside the rows of the tower, in the same
 * two panes. The outer component settles the width and the heading, and hands each pane's slots to
 * Cells, which turns them into text, a tyre chip, a last lap or a fuel picture. Cells are placed
 * with the slotStyle of the tower's rows, so both must be given the same slots to stay level.
 */
import type { CSSProperties } from 'react';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { fuelBand, fuelLapsLeft } from '../../../logic/tower/fuel.ts';
import { popoutCellText, popoutFuelCell } from '../../../logic/tower/popoutCell.ts';
import { popoutTone } from '../../../logic/tower/valueTone.ts';
import { LastLap } from '../../kit/LastLap.tsx';
import { TyreChip } from '../../kit/TyreChip.tsx';
import { FuelBar, FuelCan } from '../tower/glyphs.tsx';
import { PYLON_POPOUT_DELAY_MS } from '../tower/lookConstants.ts';
import type { TowerPopoutColumn } from '../tower/usePopoutColumn.ts';
import { inStableOrder } from './inStableOrder.ts';
import { slotStyle } from './PylonRow.tsx';
import type { PylonSlots } from './pylonPanes.ts';
import { valueWidth } from './pylonWidth.ts';

interface Props {
  popout: TowerPopoutColumn;
  top: PylonSlots;
  lower: PylonSlots;
  /** The page-transition class of the lower pane. */
  paneClass: string;
  placement: 'left' | 'right';
  settings: Pick<OvalPylon, 'towerStyle' | 'fuelBar' | 'carImageScalePct'>;
}

/**
 * The least width of the column; only the fuel statistic may widen it.
 */
const WIDTH_PX = 138;

/** A statistic of every car, beside its row for a while. */
export function PylonPopoutColumn({ popout, top, lower, paneClass, placement, settings }: Props) {
  // A column that is leaving still has its stat and is drawn with the class out; it goes only when
  // stat becomes null.
  const { stat, exiting, heading } = popout;
  if (stat === null) return null;
  // If valueWidth gives 170 for fuel, the column is 170 wide; if it gives 120, it stays at 138.
  const width = stat === 'fuel' ? Math.max(WIDTH_PX, valueWidth('fuel', settings)) : WIDTH_PX;
  return (
    <aside
      className={`pylon-popout hs-${settings.towerStyle} ${exiting ? 'out' : ''}`}
      style={{ width }}
      data-beside=""
      data-placement={placement}
      data-cascade={stat === 'last' || stat === 'best' ? '1' : undefined}
      data-slot="popout"
    >
      <header className="air-head air-say pylon-popout-head" data-slot="popoutLabel">
        {heading}
      </header>
      <div className="pylon-pane pylon-top10" style={{ '--rows': top.length } as CSSProperties}>
        <Cells slots={top} from={0} popout={popout} fuelBar={settings.fuelBar} />
      </div>
      {lower.length > 0 && (
        <div
          className={`pylon-pane pylon-lower ${paneClass}`}
          style={{ '--rows': lower.length } as CSSProperties}
        >
          <Cells slots={lower} from={top.length} popout={popout} fuelBar={settings.fuelBar} />
        </div>
      )}
    </aside>
  );
}

interface CellsProps {
  slots: PylonSlots;
  /** Rows above them. */
  from: number;
  popout: TowerPopoutColumn;
  fuelBar: OvalPylon['fuelBar'];
}

function Cells({ slots, from, popout: { stat, context, followedIdx }, fuelBar }: CellsProps) {
  // The caller has returned on null already; this check narrows the type for the calls below.
  if (!stat) return null;
  // The place on screen comes from slot, not from the order of the elements, and the key is the
  // car, so a car that changes places keeps its element.
  return inStableOrder(slots).map(({ car, slot }) => {
    const text = popoutCellText(car, stat, context);
    // While this is set, it takes the place of the chip, the lap and the plain text, which all ask
    // for no fuel below.
    const fuel = fuelBar.enabled && fuelBar.mode === 'popout' ? popoutFuelCell(car, stat, context) : null;
    // The count runs on through both panes: with ten rows on top, slot 2 of the lower pane waits
    // twelve steps, not two.
    const delay = (from + slot) * PYLON_POPOUT_DELAY_MS;
    return (
      <div
        key={car.carIdx}
        className={`air-row pylon-row ${car.carIdx === followedIdx ? 'is-followed' : ''}`}
        style={slotStyle(slot)}
      >
        <span
          className="air-num pylon-popout-cell"
          style={{ '--cd': `${delay}ms` } as CSSProperties}
          data-tone={popoutTone(text, stat) ?? undefined}
          data-slot="popoutValue"
        >
          {fuel && fuelBar.display === 'icon' && (
            <FuelCan
              band={fuelBand(fuel.pct, context.fuel)}
              laps={fuelLapsLeft(car.stintLap, context.fuel.lapsPerTank) ?? 0}
            />
          )}
          {fuel && fuelBar.display === 'bar' && <FuelBar {...fuel} widthPx={fuelBar.widthPx} />}
          {!fuel && stat === 'compound' && <TyreChip code={car.tyreCompound} />}
          {!fuel && stat === 'last' && <LastLap car={car}>{text || '—'}</LastLap>}
          {!fuel && stat !== 'compound' && stat !== 'last' && (text || '—')}
        </span>
      </div>
    );
  });
}
