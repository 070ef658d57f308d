import { rankSearchResults } from '../../../core/ui/fuzzySearch.ts';
import type { HubDesign } from './designList.ts';

/** By name, the best first; all of them without a search. */
export function searchDesigns(designs: readonly HubDesign[], query: string): readonly HubDesign[] {
  if (query.trim() === '') return designs;
  return rankSearchResults(designs, query, ({ name }) => [name]).map(({ item }) => item);
}
