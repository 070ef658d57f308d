// The commands as control surfaces outside the app see them: each toggle with whether it is on.
import type { PitLaneState } from '../live/payloads.ts';
import { graphicKey } from '../overlays/lookup.ts';
import { overlayRegistry } from '../overlays/registry.ts';
import { isRaceInfoUp } from '../scene/features.ts';
import type { SceneConfig } from '../scene/sceneConfig.ts';
import { towerClassView } from '../scene/towerClassView.ts';
import { zebDeploymentFor } from '../scene/zebSafetyCar.ts';
import {
  type CommandDef,
  commandsFor,
  customCommandId,
  type DirectorCall,
  directorCallOf,
  type NamedGraphic,
  POPOUT_COMMANDS,
} from './commands.ts';
import { isCueHeld, OVERLAY_CUES } from './cues.ts';

export interface ControlContext {
  /** Absent while no graphics can be read. */
  customGraphics?: readonly NamedGraphic[];
  /**
   * With pitLane null, neither pit lane command is on. Without a sessionUid, a hold counts
   * whichever session it was made in, because hasHold compares sessions only when both are known.
   */
  live: { pitLane: PitLaneState | null; sessionUid?: string };
}

export interface ControlEntry extends Omit<CommandDef, 'director'> {
  route: 'renderer' | DirectorCall;
  /** Only of toggles. */
  on?: boolean;
}

/** Of a custom graphic's commands, surfaces get the toggle alone. */
export function controlCatalogue(config: SceneConfig, context: ControlContext): ControlEntry[] {
  // Worked out once before the commands are mapped, so each toggle needs only a lookup by its id.
  const on = commandsThatAreOn(config, context);
  return commandsFor(config, [], context.customGraphics)
    .filter((command) => command.group !== 'customGraphics' || command.toggle)
    .map((command) => {
      const { director: _, ...entry } = command;
      // Reads the whole command, since entry no longer carries director; a command without a
      // director call goes to the renderer.
      const route = directorCallOf(command, config) ?? 'renderer';
      // A toggle missing from the set gets on: false, while other commands get no on at all, so
      // the two stay distinguishable.
      return command.toggle ? { ...entry, route, on: on.has(command.id) } : { ...entry, route };
    });
}

function commandsThatAreOn(config: SceneConfig, { customGraphics = [], live }: ControlContext): Set<string> {
  const session = live.sessionUid ?? null;
  const { held, timed } = config.leaderboard.popout;
  // The kind "class" maps to null, so none of the three pylon commands is on in that view.
  const classViews = {
    all: 'pylon.classAll',
    top3: 'pylon.classTop3',
    followed: 'pylon.classFollowed',
    class: null,
  };

  // Ids must match those of the commands exactly, or a toggle reads as off without an error. A
  // timed pop-out command is on when its own value equals the setting: with timed.enabled false,
  // that is the command whose on is false.
  const states: [string | null, boolean][] = [
    ...overlayRegistry.map(({ key }): [string, boolean] => [
      `overlay.toggle.${key}`,
      config.features[key] === true,
    ]),
    ...OVERLAY_CUES.map(({ key }): [string, boolean] => [
      `overlay.hold.${key}`,
      isCueHeld(config, key, session),
    ]),
    ...customGraphics.map(({ id }): [string, boolean] => [
      customCommandId('toggle', id),
      config.features[graphicKey(id)] === true,
    ]),
    ...POPOUT_COMMANDS.map((command): [string, boolean] => [
      command.id,
      (command.kind === 'hold' && command.stat === held) ||
        (command.kind === 'timed' && command.on === timed.enabled),
    ]),
    ['overlays.blackout', config.overlaysHidden],
    ['overlays.gridTakeover', config.grid.active],
    ['overlays.raceInfoTakeover', isRaceInfoUp(config)],
    ['autoDirector.toggleArm', config.autoDirector.armed],
    ['showcaller.toggle', config.showcaller.enabled],
    ['pitLane.open', live.pitLane?.state === 'open'],
    ['pitLane.closed', live.pitLane?.state === 'closed'],
    ['zeb.safetyCarToggle', zebDeploymentFor(config.zebSafetyCar, session) !== null],
    [classViews[towerClassView(config.leaderboard).kind], true],
  ];
  // Drops the pairs that are off and the null id of the class view, so ['pitLane.open', false]
  // adds nothing.
  return new Set(states.flatMap(([id, on]) => (id && on ? [id] : [])));
}
