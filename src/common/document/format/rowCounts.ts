// How many copies of its row a list may show: what the limits on cost count with.
import { clamp } from '../../lib/clamp.ts';
import type { RepeaterElement, TickerElement } from './elements.ts';
import { listLimits } from './limits.ts';

export function repeaterRowCount({ rowCount, list }: Pick<RepeaterElement, 'rowCount' | 'list'>): number {
  // A count that isn't a finite number becomes 0; with a topN list of n 5, a rowCount of 8 gives
  // at most 5.
  return clamp(wholeOf(rowCount), 0, Math.min(listLimits.rows, longest(list)));
}

export function tickerItemCount({ maxItems }: Pick<TickerElement, 'maxItems'>): number {
  return clamp(wholeOf(maxItems), 0, listLimits.rows);
}

function longest(list: RepeaterElement['list'] | undefined): number {
  if (list?.type === 'triggered') return listLimits.triggeredRows;
  // Without a usable n the list can't narrow the count, so the general limit stands.
  if ((list?.type !== 'topN' && list?.type !== 'focusedNeighbours') || !Number.isFinite(list.n))
    return listLimits.rows;
  const n = Math.max(0, wholeOf(list.n));
  // Neighbours stand on both sides of the focused one: n 2 gives 5.
  return list.type === 'topN' ? n : 2 * n + 1;
}

function wholeOf(value: unknown): number {
  return typeof value === 'number' && Number.isFinite(value) ? Math.floor(value) : 0;
}
