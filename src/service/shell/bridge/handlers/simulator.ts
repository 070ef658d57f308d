import type { SimulatorBridge } from '#common/domain/bridge/simulator.ts';
import type { Settings } from '#common/domain/settings.ts';
import { isSimId } from '#common/domain/simulators.ts';
import type { BridgeServer } from '../server.ts';

export function registerSimulator(
  bridge: BridgeServer,
  deps: {
    settings: {
      get(): Pick<Settings, 'simulator' | 'simulatorChosen' | 'cleanNames'>;
      update(patch: Partial<Settings>): void;
    };
    /** Quits, and starts again. */
    restart(): void;
  },
): void {
  const { settings } = deps;
  bridge.register<SimulatorBridge>({
    getSimulator() {
      const { simulator, simulatorChosen } = settings.get();
      return simulatorChosen && isSimId(simulator) ? simulator : null;
    },
    setSimulator(_caller, id) {
      if (id === null) settings.update({ simulatorChosen: false });
      else if (isSimId(id)) settings.update({ simulator: id, simulatorChosen: true });
    },
    restartForSimulator: deps.restart,
    getCleanNames: () => settings.get().cleanNames,
    setCleanNames: (_caller, on) => settings.update({ cleanNames: on === true }),
  });
}
