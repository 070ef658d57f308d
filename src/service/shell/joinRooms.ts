/*
 * Opens the rooms of the service in order, then joins what they offer into a single room. Joined
 * records hold the members of all rooms, while routes, registrations and stop steps keep the order
 * of the rooms. League services are joined separately, because several rooms may have their own
 * start and stop.
 */
import { joinLeagueServices } from '../league/joinLeagueServices.ts';
import { joinRecords } from '../lib/joinRecords.ts';
import type { Log } from '../lib/log.ts';
import type { StopStep } from './quit.ts';
import type { Room, RoomDeps, RoomPictures } from './room.ts';

/** One after the other: a room may use what an earlier one offers. */
export async function openRooms<R>(
  openers: readonly ((deps: RoomDeps) => R | Promise<R>)[],
  deps: RoomDeps,
): Promise<R[]> {
  const opened: R[] = [];
  // Awaited one by one; an opener that rejects ends the loop, and those after it are not called.
  for (const open of openers) opened.push(await open(deps));
  return opened;
}

/** All rooms as one. */
export function joinRooms(
  rooms: readonly Room[],
  log: Pick<Log, 'error'>,
): Required<Room> & { stop: readonly StopStep[] } {
  // League is taken out here, so that joinRecords does not meet it once for each room.
  const runtimes = rooms.map(({ runtime: { league, ...others } = {} }) => others);
  return {
    runtime: {
      ...joinRecords(runtimes),
      league: joinLeagueServices(
        rooms.map(({ runtime }) => runtime?.league ?? {}),
        log,
      ),
    },
    pictures: joinRecords<RoomPictures>(rooms.map(({ pictures }) => pictures)),
    routes: (runtime, pictures) => rooms.flatMap((room) => room.routes?.(runtime, pictures) ?? []),
    register(bridge, runtime) {
      for (const room of rooms) room.register?.(bridge, runtime);
    },
    stop: rooms.flatMap(({ stop = [] }) => stop),
    diagnostics: joinRecords(rooms.map(({ diagnostics }) => diagnostics)),
  };
}
