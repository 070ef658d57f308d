// Settings of the show that wait until the look goes on air. Only what was changed waits, so everything else stays as
// the running show has it.
import equal from 'fast-deep-equal';
import { LIVE_PATHS, withoutLive } from '#common/domain/scene/liveOnly.ts';
import { mergeSceneConfig, scenePatchTo } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { SceneStore } from '../../core/scene/sceneStore.ts';
import type { PendingPatch, StagedChanges } from '../state/look.ts';
import type { LookEditor } from './lookEditor.ts';
import { diffPaths, type Path, type PathChange, pathBelow, setAtPath, valueAt } from './paths.ts';

type Area = keyof StagedChanges;
type Waiting = PendingPatch & { readonly area: Area };

/** The configuration as it will be. */
export function withStaged(config: SceneConfig, staged: StagedChanges): SceneConfig {
  return mergeSceneConfig(config, stagedPatch(config, staged));
}

/** What is sent when the look goes on air; without fields there is nothing to send. */
export function stagedPatch(config: SceneConfig, staged: StagedChanges): ScenePatch {
  const next = waitingIn(staged).reduce<unknown>(
    (value, { path, value: changed }) => setAtPath(value, path, changed),
    config,
  ) as SceneConfig;
  const gone = Object.keys(config).filter((key) => !Object.hasOwn(next, key));
  return { ...scenePatchTo(config, next), ...Object.fromEntries(gone.map((key) => [key, null])) };
}

/** What waits when the patch does, too. Fires and holds belong to the running show: they are left out. */
export function stagePatch(
  config: SceneConfig,
  staged: StagedChanges,
  area: Area,
  patch: ScenePatch,
  from?: string,
): StagedChanges {
  const before = withStaged(config, staged);
  // What the configuration adapts by itself it adapts again on air.
  const changes = diffPaths(withoutLive(before), withoutLive(mergeSceneConfig(before, patch))).filter(
    ({ path }) => isNamed(patch, path),
  );
  if (changes.length === 0) return staged;
  const made = { area, ...(from !== undefined && { from }) };
  const waiting = changes.reduce((all, change) => withChange(all, change, made, config), waitingIn(staged));
  const inArea = (wanted: Area) => {
    const patches = waiting.filter((one) => one.area === wanted);
    return patches.length > 0 && { [wanted]: Object.fromEntries(patches.map(entryOf)) };
  };
  return { ...inArea('sting'), ...inArea('raceDay') };
}

function isNamed(patch: unknown, [key, ...rest]: Path): boolean {
  if (key === undefined || !isRecord(patch)) return true;
  return Object.hasOwn(patch, key) && isNamed(patch[key], rest);
}

function waitingIn(staged: StagedChanges): readonly Waiting[] {
  const areas: readonly Area[] = ['sting', 'raceDay'];
  return areas.flatMap((area) => Object.values(staged[area] ?? {}).map((patch) => ({ ...patch, area })));
}

function entryOf({ area: _, ...patch }: Waiting): readonly [string, PendingPatch] {
  return [JSON.stringify(patch.path), patch];
}

/** What is set back to what it was waits no more. */
function withChange(
  all: readonly Waiting[],
  { path, value }: PathChange,
  made: Pick<Waiting, 'area' | 'from'>,
  config: SceneConfig,
): readonly Waiting[] {
  const around = all.find((one) => pathBelow(path, one.path)?.length);
  if (around) {
    const inside = setAtPath(around.value, pathBelow(path, around.path) ?? [], value, around.path);
    const others = all.filter((one) => one !== around);
    return equal(inside, around.base) ? others : [...others, { ...around, value: inside }];
  }
  // Changes of parts of it become this one.
  const parts = all.filter((one) => pathBelow(one.path, path) !== null);
  const base = parts.reduce(
    (whole, part) => setAtPath(whole, pathBelow(part.path, path) ?? [], part.base, path),
    valueAt(config, path),
  );
  const others = all.filter((one) => !parts.includes(one));
  return equal(value, base)
    ? others
    : [...others, { path, base, value, ...made, ...(parts[0] && { area: parts[0].area }) }];
}

/**
 * For `SceneStoreContext`: all forms below it change the look in place of the show. `from`: the overlay whose settings
 * they are.
 */
export function createStagedScene(
  look: Pick<LookEditor, 'get' | 'subscribe' | 'stage'>,
  area: Area,
  onAir: SceneStore,
  from?: string,
): SceneStore {
  let last: {
    readonly config: SceneConfig;
    readonly staged: StagedChanges;
    readonly scene: SceneConfig;
  } | null = null;
  const stagedNow = () => {
    const { history, tried } = look.get();
    return (tried ?? history.now).staged;
  };
  return {
    read() {
      const [config, staged] = [onAir.read(), stagedNow()];
      if (last?.config !== config || last.staged !== staged) {
        last = { config, staged, scene: withStaged(config, staged) };
      }
      return last.scene;
    },
    subscribe(onChange) {
      const stops = [onAir.subscribe(onChange), look.subscribe(onChange)];
      return () => {
        for (const stop of stops) stop();
      };
    },
    change(patch, options) {
      const { staged } = look.get().history.now;
      look.stage(stagePatch(onAir.read(), staged, area, patch, from), shapeOf(patch));
      const live = livePart(patch);
      return live === null || onAir.change(live, options);
    },
  };
}

/** Whoever fires or holds something means the running show. */
function livePart(patch: ScenePatch): ScenePatch | null {
  const live = LIVE_PATHS.map((path) => path.split('.')).reduce<unknown>((part, path) => {
    const value = valueAt(patch, path);
    return value === undefined ? part : setAtPath(part, path, value);
  }, undefined);
  return (live as ScenePatch | undefined) ?? null;
}

/** The names of what it changes, without the values: changes of the same field in one go are one step. */
function shapeOf(patch: ScenePatch): string {
  return JSON.stringify(patch, (_, value) =>
    typeof value === 'object' && !Array.isArray(value) ? value : 0,
  );
}
