import type { ChampionshipSettings } from '../../settings/championships.ts';
import { sheetLinkOf } from './sheetBinding.ts';

/** The password that was stored for the address, whichever championship is tied to it; "" when there is none. */
export function knownToken(
  settings: Pick<ChampionshipSettings, 'getAllChampionships' | 'getChampionshipSheetToken'>,
  url: string,
): string {
  return (
    Object.entries(settings.getAllChampionships())
      .filter(([, { config }]) => sheetLinkOf(config)?.url === url)
      .map(([id]) => settings.getChampionshipSheetToken(id))
      .find(Boolean) ?? ''
  );
}
