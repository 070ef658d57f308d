// Does in the show what a guest may ask for.

import { broadcastMessage, isAcceptedChatCommand, simChatCommand } from '#common/domain/chat.ts';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import { customTakePatch } from '#common/domain/control/commands.ts';
import type { OverlayCueKey } from '#common/domain/control/cues.ts';
import { cameraPosition } from '#common/domain/control/directorActions.ts';
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { graphicIdOfKey, graphicKey } from '#common/domain/overlays/lookup.ts';
import { regionRule } from '#common/domain/regions.ts';
import { simFlagOfRemote } from '#common/domain/remote.ts';
import { featureSideEffects } from '#common/domain/scene/features.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { cueOverlayWithHold } from '#common/race/cueContent.ts';
import { sceneMoment } from '#common/race/sceneMoment.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { runDirectorAction } from '../../hub/server/director.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { findPublishedGraphic } from '../../settings/publishedGraphics.ts';
import { type CommandSender, type Outcome, refuse } from './commandDesk.ts';
import type { RemoteCommand } from './contracts.ts';
import { showLists } from './showLists.ts';
import type { ChatLine } from './stewardChat.ts';

/** What the room knows of who asks, and the chat in which stewards read of it. */
export interface ShowCommandsOptions {
  labelOf(guestId: string): string;
  /**
   * Also asked again for a message that is already queued, so it has to answer for the time of the
   * call, not for the time of sending.
   */
  isAllowed(command: RemoteCommand, sender: CommandSender): boolean;
  chat(line: ChatLine): void;
  logRaceControl(text: string, place: 'request' | 'aired' | 'sim', guestId: string): void;
}

/**
 * One handler for each kind of command, typed with just that kind. A kind added to RemoteCommand
 * does not compile until it has a handler here.
 */
type Run = {
  [K in RemoteCommand['kind']]: (
    command: Extract<RemoteCommand, { kind: K }>,
    sender: CommandSender,
  ) => Outcome;
};

const done: Outcome = { ok: true };
const doneIf = (isDone: boolean): Outcome => (isDone ? done : refuse('unknown_target'));

/**
 * The returned function picks a handler by the kind of the command and gives its outcome at once.
 * Changes to the scene config go through change(), camera and replay through direct(), and names
 * such as overlay keys are looked up in showLists() first.
 */
export function createShowCommands(runtime: AppRuntime, room: ShowCommandsOptions) {
  const { hub, settings } = runtime;
  const config = () => hub.meta.sceneConfig;
  const change = (patch: ScenePatch) => hub.setSceneConfig(patch, { source: 'relay' });

  /** Pages that nobody has open have no payload of their own. */
  function read<T extends Topic>(topic: T): TopicPayloads[T] | null {
    const model = hub.publisher;
    // Prefers the last payload and otherwise takes a snapshot; null remains possible, so callers
    // need a fallback.
    return model.lastPayload(topic) ?? model.snapshot(topic, { unicast: true })?.payload ?? null;
  }

  // Director actions take their parameters as text. Whatever makes one fail, the guest reads
  // 'invalid_args'.
  function direct(action: string, params: Readonly<Record<string, string>> = {}): Outcome {
    return runDirectorAction(runtime, action, params).body.ok ? done : refuse('invalid_args');
  }

  function cutTo(car: SimCar | null): Outcome {
    return car
      ? direct('focus-number', { n: car.carNumber, ci: String(car.carIdx) })
      : refuse('unknown_target');
  }

  /** The same car from another angle. */
  function changeAngle(group: number): Outcome {
    if (!showLists(runtime).cameraGroups.some(({ num }) => num === group)) return refuse('unknown_target');
    const state = hub.publisher.latestState();
    const car = state?.cars.find(({ carIdx }) => carIdx === state.focusedCarIdx);
    const angle = { group: String(group), src: 'operator-angle' };
    // With no car in focus the new angle goes to the leader's position instead.
    return car
      ? direct('cam-number', { n: car.carNumber, ci: String(car.carIdx), ...angle })
      : direct('cam-position', { p: String(cameraPosition.leader), ...angle });
  }

  // The switches and their side effects go out in one patch, worked out from the scene before the
  // change and the session and standings of now; either of these may be null.
  function switchOverlays(features: Readonly<Record<string, boolean>>): Outcome {
    const moment = sceneMoment(config(), read('session'), read('standings'));
    change({ features, ...featureSideEffects(config(), features, moment) });
    return done;
  }

  // Taking a graphic puts it on in place of those in its region. With old and apart on, and new in
  // the region of old, taking new leaves new and apart.
  function takeGraphic(id: string) {
    const regionOf = (key: string) =>
      regionRule(config(), key, findPublishedGraphic(settings, graphicIdOfKey(key) ?? ''))?.region;
    return switchOverlays(customTakePatch(config().features, id, regionOf));
  }

  /** Guests read the operator's names of the classes. */
  function classIdsOf(classNames: readonly string[]): number[] {
    const cars = hub.publisher.shownState()?.cars ?? [];
    // Unknown names drop out and a class named twice counts once: ['Masters', 'no such'] gives the
    // one id of Masters.
    const ids = classNames.flatMap((name) => cars.find(({ className }) => className === name)?.classId ?? []);
    return [...new Set(ids)];
  }

  const run: Run = {
    cam(command) {
      switch (command.action) {
        case 'leader':
          return direct('cam-leader');
        case 'number': {
          const number = command.carNumber.trim();
          // Number('') is 0 and would pass, hence the separate check for empty text. The director
          // gets the text itself, so '0999' keeps its zero.
          return number && Number.isFinite(Number(number))
            ? direct('focus-number', { n: number })
            : refuse('invalid_args');
        }
        case 'group':
          return changeAngle(command.group);
        case 'next':
        case 'prev':
          return cutTo(runtime.resolvePositionAdjacent(command.action));
        case 'onTrackNext':
          return cutTo(runtime.resolveOnTrackAdjacent('next'));
        case 'onTrackPrev':
          return cutTo(runtime.resolveOnTrackAdjacent('prev'));
      }
    },
    replay(command) {
      if (command.action === 'seek') return direct('seek', { frame: String(command.frame) });
      if (command.action !== 'speed') return direct(command.action);
      return direct('speed', { v: String(command.value), slow: command.slow ? '1' : '' });
    },
    incident({ sessionTime, carNumber }) {
      const jumped = direct('jump', { time: String(Math.round(sessionTime)) });
      if (!jumped.ok || !carNumber) return jumped;
      // Guests name the car by its number, which several may have.
      const { rows } = hub.publisher.raceLists.lists.incidents;
      // Matched by the exact time, not the rounded one, so that the index of the car in that very
      // incident is used. Without a match the number alone decides.
      const seen = rows.find((row) => row.sessionTime === sessionTime && row.carNumber === carNumber);
      return direct('focus-number', { n: carNumber, ...(seen && { ci: String(seen.carIdx) }) });
    },

    overlay({ key, action }) {
      // Compared with the listed keys rather than looked up in an object, where a word such as
      // 'constructor' would be found.
      const isKnown = showLists(runtime).overlays.some((known) => known === key);
      return isKnown ? switchOverlays({ [key]: action === 'show' }) : refuse('unknown_target');
    },
    overlayCue({ key, mode }) {
      if (!showLists(runtime).cues.some((known) => known === key)) return refuse('unknown_target');
      const session = read('session');
      const live = {
        ...{ session, cars: read('standings')?.cars ?? [] },
        flag: read('liveData')?.flag,
        focusedIdx: hub.publisher.latestState()?.focusedCarIdx ?? null,
      };
      const cued = cueOverlayWithHold(
        config(),
        key as OverlayCueKey,
        mode,
        live,
        session && sessionKey(session),
      );
      if (!cued.ok) {
        // lap is taken apart because it goes to the guest as a number, and only when there is one.
        // A cue for a penalty overlay that is off gives key 'penalty' and why 'off'.
        const { lap, ...refused } = cued.refused;
        const cue = { key, ...refused, ...(lap !== undefined && { lap: Number(lap) }) };
        return { ok: false, reason: 'cue_refused', cue };
      }
      if (cued.overlayCues) change({ overlayCues: cued.overlayCues });
      return done;
    },
    customGraphic({ docId, action }) {
      if (!showLists(runtime).graphics?.some(({ id }) => id === docId)) return refuse('unknown_target');
      if (action === 'take') return takeGraphic(docId);
      const key = graphicKey(docId);
      // A graphic that has no entry yet counts as off, so 'toggle' switches it on.
      const on = action === 'toggle' ? config().features[key] !== true : action === 'show';
      return switchOverlays({ [key]: on });
    },
    popout(command) {
      if (command.action === 'hide') {
        change({ leaderboard: { popout: { held: null } } });
        return done;
      }
      const column = showLists(runtime).popouts.find((known) => known === command.column);
      if (!column) return refuse('unknown_target');
      change({ leaderboard: { popout: command.action === 'show' ? { held: column } : firePopout(column) } });
      return done;
    },
    hLeaderboard({ kind: _, ...patch }) {
      change({ horizontalLeaderboard: patch });
      return done;
    },
    theme({ themeId }) {
      const isKnown = showLists(runtime).themes.some((known) => known === themeId);
      if (isKnown) hub.setTheme({ themeId, customThemeId: '', motionFeel: 'broadcast' });
      return doneIf(isKnown);
    },

    bumper(command) {
      if (command.action === 'play') {
        const isKnown = hub.listBumpers().some(({ id }) => id === command.id);
        return doneIf(isKnown && hub.triggerBumper(command.id));
      }
      hub.clearBumper();
      return done;
    },
    sting: ({ id }) => doneIf(hub.fireSting(id)),
    flag(command) {
      // 'clear' carries no flag and gives null; 'fcy' becomes 'caution'.
      const flag = 'flag' in command ? simFlagOfRemote(command.flag) : null;
      hub.applyStateMessage({ kind: 'setTestFlag', flag }, 'relay');
      return done;
    },

    autoDirector(command) {
      switch (command.action) {
        case 'arm':
          // Arming also enables the automatic director, while 'disarm' leaves enabled untouched.
          change({ autoDirector: { enabled: true, armed: true } });
          return done;
        case 'disarm':
          change({ autoDirector: { armed: false } });
          return done;
        case 'selectClasses':
          hub.setAutoDirectorConfig({ classIds: classIdsOf(command.classNames) });
          return done;
        case 'selectCars':
          hub.setAutoDirectorConfig({ carNumbers: command.values });
          return done;
        case 'selectDrivers':
          hub.setAutoDirectorConfig({ driverNames: command.values });
          return done;
        case 'selectTeams':
          hub.setAutoDirectorConfig({ teams: command.values });
          return done;
        case 'setSituationCamera': {
          // kind and action belong to the command, not to the config, so only the rest is passed
          // on.
          const { kind: _, action: __, ...situationCamera } = command;
          hub.setAutoDirectorConfig({ situationCamera });
          return done;
        }
        case 'config': {
          const { kind: _, action: __, ...patch } = command;
          hub.setAutoDirectorConfig(patch);
          return done;
        }
      }
    },

    stewardMessage(command, sender) {
      const { text, cls, hold, rc } = command;
      if (rc) room.logRaceControl(text, 'request', sender.guestId);
      const isQueued = hub.pushStewardCue(text, {
        cls,
        sender: room.labelOf(sender.guestId),
        // Asked again later, so a message that would air by itself waits once guests are frozen or
        // its sender has lost the right.
        isAllowed: () => room.isAllowed(command, sender),
        // Whoever asks not to wait must not pass the operator by.
        ...(hold && { hold }),
        ...(rc && { onAired: () => room.logRaceControl(text, 'aired', sender.guestId) }),
      });
      if (!isQueued) return refuse('rate_limited');
      return sender.steward ? { ok: true, result: 'sent_for_approval' } : done;
    },
    stewardChat({ text, important, replyToId }, sender) {
      if (!sender.steward) return refuse('unknown_target');
      // Optional fields are left out instead of being set to undefined. replyToId is compared with
      // undefined, so that 0 would still count as an id.
      room.chat({
        guestId: sender.guestId,
        senderLabel: room.labelOf(sender.guestId),
        fromOperator: false,
        text,
        ...(important && { important }),
        ...(replyToId !== undefined && { replyToId }),
      });
      return done;
    },
    stewardDirectAir({ text }, sender) {
      if (!sender.steward) return refuse('unknown_target');
      // Any announcement on air blocks this one, so a steward can't overwrite what is being shown.
      if (hub.meta.announcement !== null) return refuse('air_occupied');
      const { dwellSec } = config().autoRaceControl.config.stewardMessages;
      // The setting is in seconds, the hub takes milliseconds: 8 becomes 8000.
      hub.applyAnnouncement(text, dwellSec * 1000);
      const senderLabel = room.labelOf(sender.guestId);
      room.chat({ guestId: sender.guestId, senderLabel, fromOperator: false, kind: 'aired', text });
      return { ok: true, result: 'aired' };
    },
    raceAdmin({ command }, sender) {
      // Read at each command, so a change of the setting counts at once. Until it is on, the
      // answer is the same as for something that doesn't exist.
      if (!settings.get().allowRemoteRaceAdmin) return refuse('unknown_target');
      const line = simChatCommand(command);
      if (!isAcceptedChatCommand(line)) return refuse('invalid_args');
      // Takes the same way as the operator's own chat lines, so that a penalty both press for is
      // typed once.
      const sent = runDirectorAction(runtime, 'chat-send', { line, by: 'guest', from: sender.guestId });
      if (!sent.body.ok) return refuse('unknown_target');
      // Null for lines that aren't a broadcast; only what is told to the drivers is logged: '/all
      // Pits are open' gives 'Pits are open'.
      const toDrivers = broadcastMessage(line);
      if (toDrivers !== null) room.logRaceControl(toDrivers, 'sim', sender.guestId);
      return done;
    },
  };

  function firePopout(column: PopoutStat) {
    // The count makes two shots at the same column differ: without an earlier one it is 1, then 2.
    const { fire } = config().leaderboard.popout;
    return { fire: { column, nonce: (fire?.nonce ?? 0) + 1 } };
  }

  // TypeScript can't tell that run[command.kind] fits this very command; Run guarantees it, hence
  // the cast.
  return (command: RemoteCommand, sender: CommandSender): Outcome =>
    (run[command.kind] as (command: RemoteCommand, sender: CommandSender) => Outcome)(command, sender);
}
