import { useStoredDraft } from '../../core/storage/useStoredDraft.ts';
import { useCustomData } from '../data/customData.ts';

/** What somebody has begun to enter about a table: it is there again when he comes back. Null, once stored or called off. */
export function useBegun<T>(tableId: string, what: string) {
  const league = useCustomData((state) => state.league);
  return useStoredDraft<T | null>(`mydata.${league}.${tableId}.${what}`, null);
}
