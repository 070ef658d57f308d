/*
 * Draws the board and holds what concerns it as a whole: the search, move mode, the open drawer
 * and where the menu stands. Graphics arrive as a map by key, are put into the stored order and
 * then pass through `boardRows`, whose result goes to the move grid, the empty notice or the
 * normal grid. Requests from elsewhere to open one graphic's settings come in through
 * `useAskedOverlay`, which first has everything cleared that could hide the cell and scrolls once
 * the cell is drawn.
 */
import { useEffect, useMemo, useReducer, useRef, useState } from 'react';
import { useStoredList } from '../../core/storage/useStoredList.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import type { FloatAnchor } from '../../core/ui/Float.tsx';
import { Menu } from '../../core/ui/Menu.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import {
  focusOverlayOnOpen,
  onOverlayAsked,
  takeOverlayFocus,
} from '../../core/windows/controlNavigation.ts';
import { FirstRunSteps } from '../obs/FirstRunSteps.tsx';
import { useFirstRunJourney, useFirstStepsOpen } from '../obs/firstRunJourney.ts';
import { BoardBar } from './BoardBar.tsx';
import { BoardGrid } from './BoardGrid.tsx';
import { boardRows } from './boardRows.ts';
import { MoveGrid } from './MoveGrid.tsx';
import { useBoardFacts, useBoardGraphics } from './useBoardGraphics.ts';
import { BUTTON_SIZES, useBoardView } from './useBoardView.ts';
import { useWhileAway } from './useWhileAway.ts';
import './boardTexts.ts';
import './board.css';

/** All graphics as switches: one press puts one on air or takes it off, and each says whether viewers see it. */
export function OverlaysBoardPanel() {
  const t = useTranslate();
  const { rows: known, keys, ready, labelOf } = useBoardGraphics();
  // The order is kept as a list of keys under this name; another name would leave orders already
  // stored unread.
  const [order, setOrder] = useStoredList('qor.board.order', keys, ready);
  const view = useBoardView();
  const [query, setQuery] = useKeptState('overlays.search', '');
  const [moving, setMoving] = useState(false);
  // The anchor doubles as the open flag: null means the menu is closed.
  const [menuAt, setMenuAt] = useState<FloatAnchor | null>(null);
  // Holds one key at most, so opening a drawer closes the one before.
  const [drawer, setDrawer] = useState<string | null>(null);
  const isFirstRun = useFirstStepsOpen();
  const { journey } = useFirstRunJourney();
  const facts = useBoardFacts(keys, view.pinned);
  const panel = useRef<HTMLDivElement>(null);
  const grid = useRef<HTMLDivElement>(null);

  const { features, quickToggles } = facts.config;
  // Stays the same object until features, quick toggles or pins change, so a render for another
  // reason doesn't look like a new set of switches.
  const switches = useMemo(
    () => ({ features, quickToggles, pinned: view.pinned }),
    [features, quickToggles, view.pinned],
  );
  const still = useWhileAway(switches);
  // A key without a graphic gives an empty array, which `flatMap` drops: an order of a, x, b
  // without a graphic x leaves a and b.
  const ordered = useMemo(() => order.flatMap((key) => known.get(key) ?? []), [order, known]);
  // `pinned` must follow the spread, as it replaces the live pins in `view` with those of
  // `still.value`.
  const shown = boardRows(ordered, { ...view, pinned: still.value.pinned, query, moving }, still.value);

  // Move mode replaces the grid, while search, filter and compact mode can each leave the cell
  // out, so all four are undone before the drawer opens.
  useAskedOverlay(panel, (key) => {
    setMoving(false);
    setQuery('');
    view.setFilter('all');
    view.setCompact(false);
    setDrawer(key);
  });

  // What was looked for must stand in sight.
  const hasFirstSteps = isFirstRun && !query.trim();
  // Both lists count: a match among `others` alone still draws the grid.
  const isEmpty = shown.rows.length + shown.others.length === 0;
  const menu = menuAt && (
    <Menu
      label={t('control.dock.panel.overlays')}
      anchor={menuAt}
      onClose={() => setMenuAt(null)}
      items={[
        {
          label: t(moving ? 'control.ob.menu.doneMoving' : 'control.ob.menu.enableMove'),
          icon: 'arrows-move',
          onSelect: () => setMoving(!moving),
        },
        {
          label: t('control.ob.menu.resetOrder'),
          icon: 'arrow-back-up',
          replaces: true,
          // Puts back the order in which `useBoardGraphics` lists the keys; the chosen sort stays
          // as it is.
          onSelect: () => setOrder(keys),
        },
        'rule',
        { heading: t('control.ob.menu.buttonSize') },
        ...BUTTON_SIZES.map((size) => ({
          label: t(`control.ob.size.${size}`),
          radio: true as const,
          on: view.size === size,
          onSelect: () => view.setSize(size),
        })),
      ]}
    />
  );
  return (
    <Panel
      ref={panel}
      id="overlays"
      className={`ob ob--${view.size} ${view.compact ? 'ob-compact' : ''} ${moving ? 'ob-moving' : ''}`}
      data-tour="overlay-board"
      onContextMenu={(event) => {
        // Fields keep the browser's own menu, to paste.
        if ((event.target as Element).matches('input')) return;
        event.preventDefault();
        setMenuAt({ x: event.clientX, y: event.clientY });
      }}
      head={
        <BoardBar
          view={view}
          query={query}
          onQuery={setQuery}
          moving={moving}
          onDone={() => setMoving(false)}
          onMenu={setMenuAt}
        />
      }
      foot={menu}
    >
      {hasFirstSteps && !moving && <FirstRunSteps journey={journey} />}
      {moving && (
        <MoveGrid
          rows={shown.rows}
          order={order}
          onOrder={(next) => {
            setOrder(next);
            // Another sort chosen earlier would otherwise stay in force over the order just made
            // by hand.
            view.setSort('custom');
          }}
        />
      )}
      {!moving && isEmpty && (
        <Empty icon="search" fact={t(query.trim() ? 'control.scfg.search.none' : 'control.ob.filter.none')} />
      )}
      {!moving && !isEmpty && (
        <BoardGrid
          grid={grid}
          rows={shown.rows}
          others={shown.others}
          facts={facts}
          view={view}
          labelOf={labelOf}
          drawer={drawer}
          setDrawer={setDrawer}
          leaveCompact={focusOverlayOnOpen}
          place={still.place}
        />
      )}
    </Panel>
  );
}

/** Another part of the window asks for the settings of one overlay: opens them, and scrolls there once they stand. */
function useAskedOverlay(panel: { current: HTMLElement | null }, open: (key: string) => void): void {
  // The key whose cell is still to be scrolled to. A ref, since noting it needs no render.
  const asked = useRef<string>(null);
  // Lets the effect below call the newest `open` without depending on it; the callback is a new
  // function on each render.
  const latest = useRef(open);
  latest.current = open;
  // Counts only to run the effect again, so that asking twice for the same overlay works twice.
  const [requests, look] = useReducer((count: number) => count + 1, 0);
  useEffect(() => onOverlayAsked(look), []);
  // Runs on mount too, which picks up a request made before this board was there.
  useEffect(() => {
    // Whoever asks may lead to another page at once: its board takes the request, not the one that is hidden by then.
    const key = panel.current?.checkVisibility() ? takeOverlayFocus() : null;
    if (key === null) return;
    asked.current = key;
    latest.current(key);
  }, [panel, requests]);
  // Has no dependency list on purpose: the cell may be drawn some renders after the request, so
  // each render looks again.
  useEffect(() => {
    const cells = [...(panel.current?.querySelectorAll<HTMLElement>('.ob-cell') ?? [])];
    const cell = cells.find(({ dataset }) => dataset.overlayKey === asked.current);
    if (!cell) return;
    // Cleared at once, or each later render would pull the board back to this cell.
    asked.current = null;
    // By the second frame the panel has gone back to where it had been scrolled to.
    requestAnimationFrame(() =>
      requestAnimationFrame(() => {
        // The cell comes second, so it wins where drawer and cell don't both fit.
        panel.current?.querySelector('.ob-drawer')?.scrollIntoView({ block: 'nearest' });
        cell.scrollIntoView({ block: 'nearest' });
      }),
    );
  });
}
