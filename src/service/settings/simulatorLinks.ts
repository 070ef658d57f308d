// Where the simulators that speak over the network are found. Their passwords are stored encrypted.
import { read } from '#common/domain/scene/section.ts';
import type { SimulatorLink } from '#common/domain/settings.ts';
import type { LinkedSim } from '#common/domain/simulators.ts';
import type { SettingsCore } from './core.ts';
import { settingsKeys } from './keys.ts';
import { seal, unseal } from './sealedText.ts';
import type { SecretBox } from './secretBox.ts';

export interface SimulatorLinkSettings {
  /** With its passwords in the clear; the same record until something changes. */
  getSimulatorLink(sim: LinkedSim): SimulatorLink;
  /** Values that don't count change nothing. */
  setSimulatorLink(sim: LinkedSim, patch: Partial<SimulatorLink>): void;
}

export function simulatorLinkSettings(core: SettingsCore, box: SecretBox): SimulatorLinkSettings {
  const open = new Map<LinkedSim, SimulatorLink>();
  const withPasswords = (link: SimulatorLink, change: (password: string) => string): SimulatorLink => ({
    ...link,
    password: change(link.password),
    commandPassword: change(link.commandPassword),
  });

  function getSimulatorLink(sim: LinkedSim): SimulatorLink {
    const known = open.get(sim);
    if (known) return known;
    const link = withPasswords(core.get().simulatorLinks[sim], (password) => unseal(box, password));
    open.set(sim, link);
    return link;
  }

  return {
    getSimulatorLink,
    setSimulatorLink(sim, patch) {
      const before = getSimulatorLink(sim);
      const sound = Object.entries(patch).filter(
        ([key, value]) => typeof value === typeof before[key as keyof SimulatorLink],
      );
      const wanted = { [sim]: { ...before, ...Object.fromEntries(sound) } };
      const link = read(settingsKeys.simulatorLinks, wanted)[sim];
      open.set(sim, link);
      // Without a key store a password lasts until the service ends.
      const stored = withPasswords(link, (password) => password && (seal(box, password) ?? ''));
      core.change({ simulatorLinks: { ...core.get().simulatorLinks, [sim]: stored } });
    },
  };
}
