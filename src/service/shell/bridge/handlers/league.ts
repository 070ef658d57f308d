/*
 * Lets windows read and replace the profiles settings, and reports each replacement to the rest of
 * the service.
 */
import type { LeagueBridge } from '#common/domain/bridge/league.ts';
import type { SettingsStore } from '../../../settings/store.ts';
import type { BridgeServer } from '../server.ts';

export function registerProfiles(
  bridge: BridgeServer,
  deps: {
    settings: Pick<SettingsStore, 'getProfiles' | 'setProfilesSettings'>;
    /** Standings may have to be published elsewhere now. */
    changed(): void;
  },
): void {
  bridge.register<LeagueBridge>({
    getProfilesSettings: () => deps.settings.getProfiles(),
    setProfilesSettings(_caller, profiles) {
      // Stored before changed() runs, so a listener that reads the settings there finds the new
      // profiles.
      const stored = deps.settings.setProfilesSettings(profiles);
      deps.changed();
      return stored;
    },
  });
}
