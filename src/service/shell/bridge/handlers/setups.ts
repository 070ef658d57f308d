/*
 * Serves the calls for series profiles, for the bindings of series and leagues to them, and for
 * the set-up that is loaded. Reads answer from the settings directly. Each write changes the
 * settings first and then returns the promise of settingsSaved, so a page learns of a failed write
 * as a rejected call.
 */
import type { SetupBridge } from '#common/domain/bridge/setups.ts';
import type { LoadedSetup } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { SetupSettings } from '../../../settings/setups.ts';
import { asName, asText } from '../arguments.ts';
import type { BridgeServer } from '../server.ts';

export interface SavedSettings {
  flushSave(): Promise<void>;
  lastWriteError(): string | null;
}

/** Resolves when all changes are on disk, and rejects when they can't be written. */
export async function settingsSaved(settings: SavedSettings): Promise<void> {
  await settings.flushSave();
  // Asked only after the flush, since a failed write is reported here and not by the flush alone.
  const failure = settings.lastWriteError();
  if (failure) throw new Error(failure);
}

export function registerSetups(bridge: BridgeServer, settings: SetupSettings & SavedSettings): void {
  /** The window's next step may be to replace what was saved here. */
  const kept = () => settingsSaved(settings);
  bridge.register<SetupBridge>({
    // The list carries names and dates only; a page fetches a whole profile with getSeriesProfile.
    listSeriesProfiles: () => settings.listSeriesProfiles().map(({ name, savedAt }) => ({ name, savedAt })),
    getSeriesProfile: (_caller, name) => settings.getSeriesProfile(asText(name)),
    saveSeriesProfile(_caller, profile) {
      settings.saveSeriesProfile(profile);
      return kept();
    },
    deleteSeriesProfile(_caller, name) {
      settings.deleteSeriesProfile(asText(name));
      return kept();
    },
    getSeriesBindings: () => settings.getSeriesBindings(),
    getLeagueBindings: () => settings.getLeagueBindings(),
    setSeriesBinding(_caller, id, name) {
      // An unusable id changes nothing, yet the call still resolves once earlier changes are
      // saved. Number() makes the text "42" and the number 42 the same key.
      if (isId(id)) settings.setSeriesBinding(Number(id), asName(name));
      return kept();
    },
    setLeagueBinding(_caller, id, name) {
      if (isId(id)) settings.setLeagueBinding(Number(id), asName(name));
      return kept();
    },
    getLoadedSetup: () => settings.getLoadedSetup(),
    setLoadedSetup(_caller, setup) {
      // null is a valid value here; anything else must have the full shape, or the stored set-up
      // stays.
      if (setup === null || isLoadedSetup(setup)) settings.setLoadedSetup(setup);
      return kept();
    },
  });
}

function isId(id: unknown): boolean {
  // Accepts 42 and "42", refuses 1.5 and "abc". Empty text needs its own check, because Number('')
  // is 0 and would pass as an id.
  return (typeof id === 'number' || asText(id) !== '') && Number.isSafeInteger(Number(id));
}

function isLoadedSetup(value: unknown): value is LoadedSetup {
  return (
    isRecord(value) && [value.name, value.baseline, value.loadedAt].every((text) => typeof text === 'string')
  );
}
