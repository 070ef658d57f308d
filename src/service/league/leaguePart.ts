import type { SimState } from '#common/domain/live/simState.ts';
import type { Room } from '../shell/room.ts';
import type { LeagueServices } from './contracts.ts';

export interface LeaguePart extends Omit<Room, 'runtime'> {
  /** `start`, `stop`, `sync` and `refreshSources` run in every part that has them; any other member belongs to one. */
  services?: LeagueServices;
  /** Null while no simulator is there. */
  everySecond?(state: SimState | null): void;
}
