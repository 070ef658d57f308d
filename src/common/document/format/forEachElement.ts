import type { ListSource } from '../../domain/data/listSource.ts';
import { isRecord } from '../../lib/isRecord.ts';
import type { GraphicElement } from './elements.ts';
import { repeaterRowCount, tickerItemCount } from './rowCounts.ts';

/** Where an element stands. */
export interface ElementWalk {
  /** In the row of a list. */
  readonly inRepeater: boolean;
  /** What fills those rows. */
  readonly list?: ListSource;
  readonly stackDepth: number;
  /** How many copies of it the lists around it show. */
  readonly rowMultiplier: number;
}

const top: ElementWalk = { inRepeater: false, stackDepth: 0, rowMultiplier: 1 };

/** Every element with what it holds, each before its content. Pop-out cards are left out. */
export function forEachElement(
  elements: readonly GraphicElement[],
  visit: (element: GraphicElement, walk: ElementWalk) => void,
  walk = top,
): void {
  for (const element of elements) {
    if (!isRecord(element)) continue;
    visit(element, walk);
    const inRows = (list: ListSource, count: number): ElementWalk => ({
      inRepeater: true,
      list,
      stackDepth: 0,
      rowMultiplier: walk.rowMultiplier * count,
    });
    if (element.type === 'stack' && Array.isArray(element.children)) {
      forEachElement(element.children, visit, { ...walk, stackDepth: walk.stackDepth + 1 });
    } else if (element.type === 'repeater') {
      const rows = inRows(element.list, repeaterRowCount(element));
      forEachElement(element.row, visit, rows);
      if (element.groupBy) forEachElement(element.groupHeader ?? [], visit, rows);
    } else if (element.type === 'ticker' && Array.isArray(element.row)) {
      forEachElement(element.row, visit, inRows(element.list, tickerItemCount(element)));
    }
  }
}
