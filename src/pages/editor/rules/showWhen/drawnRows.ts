import type { RepeaterElement, TickerElement } from '#common/document/format/elements.ts';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import { type BindingContext, rowContext } from '#common/race/dataPoints/context.ts';
import { repeaterSourceCars } from '#common/race/dataPoints/repeaterCars.ts';
import { resolveRepeaterRows } from '#common/race/dataPoints/repeaterRows.ts';
import { isCustomList } from '../../../overlays/custom/lists/listSources.ts';
import { selectCars } from '../../../overlays/custom/lists/selectCars.ts';

export type AnyList = RepeaterElement | TickerElement;

/** What the rows of the list have for data: those that it draws, not all that there could be. */
export function drawnRows(list: AnyList, context: BindingContext): readonly BindingContext[] {
  // A ticker states its number of items itself; that of a repeater is worked out from the element.
  const isStrip = list.type === 'ticker';
  const limit = isStrip ? list.maxItems : repeaterRowCount(list);
  if (isCustomList(list.list)) {
    const rows = resolveRepeaterRows(list.list, context).slice(0, limit);
    // `listRow` counts from 1: with a limit of 3 the rows are 1, 2 and 3.
    return rows.map((row, index) => rowContext(context, { row, rowCar: row.car, listRow: index + 1 }));
  }
  // Only the repeater passes a sort order; a ticker takes the cars as its source gives them.
  const cars = isStrip
    ? repeaterSourceCars(list.list, context)
    : repeaterSourceCars(list.list, context, list.sort, list.sortBy);
  const grouped = !isStrip && list.groupBy === 'class';
  // The limit goes in together with the grouping, and not as a slice beforehand, so that
  // `selectCars` chooses from all the cars. These rows have a car but no record of data.
  return selectCars(cars, { limit, grouped, turns: null, paging: null }).cars.map((rowCar, index) =>
    rowContext(context, { row: null, rowCar, listRow: index + 1 }),
  );
}
