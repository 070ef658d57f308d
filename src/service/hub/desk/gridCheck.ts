/*
 * Decides whether a request to show the starting grid is turned down, judged by the scene and the
 * current session snapshot. A refusal is logged and put into the hub state for pages; a permitted
 * one leaves the state alone.
 */
import { gridRefusal, mayForceGrid } from '#common/domain/scene/gridRefusal.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Log } from '../../lib/log.ts';
import type { RaceModel } from '../../race/model/raceModel.ts';
import type { HubState } from './hubState.ts';

/** Whether the starting grid must stay off: half a grid on air is worse than none. Pages are told why. */
export function createGridCheck(state: HubState, publisher: RaceModel, log: Pick<Log, 'info'>) {
  let refusals = 0;

  // For the log only; a car that the latest state lacks, or that has no number, is named by its
  // index.
  function carName(carIdx: number): string {
    const number = publisher.latestState()?.cars.find((car) => car.carIdx === carIdx)?.carNumber;
    return number ? `#${number}` : `idx ${carIdx}`;
  }

  return function gridFireRefused(config: SceneConfig, force: boolean): boolean {
    const refusal = gridRefusal(config, publisher.snapshot('session', { unicast: true }).payload);
    if (!refusal) return false;
    const { reason, placed, field, unplaced } = refusal;
    const missing = unplaced.length > 0 ? `; no slot: ${unplaced.map(carName).join(' ')}` : '';
    const details = `${reason}, ${placed}/${field} placed${missing}`;
    // Insisting helps only against reasons that may be forced; otherwise the refusal goes its
    // normal way.
    if (force && mayForceGrid(refusal)) {
      log.info(`[grid] START GRID forced by operator: ${details}; unplaced cars left off`);
      return false;
    }
    const insisted = force ? ' (Show anyway not allowed for this reason)' : '';
    log.info(`[grid] START GRID refused${insisted}: ${details}`);
    // Gives equal refusals in a row different nonces, so that pages can tell the second from the
    // first.
    refusals += 1;
    state.set({ gridRefused: { nonce: refusals, reason, placed, field } });
    return true;
  };
}
