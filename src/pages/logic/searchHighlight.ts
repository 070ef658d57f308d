// Marks what a search found in the words on the page, without changing the page: the browser paints the letters.
import { type RefObject, useLayoutEffect } from 'react';
import { parseSearchQuery, type SearchQuery, searchHighlightRanges } from '../core/ui/fuzzySearch.ts';

/** "qor-set" marks in the settings' navigation, "qor-gs" in the search of the control window, "qor-help" in the help. */
export type HighlightName = 'qor-set' | 'qor-gs' | 'qor-help';

/** Marks the matches in the elements of the container that the selector names; gives the first one. */
export function applySearchHighlight(
  name: HighlightName,
  container: Element | null,
  query: string | SearchQuery,
  selector: string,
): Range | null {
  if (typeof Highlight === 'undefined' || !CSS.highlights) return null;
  const parsed = typeof query === 'string' ? parseSearchQuery(query) : query;
  const ranges =
    container && parsed.tokens.length > 0
      ? [...container.querySelectorAll(selector)].flatMap((element) => rangesIn(element, parsed))
      : [];
  if (ranges.length > 0) CSS.highlights.set(name, new Highlight(...ranges));
  else CSS.highlights.delete(name);
  return ranges[0] ?? null;
}

/** Keeps the marks up to date with the page: `shown` is what the container shows. */
export function useSearchHighlight(
  name: HighlightName,
  container: RefObject<Element | null>,
  query: string,
  selector: string,
  shown: unknown,
): void {
  // Other words on the page have other places.
  useLayoutEffect(() => {
    applySearchHighlight(name, container.current, query, selector);
  }, [name, container, query, selector, shown]);
  useLayoutEffect(() => () => void CSS.highlights?.delete(name), [name]);
}

/** The element whose own words are the first to match. */
export function findFirstSearchMatch(
  container: Element | null,
  query: string | SearchQuery,
): HTMLElement | null {
  const parsed = typeof query === 'string' ? parseSearchQuery(query) : query;
  if (!container || parsed.tokens.length === 0) return null;
  const match = textsIn(container).find(({ data }) => searchHighlightRanges(data, parsed).length > 0);
  return match?.parentElement ?? null;
}

function rangesIn(element: Element, query: SearchQuery): Range[] {
  return textsIn(element).flatMap((text) =>
    searchHighlightRanges(text.data, query).map(([start, end]) => {
      const range = new Range();
      range.setStart(text, start);
      range.setEnd(text, end);
      return range;
    }),
  );
}

function textsIn(element: Element): Text[] {
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const texts: Text[] = [];
  while (walker.nextNode()) texts.push(walker.currentNode as Text);
  return texts;
}
