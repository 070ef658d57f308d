import type { ClipboardEvent, KeyboardEvent } from 'react';
import { readCopiedCells } from '#common/league/csv.ts';
import { useDraft } from '../useDraft.ts';

/** The texts, line by line, for the cells from this one on. */
export type TypeCells = (rowKey: string, column: string, texts: readonly (readonly string[])[]) => void;

interface Props {
  label: string;
  text: string;
  rowKey: string;
  column: string;
  onType: TypeCells;
}

/** Enter stores and goes on below, Escape drops; cells that were copied from a sheet fill those beside and below. */
export function TypedCell({ label, text, rowKey, column, onType }: Props) {
  const draft = useDraft((typed) => typed !== text && onType(rowKey, column, [[typed]]));
  const onKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    draft.field.onKeyDown(event);
    const step = event.key === 'ArrowUp' || (event.key === 'Enter' && event.shiftKey) ? -1 : 1;
    if (!['Enter', 'ArrowUp', 'ArrowDown'].includes(event.key)) return;
    event.preventDefault();
    event.stopPropagation();
    cellBeside(event.currentTarget, step)?.focus();
  };
  const onPaste = (event: ClipboardEvent) => {
    const copied = event.clipboardData.getData('text');
    // A cell to type in has one line.
    const texts = readCopiedCells(copied).map((line) => line.map((cell) => cell.replace(/\s*\n\s*/g, ' ')));
    if (texts.length === 1 && texts[0]?.length === 1 && texts[0][0] === copied) return;
    event.preventDefault();
    draft.drop();
    onType(rowKey, column, texts);
  };
  return (
    <input
      type="text"
      className="ui-table-input"
      aria-label={label}
      value={draft.typed ?? text}
      spellCheck={false}
      {...draft.field}
      onFocus={(event) => event.currentTarget.select()}
      onKeyDown={onKeyDown}
      onPaste={onPaste}
    />
  );
}

/** The same column's cell in the next row, or the one before. */
function cellBeside(input: HTMLElement, step: 1 | -1): HTMLInputElement | null {
  const cell = input.closest('td');
  let row = cell?.parentElement ?? null;
  do row = (step > 0 ? row?.nextElementSibling : row?.previousElementSibling) as HTMLElement | null;
  while (row && row.dataset.key === undefined);
  return (row as HTMLTableRowElement | null)?.cells[cell?.cellIndex ?? 0]?.querySelector('input') ?? null;
}
