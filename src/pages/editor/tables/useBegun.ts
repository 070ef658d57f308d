import { useStoredDraft } from '../../core/storage/useStoredDraft.ts';
import { useCustomData } from '../data/customData.ts';

/** What somebody has begun to enter about a table: it is there again when he comes back. Null, once stored or called off. */
export function useBegun<T>(tableId: string, what: string) {
  return useStoredDraft<T | null>(useBegunName(tableId, what), null);
}

/** Each league has tables of its own, under the same ids. */
export function useBegunName(tableId: string, what: string): string {
  const league = useCustomData((state) => state.league);
  return `mydata.${league}.${tableId}.${what}`;
}
