import { registerRace } from '../runtime/bridge.ts';
import type { Room, RoomDeps } from '../shell/room.ts';
import { openRaceStores } from './store/openRaceStores.ts';

/** What is remembered of each event. */
export async function raceRoom({ folders, links, log }: RoomDeps): Promise<Room> {
  const stores = await openRaceStores(folders.events, log);
  links.forgetLeagueNames = async (isClosing) => {
    await Promise.all([stores.reportStore.forgetLeagues(), stores.raceMemory.forget(isClosing)]);
  };
  return { runtime: stores, register: registerRace };
}
