// A published design in an overlay's place follows the operator's settings of that overlay.

import { listLimits, motionLimits } from '#common/document/format/limits.ts';
import { battleThresholds } from '#common/domain/scene/battleCard.ts';
import { studioApplyOn } from '#common/domain/scene/features.ts';
import { pitPopupConfig } from '#common/domain/scene/pitPopup.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';

/**
 * A missing key means that the design keeps its own value there, so an empty object leaves the
 * whole design as it is.
 */
export interface DesignSettings {
  /** From which gap on there is a battle. */
  readonly battleGapSec?: number;
  /**
   * True or absent, never false, because the mere presence of a key makes patchDesign walk the
   * design.
   */
  readonly pitClassPosition?: true;
  readonly pitHoldMs?: number;
  readonly pitMaxCards?: number;
  readonly bestLapRows?: number;
}

/**
 * Worked out once from the default scene config. It serves two comparisons: whether the operator's
 * gap differs at all, and which tests in a design still carry the usual gap.
 */
const usualGapSec = battleThresholds(defaultSceneConfig).engage;

/** What differs from how designs are made. */
export function designSettings(config: SceneConfig, sceneKey: string): DesignSettings {
  switch (sceneKey) {
    case 'battle':
    case 'battle-card': {
      const { engage } = battleThresholds(config);
      return engage === usualGapSec ? {} : { battleGapSec: engage };
    }
    case 'pit-popup': {
      const { positionMode, holdSec, maxCards } = pitPopupConfig(config);
      // Spreading false adds no key. The class position follows positionMode alone, while the hold
      // and the card count also need the studioApply switch of pit-popup. A holdSec of 2.5 becomes
      // 2500 ms before it is clamped to the limits for designs.
      return {
        ...(positionMode === 'class' && { pitClassPosition: true }),
        ...(studioApplyOn(config, 'pit-popup') && {
          pitHoldMs: clamp(Math.round(holdSec * 1000), ...motionLimits.visibleHoldMs),
          pitMaxCards: maxCards,
        }),
      };
    }
    case 'fastest-lap':
      // Rows matter only in board mode; in other modes a best-lap list keeps the length that it
      // was designed with.
      return config.fastestLaps.mode === 'board' ? { bestLapRows: config.fastestLaps.rows } : {};
    default:
      return {};
  }
}

/** The same document when nothing in it follows the settings. */
export function patchDesign<T extends object>(design: T, settings: DesignSettings): T {
  if (Object.keys(settings).length === 0) return design;
  const { elements } = design as Fields;
  const patched = patchList(elements, settings);
  // Identity is the signal for "nothing changed" all the way up: patchList and patchElement hand
  // back their input when no part of it differs, so callers can compare with ===.
  return patched === elements ? design : { ...design, elements: patched };
}

function patchList(elements: unknown, settings: DesignSettings): unknown {
  if (!Array.isArray(elements)) return elements;
  const patched = elements.map((element) => (isRecord(element) ? patchElement(element, settings) : element));
  // The mapped array is always new, so it is dropped unless at least one entry was replaced.
  return patched.some((element, index) => element !== elements[index]) ? patched : elements;
}

/**
 * Recurses through children, row and groupHeader, so a test or binding inside a list's row is
 * reached too. Elements under other names are left alone.
 */
function patchElement(element: Fields, settings: DesignSettings): Fields {
  const changes: Fields = {
    visible: patchVisible(element.visible, settings),
    binding: patchBinding(element, settings),
    rowCount: patchRowCount(element, settings),
    children: patchList(element.children, settings),
    row: patchList(element.row, settings),
    groupHeader: patchList(element.groupHeader, settings),
  };
  // Names that the element lacks come out as undefined on both sides and are filtered here, so no
  // empty keys are added to it.
  const changed = Object.entries(changes).filter(([name, value]) => value !== element[name]);
  return changed.length === 0 ? element : { ...element, ...Object.fromEntries(changed) };
}

function patchVisible(visible: unknown, { battleGapSec, pitHoldMs }: DesignSettings): unknown {
  if (!isRecord(visible) || !Array.isArray(visible.all)) return visible;
  // Only the compared value is replaced; the operator and the binding of the test stay, as do the
  // other tests beside it.
  if (battleGapSec !== undefined && visible.all.some(isBattleTest)) {
    const all = visible.all.map((test) => (isBattleTest(test) ? { ...test, value: battleGapSec } : test));
    return { ...visible, all };
  }
  // The hold goes on the whole condition, not on the single test, since holdMs belongs to the
  // object around the list.
  if (pitHoldMs !== undefined && visible.all.some((test) => isCarField(test, 'onPitRoad'))) {
    return { ...visible, holdMs: pitHoldMs };
  }
  return visible;
}

/** Only tests of the usual gap: another one is the designer's own. */
function isBattleTest(test: unknown): test is Fields {
  // The value must match exactly. With a usual gap of 1, a test of "at most 0.4" stays as
  // designed.
  return (
    isRecord(test) &&
    (isCarField(test, 'intervalSec') || isCarField(test, 'classIntervalSec')) &&
    (test.op === 'lte' || test.op === 'lt') &&
    test.value === usualGapSec
  );
}

export function isCarField(holder: unknown, field: string): boolean {
  const binding = isRecord(holder) ? holder.binding : null;
  return isRecord(binding) && binding.scope === 'car' && binding.field === field;
}

function patchBinding(element: Fields, { pitClassPosition }: DesignSettings): unknown {
  const { type, binding } = element;
  if (!pitClassPosition || type !== 'dataText' || !isCarField(element, 'position')) return binding;
  // Only the field changes, so a selector in the binding still picks the same car.
  return { ...(binding as Fields), field: 'classPosition' };
}

function patchRowCount(element: Fields, { pitMaxCards, bestLapRows }: DesignSettings): unknown {
  const { type, rowCount, list } = element;
  if (type !== 'repeater' || typeof rowCount !== 'number' || !isRecord(list)) return rowCount;
  const isByBestLap = isCarField(element.sortBy, 'bestLapTimeSec');
  const wanted = list.type === 'pittedCars' ? pitMaxCards : isByBestLap ? bestLapRows : undefined;
  // The setting can shorten a list but never lengthen it: 10 rows with 3 wanted give 3, with 12
  // wanted they stay 10. A setting below 1 counts as 1.
  return wanted === undefined ? rowCount : Math.min(rowCount, listLimits.rows, Math.max(1, wanted));
}

/** A switch of the overlay's own settings keeps the design off. */
export function isSwitchedOff(config: SceneConfig, sceneKey: string): boolean {
  const { popups, fastestLaps, stings, sponsors } = config;
  switch (sceneKey) {
    case 'flag-banner':
      return !popups.flagBanner;
    case 'fastest-lap':
      // Board mode outweighs the popup switch, so a board stays on even with the popup switched
      // off.
      return !popups.fastestLap && fastestLaps.mode !== 'board';
    case 'fastest-sector':
      return !popups.fastestSector;
    case 'pit-popup':
      return !popups.pit;
    case 'penalty':
      return !popups.penalty;
    case 'stings':
      return !popups.stings || !stings.enabled;
    case 'flag-stings':
      return !popups.flagStings;
    case 'radio':
      // Here the switch counts only once the operator has told designs to follow the settings,
      // unlike the popup switches above.
      return studioApplyOn(config, 'radio') && !popups.radio;
    case 'sponsors':
      return studioApplyOn(config, 'sponsors') && !sponsors.enabled;
    default:
      return false;
  }
}
