import { type MouseEvent, type PointerEvent, useState } from 'react';

/** Narrower, nothing can be read. */
const MIN_WIDTH = 24;

interface Props {
  width: number;
  align: 'l' | 'c' | 'r';
  label: string;
  title: string;
  /** A press on the head, or a right click. */
  onMenu: (event: MouseEvent) => void;
  /** Hears the new width when the drag ends; absent where it is fixed. */
  onResize: ((px: number) => void) | undefined;
}

/** The head of a column: opens its menu; its right edge can be dragged. */
export function HeadCell({ width, align, label, title, onMenu, onResize }: Props) {
  const [dragged, setDragged] = useState<number | null>(null);
  const startDrag = (event: PointerEvent<HTMLElement>) => {
    event.preventDefault();
    const grip = event.currentTarget;
    const from = event.clientX;
    const widthAt = ({ clientX }: { clientX: number }) =>
      Math.max(MIN_WIDTH, Math.round(width + clientX - from));
    grip.setPointerCapture(event.pointerId);
    grip.onpointermove = (move) => setDragged(widthAt(move));
    grip.onlostpointercapture = (end) => {
      grip.onpointermove = null;
      setDragged(null);
      if (end.clientX !== from) onResize?.(widthAt(end));
    };
  };
  return (
    <th scope="col" className={`lt-${align}`} style={{ width: dragged ?? width }} onContextMenu={onMenu}>
      <button type="button" className="lt-head" title={title} aria-haspopup="menu" onClick={onMenu}>
        {label}
      </button>
      {onResize && <i className="lt-grip" onPointerDown={startDrag} />}
    </th>
  );
}
