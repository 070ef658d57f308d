import type { CloudSource } from '#common/domain/live/championshipSources.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

type Source = Pick<CloudSource, 'state' | 'withdrawn'>;

/** True while the championship's sheet or season can't be read, and once the league has taken it back. */
export function useIsSourceOld(id: string | null, name: 'sheetSource' | 'cloudSource'): boolean {
  const isOld = useTopic('championship', ({ championshipId, [name]: source }) => {
    const { state, withdrawn }: Partial<Source> = source ?? {};
    return championshipId === id && (state === 'stale' || state === 'error' || withdrawn === true);
  });
  return isOld ?? false;
}
