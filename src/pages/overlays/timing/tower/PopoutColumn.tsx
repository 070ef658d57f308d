/*
 * Shows one statistic as a column of cells next to the tower, built from the same row items so
 * that cells and rows correspond. PopoutColumn holds its root element in state; from it useRowsTop
 * measures how far down the cells must start, and useCovered tells whether something lies over the
 * column. New cells animate through comeInTurn, which looks for data-stands on the column to tell
 * a first entrance from a row that joins later.
 */
import { type CSSProperties, useEffect, useLayoutEffect, useState } from 'react';
import { useCovered } from '../../../core/frame/covers.tsx';
import { rectOf } from '../../../core/frame/rectOf.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { popoutCellText, popoutFuelCell } from '../../../logic/tower/popoutCell.ts';
import { popoutTone } from '../../../logic/tower/valueTone.ts';
import { LastLap } from '../../kit/LastLap.tsx';
import { TyreChip } from '../../kit/TyreChip.tsx';
import { FuelBar } from './glyphs.tsx';
import type { RowMotion } from './rowMotion.ts';
import type { RowSelection } from './selectRows.ts';
import { rowSetOf, towerItems } from './TowerRowList.tsx';
import { TowerRowMoves } from './TowerRowMoves.tsx';
import type { TowerPopoutColumn } from './usePopoutColumn.ts';

interface Props {
  popout: TowerPopoutColumn;
  /** Those that it stands beside: its values move as they do. */
  rows: RowSelection;
  motion?: RowMotion;
}

const FUEL_PX = 60;
/**
 * Kept outside the component so that useCovered gets the same object at every render.
 */
const atHome = { canBe: true, hidden: false };

/** A statistic of every row, beside the tower for a while; nothing where the rows have its column. */
export function PopoutColumn({ popout, rows, motion }: Props) {
  const { stat, heading, exiting, context } = popout;
  // A null statistic hides the column too, not only one that the rows already show in columns of
  // their own.
  const isBeside = stat !== null && popout.columns.length === 0;
  // State, so that mounting the column renders again and the hooks below receive its element.
  const [root, setRoot] = useState<HTMLElement | null>(null);
  const rowsTop = useRowsTop(root);
  const { covered } = useCovered('tower-popout', root, atHome, rectOf);
  const rowSet = rowSetOf(rows);
  // The row set whose values have already made their entrance; null before the column is mounted
  // and again after it has gone, so the next popout enters afresh.
  const [standing, setStanding] = useState<string | null>(null);
  // Must stay an effect: refs run before it, so cells mounted along with a new row set do not yet
  // find data-stands and take their turns.
  useEffect(() => setStanding(root && rowSet), [root, rowSet]);
  // Stands below all the hooks, because React needs the same hooks in the same order at every
  // render.
  if (!isBeside) return null;
  const items = towerItems(rows);
  return (
    <div
      ref={setRoot}
      className={['air-card lb-popout', exiting && 'is-exiting', covered && 'is-covered']
        .filter(Boolean)
        .join(' ')}
      style={{ '--rows-top': `${rowsTop}px` } as CSSProperties}
      data-slot="popout"
      data-stands={standing === rowSet ? '' : undefined}
    >
      <header className="air-head lb-head" data-slot="popoutLabel">
        <b className="air-say">{heading}</b>
      </header>
      <div className="air-rows">
        <TowerRowMoves
          order={items.map(({ key }) => key).join(' ')}
          uid={rowSet}
          reduced={motionReduced()}
          motion={motion}
        >
          {items.map((item) => {
            // An empty cell under the same key keeps the values below it level with their rows.
            if (item.kind === 'class')
              return <i key={item.key} className="air-head lb-popout-cell" data-row={item.key} />;
            // Fuel wins over the other drawings; a plain value or last lap without text shows a
            // dash.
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
                ref={comeInTurn}
                data-row={item.key}
                data-slot="popoutValue"
                data-tone={popoutTone(text, stat) ?? undefined}
              >
                {fuel ? (
                  <FuelBar {...fuel} widthPx={FUEL_PX} showPct={fuel.showPct} />
                ) : stat === 'compound' ? (
                  <TyreChip code={item.car.tyreCompound} />
                ) : stat === 'last' ? (
                  <LastLap car={item.car}>{text || '—'}</LastLap>
                ) : (
                  text || '—'
                )}
              </span>
            );
          })}
        </TowerRowMoves>
      </div>
    </div>
  );
}

const COME_MS = 300;
const STEP_MS = 25;
const away = { opacity: 0, transform: 'translateX(-16px)' };
const here = { opacity: 1, transform: 'none' };

/**
 * Each value comes after the one above it; one that joins them later comes with its row. To the browser all begin and end
 * together: at every beginning and end it works out the styles of all that moves.
 */
function comeInTurn(cell: HTMLElement | null) {
  // React also calls the ref with null when a cell goes. The function is defined once for the
  // module, so a mere rerender does not call it again.
  if (!cell?.parentElement || motionReduced() || cell.closest('[data-stands]')) return;
  const all = [...cell.parentElement.children];
  // With 20 children this is 300 + 19 × 25 = 775 ms for every cell. The sixth has index 5: it
  // waits until 125/775, about 0.16, and arrives at 425/775, about 0.55. The last arrives exactly
  // at 1, so no offset passes the end. Class headings count as children and take up a turn.
  const duration = COME_MS + STEP_MS * (all.length - 1);
  const from = (STEP_MS * all.indexOf(cell)) / duration;
  // The two equal frames at the start hold the cell away until its turn, and the last two hold it
  // in place. The easing applies only to the stretch from its own frame to the next.
  const frames = [
    away,
    { ...away, offset: from, easing: 'cubic-bezier(0.16, 1, 0.3, 1)' },
    { ...here, offset: from + COME_MS / duration },
    here,
  ];
  cell.animate(frames, duration);
}

/** Where the rows of the tower begin, px below its top, so that the column stands beside them in every look. */
function useRowsTop(column: HTMLElement | null): number {
  const [top, setTop] = useState(0);
  // A layout effect measures before the browser paints, so the column is not first seen at 0. The
  // observer measures again whenever the tower changes size.
  useLayoutEffect(() => {
    const tower = column?.parentElement;
    if (!tower) return;
    const measure = () => setTop(rowsTopIn(tower));
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(tower);
    return () => observer.disconnect();
  }, [column]);
  return top;
}

/**
 * Adds up offsets through the chain of offset parents: 8 px inside a box that lies 32 px down
 * gives 40. The tower must itself be positioned to be in that chain, or the sum would run on past
 * it. Without rows the result is 0. Starting from .lb-rows keeps the popout's own .air-rows from
 * being measured.
 */
function rowsTopIn(tower: HTMLElement): number {
  let element = tower.querySelector('.lb-rows')?.closest('.air-rows') ?? null;
  let top = 0;
  while (element instanceof HTMLElement && element !== tower) {
    top += element.offsetTop;
    element = element.offsetParent;
  }
  return top;
}
