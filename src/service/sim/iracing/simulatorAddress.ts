// The web server that the simulator runs on its machine.
import { SEARCH_TIMEOUT_MS } from '../constants.ts';

export const SIMULATOR_URL = 'http://127.0.0.1:32034';

export async function isSimulatorUp(): Promise<boolean> {
  try {
    const signal = AbortSignal.timeout(SEARCH_TIMEOUT_MS);
    const answer = await fetch(`${SIMULATOR_URL}/get_sim_status?object=simStatus`, { signal });
    return (await answer.text()).includes('running:1');
  } catch {
    // Nobody answers while the simulator isn't running.
    return false;
  }
}
