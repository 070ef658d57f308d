/*
 * Connects the standings publisher to the running app: it supplies settings and the current
 * championship through callbacks, starts and stops it with the service and offers its status to
 * the bridge. The runtime arrives with start, so before that there is no active championship and
 * no upload. Changes of account or profile poke the publisher instead of waiting for its next
 * tick.
 */
import type { LeagueBridge } from '#common/domain/bridge/league.ts';
import { roundsRun } from '#common/league/points/roundsRun.ts';
import { liveCarsById, standingsWithQualifiers } from '#common/league/points/standings.ts';
import { standingsBlock } from '#common/league/points/standingsPayloads.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { registerProfiles } from '../../shell/bridge/handlers/league.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { createStandingsPublisher } from './standingsPublisher.ts';

/** Standings of a championship that is kept here, on the page of its league. */
export function standingsPart({ account, hosted, settings, simulator, log }: RoomDeps): LeaguePart {
  let runtime: AppRuntime | null = null;
  const publisher = createStandingsPublisher({
    getSettings: settings.getProfiles,
    activeChampionshipId: () => runtime?.hub.meta.championshipId ?? '',
    championshipName: (id) => settings.getAllChampionships()[id]?.config.name ?? '',
    unavailableReason() {
      // Being a receiver is reported first, even when demo mode is on as well.
      if (runtime?.forwardDirector) return 'receiver';
      return simulator.mockModes.demo ? 'simulated' : null;
    },
    getUpload() {
      const { championship, championshipsAll, championshipEntriesClosed, sceneConfig } =
        runtime?.hub.meta ?? {};
      // Null leaves the publisher waiting, so nothing is sent while the entries are closed.
      if (!championship || championshipEntriesClosed) return null;
      // An empty list of live cars keeps a race in progress out of the table.
      const table = standingsWithQualifiers(championship, championshipsAll ?? null, null, liveCarsById([]));
      return standingsBlock(table, sceneConfig?.leagueSchedule ?? null, roundsRun(championship.rounds));
    },
    hosted,
    log,
  });
  account.onChange(publisher.poke);
  return {
    services: {
      start(started) {
        runtime = started;
        publisher.start();
      },
      stop: publisher.stop,
    },
    register(bridge) {
      registerProfiles(bridge, { settings, changed: publisher.poke });
      bridge.register<LeagueBridge>({
        getLeagueStandingsStatus: publisher.status,
        publishLeagueStandingsNow: publisher.publishNow,
      });
    },
  };
}
