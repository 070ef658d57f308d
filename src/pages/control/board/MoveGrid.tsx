import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { type BoardRow, movedBefore, movedBy } from './boardRows.ts';
import './boardTexts.ts';

interface Props {
  rows: readonly BoardRow[];
  /** Of all graphics, also those that aren't shown. */
  order: readonly string[];
  onOrder: (order: readonly string[]) => void;
}

/** The board while the operator arranges it: by dragging, or with Shift and the arrow keys. */
export function MoveGrid({ rows, order, onOrder }: Props) {
  const t = useTranslate();
  const grid = useRef<HTMLDivElement>(null);
  const [dragged, setDragged] = useState<string | null>(null);
  const [target, setTarget] = useState<string | null>(null);
  const moved = useRef<string>(null);
  const roving = useArrowKeys(grid);

  // A tile that moves in the page loses the focus.
  useLayoutEffect(() => {
    const key = moved.current;
    moved.current = null;
    if (key !== null) {
      const tiles = [...(grid.current?.querySelectorAll<HTMLElement>('.ob-tile') ?? [])];
      tiles.find((tile) => tile.dataset.overlayKey === key)?.focus();
    }
  });

  const drop = (key: string) => {
    if (dragged !== null) onOrder(movedBefore(order, dragged, key));
    clear();
  };
  const clear = () => {
    setDragged(null);
    setTarget(null);
  };
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const key = (event.target as HTMLElement).dataset.overlayKey;
    const steps = event.shiftKey && key ? stepsFor(event.key, grid.current) : 0;
    if (!key || steps === 0) return roving.onKeyDown(event);
    event.preventDefault();
    moved.current = key;
    onOrder(
      movedBy(
        order,
        rows.map((row) => row.key),
        key,
        steps,
      ),
    );
  };
  return (
    <div
      ref={grid}
      role="toolbar"
      aria-label={t('control.ob.moveHint')}
      className="ob-grid"
      onFocus={roving.onFocus}
      onKeyDown={onKeyDown}
    >
      {rows.map(({ key, label }) => (
        <button
          key={key}
          type="button"
          draggable
          className={`ob-tile ${dragged === key ? 'dragged' : ''} ${target === key && dragged !== key ? 'target' : ''}`}
          data-overlay-key={key}
          title={t('control.ob.dragReorder.title', { label })}
          onDragStart={(event) => {
            event.dataTransfer.effectAllowed = 'move';
            event.dataTransfer.setData('text/plain', label);
            setDragged(key);
          }}
          onDragOver={(event) => {
            if (dragged === null) return;
            event.preventDefault();
            setTarget(key);
          }}
          onDrop={(event) => {
            event.preventDefault();
            drop(key);
          }}
          onDragEnd={clear}
        >
          <span className="ob-grip" aria-hidden>
            <Icon name="grip-vertical" />
          </span>
          <span className="ui-cut">{label}</span>
        </button>
      ))}
    </div>
  );
}

function stepsFor(key: string, grid: HTMLElement | null): number {
  const columns = grid ? getComputedStyle(grid).gridTemplateColumns.split(' ').length : 1;
  const steps: Readonly<Record<string, number>> = {
    ArrowLeft: -1,
    ArrowRight: 1,
    ArrowUp: -columns,
    ArrowDown: columns,
  };
  return steps[key] ?? 0;
}
