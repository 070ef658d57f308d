// What an operator, a hotkey or another machine may ask of the simulator beside plain camera cuts.
import { isPlaced } from '#common/domain/enums.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { exclusionTest } from '#common/domain/scene/excludedEntities.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Log } from '../lib/log.ts';
import type { SimShotImporter } from '../race/store/simShotImporter.ts';
import { TOGGLE_UI_KEY } from '../sim/constants.ts';
import type { KeyModifier, KeyPoster, SimDirector } from '../sim/types.ts';
import { adjacentInOrder, adjacentOnTrack } from './adjacentCars.ts';
import type { AppRuntime } from './contracts.ts';
import { createGoLive } from './goLive.ts';

export interface SimControlOptions {
  director: SimDirector;
  keys: KeyPoster;
  /** The latest state; null before the first. */
  state(): SimState | null;
  sceneConfig(): SceneConfig;
  shots: Pick<SimShotImporter, 'awaitShot'> | undefined;
  now: () => number;
  log: Log;
}

export type SimControls = Pick<
  AppRuntime,
  | 'goLive'
  | 'stopGoingLive'
  | 'resolveOnTrackAdjacent'
  | 'resolvePositionAdjacent'
  | 'resolveMyCar'
  | 'resolveSessionNum'
  | 'resolveCockpitGroup'
  | 'toggleSimUi'
  | 'setSimUi'
  | 'saveClip'
  | 'grabShot'
> & {
  isGoLiveStalled(): boolean;
  /** Whether the simulator refuses keys; warns of it once. */
  isKeyBlocked(): boolean;
};

/** Names of cameras in the car; "In-Car" and "in car" count too. */
const COCKPIT = /cockpit|onboard|driver|in.?car/i;

/**
 * State and scene config come in as functions and are read at each call, so the controls work on
 * the latest values. Before the first state the lookups answer null, and the session number is 0.
 */
export function createSimControls(options: SimControlOptions): SimControls {
  const { director, keys, state, sceneConfig, shots, now, log } = options;
  let wasBlocked = false;
  const goLive = createGoLive({
    director,
    replay: () => state()?.replay ?? null,
    now,
    onGaveUp: (framesToLive) =>
      log.warn(`[runtime] goLive gave up after 5 ticks (ftl=${framesToLive ?? 'n/a'})`),
  });

  /** The cars on air, and the focused one. */
  function shownField() {
    const field = state();
    if (!field) return null;
    const { excludedEntities } = sceneConfig();
    const { focusedCarIdx } = field;
    const isExcluded = exclusionTest(excludedEntities, field.cars);
    // The focused car stays even when it is excluded, because the neighbours are searched from its
    // place.
    const cars = field.cars.filter((car) => car.carIdx === focusedCarIdx || !isExcluded(car));
    return { cars, focusedCarIdx };
  }

  return {
    goLive: goLive.run,
    isGoLiveStalled: goLive.isStalled,
    resolveOnTrackAdjacent(direction) {
      const field = shownField();
      return field && adjacentOnTrack(field, direction);
    },
    resolvePositionAdjacent(direction) {
      const field = shownField();
      return field && adjacentInOrder(field, direction);
    },
    resolveMyCar() {
      const { cars = [], playerCarIdx = null } = state() ?? {};
      // Without a player's car the index is null and matches nobody; a car that has no place yet
      // isn't returned either.
      return cars.find((car) => car.carIdx === playerCarIdx && isPlaced(car.position)) ?? null;
    },
    resolveSessionNum: () => state()?.sessionNum ?? 0,
    resolveCockpitGroup() {
      const groups = state()?.cameraGroups ?? [];
      // The first group with a cockpit-like name wins, otherwise the first group there is; null
      // only when there are no groups.
      return (groups.find((group) => COCKPIT.test(group.name)) ?? groups[0])?.num ?? null;
    },
    toggleSimUi: () => keys.post(TOGGLE_UI_KEY),
    setSimUi: (hidden) => director.setSimUiHidden?.(hidden, state()?.camCameraState ?? null),
    saveClip() {
      const { clipHotkey } = sceneConfig();
      // Without a hotkey nothing is posted, and false tells the caller that no clip was asked for.
      if (!clipHotkey) return false;
      const modifiers: KeyModifier[] = ['ctrl', 'alt', 'shift'];
      keys.post(
        clipHotkey.vk,
        modifiers.find((modifier) => clipHotkey[modifier]),
      );
      // Read after the post, so that a refusal of this very key can show in the answer.
      return !keys.status().blocked;
    },
    grabShot({ hideUi = sceneConfig().autoShots.hideUi, moment }) {
      // Taken before the capture, so that the new picture can't be older than the time the
      // importer is given.
      const requestedAt = now();
      director.captureShot({ hideUi, camState: state()?.camCameraState ?? null });
      // Not awaited: the caller gets control back while the importer still waits for the picture.
      void shots?.awaitShot({ requestedAt, ...(moment && { moment }) });
    },
    isKeyBlocked() {
      const { blocked } = keys.status();
      // Warns only on the change to blocked. Later calls stay quiet until the keys have worked in
      // between, after which a new refusal is logged again.
      if (blocked && !wasBlocked) {
        log.warn(
          '[runtime] iRacing rejected a key post (UIPI / access-denied) — iRacing is running as administrator while QOR-TV is not. LIVE, Hide-UI, and race-admin chat commands (!yellow, !black, !dq) will not reach iRacing until QOR-TV is also run as administrator.',
        );
      }
      wasBlocked = blocked;
      return blocked;
    },
    stopGoingLive: goLive.stop,
  };
}
