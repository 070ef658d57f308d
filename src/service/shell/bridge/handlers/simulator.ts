/*
 * Serves the choice of simulator, the connection details of linked simulators and the switch for
 * clean names. Values from the page are checked before they reach the settings, and a value that
 * fails is dropped without an error. Reads and writes of a link both answer through shownLink.
 */
import type { ShownSimulatorLink, SimulatorBridge } from '#common/domain/bridge/simulator.ts';
import type { Settings } from '#common/domain/settings.ts';
import { isLinkedSim, isSimId, type LinkedSim, windowsSims } from '#common/domain/simulators.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { SimulatorLinkSettings } from '../../../settings/simulatorLinks.ts';
import type { BridgeServer } from '../server.ts';

export function registerSimulator(
  bridge: BridgeServer,
  deps: {
    settings: {
      get(): Pick<Settings, 'simulator' | 'simulatorChosen' | 'cleanNames'>;
      update(patch: Partial<Settings>): void;
    } & SimulatorLinkSettings;
    /** Quits, and starts again. */
    restart(): void;
  },
): void {
  const { settings } = deps;
  const shownLink = (sim: LinkedSim): ShownSimulatorLink => {
    const { host, port, password, commandPassword } = settings.getSimulatorLink(sim);
    // Passwords stay in the service; the page learns only whether one is set.
    return { host, port, hasPassword: password !== '', hasCommandPassword: commandPassword !== '' };
  };
  bridge.register<SimulatorBridge>({
    getSimulator() {
      const { simulator, simulatorChosen } = settings.get();
      // A stored simulator counts only together with simulatorChosen, so null means that the
      // choice is still open.
      return simulatorChosen && isSimId(simulator) ? simulator : null;
    },
    getUnreadableSimulators: () => (process.platform === 'win32' ? [] : windowsSims),
    setSimulator(_caller, id) {
      // Only the flag is cleared; the stored simulator keeps its value.
      if (id === null) settings.update({ simulatorChosen: false });
      else if (isSimId(id)) settings.update({ simulator: id, simulatorChosen: true });
    },
    restartForSimulator: deps.restart,
    getSimulatorLink: (_caller, sim) => shownLink(isLinkedSim(sim) ? sim : 'acc'),
    setSimulatorLink(_caller, sim, patch) {
      // An unknown simulator or a patch that is no record writes nothing. The page still gets a
      // link back: that of 'acc' when the simulator is unknown.
      if (isLinkedSim(sim) && isRecord(patch)) settings.setSimulatorLink(sim, patch);
      return shownLink(isLinkedSim(sim) ? sim : 'acc');
    },
    getCleanNames: () => settings.get().cleanNames,
    setCleanNames: (_caller, on) => settings.update({ cleanNames: on === true }),
  });
}
