import { registerRace } from '../runtime/bridge.ts';
import type { Room, RoomDeps } from '../shell/rooms.ts';
import { openRaceStores } from './store/openRaceStores.ts';

/** What is remembered of each event. */
export async function raceRoom({ folders, log }: RoomDeps): Promise<Room> {
  return { runtime: await openRaceStores(folders.events, log), register: registerRace };
}
