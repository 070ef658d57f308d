import { type KeyboardEvent, type MouseEvent, type PointerEvent, type ReactNode, useState } from 'react';
import { Icon } from '../Icon.tsx';

/** Narrower, nothing can be read. */
const MIN_WIDTH = 24;
const KEY_STEP = 8;

interface Props {
  align: 'l' | 'c' | 'r' | undefined;
  title: string | undefined;
  children: ReactNode;
  /** In px; absent where the browser finds it. */
  width: number | undefined;
  sorted: 'ascending' | 'descending' | undefined;
  onSort: (() => void) | undefined;
  /** A right click, or a press where nothing is sorted. */
  onMenu: ((event: MouseEvent) => void) | undefined;
  /** Hears the new width when the drag ends; absent where it is fixed. */
  onResize: ((px: number) => void) | undefined;
}

/** The head of a column: orders the rows or opens its menu; its right edge can be dragged. */
export function HeadCell({ align, title, children, width, sorted, onSort, onMenu, onResize }: Props) {
  const [dragged, setDragged] = useState<number | null>(null);
  const startDrag = (event: PointerEvent<HTMLElement>) => {
    event.preventDefault();
    const grip = event.currentTarget;
    const from = event.clientX;
    const widthAt = ({ clientX }: { clientX: number }) => widerBy(clientX - from);
    grip.setPointerCapture(event.pointerId);
    grip.onpointermove = (move) => setDragged(widthAt(move));
    grip.onlostpointercapture = (end) => {
      grip.onpointermove = null;
      setDragged(null);
      if (end.clientX !== from) onResize?.(widthAt(end));
    };
  };
  const widerBy = (px: number) => Math.max(MIN_WIDTH, Math.round((width ?? 0) + px));
  const resizeByKey = (event: KeyboardEvent) => {
    if (!onResize || !event.shiftKey || !/^Arrow(Left|Right)$/.test(event.key)) return;
    event.preventDefault();
    event.stopPropagation();
    onResize(widerBy(event.key === 'ArrowRight' ? KEY_STEP : -KEY_STEP));
  };
  const press = onSort ?? onMenu;
  return (
    <th
      scope="col"
      className={align}
      style={{ width: dragged ?? width }}
      aria-sort={sorted}
      onContextMenu={onMenu}
    >
      {press ? (
        <button
          type="button"
          className="ui-th"
          title={title}
          aria-haspopup={onSort ? undefined : 'menu'}
          onClick={press}
          onKeyDown={resizeByKey}
        >
          {children}
          {sorted && <Icon name={sorted === 'ascending' ? 'chevron-up' : 'chevron-down'} size={12} />}
        </button>
      ) : (
        <span title={title}>{children}</span>
      )}
      {onResize && <i className="ui-th-grip" onPointerDown={startDrag} />}
    </th>
  );
}
