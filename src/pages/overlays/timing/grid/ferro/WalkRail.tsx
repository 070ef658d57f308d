/*
 * Draws the grid from above, one page of `RAIL_ROWS` rows at a time, with a mark on the row that
 * is on air. During the walk the page follows from the current row; on the final stage a timer
 * turns the pages instead. Each slot is placed by `slotTop`, and its plate and name are mounted
 * only once the walk has reached it, which is what starts their entrance. A change of page swaps
 * the whole block by its `key`, so old and new page fade across each other.
 */
import { AnimatePresence, motion } from 'motion/react';
import { useEffect, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { pageAssetUrl } from '../../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { usePausableTimers } from '../../../../core/timers/usePausableTimers.ts';
import { DriverName } from '../../../kit/DriverName.tsx';
import { NumberPlate } from '../../../kit/NumberPlate.tsx';
import { carsOfRow, type GridField } from '../gridField.ts';
import type { GridStage } from '../gridStage.ts';
import { RAIL_ROWS, ROW_PITCH, railCycleMs, railHeight, slotTop } from './railLayout.ts';
import { useWalkCars } from './useWalkCars.ts';

interface Props {
  field: GridField;
  stage: GridStage;
  holdSec: number;
}

/** The whole grid from above; places fill as the walk reaches them. */
export function WalkRail({ field, stage, holdSec }: Props) {
  const t = useTranslate();
  const pages = Math.ceil(field.rows.length / RAIL_ROWS);
  // Called in every stage, as a hook must be; the first argument decides whether its timer runs.
  const cycled = useCycledPage(stage.kind === 'final', pages, railCycleMs(pages, holdSec));
  // -1 outside the rows, so no slot is current on the title or the final stage, and on the title
  // none is filled.
  const current = stage.kind === 'row' ? stage.row : -1;
  // On the title the division gives -1, which `Math.max` lifts to the first page.
  const page = stage.kind === 'final' ? cycled : Math.max(0, Math.floor(current / RAIL_ROWS));
  // Index of the page's first row in the whole field. If a page held 10 rows, row index 12 would
  // be on page 1 with `first` 10, and the mark at slot 2.
  const first = page * RAIL_ROWS;
  const rows = field.rows.slice(first, first + RAIL_ROWS);
  // Smallest and largest are taken for the range in the header, so it holds even where the places
  // do not rise from row to row.
  const places = rows.flatMap(carsOfRow).map((car) => field.overallPosOf(car));
  return (
    <aside className="air-card fw-rail">
      <header className="air-head">
        <b className="air-say">{t('overlay.gridScreen.title')}</b>
        {pages > 1 && (
          <span>{t('overlay.grid.ferro.range', { from: Math.min(...places), to: Math.max(...places) })}</span>
        )}
        <small className="air-note">{t('overlay.grid.ferro.poleSide')} ↓</small>
      </header>
      <div className="air-solid" style={{ height: railHeight(Math.min(field.rows.length, RAIL_ROWS)) }}>
        <AnimatePresence initial={false}>
          <motion.div
            key={page}
            className="fw-rail-page"
            initial={{ opacity: 0 }}
            animate={{ opacity: 1, transition: { duration: 0.3, delay: 0.2 } }}
            exit={{ opacity: 0, transition: { duration: 0.42, opacity: { duration: 0.18 } } }}
          >
            {stage.kind === 'row' && (
              <i
                className="fw-mark"
                style={{ transform: `translateY(${slotTop(current - first, false)}px)`, height: ROW_PITCH }}
              />
            )}
            {rows.map(({ pole, second }, index) =>
              [pole, second].map(
                (car, side) =>
                  car && (
                    <Slot
                      key={car.carIdx}
                      car={car}
                      place={field.overallPosOf(car)}
                      top={slotTop(index, side === 1)}
                      isOutside={side === 1}
                      isFilled={stage.kind === 'final' || first + index <= current}
                      isCurrent={first + index === current}
                      delayMs={
                        stage.kind === 'final' || current === first ? 30 * index : side === 0 ? 180 : 0
                      }
                    />
                  ),
              ),
            )}
          </motion.div>
        </AnimatePresence>
        <footer>
          {t('overlay.grid.ferro.poweredBy')}
          <img src={pageAssetUrl('brand/qor.svg')} alt="QOR Broadcast" />
        </footer>
      </div>
    </aside>
  );
}

interface SlotProps {
  car: StandingsCar;
  place: number;
  top: number;
  isOutside: boolean;
  isFilled: boolean;
  isCurrent: boolean;
  /**
   * Delay of plate and name. On the final stage they run down the page, 30 ms more per row. When
   * the walk reaches a page's first row, both its cars come at once; in later rows the pole side
   * follows 180 ms after the other, in the same order as the large cards.
   */
  delayMs: number;
}

function Slot({ car, place, top, isOutside, isFilled, isCurrent, delayMs }: SlotProps) {
  const { splitNameOf, styleOf } = useWalkCars();
  // The current slot is filled as well, so it has to be tested first or it would look like a past
  // one.
  const state = isCurrent ? 'is-cur' : isFilled ? 'is-past' : '';
  return (
    <div
      className={`fw-slot ${state} ${place === 1 ? 'is-p1' : ''}`}
      style={{ ...styleOf(car), top, left: isOutside ? 14 : 231 }}
    >
      <b>{place}</b>
      {isFilled && (
        <span style={{ animationDelay: `${delayMs}ms` }}>
          <NumberPlate carNumber={car.carNumber} />
          <DriverName name={splitNameOf(car).surname} room={108} size={19} />
        </span>
      )}
    </div>
  );
}

/** Goes round the pages while the summary is on. */
function useCycledPage(isOn: boolean, pages: number, everyMs: number): number {
  const timers = usePausableTimers();
  const [page, setPage] = useState(0);
  // One timer per page: it sets the next page, and as `page` is a dependency the effect then runs
  // again for the one after. Three pages go 0, 1, 2, 0. With a single page there is nothing to
  // turn, and the cleanup stops a timer that is still waiting when the stage changes.
  useEffect(() => {
    if (!isOn || pages < 2) return;
    const timer = timers.setTimeout(() => setPage((page + 1) % pages), everyMs);
    return () => timers.clearTimeout(timer);
  }, [isOn, pages, everyMs, page, timers]);
  // The field can shrink while the pages turn: a stored page 2 with only 2 pages left gives 1, so
  // the rail does not go blank until the next turn.
  return isOn ? Math.min(page, pages - 1) : 0;
}
