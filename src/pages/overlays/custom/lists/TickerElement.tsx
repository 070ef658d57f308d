/*
 * Draws the entries of a list side by side in one frame. Records and cars are fetched by separate
 * components, brought to the same item shape and passed to Items, which picks the strip: Scroll
 * repeats the items and lets a CSS animation move them, Pages shows as many as fit and turns by
 * timer. Each item is placed by its left offset and tells its cells whom they are about through
 * RowContexts, so the cells themselves are the same for every item.
 */
import { type CSSProperties, use, useEffect, useMemo, useState } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { TickerElement as Ticker } from '#common/document/format/elements.ts';
import { tickerLimits } from '#common/document/format/limits.ts';
import { tickerItemCount } from '#common/document/format/rowCounts.ts';
import { clamp } from '#common/lib/clamp.ts';
import { pageCount } from '#common/lib/pages.ts';
import { CommonMost } from '../../../core/frame/CommonMost.tsx';
import { reducedMotionOn } from '../../../core/page/pageKind.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { MixedFieldContext, MotionSwitchContext } from '../contexts.ts';
import { DesignCanvasContext } from '../DesignCanvasContext.ts';
import type { ElementProps } from '../elements/registry.ts';
import { textJustify } from '../look/textBox.ts';
import { useElementBox } from '../look/useElementBox.ts';
import { isMixedField, useListCars } from './CarList.tsx';
import { inSteadyOrder, subjectOf } from './ListRows.tsx';
import { ListValues } from './ListValues.tsx';
import { isCustomList } from './listSources.ts';
import { useListRecords } from './RepeaterView.tsx';
import { RowContexts, type RowSubject } from './RowContexts.tsx';
import { itemsPerPage, MAX_STRIP_ITEMS, tickerGeometry } from './tickerGeometry.ts';
import { useSteadyStrip } from './useSteadyStrip.ts';
import './lists.css';

type Props = ElementProps<'ticker'>;

interface TickerItem extends RowSubject {
  key: string;
}

/** The entries of a list side by side, running through their frame or turning page by page. */
export function TickerElement(props: Props) {
  const { el } = props;
  return (
    <ListValues el={el}>
      {isCustomList(el.list) ? <RecordTicker {...props} /> : <CarTicker {...props} />}
    </ListValues>
  );
}

function RecordTicker(props: Props) {
  const items = useListRecords(props.el.list, tickerItemCount(props.el));
  return <Items {...props} items={items} />;
}

function CarTicker(props: Props) {
  const cars = useListCars(props.el);
  const count = tickerItemCount(props.el);
  // Null while the cars are unknown, which Items tells apart from an empty list.
  const items = useMemo(
    () => cars?.slice(0, count).map((car) => ({ key: String(car.carIdx), car, item: null })) ?? null,
    [cars, count],
  );
  // Whether the field is mixed is judged from all cars, not only from those within the count.
  return (
    <MixedFieldContext value={isMixedField(cars)}>
      <Items {...props} items={items} />
    </MixedFieldContext>
  );
}

function Items({ items, ...props }: Props & { items: readonly TickerItem[] | null }) {
  const { el } = props;
  const { box, themed, layers } = useElementBox(props);
  const mode = useMode(el, items?.length ?? 0);
  // Unknown items draw nothing. A known but empty list draws its box only if there is a text to
  // put in it.
  if (!items || (items.length === 0 && !el.emptyText)) return null;
  if (items.length === 0) {
    const justifyContent = textJustify[themed.align ?? 'left'];
    return (
      <div
        {...box}
        data-ticker-empty="true"
        style={{ ...box.style, display: 'flex', alignItems: 'center', justifyContent }}
      >
        {el.emptyText}
        {layers}
      </div>
    );
  }
  // Both still and page use Pages; only page lets it turn.
  const Strip = mode === 'scroll' ? Scroll : Pages;
  return (
    <div {...box} data-ticker-mode={mode} style={{ ...box.style, overflow: 'hidden' }}>
      <CommonMost design={el.row}>
        <Strip {...props} items={items} turns={mode === 'page'} />
      </CommonMost>
      {layers}
    </div>
  );
}

/** Long strips of narrow items would cost more than they are worth. */
function useMode(el: Ticker, count: number): 'still' | 'page' | 'scroll' {
  const moves = use(MotionSwitchContext);
  const isDesigned = use(DesignCanvasContext);
  // The function is handed over uncalled, so the setting is read when the ticker mounts and a
  // later change is not picked up.
  const [isReduced] = useState(reducedMotionOn);
  if (isDesigned) return 'still';
  // Copies count too: 5 items in 2 copies are 10 drawn items.
  const isLong = tickerGeometry(el, count).copies * count > MAX_STRIP_ITEMS;
  return !moves || isReduced || isLong ? 'page' : 'scroll';
}

interface StripProps extends Props {
  items: readonly TickerItem[];
  turns: boolean;
}

function Scroll({ items, ...props }: StripProps) {
  const { el } = props;
  const { cycle, copies, durationMs } = tickerGeometry(el, items.length);
  const toRight = el.direction === 'right';
  // The strip moves by exactly one cycle, so at the end the next copy stands where the first began
  // and the loop shows no jump. With a cycle of 600 it runs from 0 to -600, or from -600 to 0
  // towards the right.
  const [from, to] = toRight ? [-cycle, 0] : [0, -cycle];
  const strip = useSteadyStrip({ items, step: stepOf(el), cycle, durationMs, toRight });
  const style = {
    '--qor-ticker-from': `${from}px`,
    '--qor-ticker-to': `${to}px`,
    position: 'absolute',
    left: 0,
    top: 0,
    width: cycle * copies,
    height: el.frame.h,
    willChange: 'transform',
    animation: `qor-ticker-scroll ${Math.max(1, durationMs)}ms linear infinite`,
  } as CSSProperties;
  // An item appears once in each copy, so its key needs the copy number as well. Its place comes
  // from left and not from its order in the markup: with a step of 120 and a cycle of 600, index 2
  // of copy 1 stands at 840.
  return (
    <div ref={strip} data-ticker-strip="true" style={style}>
      {Array.from({ length: copies }, (_, copy) =>
        inSteadyOrder(items).map(({ entry: item, index }) => (
          <Item
            {...props}
            key={`${copy} ${item.key}`}
            item={item}
            index={index}
            left={copy * cycle + index * stepOf(el)}
          />
        )),
      )}
    </div>
  );
}

function Pages({ items, turns, ...props }: StripProps) {
  const { el } = props;
  const size = itemsPerPage(el);
  const pages = pageCount(items.length, size);
  const holdMs = clamp(el.pageHoldMs ?? elementDefaults.ticker.pageHoldMs, ...tickerLimits.pageHoldMs);
  const [turned, setTurned] = useState(0);
  // The list can shrink while a late page is up. If turned is 2 and only 2 pages remain, page 0 is
  // shown and the next turn goes to 1.
  const page = turned < pages ? turned : 0;
  const timers = usePausableTimers();
  // One timeout for each page: turning changes page, which runs the effect again for the next
  // hold. New items that leave the number of pages alone do not start the hold anew. The remainder
  // leads from the last page back to 0.
  useEffect(() => {
    if (!turns || pages <= 1) return;
    const timer = timers.setTimeout(() => setTurned((page + 1) % pages), holdMs);
    return () => timers.clearTimeout(timer);
  }, [turns, page, pages, holdMs, timers]);
  // The wrapper makes no box of its own, so items are placed as if it were not there. The offset
  // starts again on each page but the index goes on: with 4 to a page, the first item of page 1
  // stands at 0 and has index 4, so number 5.
  return (
    <div data-ticker-page={page} style={{ display: 'contents' }}>
      {inSteadyOrder(items.slice(page * size, (page + 1) * size)).map(({ entry: item, index: place }) => (
        <Item {...props} key={item.key} item={item} index={page * size + place} left={place * stepOf(el)} />
      ))}
    </div>
  );
}

/**
 * From the left edge of one item to that of the next: a width of 100 and a gap of 20 give 120.
 */
function stepOf({ itemWidth, gap = elementDefaults.ticker.gap }: Ticker): number {
  return itemWidth + gap;
}

interface ItemProps extends Omit<Props, 'staggerMs'> {
  item: TickerItem;
  index: number;
  left: number;
}

function Item({ el, assets, exiting, drawChild, item, index, left }: ItemProps) {
  const { row } = el;
  // The cells do not depend on the item, so React can leave them alone when it moves or changes;
  // what differs reaches them through the row contexts.
  const cells = useMemo(
    () => row.map((cell) => drawChild(cell, assets, 0, exiting)),
    [row, assets, exiting, drawChild],
  );
  return (
    <RowContexts {...subjectOf({ ...item, number: index + 1 })}>
      <div
        data-ticker-item={index}
        style={{ position: 'absolute', left, top: 0, width: el.itemWidth, height: el.frame.h }}
      >
        {cells}
      </div>
    </RowContexts>
  );
}
