/*
 * Turns a stored order of graphics into the list of cards. Keys in that order are matched to their
 * rows, each row becomes a cell by way of the board's facts, and the cells may then be thinned out
 * by the hide switch. Order and switch are kept through the storage hooks, while the opened cards
 * and the dragged one are plain component state. Cards report drops and moves through one memoised
 * set of handlers, which read the current values from a ref.
 */
import { useCallback, useMemo, useRef, useState } from 'react';
import { boardCell } from '../../../control/board/boardCell.ts';
import { movedBefore, movedBy } from '../../../control/board/boardRows.ts';
import { useBoardFacts, useBoardGraphics } from '../../../control/board/useBoardGraphics.ts';
import { useStoredList } from '../../../core/storage/useStoredList.ts';
import { useStoredSwitch } from '../../../core/storage/useStoredSwitch.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';
import { overlayDesignSize } from '../../../overlays/overlayDesignSize.ts';
import { useOverlayLookup } from '../../../overlays/useOverlayCatalogue.ts';
import { FerroLookApplyButton } from './FerroLookApplyButton.tsx';
import { OverlayCard } from './OverlayCard.tsx';
import './cardListTexts.ts';
import './cardList.css';

/**
 * Defined outside the component so that the hook gets the same array on each render.
 */
const noPins: readonly string[] = [];
/**
 * Stands for "nothing open", both at the start and after collapsing all. It is shared, so it must
 * not be changed in place.
 */
const none: ReadonlySet<string> = new Set();

/** Every graphic with its switch, its settings and, while it doesn't show, the reason. */
export function OverlayCardList() {
  const t = useTranslate();
  const { rows, keys, ready, labelOf } = useBoardGraphics();
  const findEntry = useOverlayLookup();
  const facts = useBoardFacts(keys, noPins);
  const [order, setOrder] = useStoredList('qor.cards.order', keys, ready);
  const [hidesOff, setHidesOff] = useStoredSwitch('qor.cards.hideOff');
  const [open, setOpen] = useState(none);
  const [dragged, setDragged] = useState<string | null>(null);

  // A key without a row gives an empty array, which flatMap drops: the order a, b, c with no row
  // for b yields two cards.
  const all = useMemo(() => order.flatMap((key) => rows.get(key) ?? []), [order, rows]);
  const cells = all.map(({ key, label }) => boardCell(key, label, facts));
  // A pinned graphic stays in the list even while it is off, so the hidden count covers those
  // neither on nor pinned.
  const shown = hidesOff ? cells.filter(({ on, pinnedTop }) => on || pinnedTop) : cells;
  const hiddenCount = cells.length - shown.length;

  const toggleOpen = useCallback((key: string) => {
    // Works on a copy, because React skips a state that is the same object and the starting set is
    // shared. delete answers false when the key wasn't in the set, and then it is added.
    setOpen((before) => {
      const next = new Set(before);
      if (!next.delete(key)) next.add(key);
      return next;
    });
  }, []);
  const latest = useRef({ dragged, order, shown });
  // Refreshed on each render: the handlers below are built once and would otherwise go on using
  // the order of the first render.
  latest.current = { dragged, order, shown };
  const place = useMemo(
    () => ({
      onDrag: setDragged,
      // A drop without a dragged card leaves the order as it is.
      onDrop(target: string) {
        const { dragged: key, order: before } = latest.current;
        if (key !== null) setOrder(movedBefore(before, key, target));
        setDragged(null);
      },
      // Steps refer to the cards on show. With the switch on, the next card on screen may stand
      // several places further in the full order, so both lists are handed over.
      onMove(key: string, steps: number) {
        const keysShown = latest.current.shown.map((cell) => cell.key);
        setOrder(movedBy(latest.current.order, keysShown, key, steps));
      },
    }),
    [setOrder],
  );
  return (
    <div className="oc-list">
      <div className="oc-bar">
        <Button
          icon="eye-off"
          on={hidesOff}
          aria-pressed={hidesOff}
          title={t('control.overlays.hideOff.title')}
          onClick={() => setHidesOff(!hidesOff)}
        >
          {t('control.overlays.hideOff')}
        </Button>
        {hiddenCount > 0 && (
          <span className="form-note">{t('control.overlays.hideOff.count', { n: hiddenCount })}</span>
        )}
        <span className="oc-room" />
        <Button
          kind="quiet"
          onClick={() => setOpen(open.size > 0 ? none : new Set(shown.map(({ key }) => key)))}
        >
          {t(open.size > 0 ? 'control.overlays.collapseAll' : 'control.overlays.expandAll')}
        </Button>
        <FerroLookApplyButton labelOf={labelOf} />
        <span className="oc-count">
          {shown.length} / {cells.length}
        </span>
      </div>
      <ul>
        {shown.map((cell) => {
          const size = overlayDesignSize(cell.key, findEntry(cell.key)?.custom?.box ?? null, facts.config);
          return (
            <OverlayCard
              key={cell.key}
              cell={cell}
              size={size ? `${size.w} × ${size.h}` : ''}
              isOpen={open.has(cell.key)}
              isDragged={dragged === cell.key}
              isTarget={dragged !== null && dragged !== cell.key}
              labelOf={labelOf}
              onToggleOpen={toggleOpen}
              {...place}
            />
          );
        })}
      </ul>
      <p className="form-note">{t('control.overlays.note')}</p>
      {hasControlPage('settings', 'scenes') && (
        <Button kind="quiet" onClick={() => openControlPage('settings', 'scenes')}>
          {t('control.overlays.note.sceneLink')}
        </Button>
      )}
    </div>
  );
}
