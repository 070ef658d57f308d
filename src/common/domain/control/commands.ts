// Everything that a key, a control surface or a sequence can set off: one catalogue of ids, groups and order.
import { type PopoutStat, popoutKeys } from '../columns/surfaces.ts';
import type { CameraGroup } from '../live/simState.ts';
import { findOverlay, graphicIdOfKey, graphicKey } from '../overlays/lookup.ts';
import { overlayRegistry } from '../overlays/registry.ts';
import type { RegionId } from '../regions.ts';
import type { SceneConfig } from '../scene/sceneConfig.ts';
import { STING_KINDS, type StingKind } from '../stings.ts';
import { normaliseGroupName } from './cameraGroups.ts';
import { OVERLAY_CUES } from './cues.ts';
import {
  type DirectorAction,
  replaySpeedArgs,
  replaySpeedSteps,
  type ServiceAction,
} from './directorActions.ts';

/** In the order that editors show them. */
export const COMMAND_GROUPS = [
  'overlays',
  'customGraphics',
  'popouts',
  'stings',
  'cameras',
  'cameraGroups',
  'transport',
  'autoDirector',
  'sequences',
  'media',
  'app',
] as const;
/**
 * Taken from the list above, so a group added there is at once a legal `group` for `commands`.
 */
export type CommandGroup = (typeof COMMAND_GROUPS)[number];

/**
 * One entry of the catalogue. Saved key bindings are looked up by `id`, so an id that changes
 * loses the key that the operator gave it.
 */
export interface CommandDef {
  id: string;
  group: CommandGroup;
  labelKey: string;
  /**
   * Values that the label's text is filled with, such as `{ n: 3 }` for the camera on third place.
   */
  labelVars?: Readonly<Record<string, string | number>>;
  /** The overlay that `name` in the label stands for. */
  overlay?: string;
  /** Goes straight to the simulator; without one, a page of the control app runs the command. */
  director?: DirectorCall;
  /** Has an on state that control surfaces can show. */
  toggle?: true;
  /** The key it has until the operator chooses, as a keyboard event's code: the number pad directs a whole race. */
  defaultKey?: string;
  /** The same for keyboards without a number pad: this key, with Shift. */
  shiftKey?: string;
  /** Runs again while the key is held. */
  allowRepeat?: true;
}

/**
 * A request in the shape that the director's actions take. All parameters are text, numbers too:
 * third place is `{ p: '3' }`.
 */
export interface DirectorCall {
  action: DirectorAction | ServiceAction;
  params?: Readonly<Record<string, string>>;
}

/**
 * A command as the tables below write it: `commands` adds the group, and `label` is only the last
 * part of the label's key.
 */
type Row = Omit<CommandDef, 'group' | 'labelKey'> & { label: string };

/**
 * Turns the short rows of one group into full commands. The row `camLeader` in 'cameras' gets the
 * label key `control.hotkeys.cmd.camLeader`. Optional fields that a row leaves out stay absent
 * from the result.
 */
function commands(group: CommandGroup, rows: readonly Row[]): CommandDef[] {
  // `label` is taken out by name so that it doesn't travel along in `row`: a finished command has
  // only `labelKey`.
  return rows.map(({ id, label, ...row }) => ({
    id,
    group,
    labelKey: `control.hotkeys.cmd.${label}`,
    ...row,
  }));
}

/**
 * Race positions with a key of their own. There is no 0, as Numpad0 and Shift with Digit0 belong
 * to the instant replay.
 */
const places = [1, 2, 3, 4, 5, 6, 7, 8, 9];

// biome-ignore format: one command a line
const beforeGenerated: readonly CommandDef[] = [
  ...commands('cameras', [
    ...places.map((n) => ({ id: `director.camPosition.${n}`, label: 'camPosition', labelVars: { n }, director: { action: 'cam-position', params: { p: `${n}` } }, defaultKey: `Numpad${n}`, shiftKey: `Digit${n}` } as const)),
    { id: 'director.camLeader', label: 'camLeader', director: { action: 'cam-leader' } },
    { id: 'director.camFastestLap', label: 'camFastestLap' },
    { id: 'director.camMyCar', label: 'camMyCar', director: { action: 'cam-my-car' } },
    { id: 'director.camNextOnTrack', label: 'camNextOnTrack', director: { action: 'cam-next-on-track' }, defaultKey: 'NumpadAdd', shiftKey: 'BracketRight' },
    { id: 'director.camPrevOnTrack', label: 'camPrevOnTrack', director: { action: 'cam-prev-on-track' }, defaultKey: 'NumpadSubtract', shiftKey: 'BracketLeft' },
    { id: 'director.camIncident', label: 'camIncident', director: { action: 'cam-incident' }, defaultKey: 'NumpadMultiply', shiftKey: 'Equal' },
    { id: 'director.camExiting', label: 'camExiting', director: { action: 'cam-exiting' } },
  ]),
  ...commands('transport', [
    { id: 'director.playPause', label: 'playPause', defaultKey: 'NumpadDivide', shiftKey: 'Backslash' },
    { id: 'director.speedUp', label: 'speedUp', allowRepeat: true },
    { id: 'director.speedDown', label: 'speedDown', allowRepeat: true },
    { id: 'director.rewind', label: 'rewind', allowRepeat: true },
    { id: 'director.fastForward', label: 'fastForward', allowRepeat: true },
    ...replaySpeedSteps.map((speed) => ({ id: `director.speedPreset.${`${speed}`.replace('.', '_')}`, label: 'speedPreset', labelVars: { speed }, director: speedCall(speed) })),
    { id: 'director.prevLap', label: 'prevLap', director: { action: 'search', params: { target: 'prevLap' } } },
    { id: 'director.nextLap', label: 'nextLap', director: { action: 'search', params: { target: 'nextLap' } } },
    { id: 'director.prevIncident', label: 'prevIncident', director: { action: 'search', params: { target: 'prevIncident' } } },
    { id: 'director.nextIncident', label: 'nextIncident', director: { action: 'search', params: { target: 'nextIncident' } } },
    { id: 'director.sessionStart', label: 'sessionStart', director: { action: 'jump', params: { time: '0' } } },
    { id: 'director.instantReplay', label: 'instantReplay', defaultKey: 'Numpad0', shiftKey: 'Digit0' },
    { id: 'director.seekBack5', label: 'seekBack5', allowRepeat: true },
    { id: 'director.seekFwd5', label: 'seekFwd5', allowRepeat: true },
    { id: 'director.seekBack30', label: 'seekBack30', allowRepeat: true },
    { id: 'director.seekFwd30', label: 'seekFwd30', allowRepeat: true },
    { id: 'director.goLive', label: 'goLive', director: { action: 'live' }, defaultKey: 'NumpadDecimal', shiftKey: 'Minus' },
    { id: 'director.toggleSimUi', label: 'toggleSimUi', director: { action: 'toggle-sim-ui' } },
    { id: 'director.saveClip', label: 'saveClip', director: { action: 'save-clip' } },
    { id: 'director.grabShot', label: 'grabShot', director: { action: 'grab-shot' } },
  ]),
  ...commands('autoDirector', [
    { id: 'autoDirector.back', label: 'autoDirectorBack' },
    { id: 'autoDirector.toggleArm', label: 'autoDirectorToggleArm', toggle: true },
  ]),
  ...commands('overlays', [
    ...overlayRegistry.map(({ key, label }) => ({ id: `overlay.toggle.${key}`, label: 'overlayToggle', labelVars: { name: label }, overlay: key, toggle: true } as const)),
    ...OVERLAY_CUES.map(({ key }) => ({ id: `overlay.showNow.${key}`, label: 'overlayShowNow', labelVars: { name: overlayLabel(key) }, overlay: key })),
    ...OVERLAY_CUES.map(({ key }) => ({ id: `overlay.hold.${key}`, label: 'overlayHold', labelVars: { name: overlayLabel(key) }, overlay: key, toggle: true } as const)),
    { id: 'overlays.blackout', label: 'blackout', toggle: true },
    { id: 'overlays.gridTakeover', label: 'gridTakeover', toggle: true },
    { id: 'overlays.gridNextRow', label: 'gridNextRow' },
    { id: 'overlays.raceInfoTakeover', label: 'raceInfoTakeover', toggle: true },
    { id: 'overlays.boardTakeoverFire', label: 'boardTakeoverFire' },
    { id: 'overlays.driverCardVideoFire', label: 'driverCardVideoFire' },
    { id: 'strategy.fireStayedOut', label: 'fireStayedOut' },
    { id: 'pylon.dockNext', label: 'pylonDockNext' },
    { id: 'pylon.dockClear', label: 'pylonDockClear' },
    { id: 'pylon.stageResults', label: 'pylonStageResults' },
    { id: 'pylon.classAll', label: 'pylonClassAll', toggle: true },
    { id: 'pylon.classTop3', label: 'pylonClassTop3', toggle: true },
    { id: 'pylon.classFollowed', label: 'pylonClassFollowed', toggle: true },
    { id: 'pylon.classNext', label: 'pylonClassNext' },
    { id: 'champ.tableNext', label: 'champTableNext' },
    { id: 'champ.table.drivers', label: 'champTableDrivers' },
    { id: 'champ.table.teams', label: 'champTableTeams' },
    { id: 'champ.table.endurance', label: 'champTableEndurance' },
    { id: 'showcaller.toggle', label: 'showcallerToggle', toggle: true },
    { id: 'pitLane.open', label: 'pitLaneOpen', toggle: true },
    { id: 'pitLane.closed', label: 'pitLaneClosed', toggle: true },
    { id: 'pitLane.clear', label: 'pitLaneClear' },
    { id: 'zeb.safetyCarToggle', label: 'zebSafetyCarToggle', toggle: true },
    { id: 'zeb.greenFlag', label: 'zebGreenFlag' },
  ]),
];

// biome-ignore format: one command a line
const afterGenerated: readonly CommandDef[] = [
  ...commands('media', [
    { id: 'media.adBreak', label: 'adBreak' },
    { id: 'media.clearBumper', label: 'clearBumper' },
  ]),
  ...commands('app', [
    { id: 'app.reopenLastPanel', label: 'reopenLastPanel' },
    { id: 'app.commentatorView', label: 'commentatorView' },
  ]),
];

/** The commands that every installation has, whatever its settings. */
export const BASE_COMMANDS: readonly CommandDef[] = [...beforeGenerated, ...afterGenerated];

// ---- commands for the operator's own things ----

/** What a pop-out command does: show or hold a statistic, clear it, or switch the rotation. */
export type PopoutCommand = { id: string } & (
  | { kind: 'fire' | 'hold'; stat: PopoutStat }
  | { kind: 'clear' }
  | { kind: 'timed'; on: boolean }
);

/**
 * Showing and holding a statistic stand side by side, and what concerns no single statistic comes
 * last. `popoutDefs` keeps this order, so it also decides which of these commands claims a key
 * first. The rotation has two commands with fixed outcomes, so pressing one twice changes nothing
 * more.
 */
export const POPOUT_COMMANDS: readonly PopoutCommand[] = [
  ...popoutKeys.flatMap((stat): PopoutCommand[] => [
    { id: `popout.fire.${stat}`, kind: 'fire', stat },
    { id: `popout.hold.${stat}`, kind: 'hold', stat },
  ]),
  { id: 'popout.clear', kind: 'clear' },
  { id: 'popout.timedOn', kind: 'timed', on: true },
  { id: 'popout.timedOff', kind: 'timed', on: false },
];

/**
 * Built once on loading, since the statistics don't depend on settings. For 'fire' and 'clear' the
 * condition gives false, and spreading false adds nothing, so these commands have no `toggle`
 * field at all.
 */
const popoutDefs = commands(
  'popouts',
  POPOUT_COMMANDS.map((command) => ({
    id: command.id,
    label: popoutLabel(command),
    ...((command.kind === 'hold' || command.kind === 'timed') && { toggle: true }),
  })),
);

/**
 * Needs to be a function declaration: `popoutDefs` above calls it while the module loads, before a
 * `const` in this place would have a value.
 */
function popoutLabel(command: PopoutCommand): string {
  // The two kinds without a statistic leave first. After them the type is narrowed to 'fire' and
  // 'hold', and only there may `command.stat` be read.
  if (command.kind === 'clear') return 'popoutClear';
  if (command.kind === 'timed') return `popoutTimed.${command.on ? 'on' : 'off'}`;
  return `${command.kind === 'hold' ? 'popoutHold' : 'popoutFire'}.${command.stat}`;
}

/**
 * Spells the id for `stingDefs` and for callers elsewhere, so that both sides can't drift apart.
 */
export function stingCommandId(kind: StingKind): string {
  return `sting.${kind}`;
}

/**
 * Each kind has a label of its own instead of a variable in a shared one. No row has a `director`
 * call, so pages run the stings.
 */
const stingDefs = commands(
  'stings',
  STING_KINDS.map((kind) => ({ id: stingCommandId(kind), label: `stingFire.${kind}` })),
);

/** "take" also clears the other graphics of its screen region. */
export const CUSTOM_COMMANDS = ['show', 'hide', 'toggle', 'take'] as const;
export type CustomCommand = (typeof CUSTOM_COMMANDS)[number];

/**
 * The kind stands before the graphic's id and holds no dot, so everything after the second dot is
 * the id, whatever characters it has: `custom.take.g1`.
 */
export function customCommandId(kind: CustomCommand, graphicId: string): string {
  return `custom.${kind}.${graphicId}`;
}

/** The change to `features` that puts a graphic on air alone in its screen region. */
export function customTakePatch(
  features: SceneConfig['features'],
  graphicId: string,
  regionOf: (key: string) => RegionId | null | undefined,
): Record<string, boolean> {
  // Settings know graphics by a prefixed key, not by the bare id: 'a' becomes 'custom:a'.
  const taken = graphicKey(graphicId);
  const region = regionOf(taken);
  // A rival is on air, is an operator's graphic and shares the region. Built-in overlays have no
  // graphic id and so stay as they are. The test of `region` itself matters: without it, two
  // graphics that both have no region would compare as null with null, and taking one would clear
  // the other.
  const rivals = Object.keys(features).filter(
    (key) => features[key] && graphicIdOfKey(key) !== null && region && regionOf(key) === region,
  );
  // The taken graphic must come last. If it is on air already, it counts among its own rivals and
  // is first set to false; the later entry puts it back to true.
  return { ...Object.fromEntries(rivals.map((key) => [key, false])), [taken]: true };
}

/**
 * `graphicCommands` looks labels up by kind, so a kind added to `CUSTOM_COMMANDS` without a label
 * here fails the type check.
 */
const customLabels = {
  show: 'customShow',
  hide: 'customHide',
  toggle: 'customToggle',
  take: 'customTake',
} as const;

export interface NamedGraphic {
  id: string;
  name: string;
}

/**
 * Gives each graphic its four commands in a row, in the order of `CUSTOM_COMMANDS`: two graphics
 * make eight commands.
 */
export function graphicCommands(graphics: readonly NamedGraphic[]): CommandDef[] {
  // Graphics without an id are dropped, and repeated ids are merged so that no command id occurs
  // twice. A map keeps the first place but the last value: g1 "A", g2 "B", g1 "C" become g1 "C",
  // g2 "B".
  const known = new Map(graphics.filter(({ id }) => id).map((graphic) => [graphic.id, graphic]));
  const rows = [...known.values()].flatMap(({ id, name }) =>
    CUSTOM_COMMANDS.map(
      (kind): Row => ({
        id: customCommandId(kind, id),
        label: customLabels[kind],
        labelVars: { name },
        ...(kind === 'toggle' && { toggle: true }),
      }),
    ),
  );
  return commands('customGraphics', rows);
}

/**
 * Ids are both written and recognised with this prefix, and saved bindings contain it: another
 * spelling would cut those keys off from their groups.
 */
const cameraGroupPrefix = 'director.camGroup.';

/** A group that has a key keeps its command in sessions that lack the group, and when the simulator respells it. */
export function cameraGroupCommands(
  bindings: SceneConfig['hotkeyBindings'],
  groups: readonly CameraGroup[],
): CommandDef[] {
  // The groups that settings remember, by normalised name. Only the ids of the bindings count, not
  // their values, so a group whose binding is null keeps its command as well.
  const bound = new Map<string, { id: string; name: string }>();
  for (const id of Object.keys(bindings)) {
    const name = cameraGroupOf(id);
    // When settings hold two spellings of one group, the first wins: with `TV%201` before `tv1`,
    // both normalise to "tv1" and only the first id is offered.
    if (name && !bound.has(normaliseGroupName(name))) bound.set(normaliseGroupName(name), { id, name });
  }
  // Starts with the groups of this session, in the simulator's order. Those that only settings
  // know follow.
  const found = new Map<string, { id: string; name: string }>();
  for (const { name } of groups) {
    const key = normaliseGroupName(name);
    // Names that differ just in case, spaces or signs are one group: after "Pit Lane", "pit-lane"
    // is passed over.
    if (found.has(key)) continue;
    // The id comes from settings, the shown name from the simulator. With a key saved for
    // `director.camGroup.TV%201` and a group now called "TV1", the command keeps the old id, and
    // thus its key, but reads "TV1". A group without a binding gets a new id from its encoded
    // name.
    found.set(key, { id: bound.get(key)?.id ?? cameraGroupPrefix + encodeURIComponent(name), name });
  }
  // Groups missing from this session go by the name decoded from their id.
  for (const [key, command] of bound) if (!found.has(key)) found.set(key, command);
  return commands(
    'cameraGroups',
    [...found.values()].map(({ id, name }) => ({ id, label: 'camGroup', labelVars: { name } })),
  );
}

/** The camera group that the command names; none for other commands. */
export function cameraGroupOf(commandId: string): string | undefined {
  if (!commandId.startsWith(cameraGroupPrefix)) return undefined;
  // Decoding throws on a broken escape such as a lone "%". Ids come from saved settings, and one
  // bad entry must not stop the whole list of commands from being built.
  try {
    // The bare prefix leaves an empty name, which counts as no group.
    return decodeURIComponent(commandId.slice(cameraGroupPrefix.length)) || undefined;
  } catch {
    return undefined; // Not a name that this system wrote.
  }
}

/** All commands in force, in the order in which they claim keys. */
export function commandsFor(
  config: Pick<SceneConfig, 'hotkeyBindings' | 'sequences' | 'media'>,
  cameraGroups: readonly CameraGroup[] = [],
  graphics: readonly NamedGraphic[] = [],
): CommandDef[] {
  // Fixed commands come before those named by the session or the settings, so on a shared key the
  // fixed ones have the first claim. This is not the order of `COMMAND_GROUPS`: 'media', for one,
  // has entries in the middle and again at the end.
  return [
    ...beforeGenerated,
    ...popoutDefs,
    ...stingDefs,
    ...afterGenerated,
    ...cameraGroupCommands(config.hotkeyBindings, cameraGroups),
    ...commands(
      'sequences',
      config.sequences.map(({ id, name }) => ({
        id: `sequence.${id}`,
        label: 'sequenceFire',
        labelVars: { name },
      })),
    ),
    ...graphicCommands(graphics),
    ...commands(
      'media',
      config.media.items.map(({ id, name, role }) => ({
        id: `bumper.${id}`,
        label: role === 'sting' ? 'stingVideo' : 'bumperFire',
        labelVars: { name },
      })),
    ),
  ];
}

/** The call that the command makes now; none when a page of the control app has to run it. */
export function directorCallOf(
  command: CommandDef,
  config: Pick<SceneConfig, 'media'>,
): DirectorCall | undefined {
  // With a sting armed, the way back to live is a wipe, and pages play wipes.
  if (command.id === 'director.goLive' && config.media.liveSting.armed) return undefined;
  return command.director;
}

/**
 * Splits a replay speed into the value and the slow-motion flag that the 'speed' action expects,
 * both as text. Like `overlayLabel`, it is called by the tables above during loading and so must
 * stay a function declaration.
 */
function speedCall(speed: number): DirectorCall {
  const { v, slow } = replaySpeedArgs(speed);
  return { action: 'speed', params: { v: `${v}`, slow: `${slow}` } };
}

function overlayLabel(key: string): string {
  // A key that the registry doesn't know is shown as it is, so the label never lacks a name.
  return findOverlay(key)?.label ?? key;
}
