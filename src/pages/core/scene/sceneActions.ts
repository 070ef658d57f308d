// What operators do with the show: each action is one change of the scene configuration. All return false when it could
// not be sent. Fires count upwards, so that every page notices a repeated one.
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import { isCueHeld, isOverlayCueKey, type OverlayCueKey, writeCue } from '#common/domain/control/cues.ts';
import type { OverlayCueMode } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { type FeatureMoment, featureSideEffects, isOverlayOn } from '#common/domain/scene/features.ts';
import type { DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { pylonPageAt } from '#common/domain/scene/ovalPylon/rotation.ts';
import { canFireTakeover } from '#common/domain/scene/partners/boardTakeover.ts';
import { presetPatch, withSavedPreset } from '#common/domain/scene/presets.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { Sequence } from '#common/domain/scene/sequences.ts';
import { serviceNow } from '../live/serviceClock.ts';
import { reachMilestone } from '../windows/trackUsage.ts';
import type { SceneStore } from './sceneStore.ts';

export interface LiveMoment extends FeatureMoment {
  readonly session: Pick<SessionPayload, 'subSessionId' | 'sessionNum'> | null;
  /** See `sessionKey`. */
  readonly sessionKey: string | null;
}

export type SceneActions = ReturnType<typeof createSceneActions>;
type Board = 'grid' | 'results' | 'podium' | 'standings';

export function createSceneActions({ read, change }: SceneStore, moment: () => LiveMoment) {
  function setFeatures(features: Readonly<Record<string, boolean>>): boolean {
    return change({ features, ...featureSideEffects(read(), features, moment()) });
  }

  function setFeatureManual(key: string, on: boolean): boolean {
    const sent = setFeatures({ [key]: on });
    if (sent) noteOnAir(on);
    return sent;
  }

  function cuePatch(key: OverlayCueKey, mode: OverlayCueMode): ScenePatch {
    return { overlayCues: writeCue(read(), key, mode, moment().sessionKey) };
  }

  /** The cue that keeps the board up, or none. */
  function boardPatch(key: string, on: boolean): ScenePatch {
    const features = { [key]: on };
    const patch: ScenePatch = { features, ...featureSideEffects(read(), features, moment()) };
    if (!isOverlayCueKey(key)) return patch;
    const isHeld = on && isCueHeld({ ...read(), features }, key, moment().sessionKey);
    return isHeld ? patch : { ...patch, ...cuePatch(key, on ? 'hold' : 'off') };
  }

  return {
    // ---- switches ----
    setFeature: (key: string, on: boolean) => setFeatures({ [key]: on }),
    setFeatures,
    /** Makes room for another graphic. Race information only loses its card: switched off it wouldn't come before the next race. */
    takeOff(keys: readonly string[]): boolean {
      const others = keys.filter((key) => key !== 'race-info');
      const features = Object.fromEntries(others.map((key) => [key, false]));
      return change({
        features,
        ...featureSideEffects(read(), features, moment()),
        ...(others.length < keys.length && { raceInfo: { active: false } }),
      });
    },
    /** For an operator's own press. */
    setFeatureManual,
    setGraphicVisible: (id: string, on: boolean) => setFeatureManual(graphicKey(id), on),
    /** The kill switch. */
    setOverlaysHidden: (hidden: boolean) => change({ overlaysHidden: hidden }),
    /** Brings up a board that else waits for its moment. */
    setOverlayOnAirNow(key: string, on: boolean): boolean {
      const sent = change(boardPatch(key, on));
      if (sent) noteOnAir(on);
      return sent;
    },
    /** Also lets the card through where its graphic is switched off. */
    setRaceInfoUp(on: boolean): boolean {
      const features = { 'race-info': true };
      const isLet = isOverlayOn(read(), 'race-info');
      const opened: ScenePatch =
        on && !isLet ? { features, ...featureSideEffects(read(), features, moment()) } : {};
      const sent = change({ ...opened, raceInfo: { ...opened.raceInfo, active: on } });
      if (sent) noteOnAir(on);
      return sent;
    },
    cueOverlay: (key: OverlayCueKey, mode: OverlayCueMode) => change(cuePatch(key, mode)),
    /** With the number of a finished session, the board shows that one in place of the live one. */
    fireWithSession(board: Board, on: boolean, sessionNum?: number | null): boolean {
      const { session } = moment();
      const pick =
        on && typeof sessionNum === 'number' && session
          ? { subSessionId: session.subSessionId, sessionNum }
          : null;
      const sent = change(sessionBoardPatch(board, on, pick));
      if (sent) noteOnAir(on);
      return sent;
    },

    // ---- the timing tower ----
    firePopout: (column: PopoutStat, holdSec?: number) =>
      change({
        leaderboard: {
          popout: {
            fire: {
              column,
              nonce: (read().leaderboard.popout.fire?.nonce ?? 0) + 1,
              ...(holdSec !== undefined && { holdSec }),
            },
          },
        },
      }),
    holdPopout: (column: PopoutStat | null) => change({ leaderboard: { popout: { held: column } } }),
    fireDock(kind: DockKind): boolean {
      // The service takes no fire from before the last one, even when the clock has been set back since.
      const nonce = Math.max(serviceNow(), (read().ovalPylon.dock.fire?.nonce ?? 0) + 1);
      return change({ ovalPylon: { dock: { fire: { kind, nonce } } } });
    },
    holdDock: (kind: DockKind | null) => change({ ovalPylon: { dock: { held: kind } } }),
    fireStageResults: () =>
      change({ ovalPylon: { resultsPane: { fire: (read().ovalPylon.resultsPane?.fire ?? 0) + 1 } } }),
    /** Stops on the page that is up, of so many. */
    pylonPause(pages: number): boolean {
      const { ovalPylon, leaderboard } = read();
      const pinnedPage = pylonPageAt(serviceNow(), ovalPylon.rotation, pages, leaderboard.cyclePageMs);
      return change({ ovalPylon: { rotation: { paused: true, pinnedPage } } });
    },
    /** Goes on with the page that is up. */
    pylonResume(): boolean {
      const { ovalPylon, leaderboard } = read();
      const anchorMs = serviceNow() - (ovalPylon.rotation.pinnedPage ?? 0) * leaderboard.cyclePageMs;
      return change({ ovalPylon: { rotation: { paused: false, pinnedPage: null, anchorMs } } });
    },
    pylonSelectPage: (page: number) =>
      change({ ovalPylon: { rotation: { paused: true, pinnedPage: page } } }),
    pylonReset: () =>
      change({ ovalPylon: { rotation: { paused: false, pinnedPage: null, anchorMs: serviceNow() } } }),

    // ---- partners ----
    fireBoardTakeover: () =>
      canFireTakeover(read()) && change({ boardTakeover: { fire: read().boardTakeover.fire + 1 } }),
    holdBoardTakeover: (on: boolean) => change({ boardTakeover: { held: on } }),
    fireMorvatTakeover: () => change({ morvat: { fire: read().morvat.fire + 1 } }),
    holdMorvatTakeover: (on: boolean) => change({ morvat: { held: on } }),
    fireQorPromo: () => change({ qorPromo: { fire: read().qorPromo.fire + 1 } }),
    holdQorPromo: (on: boolean) => change({ qorPromo: { held: on } }),
    fireDriverCardVideo: () =>
      change({ driverCard: { sponsorVideo: { fire: (read().driverCard.sponsorVideo?.fire ?? 0) + 1 } } }),
    /** How often each partner was on air in the session. */
    setPartnerImpressions: (counts: Readonly<Record<string, number>>, session: string) =>
      change({ partnerImpressions: counts, partnerImpressionsSession: session }),

    // ---- race ----
    deployZebSafetyCar: () =>
      change({ zebSafetyCar: { deployed: { since: serviceNow(), session: moment().sessionKey } } }),
    withdrawZebSafetyCar: () => change({ zebSafetyCar: { deployed: null } }),
    /** Also ends the safety car. */
    fireZebGreenFlag: () =>
      change({ zebSafetyCar: { deployed: null, green: read().zebSafetyCar.green + 1 } }),
    /** Calls the hot laps of qualifying; with `autoArm`, from now on by itself. */
    armQualifying: ({ autoArm }: { autoArm?: boolean } = {}) =>
      change({
        features: { 'hot-lap-cards': true },
        showcaller: { enabled: true, ...(autoArm !== undefined && { qualifying: { autoArm } }) },
      }),

    // ---- saved looks and sequences ----
    /** False also when the name can't be taken. */
    savePreset(name: string): boolean {
      const presets = withSavedPreset(read(), name);
      return presets !== undefined && change({ presets });
    },
    applyPreset(name: string): boolean {
      const patch = presetPatch(read(), name);
      return patch !== undefined && change(patch);
    },
    deletePreset: (name: string) =>
      change({ presets: read().presets.filter((preset) => preset.name !== name) }),
    saveSequence(sequence: Sequence): boolean {
      const { sequences } = read();
      const isKnown = sequences.some(({ id }) => id === sequence.id);
      const saved = sequences.map((one) => (one.id === sequence.id ? sequence : one));
      return change({ sequences: isKnown ? saved : [...sequences, sequence] });
    },
  };

  function sessionBoardPatch(
    board: Board,
    on: boolean,
    pick: { subSessionId: number; sessionNum: number } | null,
  ): ScenePatch {
    if (board === 'grid') {
      const whileSessionNum = moment().session?.sessionNum ?? 0;
      const sourcePick = pick && { ...pick, whileSessionNum };
      return { features: { grid: on }, grid: { active: on, sourcePick } };
    }
    // The other board's finished session must not come back over the race once this one leaves.
    if (board === 'results') {
      const results = { sourcePick: pick, round: 'live', ...(pick && { sessionLatch: null }) } as const;
      return { ...boardPatch('results', on), results, ...(on && { podium: { sourcePick: null } }) };
    }
    const key = board === 'podium' ? 'podium' : 'series-standings';
    const results = on && board === 'podium' && { results: { sourcePick: null } };
    return { ...boardPatch(key, on), podium: { sourcePick: pick }, ...results };
  }
}

function noteOnAir(on: boolean): void {
  if (on) reachMilestone('overlay_on_air');
}
