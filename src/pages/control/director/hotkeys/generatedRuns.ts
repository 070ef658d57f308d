// Commands that exist once for each overlay, statistic, sting, camera group, sequence, graphic and advert.
import { findCameraGroup } from '#common/domain/control/cameraGroups.ts';
import {
  type CommandDef,
  CUSTOM_COMMANDS,
  type CustomCommand,
  cameraGroupOf,
  customTakePatch,
  POPOUT_COMMANDS,
  type PopoutCommand,
  stingCommandId,
} from '#common/domain/control/commands.ts';
import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import { graphicIdOfKey, graphicKey } from '#common/domain/overlays/lookup.ts';
import { regionRule } from '#common/domain/regions.ts';
import { isStingArmed, stingForMoment } from '#common/domain/stingChoice.ts';
import { STING_KINDS, type StingId } from '#common/domain/stings.ts';
import { fireCameraGroup } from '../fireCameraGroup.ts';
import type { CommandContext, CommandRun } from './commandContext.ts';

/** Null for a command that is none of them. */
export function generatedRun({ id, overlay, group }: CommandDef): CommandRun | null {
  // The overlay field decides before the id is looked at; the checks by id follow, and the
  // prefixes come last.
  if (overlay) return overlayRun(id, overlay);
  const cameraGroup = cameraGroupOf(id);
  if (cameraGroup) return cutToGroup(cameraGroup);
  const popout = POPOUT_COMMANDS.find((command) => command.id === id);
  if (popout) return popoutRun(popout);
  const sting = STING_KINDS.find((kind) => stingCommandId(kind) === id);
  // The sting is chosen at the press, from the config of that moment, not when the run is built.
  if (sting) return (context) => fireSting(context, stingForMoment(context.config, sting));
  const [kind = '', ...rest] = id.split('.');
  // Joined again because an id may hold dots itself: "bumper.a.b" gives the kind "bumper" and the
  // id "a.b".
  const own = rest.join('.');
  if (kind === 'sequence') return ({ actions }) => actions.toggleSequence(own);
  if (kind === 'bumper') return playVideo(own);
  return group === 'customGraphics' ? customRun(id) : null;
}

function overlayRun(id: string, key: string): CommandRun {
  if (id.startsWith('overlay.toggle.')) {
    // A feature without an entry counts as off, so its first press turns it on.
    return ({ config, actions }) => actions.setFeatureManual(key, config.features[key] !== true);
  }
  const mode = id.startsWith('overlay.hold.') ? 'hold' : 'show';
  // A key that can't be cued gives false, which leaves the pressed key to the window.
  return ({ actions }) => isOverlayCueKey(key) && actions.cueOverlay(key, mode);
}

/** The same car from another camera. Nothing happens in a session without the group. */
function cutToGroup(name: string): CommandRun {
  return ({ cameras, shot, send }) => {
    const group = findCameraGroup(cameras, name);
    if (group) fireCameraGroup(group.num, shot.focusedCar, send);
  };
}

function popoutRun(command: PopoutCommand): CommandRun {
  return ({ config, setters, actions }) => {
    const { held, cleared } = config.leaderboard.popout;
    switch (command.kind) {
      case 'timed':
        return setters.setLeaderboard({ popout: { timed: { enabled: command.on } } });
      case 'clear':
        // The counter makes every clear a change of the scene, even with nothing held: cleared 2
        // becomes 3.
        return setters.setLeaderboard({ popout: { fire: null, held: null, cleared: cleared + 1 } });
      case 'hold':
        // Pressing the held statistic again lets it go; pressing another one replaces it.
        return actions.holdPopout(held === command.stat ? null : command.stat);
      case 'fire':
        return actions.firePopout(command.stat);
    }
  };
}

function fireSting({ config, setters }: CommandContext, id: StingId): void {
  // An unarmed sting returns undefined, not false, so the key still counts as used.
  if (!isStingArmed(config, id)) return;
  // The nonce goes on from the last fire, whichever sting that was: none gives 1, the next 2. The
  // same sting twice is thus still a change.
  setters.setStings({ fire: { id, nonce: (config.stings.fire?.nonce ?? 0) + 1 } });
}

/** An advert, or a sting of one's own. */
function playVideo(id: string): CommandRun {
  return (context) => {
    // Looked up at the press, so a changed role counts at once. An id that isn't in the list goes
    // to triggerBumper.
    const item = context.config.media.items.find((one) => one.id === id);
    return item?.role === 'sting' ? fireSting(context, id) : context.client.triggerBumper(id);
  };
}

function customRun(commandId: string): CommandRun | null {
  // The kind ends at the second dot and the id takes the rest: "custom.take.a.b" gives "take" and
  // "a.b". Without a match both are undefined, and the result is null.
  const [, kind, id] = /^custom\.(\w+)\.(.+)$/.exec(commandId) ?? [];
  if (!id || !isCustomCommand(kind)) return null;
  const key = graphicKey(id);
  return ({ config, actions, graphics }) => {
    if (kind === 'toggle') return actions.setFeatureManual(key, config.features[key] !== true);
    // Toggle is already dealt with and take follows below, so whatever is not "show" here switches
    // the graphic off.
    if (kind !== 'take') return actions.setFeatureManual(key, kind === 'show');
    const regionOf = (graphic: string) =>
      regionRule(
        config,
        graphic,
        graphics.find((doc) => doc.id === graphicIdOfKey(graphic)),
      )?.region;
    // The whole take is one patch, so the scene changes once and never shows a state in between.
    return actions.setFeatures(customTakePatch(config.features, id, regionOf));
  };
}

function isCustomCommand(kind: string | undefined): kind is CustomCommand {
  // The list is widened so that includes accepts any string or undefined; the guard then narrows
  // the kind.
  return (CUSTOM_COMMANDS as readonly (string | undefined)[]).includes(kind);
}
