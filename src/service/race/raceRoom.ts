/*
 * Opens the race stores in the events folder and offers them as the room's runtime, together with
 * a function that saves incident captures. Opening the room also sets `forgetLeagueNames` on the
 * shared `links`, which clears league names from four of these stores at once.
 */
import { storeIncidentCapture } from '../hub/server/incidentCaptures.ts';
import { registerRace } from '../runtime/bridge.ts';
import type { Room, RoomDeps } from '../shell/room.ts';
import type { RecorderCapture } from './incidents/tickRecorder.ts';
import { openRaceStores } from './store/openRaceStores.ts';

/** What is remembered of each event. */
export async function raceRoom({ folders, links, log }: RoomDeps): Promise<Room> {
  const stores = await openRaceStores(folders.events, log);
  links.forgetLeagueNames = async (isClosing) => {
    const { reportStore, raceMemory, raceLists, onAirMemory } = stores;
    await Promise.all([
      reportStore.forgetLeagues(),
      raceMemory.forget(isClosing),
      raceLists.forget(isClosing),
      onAirMemory.forget(isClosing),
    ]);
  };
  function saveIncidentCapture(capture: RecorderCapture) {
    // Colons and dots aren't fit for every file system, so 18:30:05.250Z becomes 18-30-05-250Z.
    const time = new Date(capture.triggeredAtMs).toISOString().replace(/[:.]/g, '-');
    const bytes = Buffer.from(JSON.stringify(capture));
    // Nobody awaits the write, so a failure has to be caught here.
    storeIncidentCapture(folders.incidentCaptures, `${time}-${capture.reason}`, bytes).catch((error) =>
      log.warn('[incidents] the record of an incident was not stored', { error: String(error) }),
    );
  }
  return { runtime: { ...stores, saveIncidentCapture }, register: registerRace };
}
