// Nation flags, whole built-in overlays, and tickers.
import { isOverlayKey } from '#common/domain/overlays/lookup.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { nationFlagFallbacks, nationFlagShapes, type TickerElement } from '../../format/elements.ts';
import { tickerLimits as limits, listLimits } from '../../format/limits.ts';
import { tickerItemCount } from '../../format/rowCounts.ts';
import { validateBinding } from '../binding.ts';
import { firstError, isOneOf, isOptional, isText, isWithin } from '../checks.ts';
import { type DocContext, rowContext } from '../context.ts';
import type { ElementCheck } from './elementCheck.ts';
import { validateTickerList } from './lists.ts';
import { countRowElements } from './stack.ts';

export function validateFlagSceneTicker(
  element: Fields,
  context: DocContext,
  checkElement: ElementCheck,
): string | null {
  switch (element.type) {
    case 'nationFlag':
      return nationFlagError(element, context);
    case 'builtinScene':
      if (context.inRow) return 'builtin_scene_in_repeater';
      return isOverlayKey(element.scene) ? null : 'builtin_scene_unknown';
    case 'ticker':
      return tickerError(element, context, checkElement);
    default:
      return null;
  }
}

function nationFlagError({ shape, fallback, binding }: Fields, context: DocContext): string | null {
  const isValid =
    isOptional(shape, (word) => isOneOf(word, nationFlagShapes)) &&
    isOptional(fallback, (word) => isOneOf(word, nationFlagFallbacks));
  if (!isValid) return 'nation_flag_invalid';
  if (binding === undefined) return null;
  const bound = validateBinding(binding, context);
  if (bound.error !== null) return bound.error;
  if (!bound.point.countryValued) return 'nation_flag_binding_not_country';
  context.counts.bindings++;
  return null;
}

function tickerError(ticker: Fields, context: DocContext, checkElement: ElementCheck): string | null {
  if (context.inRow) return 'ticker_in_repeater';
  const listError = validateTickerList(ticker.list, context);
  if (listError !== null) return listError;
  const { row } = ticker;
  if (!isTicker(ticker) || !Array.isArray(row)) return 'ticker_invalid';
  if (countRowElements(row) > listLimits.rowElements) return 'too_many_row_children';
  const inside = rowContext(context, ticker.list, tickerItemCount(ticker as unknown as TickerElement));
  return firstError(row, (element) => checkElement(element, inside));
}

function isTicker({ itemWidth, gap, speedPxPerSec, direction, maxItems, pageHoldMs, emptyText }: Fields) {
  return (
    isWithin(itemWidth, ...limits.itemWidth) &&
    isOptional(gap, (value) => isWithin(value, ...limits.gap)) &&
    isWithin(speedPxPerSec, ...limits.pxPerSec) &&
    isOptional(direction, (word) => isOneOf(word, ['left', 'right'])) &&
    isWholeWithin(maxItems, ...limits.items) &&
    isOptional(pageHoldMs, (value) => isWithin(value, ...limits.pageHoldMs)) &&
    isOptional(emptyText, isText)
  );
}
