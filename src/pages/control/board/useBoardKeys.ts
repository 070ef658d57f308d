import { type KeyboardEvent, type RefObject, useLayoutEffect } from 'react';

/**
 * Makes one stop of the Tab key out of the board: the arrow keys go from graphic to graphic as they stand on the
 * screen, Tab goes on to the tools of that one. The result goes to the board's element.
 */
export function useBoardKeys(board: RefObject<HTMLElement | null>) {
  const cells = () => [...(board.current?.querySelectorAll<HTMLElement>('.ob-cell') ?? [])];
  const keepOneStop = (focused?: Element | null) => {
    const all = cells();
    const stop =
      all.find((cell) => focused && cell.contains(focused)) ??
      all.find((cell) => cell.dataset.stop === '1') ??
      all[0];
    for (const cell of all) {
      cell.dataset.stop = cell === stop ? '1' : '0';
      for (const button of cell.querySelectorAll('button')) button.tabIndex = cell === stop ? 0 : -1;
    }
  };
  // Cells and their tools may have come or gone with any change.
  useLayoutEffect(() => keepOneStop());

  return {
    onFocus: ({ target }: { target: Element }) => keepOneStop(target),
    onKeyDown(event: KeyboardEvent) {
      const { target, key, altKey, ctrlKey, metaKey, shiftKey } = event;
      if (altKey || ctrlKey || metaKey || shiftKey || !(target as Element).matches('.ob-toggle')) return;
      const all = cells();
      const now = all.find((cell) => cell.contains(target as Element));
      const next = now && cellAfter(key, now, all);
      if (!next) return;
      event.preventDefault();
      next.querySelector<HTMLElement>('.ob-toggle')?.focus();
    },
  };
}

function cellAfter(key: string, now: HTMLElement, all: readonly HTMLElement[]): HTMLElement | undefined {
  const place = all.indexOf(now);
  switch (key) {
    case 'ArrowLeft':
      return all[place - 1];
    case 'ArrowRight':
      return all[place + 1];
    case 'Home':
      return all[0];
    case 'End':
      return all.at(-1);
    case 'ArrowUp':
      return cellInNextRow(now, all.slice(0, place).reverse(), -1);
    case 'ArrowDown':
      return cellInNextRow(now, all.slice(place + 1), 1);
    default:
      return undefined;
  }
}

/** Of the nearest row in that direction, the cell that stands closest to the same column. */
function cellInNextRow(
  now: HTMLElement,
  candidates: readonly HTMLElement[],
  direction: 1 | -1,
): HTMLElement | undefined {
  const { left, top } = now.getBoundingClientRect();
  const places = candidates.map((cell) => ({ cell, box: cell.getBoundingClientRect() }));
  const first = places.find(({ box }) => (box.top - top) * direction > 1);
  const row = places.filter(({ box }) => first && Math.abs(box.top - first.box.top) < 1);
  return row.sort((a, b) => Math.abs(a.box.left - left) - Math.abs(b.box.left - left))[0]?.cell;
}
