// What the operator has chosen for his board; the browser keeps it.
import { readIds } from '../../core/storage/useStoredList.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { useStoredSwitch } from '../../core/storage/useStoredSwitch.ts';
import { BOARD_FILTERS, BOARD_SORTS } from './boardRows.ts';

export const BUTTON_SIZES = ['s', 'm', 'l'] as const;

/**
 * Words are stored bare, without JSON quotes, because the readers compare the stored text directly
 * with their lists.
 */
const text = (value: string) => value;
/**
 * These run while the module loads, which works because `oneOf` is a hoisted function declaration;
 * as a `const` further down it would throw here.
 */
const readSort = oneOf(BOARD_SORTS, 'az');
const readFilter = oneOf(BOARD_FILTERS, 'all');
const readSize = oneOf(BUTTON_SIZES, 'm');

export function useBoardView() {
  const [compact, setCompact] = useStoredSwitch('qor.board.compact');
  const [pinned, setPinned] = useStoredState('qor.board.pinned', readIds, JSON.stringify);
  const [sort, setSort] = useStoredState('qor.board.sort', readSort, text);
  const [filter, setFilter] = useStoredState('qor.board.filter', readFilter, text);
  /** Shared by all boards of buttons. */
  const [size, setSize] = useStoredState('qor.buttonSize', readSize, text);
  return { compact, setCompact, pinned, setPinned, sort, setSort, filter, setFilter, size, setSize };
}

/**
 * Null, when nothing is stored, and words no longer in the list both give the fallback: a stored
 * "xl" reads as size "m".
 */
function oneOf<W extends string>(words: readonly W[], fallback: W) {
  return (stored: string | null): W => words.find((word) => word === stored) ?? fallback;
}
