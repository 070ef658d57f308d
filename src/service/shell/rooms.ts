// The rooms of the service, in the order in which they open: a new one is one line in `rooms`.
import { feedsRoom } from '../document/feeds/feedsRoom.ts';
import { communityRoom } from '../hub/community/communityRoom.ts';
import { hubRoom } from '../hub/hubRoom.ts';
import { leagueRoom } from '../league/createLeagueServices.ts';
import { raceRoom } from '../race/raceRoom.ts';
import { rallyRoom } from '../rally/rallyRoom.ts';
import { dataLinkRoom } from '../relay/datalink/dataLinkRoom.ts';
import { relayRoom } from '../relay/room/relayRoom.ts';
import { mockRoom } from '../sim/mock/mockRoom.ts';
import { localCamRoom } from '../video/localcam/localCamRoom.ts';
import { ndiRoom } from '../video/ndi/ndiRoom.ts';
import type { Room, RoomDeps } from './room.ts';

/** Rooms that most shows don't need load their code themselves, with `await import()`. */
export const rooms: readonly ((deps: RoomDeps) => Room | Promise<Room>)[] = [
  mockRoom,
  raceRoom,
  hubRoom,
  communityRoom,
  feedsRoom,
  leagueRoom,
  localCamRoom,
  ndiRoom,
  relayRoom,
  dataLinkRoom,
  rallyRoom,
];
