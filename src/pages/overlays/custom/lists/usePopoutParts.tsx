/*
 * Puts together what pops out of a list for the statistic that the followed leaderboard shows now.
 * A swapped statistic takes a cell out of the rows and draws its value there, a column stands
 * beside the whole grid, and a card can accompany single rows. The hook reads the popout from
 * context, decides which cell gives way and which cars may have a card, and returns render
 * functions for the list to call.
 */
import { type ReactNode, use, useMemo } from 'react';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { popoutLimits } from '#common/document/format/limits.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { popoutStatHeading } from '../../../logic/tower/popoutStats.ts';
import { LeaderboardFollowContext, TriggerStateContext } from '../contexts.ts';
import { DesignCanvasContext } from '../DesignCanvasContext.ts';
import type { ElementProps } from '../elements/registry.ts';
import { ColumnPopout } from './ColumnPopout.tsx';
import type { ListEntry } from './ListRow.tsx';
import type { ListGrid } from './listGrid.ts';
import { PopoutCard } from './PopoutCard.tsx';
import { popoutCardBox, popoutCardMotion, type ShownPopout } from './popoutLook.ts';
import { SwapPopoutLabel, SwapPopoutValue } from './SwapPopout.tsx';

interface Parts {
  row?: readonly GraphicElement[];
  besideRow?: (entry: ListEntry, width: number) => ReactNode;
  beside?: (grid: ListGrid) => ReactNode;
}

/** What pops out of a list of cars now: in its rows, beside each of them, and beside them all. */
export function usePopoutParts(props: ElementProps<'repeater'>, entries: readonly ListEntry[]): Parts {
  const { el, assets, drawChild } = props;
  const t = useTranslate();
  const { cfg, stat = null, exiting = false } = use(LeaderboardFollowContext)?.popout ?? {};
  const hasCard = useCardCars(el, entries);
  // Looked up only while a statistic is shown, so the cell is back in its row as soon as there is
  // none.
  const target = stat && cfg?.style === 'swap' ? swapTarget(el.row) : undefined;
  // Kept between renders, so that the row remains the same array until its cells or the target
  // change.
  const row = useMemo(() => (target ? el.row.filter((cell) => cell !== target) : el.row), [el.row, target]);
  // Must stay below the hooks, which have to run in the same order whether or not there is a
  // popout.
  if (!cfg) return {};

  const popout: ShownPopout | null = stat && { cfg, stat, heading: popoutStatHeading(stat, t), exiting };
  const { card } = cfg;
  const drawValue = popout && target;
  return {
    row,
    ...((card || drawValue) && {
      // A card is rendered even while it is not active, so `PopoutCard` learns when to leave.
      // Triggered cards do not depend on the statistic; the others go as soon as it begins to
      // exit.
      besideRow: ({ car }, width) => (
        <>
          {drawValue && car && (
            <SwapPopoutValue {...popout} target={target} car={car} assets={assets} drawChild={drawChild} />
          )}
          {card && car && (
            <PopoutCard
              active={
                card.show === 'trigger'
                  ? hasCard(car.carIdx)
                  : popout !== null && !exiting && hasCard(car.carIdx)
              }
              box={popoutCardBox(card, { width, height: el.rowHeight })}
              {...popoutCardMotion(cfg, card)}
            >
              {() => card.row.map((cell) => drawChild(cell, assets))}
            </PopoutCard>
          )}
        </>
      ),
    }),
    ...(popout && {
      beside: (grid) =>
        cfg.style === 'swap' ? (
          target && <SwapPopoutLabel {...popout} target={target} el={el} assets={assets} row={grid.rows[0]} />
        ) : (
          <ColumnPopout {...popout} el={el} assets={assets} grid={grid} entries={entries} />
        ),
    }),
  };
}

/** The value at the right end of the row gives its place. */
export function swapTarget(row: RepeaterElement['row']): GraphicElement | undefined {
  // Cells at 0 and 100, each 80 wide, end at 80 and 180, so the second is taken. Of two that end
  // alike the earlier one stays, and a row without a `dataText` has no target.
  const rightOf = ({ frame }: GraphicElement) => frame.x + frame.w;
  return row
    .filter(({ type }) => type === 'dataText')
    .reduce<GraphicElement | undefined>(
      (last, cell) => (!last || rightOf(cell) > rightOf(last) ? cell : last),
      undefined,
    );
}

/** Which cars may have a card beside their row. */
function useCardCars(
  { popout }: RepeaterElement,
  entries: readonly ListEntry[],
): (carIdx: number) => boolean {
  const isDesigned = use(DesignCanvasContext);
  const card = popout?.card;
  const isFocusedOnly = card?.rows === 'focused';
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx, Object.is, isFocusedOnly);
  const triggers = use(TriggerStateContext);
  // Null means that no trigger is asked for; an empty list means that one is, but has not fired,
  // and then no car gets a card. Only the latest instances count, up to the limit.
  const fires =
    card?.show === 'trigger'
      ? (triggers?.[card.trigger ?? '']?.instances.slice(-popoutLimits.triggeredCards) ?? [])
      : null;
  const cars = entries.flatMap(({ car }) => (car ? [car.carIdx] : []));
  // Who designs it sees it beside the first row, when the car in the picture has none.
  const only = isDesigned && !cars.includes(focusedIdx ?? -1) ? cars[0] : focusedIdx;
  // Both conditions must hold. A firing without a car counts for each row, one with a car only for
  // that car's.
  return (carIdx) =>
    (!isFocusedOnly || carIdx === only) &&
    (!fires || fires.some((fire) => fire.carIdx === null || fire.carIdx === carIdx));
}
