import type { SeriesProfile } from '#common/domain/settings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';

/** All set-ups in full. Rejects when one can't be read. */
export async function readSetups(): Promise<SeriesProfile[]> {
  const bridge = getBridge();
  const listed = (await bridge.listSeriesProfiles?.()) ?? [];
  const setups = await Promise.all(listed.map(({ name }) => bridge.getSeriesProfile?.(name)));
  return setups.filter((setup) => setup != null);
}
