// Which sequences are on, one upon the other: each keeps how the picture was below it. Whatever ends or comes up again, those
// above it keep what they show, and the last end leaves the picture as it was before the first.
import { isCueHeld, isOverlayCueKey } from '#common/domain/control/cues.ts';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { type FeatureMoment, featureSideEffects } from '#common/domain/scene/features.ts';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import type { LayoutSnapshot } from '#common/domain/scene/layoutSnapshot.ts';
import { mergeSceneConfig, scenePatchTo } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { Sequence, SequenceMove } from '#common/domain/scene/sequences.ts';

/** A sequence that is on. */
export interface Fire {
  readonly id: string;
  /** What its end puts back. */
  readonly frame: LayoutSnapshot;
}

export interface Pile {
  readonly config: SceneConfig;
  /** The last one that came up stands last. */
  readonly fires: readonly Fire[];
  /** What moves on the way there. */
  readonly moves: readonly SequenceMove[];
  /** What comes back without being shown. */
  readonly resting: readonly string[];
}

const nothing: LayoutSnapshot = { features: {}, layout: {}, moves: [], commands: [], resting: [] };

/** `beside`: overlays that "hide others" leaves up. Those of `keepUp` are switched off by nothing. */
export function withFire(
  pile: Pile,
  sequence: Sequence,
  beside: ReadonlySet<string>,
  keepUp: ReadonlySet<string>,
): Pile {
  // One that is on already comes to the top and still ends as it began.
  const { below, owed } = taken(pile, sequence.id);
  return fired(below, sequence, owed, beside, keepUp);
}

export function withoutFire(pile: Pile, id: string): Pile {
  const { below, owed } = taken(pile, id);
  return below === pile ? pile : putBack(below, owed);
}

function putBack(pile: Pile, { features, layout, moves, commands, resting }: LayoutSnapshot): Pile {
  const config = mergeSceneConfig(pile.config, {
    ...switchedTo(features, resting),
    layout: placed(pile.config, layout),
  });
  return {
    config: mergeSceneConfig(config, releasedHolds(config, commands)),
    fires: pile.fires,
    moves: [...pile.moves, ...moves],
    resting: [...pile.resting, ...resting],
  };
}

/** With what is shown by it: another sequence may come up in the same change, and put that back later. */
function switchedTo(features: LayoutSnapshot['features'], resting: readonly string[] = []): ScenePatch {
  const run = (key: string) =>
    features[key] === undefined ? {} : { active: features[key] && !resting.includes(key) };
  return { features, grid: run('grid'), raceInfo: run('race-info') };
}

/** The next one takes over the picture as it is, and in the end puts back what the first one found. */
export function withNext(pile: Pile, { id, commands = [] }: Sequence, next: Sequence): Pile {
  const { below, owed } = taken(pile, id);
  const config = mergeSceneConfig(below.config, releasedHolds(below.config, commands));
  const again = taken({ ...below, config }, next.id);
  const found = joined({ ...owed, commands: [] }, again.owed);
  return fired(again.below, next, found, new Set(next.shows), new Set());
}

/** What makes the picture of the configuration that of the pile. */
export function patchToPile(
  config: SceneConfig,
  pile: Pile,
  moment: FeatureMoment,
  nonce: number,
): ScenePatch {
  const { features, layout, overlayCues, leaderboard } = pile.config;
  const switched = Object.fromEntries(
    Object.entries(features).filter(([key, on]) => (config.features[key] ?? false) !== on),
  );
  const started = Object.fromEntries(
    Object.entries(switched).filter(([key, on]) => !on || !pile.resting.includes(key)),
  );
  const moves = new Map(pile.moves.map((move) => [move.key, move]));
  return {
    ...(Object.keys(switched).length > 0 && {
      features: switched,
      ...featureSideEffects(config, started, moment),
    }),
    ...scenePatchTo(config, { layout, overlayCues }),
    ...(leaderboard !== config.leaderboard && { leaderboard: { popout: { held: null } } }),
    sequenceFire: { moves: [...moves.values()], nonce },
  };
}

/** Not one that only runs commands which are over at once: each press runs them. */
export function canBeEnded(one: Sequence): boolean {
  const { shows, hides, moves, hideOthers, commands = [], autoAdvance, offSequenceId } = one;
  const changesPicture = hideOthers || [shows, hides, moves].some((list) => list.length > 0);
  const holds = commands.some((id) => id.startsWith(CUE_HOLD) || id.startsWith(POPOUT_HOLD));
  return changesPicture || holds || autoAdvance !== undefined || offSequenceId !== undefined;
}

function fired(
  { config, fires, moves, resting }: Pile,
  sequence: Sequence,
  owed: LayoutSnapshot,
  beside: ReadonlySet<string>,
  keepUp: ReadonlySet<string>,
): Pile {
  const { id, shows, hides, hideOthers, commands = [] } = sequence;
  const others = hideOthers
    ? [...overlayRegistry.map(({ key }) => key), ...Object.keys(config.features)]
    : [];
  const off = [...others.filter((key) => !beside.has(key)), ...hides].filter((key) => !keepUp.has(key));
  const features = Object.fromEntries([
    ...off.map((key) => [key, false] as const),
    ...shows.map((key) => [key, true] as const),
  ]);
  const boxes = sequence.moves.map((move) => [move.key, move] as const);
  const layout = placed(config, Object.fromEntries(boxes));
  const next = {
    config: mergeSceneConfig(config, { ...switchedTo(features), layout }),
    fires,
    moves: [...moves, ...sequence.moves],
    resting: resting.filter((key) => !shows.includes(key)),
  };
  // It is over at once, and nobody could put back later what the one before it owes.
  if (!canBeEnded(sequence)) return putBack(next, owed);
  const frame = joined(
    owed,
    frameBefore(config, { ...nothing, features, layout, moves: sequence.moves, commands }),
  );
  return { ...next, fires: [...fires, { id, frame }] };
}

/** Only what really changes, so that ending the sequence doesn't bring back what was on already and has gone since. */
function frameBefore(config: SceneConfig, change: LayoutSnapshot): LayoutSnapshot {
  const features = Object.fromEntries(
    Object.entries(change.features).flatMap(([key, on]) => {
      const before = config.features[key] ?? false;
      return before === on ? [] : [[key, before] as const];
    }),
  );
  const places = Object.keys(change.layout).map((key) => {
    const { x = 0, y = 0, scale = 1 } = config.layout[key] ?? {};
    return [key, { x, y, scale }] as const;
  });
  const layout = Object.fromEntries(places);
  const moves = change.moves.map((move) => ({ ...move, ...layout[move.key] }));
  const runs = { grid: config.grid.active, 'race-info': config.raceInfo.active };
  const resting = Object.entries(runs).flatMap(([key, isShown]) => (features[key] && !isShown ? key : []));
  return { features, layout, moves, commands: change.commands, resting };
}

/** The older state wins: it is the one to go back to. */
function joined(before: LayoutSnapshot, frame: LayoutSnapshot): LayoutSnapshot {
  const moves = frame.moves.filter(({ key }) => !Object.hasOwn(before.layout, key));
  return {
    features: { ...frame.features, ...before.features },
    layout: { ...frame.layout, ...before.layout },
    moves: [...before.moves, ...moves],
    commands: [...new Set([...before.commands, ...frame.commands])],
    resting: [...before.resting, ...frame.resting.filter((key) => !Object.hasOwn(before.features, key))],
  };
}

/** Takes one out. What those above it hold waits for their end; `owed` is the rest, to be put back. */
function taken(pile: Pile, id: string): { readonly below: Pile; readonly owed: LayoutSnapshot } {
  const at = pile.fires.findIndex((fire) => fire.id === id);
  const frame = pile.fires[at]?.frame;
  if (!frame) return { below: pile, owed: nothing };
  const fires = pile.fires.toSpliced(at, 1);
  const above = fires.slice(at);
  const frames = above.map((fire) => fire.frame);

  const features: Record<string, boolean> = {};
  for (const [key, before] of Object.entries(frame.features)) {
    const wishes = above.map((fire) => wishFor(key, pile.config, fire));
    const heir = wishes.findIndex((wish) => wish !== undefined);
    const known = frames[heir];
    if (known) {
      const { [key]: _old, ...others } = known.features;
      const features = wishes[heir] === before ? others : { ...others, [key]: before };
      const resting = [...known.resting, ...frame.resting.filter((one) => one === key)];
      frames[heir] = { ...known, features, resting };
    }
    const wish = wishes.findLast((one) => one !== undefined);
    if (wish !== (pile.config.features[key] ?? false)) features[key] = before;
  }

  const layout: Record<string, LayoutSnapshot['layout'][string]> = {};
  for (const [key, box] of Object.entries(frame.layout)) {
    const heir = frames.findIndex((other) => Object.hasOwn(other.layout, key));
    const known = frames[heir];
    if (known) {
      const moves = known.moves.map((move) => (move.key === key ? { ...move, ...box } : move));
      frames[heir] = { ...known, layout: { ...known.layout, [key]: box }, moves };
    } else layout[key] = box;
  }

  const left = above.map((fire, index) => {
    const known = frames[index];
    return known && known !== fire.frame ? { ...fire, frame: known } : fire;
  });
  return {
    below: { ...pile, fires: [...fires.slice(0, at), ...left] },
    owed: {
      features,
      layout,
      moves: frame.moves.filter(({ key }) => Object.hasOwn(layout, key)),
      commands: frame.commands.filter((command) => !frames.some((other) => other.commands.includes(command))),
      resting: frame.resting.filter((key) => Object.hasOwn(features, key)),
    },
  };
}

/** Whether it wants that overlay on or off; undefined: it leaves it as it is. */
function wishFor(key: string, { sequences }: SceneConfig, { id }: Fire): boolean | undefined {
  const one = sequences.find((sequence) => sequence.id === id);
  if (one?.shows.includes(key)) return true;
  return one?.hideOthers || one?.hides.includes(key) ? false : undefined;
}

function placed(config: SceneConfig, boxes: Readonly<Record<string, LayoutBox>>) {
  const moved = Object.entries(boxes).map(([key, { x, y, scale }]) => {
    const box = config.layout[key];
    return [key, { ...box, x, y, scale: scale ?? box?.scale }] as const;
  });
  return Object.fromEntries(moved);
}

const CUE_HOLD = 'overlay.hold.';
const POPOUT_HOLD = 'popout.hold.';

/** Of the commands that a sequence ran, only holds last longer than it and must be let go. */
export function releasedHolds(config: SceneConfig, commands: readonly string[]): ScenePatch {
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
