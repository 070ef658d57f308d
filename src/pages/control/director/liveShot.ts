// What the picture shows now, as commands need it: read when it is asked for, so it is never old.
import type { ReplayState } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { carByIdx } from '#common/race/carTables.ts';
import type { OverlayHubClient } from '../../core/live/hubClient.ts';
import { effectiveSpeed } from './replaySpeed.ts';

/**
 * Only these two readers are needed, so a caller may pass anything that has them.
 */
type Client = Pick<OverlayHubClient, 'lastPayload' | 'lastEnvelope'>;

export type ShotCar = Pick<StandingsCar, 'carIdx' | 'carNumber'>;

export interface LiveShot {
  readonly replayState: ReplayState | undefined;
  /**
   * Null while no replay has been reported; 0 is a frame like the others.
   */
  readonly frame: number | null;
  readonly framesToLive: number | undefined;
  /**
   * 1 without a replay report, so that stepping the speed has a number to start from.
   */
  readonly speed: number;
  readonly liveSessionTime: number | undefined;
  /** Cars of two classes may have the same number. */
  readonly focusedCar: ShotCar | null;
  readonly fastestCar: ShotCar | null;
}

export function liveShot(client: Client): LiveShot {
  // The whole envelope is read because the session time stands beside the payload, not in it.
  const director = client.lastEnvelope('director');
  const replay = director?.payload.replay;
  const fastestLap = client.lastPayload('liveData')?.fastestLap;
  return {
    replayState: replay?.state,
    frame: replay?.frame ?? null,
    framesToLive: replay?.framesToLive,
    speed: replay ? effectiveSpeed(replay) : 1,
    liveSessionTime: director?.sessionTime,
    focusedCar: focusedCar(client),
    fastestCar: carIn(client, fastestLap?.carIdx),
  };
}

/**
 * The director's payload names the car by index only; its number comes from the standings.
 */
export function focusedCar(client: Client): StandingsCar | null {
  return carIn(client, client.lastPayload('director')?.focusedCarIdx);
}

/**
 * Before the first standings the search runs over an empty list.
 */
function carIn(client: Client, carIdx: number | null | undefined): StandingsCar | null {
  return carByIdx(client.lastPayload('standings')?.cars ?? [], carIdx);
}
