/*
 * Applies a change to a ticker and brings the result within its limits, so a caller may pass raw
 * input. Settings of a championship list are reduced to what differs from the usual.
 */
import type { TickerElement } from '#common/document/format/elements.ts';
import { tickerLimits } from '#common/document/format/limits.ts';
import type { ChampionshipListSource } from '#common/domain/data/listSource.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type Patch, patched } from '#common/lib/patched.ts';

/** The ticker with the change, its numbers within their limits. */
export function normaliseTicker(ticker: TickerElement, patch: Patch<TickerElement>): TickerElement {
  const next = patched(ticker, patch);
  const { itemWidth, speedPxPerSec, maxItems, gap, pageHoldMs, list } = next;
  const { itemWidth: widths, gap: gaps, pxPerSec, items, pageHoldMs: holds } = tickerLimits;
  // An optional number that isn't set stays unset instead of getting a limit as its value.
  return patched(next, {
    itemWidth: clamp(itemWidth, ...widths),
    speedPxPerSec: clamp(speedPxPerSec, ...pxPerSec),
    maxItems: clamp(Math.round(maxItems), ...items),
    ...(gap !== undefined && { gap: clamp(gap, ...gaps) }),
    ...(pageHoldMs !== undefined && { pageHoldMs: clamp(pageHoldMs, ...holds) }),
    ...(list.type === 'championshipStandings' && { list: championshipListSpec(list) }),
  });
}

const LAST_RANK = 999;
const CLASS_NAME_LENGTH = 80;

/** Only what the list needs: the usual order, all classes and the first place are left out. */
export function championshipListSpec(
  spec: Omit<Patch<ChampionshipListSource>, 'type'>,
): ChampionshipListSource {
  // Trimmed before it is cut, so spaces in front don't use up the length; blank text leaves the
  // field out.
  const carClass = typeof spec.carClass === 'string' ? spec.carClass.trim().slice(0, CLASS_NAME_LENGTH) : '';
  // Missing or unreadable input becomes NaN, which fails the comparison below. 2.6 becomes 3, and
  // 5000 ends at 999.
  const rank = Math.round(Number(spec.fromRank));
  return {
    type: 'championshipStandings',
    ...(spec.order === 'projected' && { order: 'projected' }),
    ...(carClass && { carClass }),
    ...(rank > 1 && Number.isFinite(rank) && { fromRank: Math.min(LAST_RANK, rank) }),
  };
}
