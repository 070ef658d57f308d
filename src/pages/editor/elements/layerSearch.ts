/*
 * Searches the layers of a graphic and tells which to show. `findLayers` tests each element and
 * its parts, the cells of a `row` and a repeater's `groupHeader`, against one normalised query,
 * then builds the sets of ids and both counts from those results. An empty query finds everything
 * and forces nothing open.
 */
import type { GraphicElement } from '#common/document/format/elements.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';

export interface FoundLayers {
  /** In the graphic itself, and in rows of lists. */
  readonly topIds: ReadonlySet<string>;
  /**
   * When a list is found itself, all its parts are in here, also those that would not be found
   * alone.
   */
  readonly childIds: ReadonlySet<string>;
  /** Lists that open since something in their row was found. */
  readonly forcedOpen: ReadonlySet<string>;
  /**
   * Counts direct finds only: a list that shows just because one cell was found adds 1, not 2.
   */
  readonly matched: number;
  readonly total: number;
}

export const rowOf = (element: GraphicElement): readonly GraphicElement[] =>
  'row' in element ? element.row : [];
/** Over each class of a list. */
export const headingOf = (element: GraphicElement): readonly GraphicElement[] =>
  (element.type === 'repeater' && element.groupHeader) || [];
export const partsOf = (element: GraphicElement): readonly GraphicElement[] => [
  ...rowOf(element),
  ...headingOf(element),
];

/** By name, type, words and live value. Without a text all are found. */
export function findLayers(
  elements: readonly GraphicElement[],
  query: string,
  labelOf: (element: GraphicElement) => string,
): FoundLayers {
  const wanted = normalizeSearchText(query);
  const isFound = (element: GraphicElement) =>
    wanted === '' ||
    [
      labelOf(element),
      element.type,
      element.type === 'text' ? element.text : '',
      'binding' in element ? (element.binding?.field ?? '') : '',
    ].some((text) => normalizeSearchText(text).includes(wanted));
  // Each part is tested whether or not its list was found, since the count and the forced opening
  // both need it.
  const lists = elements.map((element) => ({
    element,
    isOwn: isFound(element),
    children: partsOf(element).filter(isFound),
  }));
  const withChildren = lists.filter(({ children }) => children.length > 0);
  return {
    topIds: new Set(
      lists.filter(({ isOwn, children }) => isOwn || children.length > 0).map(({ element }) => element.id),
    ),
    childIds: new Set(
      lists.flatMap(({ element, isOwn, children }) =>
        (isOwn ? partsOf(element) : children).map(({ id }) => id),
      ),
    ),
    forcedOpen: new Set(wanted === '' ? [] : withChildren.map(({ element }) => element.id)),
    matched: lists.reduce((sum, { isOwn, children }) => sum + Number(isOwn) + children.length, 0),
    total: lists.reduce((sum, { element }) => sum + 1 + partsOf(element).length, 0),
  };
}
