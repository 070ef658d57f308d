import { createContext } from 'react';

export interface ListPaging {
  /** Rows on a page. */
  readonly size: number;
  /** Counts up; beyond the last page the first one follows, or with `hold` the last one stays. */
  readonly index: number;
  readonly hold: boolean;
  /** The lists that turn their pages: those of cars, or of the championship. */
  readonly lists: 'car' | 'championship';
}

/** How a design that stands in for a built-in board turns the pages of its lists; null = it shows what fits. */
export const ListPagingContext = createContext<ListPaging | null>(null);
