import type { SetupBridge } from '#common/domain/bridge/setups.ts';
import type { LoadedSetup } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { SetupSettings } from '../../../settings/setups.ts';
import { asName, asText } from '../arguments.ts';
import type { BridgeServer } from '../server.ts';

export function registerSetups(bridge: BridgeServer, settings: SetupSettings): void {
  bridge.register<SetupBridge>({
    listSeriesProfiles: () => settings.listSeriesProfiles().map(({ name, savedAt }) => ({ name, savedAt })),
    getSeriesProfile: (_caller, name) => settings.getSeriesProfile(asText(name)),
    saveSeriesProfile: (_caller, profile) => settings.saveSeriesProfile(profile),
    deleteSeriesProfile: (_caller, name) => settings.deleteSeriesProfile(asText(name)),
    getSeriesBindings: () => settings.getSeriesBindings(),
    getLeagueBindings: () => settings.getLeagueBindings(),
    setSeriesBinding(_caller, id, name) {
      if (isId(id)) settings.setSeriesBinding(Number(id), asName(name));
    },
    setLeagueBinding(_caller, id, name) {
      if (isId(id)) settings.setLeagueBinding(Number(id), asName(name));
    },
    getLoadedSetup: () => settings.getLoadedSetup(),
    setLoadedSetup(_caller, setup) {
      if (setup === null || isLoadedSetup(setup)) settings.setLoadedSetup(setup);
    },
  });
}

function isId(id: unknown): boolean {
  return (typeof id === 'number' || asText(id) !== '') && Number.isSafeInteger(Number(id));
}

function isLoadedSetup(value: unknown): value is LoadedSetup {
  return (
    isRecord(value) && [value.name, value.baseline, value.loadedAt].every((text) => typeof text === 'string')
  );
}
