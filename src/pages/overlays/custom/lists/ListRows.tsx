import { type ReactNode, use, useEffect, useMemo, useRef, useState } from 'react';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { CommonMost } from '../../../core/frame/CommonMost.tsx';
import { MotionSwitchContext, StaggerStepContext } from '../contexts.ts';
import { ExitLayer } from '../core/ExitLayer.tsx';
import type { ElementProps } from '../elements/registry.ts';
import { textJustify } from '../look/textBox.ts';
import { useElementBox } from '../look/useElementBox.ts';
import { type ListEntry, ListRow, type RowEntrance } from './ListRow.tsx';
import { type ListGrid, listGrid } from './listGrid.ts';

interface Props extends ElementProps<'repeater'> {
  /** Null while it isn't known yet. */
  entries: readonly ListEntry[] | null;
  groupSizes?: readonly number[];
  /** Of a row, in place of the element's own. */
  row?: readonly GraphicElement[];
  /** Beside the elements of a row. */
  besideRow?: (entry: ListEntry, width: number) => ReactNode;
  /** Beside all rows. */
  beside?: (grid: ListGrid) => ReactNode;
}

/** The rows of a list in its grid, as they come, move and go. */
export function ListRows(props: Props) {
  const { el, assets, drawChild, entries, groupSizes = noGroups, row = el.row, besideRow, beside } = props;
  const { box, themed, layers } = useElementBox(props);
  const count = entries?.length ?? 0;
  const grid = useMemo(() => listGrid(el, count, groupSizes), [el, count, groupSizes]);
  const entranceOf = useEntrances(el, entries ?? noEntries);
  const shared = { el, assets, drawChild, width: grid.columnWidth, height: el.rowHeight };
  const { leaving, remove } = useLeavingRows(el, entries, grid.rows);
  const moves = use(MotionSwitchContext);
  if (!entries || entries.length + leaving.length === 0) {
    if (!entries || !el.emptyText) return null;
    const justifyContent = textJustify[themed.align ?? 'left'];
    const style = { ...box.style, display: 'flex', alignItems: 'center', justifyContent };
    return (
      <div {...box} style={style}>
        {el.emptyText}
        {layers}
      </div>
    );
  }
  let first = 0;
  const rows = (
    <>
      {groupSizes.map((size, group) => {
        const entry = entries[first];
        first += size;
        const place = grid.headings[group];
        return (
          entry &&
          place &&
          el.groupHeader && (
            <ListRow
              {...shared}
              {...subjectOf(entry)}
              {...place}
              key={`group ${entry.car?.classId}`}
              elements={el.groupHeader}
              index={-1 - group}
              width={el.frame.w}
              height={el.groupHeaderHeight ?? 0}
            />
          )
        );
      })}
      {inSteadyOrder(entries).map(({ entry, index }) => (
        <ListRow
          {...shared}
          {...subjectOf(entry)}
          {...(grid.rows[index] ?? origin)}
          key={entry.key}
          elements={row}
          index={index}
          {...entranceOf(entry.key)}
        >
          {besideRow?.(entry, grid.columnWidth)}
        </ListRow>
      ))}
      {leaving.map((leaver) => {
        const { key, ...entry } = leaver;
        return (
          <ExitLayer key={`gone ${key}`} onGone={() => remove(leaver)}>
            <ListRow {...shared} {...entry} elements={row} exiting />
          </ExitLayer>
        );
      })}
      {beside?.(grid)}
    </>
  );
  return (
    <div {...box}>
      {/* A list that leaves does so as a whole: its rows neither come in once more nor move. */}
      <MotionSwitchContext value={moves && !props.exiting}>
        <CommonMost design={el.row}>{rows}</CommonMost>
      </MotionSwitchContext>
      {layers}
    </div>
  );
}

/** Records bring their car along; that of another row is looked up in the field as it is. */
export function subjectOf({ car, item, number }: Omit<ListEntry, 'key'>) {
  return { car: item ? car : (car?.carIdx ?? null), item, number };
}

/** A row that the page puts elsewhere among the others would come in again. Where it is seen its place alone decides. */
export function inSteadyOrder<Entry extends { readonly key: string }>(entries: readonly Entry[]) {
  return entries
    .map((entry, index) => ({ entry, index }))
    .sort((a, b) => (a.entry.key < b.entry.key ? -1 : 1));
}

const noGroups: readonly number[] = [];
const noEntries: readonly ListEntry[] = [];
const origin = { left: 0, top: 0 };

/** Rows that come together come one after another; they wait for those in whose place they come. */
function useEntrances(el: RepeaterElement, entries: readonly ListEntry[]) {
  const stepMs = use(StaggerStepContext);
  const before = useRef<readonly string[]>([]);
  useEffect(() => {
    before.current = entries.map(({ key }) => key);
  });
  const known = new Set(before.current);
  const coming = entries.filter(({ key }) => !known.has(key)).map(({ key }) => key);
  const isReplacing = coming.length > 0 && known.size + coming.length > entries.length;
  const waitMs = isReplacing && isMotion(el.rowExit) ? el.rowExit.durationMs : 0;
  const { stepMs: rowStepMs = 0, from } = el.rowStagger ?? {};
  return (key: string): RowEntrance => {
    const order = Math.max(0, coming.indexOf(key));
    const place = from === 'bottom' ? Math.max(0, coming.length - 1 - order) : order;
    return { rowMs: place * rowStepMs, elementsMs: order * stepMs, waitMs, isFirst: known.size === 0 };
  };
}

type Leaver = ListEntry & { left: number; top: number; index: number };

/** Rows that have gone from the list, as they were last, until they have moved out. */
function useLeavingRows(el: RepeaterElement, entries: readonly ListEntry[] | null, places: ListGrid['rows']) {
  const leaves = use(MotionSwitchContext) && isMotion(el.rowExit);
  const last = useRef<readonly Leaver[]>([]);
  const keys = (entries ?? noEntries).map(({ key }) => key).join(' ');
  const [seen, setSeen] = useState<{ keys: string; leaving: readonly Leaver[] }>({ keys, leaving: [] });
  if (keys !== seen.keys) {
    const shown = new Set(entries?.map(({ key }) => key));
    const gone = leaves && entries ? last.current.filter(({ key }) => !shown.has(key)) : [];
    const still = entries ? seen.leaving.filter(({ key }) => !shown.has(key)) : [];
    setSeen({ keys, leaving: [...still, ...gone] });
  }
  useEffect(() => {
    if (!leaves) return;
    last.current = (entries ?? noEntries).map((entry, index) => ({
      ...entry,
      ...(places[index] ?? origin),
      index,
    }));
  }, [leaves, entries, places]);
  const remove = (gone: Leaver) =>
    setSeen((now) => ({ ...now, leaving: now.leaving.filter((leaver) => leaver !== gone) }));
  return { leaving: seen.leaving, remove };
}

function isMotion(motion: MotionSpec | undefined): motion is MotionSpec {
  return motion !== undefined && motion.kind !== 'none';
}
