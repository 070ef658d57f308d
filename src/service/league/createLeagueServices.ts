// The league is one room made of parts, each with its line in `leagueParts`.
import type { SimState } from '#common/domain/live/simState.ts';
import { registerChampionships } from '../shell/bridge/handlers/championships.ts';
import { joinRooms, openRooms } from '../shell/joinRooms.ts';
import type { Room, RoomDeps } from '../shell/room.ts';
import { sheetsPart } from './championships/sheetsPart.ts';
import type { LeagueServices } from './contracts.ts';
import { stewardsPart } from './desk/stewardsPart.ts';
import { historyPart } from './history/historyPart.ts';
import { hostedPart } from './hosted/hostedPart.ts';
import { identityPart } from './identity/identityPart.ts';
import type { LeaguePart } from './leaguePart.ts';
import { livePart } from './live/livePart.ts';
import { liveriesPart } from './liveries/liveriesPart.ts';
import { paintsPart } from './paints/paintsPart.ts';
import { standingsPart } from './results/standingsPart.ts';
import { rosterPart } from './roster/rosterPart.ts';
import { scoringPart } from './scoring/scoringPart.ts';
import { importPart } from './season/importPart.ts';
import { seasonPart } from './season/seasonPart.ts';
import { setupFilesPart } from './setupFiles/setupFilesPart.ts';
import { webDataPart } from './webData/webDataPart.ts';

/**
 * Each entry is called with the same deps and may hand back its part at once or as a promise, so a
 * part that has to load something first needs no special case here.
 */
export const leagueParts: readonly ((deps: RoomDeps) => LeaguePart | Promise<LeaguePart>)[] = [
  ({ settings }) => ({
    // The callback comes from the runtime, which is there only when `register` runs, so it can't
    // be bound while the part is built.
    register: (bridge, { refreshChampionship }) =>
      registerChampionships(bridge, { settings, changed: refreshChampionship }),
  }),
  rosterPart,
  identityPart,
  webDataPart,
  hostedPart,
  historyPart,
  seasonPart,
  importPart,
  stewardsPart,
  sheetsPart,
  scoringPart,
  standingsPart,
  livePart,
  paintsPart,
  liveriesPart,
  setupFilesPart,
];

export async function leagueRoom(deps: RoomDeps): Promise<Room> {
  const parts = await openRooms(leagueParts, deps);
  // The rest of a part, such as `register`, passes through as it is, while its services go under
  // `league`. A part with `everySecond` yields a second entry of its own for the timer, so its own
  // `start` and `stop` aren't overwritten: two parts, one of them with a clock, make three
  // entries.
  return joinRooms(
    parts.flatMap(({ services = {}, everySecond, ...room }) => [
      { ...room, runtime: { league: services } },
      ...(everySecond ? [{ runtime: { league: eachSecond(everySecond) } }] : []),
    ]),
    deps.log,
  );
}

/** A clock for each part: one that fails doesn't hold up the others. */
function eachSecond(run: (state: SimState | null) => void): LeagueServices {
  let timer: NodeJS.Timeout | undefined;
  return {
    start({ telemetry }) {
      // The first run comes a second after the start. While the simulator is being searched for,
      // the part gets null instead of a snapshot.
      timer = setInterval(() => run(telemetry.status === 'searching' ? null : telemetry.getSnapshot()), 1000);
    },
    // Stopping before a start does no harm, as `clearInterval` ignores undefined.
    stop: () => clearInterval(timer),
  };
}
