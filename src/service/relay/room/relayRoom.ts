/*
 * Ties one relay room to the rest of the service: it builds the room from the runtime, offers it
 * to the bridge and to `links.relay`, and leaves or closes it when the service stops. `register`
 * has to run first, since it fills the shared `room` variable that `stop`, `diagnostics` and
 * `setPublicListed` read; until then they find null. Values from the bridge arrive untyped and are
 * narrowed in the handlers before the room gets them. What the room wants remembered goes to
 * `memory`, and the next `register` hands it to `resume`.
 */
import type { RelayBridge, RelayControlRole } from '#common/domain/bridge/relay.ts';
import { stewardWords } from '#common/domain/league/stewardTemplates.ts';
import { read } from '#common/domain/scene/section.ts';
import type { RelayOptions } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { recordOf, textOf } from '../../league/hosted/fields.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { settingsKeys } from '../../settings/keys.ts';
import { backendConfig } from '../../shell/account/backend.ts';
import { asText } from '../../shell/bridge/arguments.ts';
import type { BridgeServer } from '../../shell/bridge/server.ts';
import type { Room, RoomDeps } from '../../shell/room.ts';
import { createRoomParts } from '../backend/createRoomParts.ts';
import { createRelayRoom, type RelayRoom } from './createRelayRoom.ts';
import { readStewardGrants } from './guestBook.ts';
import { openRoomMemory } from './roomMemory.ts';
import { createShowCommands } from './showCommands.ts';

/**
 * `relaySetGuestRole` compares with this list, so a role that is added to the type but not here
 * would be ignored.
 */
const roles: readonly RelayControlRole[] = ['director', 'timing', 'replay'];
const noRoom = { ok: false, error: 'no open room' } as const;

/** Guests from anywhere: they watch, and do what the operator lets them. */
export function relayRoom(deps: RoomDeps): Room {
  const { env, folders, settings, simulator, usage, log, hosted, links } = deps;
  const { timingPageUrl: viewerPage } = env;
  const memory = openRoomMemory(folders.relayRoom, log);
  let room: RelayRoom | null = null;

  function createRoom(runtime: AppRuntime): RelayRoom {
    const { hub } = runtime;
    return createRelayRoom({
      hosted,
      viewerPage,
      log,
      noteServiceFailure: usage.noteServiceFailure,
      parts: createRoomParts({
        runtime,
        log,
        noteFeatureUsed: usage.feature,
        // A function rather than a value, so that a backend changed in the settings is seen at the
        // next call.
        backend: () => backendConfig(env, settings.get().backend),
        // Custom templates come first. Without them the built-in ones in the language of the scene
        // apply, or the English ones if it has none.
        rcTemplates: () =>
          links.rcTemplatesCustom?.() ?? stewardWords[hub.meta.sceneConfig.language ?? 'en'].templates,
      }),
      // Gives the reason against a room, or null when there is none. The switch in `env` is looked
      // at first, so its reason is the one given when both apply.
      refusal() {
        if (!env.relayEnabled) return 'relay disabled (QOR_RELAY=0)';
        return runtime.forwardDirector ? 'open the room on the machine whose race is shown here' : null;
      },
      operator: () => settings.get().stewardOperator,
      showCommands: (desk) => createShowCommands(runtime, desk),
      holdMessages: hub.holdStewardCues,
      remember: memory.keep,
      // Null and `{}` differ: null is for a made-up race, `{}` for a race that has no state yet.
      listing() {
        if (simulator.mockModes.demo) return null;
        const state = hub.publisher.latestState();
        if (!state) return {};
        const { seriesId, trackName, sessionKind } = state;
        const fields = { seriesName: hub.meta.seriesNames[seriesId], trackName, sessionKind };
        // Drops undefined and empty values, which is what makes the cast to strings hold. A series
        // without a known name, for example, leaves only the track and the session.
        return Object.fromEntries(Object.entries(fields).filter(([, text]) => text)) as Record<
          string,
          string
        >;
      },
    });
  }

  /** A race that is made up is nothing for the public list. */
  async function setPublicListed(on: boolean, name?: string) {
    // Only switching on is refused; switching off still reaches the room during a made-up race.
    if (on && simulator.mockModes.demo) return { ok: false, error: 'the race is made up' } as const;
    return room?.setPublicListed(on, name) ?? noRoom;
  }

  function offer(opened: RelayRoom, bridge: BridgeServer) {
    opened.onStatus((status) => bridge.publish('onRelayStatus', status));
    opened.chat.onChange((chat) => bridge.publish('onRelayStewardChat', chat));
    links.relay = {
      status: opened.getStatus,
      // Opens with the options saved last, while `relayOpen` saves the given ones first.
      open: (openedWith) => opened.open(settings.get().relayOptions, openedWith),
      close: opened.close,
      setPublicListed,
      async attachLeague(leagueId) {
        const answer = await opened.manage({ action: 'attachLeague', leagueId });
        if (!answer.ok) return answer;
        // The data of the answer is untyped, so each field is read on its own, and `attached`
        // counts only when it is exactly true.
        const { attached, leagueName, liveName } = answer.data;
        const names = { leagueName: textOf(leagueName), liveName: textOf(liveName) };
        return { ok: true, data: { attached: attached === true, ...names } };
      },
    };
    bridge.register<RelayBridge>(
      {
        relayGetStatus: opened.getStatus,
        relayGetHealth: opened.getHealth,
        relayGetOptions: () => settings.get().relayOptions,
        relayOpen(_caller, given) {
          const relayOptions: RelayOptions = read(settingsKeys.relayOptions, recordOf(given));
          // Saved before opening, so the choice is kept even if the room then can't be opened.
          settings.update({ relayOptions });
          return opened.open(relayOptions);
        },
        async relayClose() {
          await opened.close();
          return opened.getStatus();
        },
        async relayManage(_caller, request) {
          if (!isRecord(request) || typeof request.action !== 'string') {
            return { ok: false, error: 'INVALID_INPUT' };
          }
          // The spread loses the narrowing of `action` to a string, so it is set again. The other
          // fields go on as given.
          return opened.manage({ ...request, action: request.action });
        },
        // Only a real `true` means on, here and in the other switches below; 1 or 'true' means
        // off.
        relaySetPublicListed: (_caller, on, name) =>
          setPublicListed(on === true, typeof name === 'string' ? name : undefined),
        relaySetGuestRole(_caller, guestId, role) {
          // A known role is set and an explicit null lifts the limit. Any other value, such as
          // undefined, finds no match and changes nothing.
          const known = roles.find((one) => one === role);
          // Anything else must not end as full control.
          if (known || role === null) opened.setGuestRole(asText(guestId), known ?? null);
        },
        relaySetStewardGrants: (_caller, epoch, guestId, grants) =>
          opened.setStewardGrants(asText(epoch), asText(guestId), readStewardGrants(grants)),
        relaySetControlFrozen: (_caller, on) => opened.setControlFrozen(on === true),
        relaySetPublicColumns: (_caller, on) => opened.setPublicColumns(on === true),
        relaySetStewardChatMuted: (_caller, on) => opened.setStewardChatMuted(on === true),
        relayStewardChat: opened.chat.get,
        relayGetOperator: () => settings.get().stewardOperator,
        relaySetOperator: (_caller, operator) =>
          void settings.update({ stewardOperator: read(settingsKeys.stewardOperator, recordOf(operator)) }),
        relaySendOperatorChat: (_caller, epoch, text, replyToId) =>
          opened.chat.sendAsOperator(
            asText(epoch),
            asText(text),
            typeof replyToId === 'number' ? replyToId : undefined,
          ),
        relayAcknowledgeStewardChat: (_caller, epoch, id) =>
          opened.chat.acknowledge(asText(epoch), Number(id)),
        relaySetIncidentLog: (_caller, incidents) =>
          opened.publishing.setIncidents(Array.isArray(incidents) ? incidents.filter(isRecord) : []),
        relaySetAutoDirectorNarration: (_caller, narration) =>
          opened.publishing.setNarration(isRecord(narration) ? narration : null),
        getAllowRemoteRaceAdmin: () => settings.get().allowRemoteRaceAdmin,
        setAllowRemoteRaceAdmin(_caller, on) {
          settings.update({ allowRemoteRaceAdmin: on === true });
          // Guests' pages learn of it with the next whole board.
          opened.publishing.forceKey();
        },
      },
      { events: ['onRelayStatus', 'onRelayStewardChat'] },
    );
  }

  return {
    register(bridge, runtime) {
      const opened = createRoom(runtime);
      // Set before the early return below, so `stop` and `diagnostics` reach the room even when
      // there is no viewer page.
      room = opened;
      runtime.hub.onOperatorWords((text) => opened.logRaceControl(text, 'crawl'));
      runtime.onWordsToDrivers((text) => opened.logRaceControl(text, 'sim'));
      // Without a page to join on, nobody could come.
      if (!viewerPage) return;
      offer(opened, bridge);
      // Not awaited, so starting up goes on while the memory is read. `resume` runs only if
      // something was left.
      void memory.read().then((left) => left && opened.resume(left));
    },
    stop: {
      name: 'cloudRelay.stop',
      run() {
        const isBackSoon = deps.isRestarting();
        // Whoever else stops now must not close it.
        if (isBackSoon) links.relay = undefined;
        // Before a restart the room is only left, so that `resume` can take it up again; otherwise
        // it is closed. Stopping also waits until the memory is saved.
        return Promise.all([isBackSoon ? room?.leave() : room?.close(), memory.whenSaved()]);
      },
    },
    diagnostics: { 'relay.json': () => room?.getHealth() ?? null },
  };
}
