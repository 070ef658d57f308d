import { tickerDefaultColumns, tickerKeys } from '../columns/surfaces.ts';
import { list, oneOf, same, section } from './section.ts';

/** The crawl along the bottom. */
export const ticker = section({
  columns: list(oneOf(tickerKeys), { by: same, fallback: tickerDefaultColumns, filled: true }),
});
