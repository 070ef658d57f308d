// What the operator sets by hand: the look, the configuration and the names.

import { refreshExcludedEntities } from '#common/domain/scene/excludedEntities.ts';
import { keepLatestFullPicture } from '#common/domain/scene/fullPicture.ts';
import { guardSceneConfig } from '#common/domain/scene/guard.ts';
import type { LayoutSnapshot } from '#common/domain/scene/layoutSnapshot.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { refusedSettings } from '#common/domain/scene/refusedSettings.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sceneInLook } from '#common/domain/scene/sceneInLook.ts';
import { clearStaleSourcePicks } from '#common/domain/scene/sourcePicks.ts';
import { readThemeState } from '#common/domain/themes/readThemeState.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { completeThemePatch } from '#common/domain/themes/themePatch.ts';
import type { TrackCorner } from '#common/domain/tracks.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import type { RaceModel } from '../../race/model/raceModel.ts';
import type { HubOptions, OverlayHub } from '../contracts.ts';
import { createGridCheck } from './gridCheck.ts';
import type { HubState } from './hubState.ts';
import { createStingHold } from './stingHold.ts';
import { createWeatherBannerHold } from './weatherBannerHold.ts';

/**
 * The three id-keyed name and colour setters share one rule: null or a blank string takes the
 * entry out again, so there is no separate call for clearing.
 */
export interface OperatorState extends Pick<OverlayHub, 'setTheme' | 'setSceneConfig' | 'setChampionship'> {
  setSeriesName(id: number, name: string | null): void;
  setClassName(id: number, name: string | null): void;
  setClassColor(id: number, color: string | null): void;
  setTrackCorners(id: number, corners: TrackCorner[] | null): void;
  setSequenceState(id: string, frame: LayoutSnapshot | null, holdMs?: number): void;
  stop(): void;
}

/**
 * Builds the desk around one shared HubState. Options that hold forwardClientMessage make this
 * machine a receiver: it still merges and guards a scene patch, but leaves out the checks on
 * exclusions, source picks, grid and full picture, and it doesn't run the weather hold.
 */
export function createOperatorState(
  state: HubState,
  publisher: RaceModel,
  options: HubOptions,
): OperatorState {
  const isReceiver = options.forwardClientMessage !== undefined;
  const gridFireRefused = createGridCheck(state, publisher, options.log);
  const weatherHold = createWeatherBannerHold(() =>
    setSceneConfig({ features: { 'weather-banner': false } }, { source: 'weather-banner' }),
  );
  // The sending machine ends those that it knows.
  const stingHold = createStingHold(
    isReceiver ? options.resolveOwnGraphic : options.resolveGraphicDoc,
    (key) => {
      // A receiver sends the switch-off as a message and leaves its own config alone. Elsewhere it
      // goes through setSceneConfig, so the hold is shown the key switched off and drops its
      // timer.
      const config = { features: { [key]: false } };
      if (options.forwardClientMessage) options.forwardClientMessage({ kind: 'setSceneConfig', config });
      else setSceneConfig(config, { source: 'sting' });
    },
  );
  // Runs after every stored config. Receivers return here because their sting hold follows
  // state.onChange instead, which also reports configs that didn't pass through storeSceneConfig.
  const followHolds = (config: SceneConfig) => {
    if (isReceiver) return;
    weatherHold.follow(config);
    stingHold.follow(config);
  };
  // A banner or sting that is already on in the starting config needs its timer, too, and no
  // change would come to start it.
  followHolds(state.meta.sceneConfig);
  if (isReceiver) state.onChange(({ sceneConfig }) => stingHold.follow(sceneConfig));
  // Kept by path for as long as this desk lives: a control that sends the same refused value many
  // times is logged once, and so is a second, different value for that path.
  const toldRefused = new Set<string>();

  // Doesn't republish: the caller does that once, when all its changes are in. That lets setTheme
  // store a theme and a config and still send them together.
  function storeSceneConfig(sceneConfig: SceneConfig) {
    state.set({ sceneConfig });
    followHolds(sceneConfig);
    publisher.setMode(sceneConfig.updateMode);
    options.onSceneConfigChange?.(sceneConfig);
  }

  /** "Keep the simulator's places" holds for one championship. */
  function withFreshExclusions(config: SceneConfig): SceneConfig {
    // Reads the championship id from the state, so setChampionship must store the new id before it
    // calls this.
    const excludedEntities = refreshExcludedEntities(
      config.excludedEntities,
      state.meta.championshipId || null,
    );
    // The same object comes back when nothing changed. setChampionship compares by identity to
    // decide whether there is anything to store.
    return excludedEntities === config.excludedEntities ? config : { ...config, excludedEntities };
  }

  /** Who asked believes that it has happened. */
  function tellRefused(patch: object, merged: SceneConfig, source: string) {
    for (const { path, asked, kept } of refusedSettings(patch, merged)) {
      if (toldRefused.has(path)) continue;
      toldRefused.add(path);
      options.log.warn('[scene] a value is not taken', {
        ...{ path, source, asked: shortJson(asked), kept: shortJson(kept) },
      });
    }
  }

  // Merges the patch, logs what the merge did not take, then lets the guard and the desk's own
  // checks adjust the result. As tellRefused runs before the guard, a value altered by the guard
  // or the grid check isn't logged there.
  function setSceneConfig(
    patch: object,
    { source = 'main', forceGrid = false }: { source?: string; forceGrid?: boolean } = {},
  ) {
    const previous = state.meta.sceneConfig;
    const merged = mergeSceneConfig(previous, patch);
    tellRefused(patch, merged, source);
    let next = guardSceneConfig(previous, merged);
    if (!isReceiver) {
      // The session picked for an earlier showing must not vouch for this grid.
      next = clearStaleSourcePicks(previous, withFreshExclusions(next), patch);
      // Checked just on the step from off to on: a patch to a grid that is already running goes
      // through without asking again.
      if (next.grid.active && !previous.grid.active && gridFireRefused(next, forceGrid)) {
        // Left switched on, it would look as if it were still to come.
        const { grid = false } = previous.features;
        // Takes back the start alone; the rest of the patch stands. With the grid off before, a
        // patch of grid.active true and features.grid true ends as active false and features.grid
        // false.
        next = { ...next, grid: { ...next.grid, active: false }, features: { ...next.features, grid } };
      }
      next = keepLatestFullPicture(previous, next);
      // Compared after the refusal, so a start that was turned down leaves no line saying that the
      // grid is on.
      if (next.grid.active !== previous.grid.active) {
        options.log.info(`[grid] starting grid ${next.grid.active ? 'on' : 'off'} (by ${source})`);
      }
    }
    storeSceneConfig(next);
    state.republish();
  }

  return {
    setTheme(patch) {
      // Both are read before the new theme is stored, since sceneInLook needs the theme id that
      // the scene was styled for until now.
      const { theme: previous, sceneConfig } = state.meta;
      const change = completeThemePatch(patch, previous);
      const theme = mergeTheme(previous, change);
      // Variants are handed over just when the change names them, and then as mergeTheme read
      // them, not as they were sent.
      const styled = sceneInLook(sceneConfig, previous.themeId, {
        themeId: theme.themeId,
        ...(change.sceneVariants !== undefined && { sceneVariants: theme.sceneVariants }),
      });
      state.set({ theme });
      options.onThemeChange?.(theme);
      if (styled !== sceneConfig) storeSceneConfig(styled);
      state.republish();
    },

    setSceneConfig,

    setChampionship(championship, all, entriesClosed = false, id = '') {
      state.set({
        championship,
        championshipsAll: all,
        championshipEntriesClosed: entriesClosed,
        championshipId: id,
      });
      if (isReceiver) return;
      const config = withFreshExclusions(state.meta.sceneConfig);
      if (config === state.meta.sceneConfig) return;
      storeSceneConfig(config);
      state.republish();
    },

    setSeriesName(id, name) {
      // Written this way round so that NaN is turned away as well; a test for id <= 0 would let it
      // in.
      if (!(id > 0)) return;
      const seriesNames = withEntry(state.meta.seriesNames, id, name?.trim());
      state.set({ seriesNames });
      options.onSeriesNamesChange?.(seriesNames);
      state.republish();
    },
    setClassName(id, name) {
      const classNames = withEntry(state.meta.classNames, id, name?.trim());
      state.set({ classNames });
      options.onClassNamesChange?.(classNames);
      state.republish();
    },
    setClassColor(id, color) {
      const classColors = withEntry(state.meta.classColors, id, color?.trim());
      state.set({ classColors });
      options.onClassColorsChange?.(classColors);
      state.republish();
    },
    setTrackCorners(id, corners) {
      if (!(id > 0)) return;
      // An empty list counts as a value and is stored. Null alone removes the track's entry.
      const trackCorners = withEntry(state.meta.trackCorners, id, corners);
      state.set({ trackCorners });
      options.onTrackCornersChange?.(trackCorners);
      state.republish();
    },
    setSequenceState(id, frame, holdMs) {
      // In the order in which they came on: the last end must leave the picture as before the first.
      const active = new Map(state.meta.activeSequences.map((sequence) => [sequence.id, sequence]));
      // Setting an id that is already there keeps its place in the Map, so a new frame doesn't
      // move a sequence to the end. With holdMs 3000 at time 10000, endsAt is 13000; without
      // holdMs the key is left out.
      if (frame) active.set(id, { id, frame, ...(holdMs !== undefined && { endsAt: Date.now() + holdMs }) });
      else active.delete(id);
      state.publish({ activeSequences: [...active.values()] });
    },
    stop() {
      weatherHold.stop();
      stingHold.stop();
    },
  };
}

/**
 * JSON.stringify gives undefined for undefined, hence the optional call. The cut keeps a large
 * refused value from filling the log.
 */
const shortJson = (value: unknown) => JSON.stringify(value)?.slice(0, 200);

/** The map without the entry when there is nothing to hold. */
function withEntry<T>(
  map: Readonly<Record<number, T>>,
  id: number,
  value: T | null | undefined,
): Record<number, T> {
  // Builds a new object and leaves the given map as it was, so whoever still holds the earlier one
  // sees no change.
  const { [id]: _old, ...others } = map;
  return value ? { ...others, [id]: value } : others;
}

function mergeTheme(previous: ThemeState, patch: Readonly<Record<string, unknown>>): ThemeState {
  // The patch is laid over the previous theme before reading, so fields that it doesn't name keep
  // their values. If slotStates was sent but can't be read, the result holds an empty object
  // instead of no key.
  const theme = readThemeState({ ...previous, ...patch });
  // What can't be used still says that something was set.
  const cleared = {
    ...(patch.slotStates !== undefined && !theme.slotStates && { slotStates: {} }),
    ...(patch.sessionStripFollowsStrip !== undefined &&
      theme.sessionStripFollowsStrip === undefined && { sessionStripFollowsStrip: false }),
  };
  return keepSame(previous, { ...theme, ...cleared });
}
