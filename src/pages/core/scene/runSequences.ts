// What fired and ended sequences change in the scene configuration, and how it was before.
import { isCueHeld, isOverlayCueKey } from '#common/domain/control/cues.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { type FeatureMoment, featureSideEffects } from '#common/domain/scene/features.ts';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import type { LayoutSnapshot } from '#common/domain/scene/layoutSnapshot.ts';
import { mergeSceneConfig, scenePatchTo } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { Sequence, SequenceMove } from '#common/domain/scene/sequences.ts';

export type SequenceStep =
  /** `before`: how it was when these were last fired without being ended since. */
  | { readonly ids: readonly string[]; readonly before?: LayoutSnapshot | null }
  | { readonly undo: LayoutSnapshot }
  /** Ends what these commands hold on air. */
  | { readonly release: readonly string[] };

export interface SequenceRun {
  readonly patch: ScenePatch;
  /** For each step, how to put back what it changed; null for those that end something. */
  readonly frames: readonly (LayoutSnapshot | null)[];
  /** Commands for the control window to run, once this fire's nonce is in the configuration. */
  readonly commands: readonly string[];
  readonly nonce: number;
}

/** Null when nothing is to be done. The overlays of `keepUp` are not switched off. */
export function runSequences(
  config: SceneConfig,
  steps: readonly SequenceStep[],
  moment: FeatureMoment,
  keepUp: ReadonlySet<string> = new Set(),
): SequenceRun | null {
  let now = config;
  const moves = new Map<string, SequenceMove>();
  const commands: string[] = [];
  const frames: (LayoutSnapshot | null)[] = [];
  let isEmpty = true;

  for (const step of steps) {
    const change = changeOf(now, step, keepUp);
    if (!change) {
      frames.push(null);
      continue;
    }
    isEmpty = false;
    frames.push('ids' in step ? joinFrames(step.before, frameBefore(now, change)) : null);
    for (const move of change.moves) moves.set(move.key, move);
    if ('ids' in step) commands.push(...change.commands);
    now = mergeSceneConfig(now, {
      features: change.features,
      layout: change.layout,
      ...('ids' in step ? {} : releasedHolds(now, change.commands)),
    });
  }
  if (isEmpty) return null;

  const nonce = (config.sequenceFire?.nonce ?? 0) + 1;
  const switched = Object.fromEntries(
    Object.entries(now.features).filter(([key, on]) => (config.features[key] ?? false) !== on),
  );
  const patch: ScenePatch = {
    ...(Object.keys(switched).length > 0 && {
      features: switched,
      ...featureSideEffects(config, switched, moment),
    }),
    ...scenePatchTo(config, { layout: now.layout, overlayCues: now.overlayCues }),
    ...(now.leaderboard !== config.leaderboard && { leaderboard: { popout: { held: null } } }),
    sequenceFire: { moves: [...moves.values()], nonce },
  };
  return { patch, frames, commands, nonce };
}

interface Change {
  readonly features: Readonly<Record<string, boolean>>;
  readonly layout: Readonly<Record<string, LayoutBox>>;
  readonly moves: readonly SequenceMove[];
  readonly commands: readonly string[];
}

function changeOf(config: SceneConfig, step: SequenceStep, keepUp: ReadonlySet<string>): Change | null {
  if ('undo' in step) {
    const { features, layout, moves, commands } = step.undo;
    const boxes = Object.entries(layout).map(([key, box]) => [key, moved(config.layout[key], box)]);
    return { features, layout: Object.fromEntries(boxes), moves, commands };
  }
  if ('release' in step) return { features: {}, layout: {}, moves: [], commands: step.release };
  const fired = step.ids.flatMap((id) => config.sequences.find((one) => one.id === id) ?? []);
  return fired.length > 0 ? firedChange(config, fired, keepUp) : null;
}

function firedChange(config: SceneConfig, fired: readonly Sequence[], keepUp: ReadonlySet<string>): Change {
  const features: Record<string, boolean> = {};
  const layout: Record<string, LayoutBox> = {};
  if (fired.some(({ hideOthers }) => hideOthers)) {
    const shown = new Set(fired.flatMap(({ shows }) => shows));
    const all = [...overlayRegistry.map(({ key }) => key), ...Object.keys(config.features)];
    for (const key of all) if (!shown.has(key) && !keepUp.has(key)) features[key] = false;
  }
  for (const { shows, hides, moves } of fired) {
    for (const key of shows) features[key] = true;
    for (const key of hides) if (!keepUp.has(key)) features[key] = false;
    for (const move of moves) layout[move.key] = moved(layout[move.key] ?? config.layout[move.key], move);
  }
  return {
    features,
    layout,
    moves: fired.flatMap(({ moves }) => moves),
    commands: [...new Set(fired.flatMap(({ commands = [] }) => commands))],
  };
}

function moved(box: LayoutBox | undefined, { x, y, scale }: LayoutBox): LayoutBox {
  return { ...box, x, y, scale: scale ?? box?.scale };
}

/** Only what really changes, so that ending the sequence doesn't bring back what was on already and has gone since. */
function frameBefore(config: SceneConfig, change: Change): LayoutSnapshot {
  const features = Object.entries(change.features)
    .map(([key, on]) => [key, config.features[key] ?? false, on] as const)
    .filter(([, before, on]) => before !== on);
  const places = Object.keys(change.layout).map((key) => {
    const { x = 0, y = 0, scale = 1 } = config.layout[key] ?? {};
    return [key, { x, y, scale }] as const;
  });
  const layout = Object.fromEntries(places);
  return {
    features: Object.fromEntries(features.map(([key, before]) => [key, before])),
    layout,
    moves: change.moves.map((move) => ({ ...move, ...layout[move.key] })),
    commands: change.commands,
  };
}

/** The older state wins: it is the one to go back to. */
export function joinFrames(before: LayoutSnapshot | null | undefined, frame: LayoutSnapshot): LayoutSnapshot {
  if (!before) return frame;
  const moves = frame.moves.filter(({ key }) => !Object.hasOwn(before.layout, key));
  return {
    features: { ...frame.features, ...before.features },
    layout: { ...frame.layout, ...before.layout },
    moves: [...before.moves, ...moves],
    commands: [...new Set([...before.commands, ...frame.commands])],
  };
}

const CUE_HOLD = 'overlay.hold.';
const POPOUT_HOLD = 'popout.hold.';

/** Not one that only runs commands which are over at once: each press runs them. */
export function canBeEnded(one: Sequence): boolean {
  const { shows, hides, moves, hideOthers, commands = [], autoAdvance, offSequenceId } = one;
  const changesPicture = hideOthers || [shows, hides, moves].some((list) => list.length > 0);
  const holds = commands.some((id) => id.startsWith(CUE_HOLD) || id.startsWith(POPOUT_HOLD));
  return changesPicture || holds || autoAdvance !== undefined || offSequenceId !== undefined;
}

/** Of the commands that a sequence ran, only holds last longer than it and must be let go. */
function releasedHolds(config: SceneConfig, commands: readonly string[]): ScenePatch {
  const cues = commands
    .filter((id) => id.startsWith(CUE_HOLD))
    .map((id) => id.slice(CUE_HOLD.length))
    .filter((key) => isOverlayCueKey(key) && isCueHeld(config, key));
  const { held } = config.leaderboard.popout;
  return {
    overlayCues: Object.fromEntries(cues.map((key) => [key, null])),
    ...(held !== null &&
      commands.includes(`${POPOUT_HOLD}${held}`) && { leaderboard: { popout: { held: null } } }),
  };
}
