import './covered.css';
import type { RefCallback } from 'react';

/**
 * For the `ref` of what covers the board that it stands in: all rows, or the foot alone. The board then says so in
 * `data-covered`, once for each that covers it. Browsers of older OBS versions can't ask a board for its children.
 */
export const coversBoard = { rows: covers('rows'), foot: covers('foot') } as const;

function covers(part: string): RefCallback<Element> {
  return (element) => {
    const board = element?.parentElement;
    if (!board) return;
    board.dataset.covered = `${board.dataset.covered ?? ''} ${part}`;
    return () => {
      board.dataset.covered = board.dataset.covered?.replace(` ${part}`, '');
    };
  };
}
