/*
 * Joins the live publisher and the room opener to the runtime, the settings and the bridge. Once a
 * second the simulator's state updates the snapshot kept in raced, which goes first to the
 * publisher and then to the opener; the two share one relay. Status changes of both go out as
 * bridge events. The runtime arrives with start and the bridge with register; until then there are
 * no provisional rows and statuses are not sent on.
 */
import type { LeagueBridge, LiveSettings } from '#common/domain/bridge/league.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { read } from '#common/domain/scene/section.ts';
import { isOfficialSeason } from '#common/league/points/liveRound.ts';
import { isFlagOut } from '#common/race/raceStates.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { settingsKeys } from '../../settings/keys.ts';
import type { BridgeServer } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { recordOf } from '../hosted/fields.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { callLeagueLive } from './callLeagueLive.ts';
import type { LiveSimSnapshot } from './contracts.ts';
import { createLeagueLivePublisher } from './leagueLivePublisher.ts';
import { createLiveRoomOpener } from './liveRoomOpener.ts';
import { provisionalStandingsRows } from './provisionalStandingsRows.ts';

const noSim: LiveSimSnapshot = {
  connected: false,
  subSessionId: 0,
  sessionNum: 0,
  sessionKind: 'unknown',
  iracingLeagueId: null,
  trackId: null,
  raceOver: false,
};

/** A running session in front of a league's public. */
export function livePart({ env, account, hosted, settings, simulator, links, log }: RoomDeps): LeaguePart {
  let runtime: AppRuntime | null = null;
  let bridge: BridgeServer | null = null;
  // The session last seen live. A replay of the same subsession leaves it as it was, so tags and
  // posts follow the race and not the replayed part.
  let raced = noSim;

  /** Nobody out there shall follow a race that is made up, or that another machine shows already. */
  function relay() {
    const isRaced = !simulator.mockModes.demo && !runtime?.forwardDirector;
    // Worked out anew at each use: null while logged out, unless the backend is a mock, and null
    // too while links has no relay.
    return (isRaced && (hosted.mock || account.session().loggedIn) && links.relay) || null;
  }

  function officialLink() {
    const config = settings.getChampionship()?.config;
    // Without an official season there is nothing to publish. leagueName is '' until the branding
    // is known, and a later call fills it.
    const link = isOfficialSeason(config) ? config?.cloudSeason : undefined;
    if (!link) return null;
    const { branding } = links.seasons?.state(settings.getActiveChampionshipId(), link) ?? {};
    return { leagueId: link.leagueId, seasonId: link.seasonId, leagueName: branding?.leagueName ?? '' };
  }

  // adoptOpenRoom names opener, which is declared below. That works because the publisher calls it
  // on a tick and not while being created.
  const publisher = createLeagueLivePublisher({
    enabled: () => settings.get().leagueLive.enabled,
    officialLink,
    call: (body) => callLeagueLive(hosted, body),
    relay,
    // Which of the two is faster when a session begins is chance.
    adoptOpenRoom: () => settings.get().leagueLive.adoptOpenRoom || opener.ownsOpenRoom(),
    publicName: () => settings.get().leagueLive.publicName,
    provisional() {
      // With the names, the classes and the laps led, as the standings on air count them.
      const state = runtime?.hub.publisher.liveState();
      return runtime && state
        ? provisionalStandingsRows(state, runtime.hub.meta, Date.now(), {
            ...links.raceOwners,
            driverOnAir: runtime.driverOnAir,
          })
        : null;
    },
    onStatus: (status) => bridge?.publish('onLeagueLiveStatus', status),
    log,
  });
  const opener = createLiveRoomOpener({
    relay,
    autoOpen: () => settings.get().liveRoom.autoOpen,
    joinBase: env.timingPageUrl,
    broadcastLeagueId: () => officialLink()?.leagueId ?? settings.getProfiles().leagueId,
    onStatus: (status) => bridge?.publish('onLiveRoomStatus', status),
    log,
  });

  const getSettings = (): LiveSettings => {
    const { leagueLive, liveRoom } = settings.get();
    return { leagueLive, liveRoom };
  };

  return {
    services: {
      start(started) {
        runtime = started;
      },
      stop: publisher.stop,
    },
    everySecond(state) {
      // A replay can show another session of the event, or one that was raced long ago.
      const isReplay = state !== null && state.replay.state !== 'live';
      if (!isReplay) raced = state ? snapshotOf(state) : noSim;
      else if (state.subSessionId !== raced.subSessionId) raced = noSim;
      // A simulator that only pauses keeps its room for a while.
      const isSilent = state !== null && runtime?.telemetry.status !== 'connected';
      // A tick would renew the time of the last snapshot each second, so in silence checkStale is
      // asked instead, which acts once staleSimMs have passed.
      const step = isSilent ? publisher.checkStale() : publisher.tick(raced);
      // raced is read after the publisher's step, so after a slow request the opener gets the
      // newest snapshot.
      void step.then(() => opener.tick(raced));
    },
    register(server) {
      bridge = server;
      server.register<LeagueBridge>(
        {
          leagueLiveGetStatus: publisher.getStatus,
          liveRoomGetStatus: opener.getStatus,
          liveRoomGoLive: opener.goLive,
          liveRoomStop: opener.stop,
          getLiveSettings: getSettings,
          setLiveSettings(_caller, change) {
            const { leagueLive, liveRoom } = recordOf(change);
            const stored = getSettings();
            // The change is laid over the stored values, so one that names just liveRoom.autoOpen
            // keeps the other fields as they were.
            settings.update({
              leagueLive: read(settingsKeys.leagueLive, { ...stored.leagueLive, ...recordOf(leagueLive) }),
              liveRoom: read(settingsKeys.liveRoom, { ...stored.liveRoom, ...recordOf(liveRoom) }),
            });
            return getSettings();
          },
        },
        { events: ['onLeagueLiveStatus', 'onLiveRoomStatus'] },
      );
    },
  };
}

/**
 * A league or track id of 0 becomes null; subSessionId keeps its 0, which the publisher takes as
 * no session.
 */
function snapshotOf(state: SimState): LiveSimSnapshot {
  const { subSessionId, sessionNum, sessionKind, weekendLeagueId, trackId, racePhase } = state;
  return {
    connected: true,
    subSessionId,
    sessionNum,
    sessionKind,
    iracingLeagueId: weekendLeagueId || null,
    trackId: trackId || null,
    raceOver: isFlagOut(racePhase),
  };
}
