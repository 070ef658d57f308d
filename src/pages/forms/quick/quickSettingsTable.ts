// The few settings of each overlay that matter during a show. Bounds and words are those of the scene configuration.
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { draftPacks } from '#common/domain/scene/draftPacks.ts';
import { driverCard } from '#common/domain/scene/driverCard.ts';
import { flagBoard } from '#common/domain/scene/flagBoard.ts';
import { grid } from '#common/domain/scene/grid.ts';
import { leaderboard } from '#common/domain/scene/leaderboard.ts';
import { sponsors } from '#common/domain/scene/partners/sponsors.ts';
import { pitPopup } from '#common/domain/scene/pitPopup.ts';
import { podium } from '#common/domain/scene/podium.ts';
import { relative } from '#common/domain/scene/relative.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { telemetry } from '#common/domain/scene/telemetry.ts';
import { towerFamily } from '#common/domain/themes/lookup.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { OverlayLook, QuickSettingRow } from '../kit/rows.ts';
import { popupLabelKey } from './popupLabelKey.ts';

/**
 * Turns a word list of the scene configuration into select options. The value stays the word
 * itself, while the callback builds the label key from it, so a word added to such a list appears
 * as an option at once and needs a text under the matching key.
 */
const options = (words: readonly string[], labelKey: (word: string) => string) =>
  words.map((value) => ({ value, labelKey: labelKey(value) }));

/** A word of a list that the row itself offers. */
const word = <W extends string>(value: string) => value as W;

/** These towers list everybody, on pages of their own if they have any. */
const listsAll = ({ themeId, isReplaced: replaced }: OverlayLook) =>
  !replaced && ['pylon', 'openWheel', 'norvane'].includes(towerFamily(themeId));
/** Its panes say how many rows it has. */
const hasPanes = ({ themeId }: OverlayLook) => towerFamily(themeId) === 'pylon';
/** Their cards choose their picture in another way. */
const hasOwnPicture = ({ themeId }: OverlayLook) => themeId === 'ferro-signal' || themeId === 'norvane';

/**
 * Builds the row for one switch of the `popups` section. Setting it sends a patch with that single
 * key, so the other switches are not part of the write.
 */
function popupSwitch(popup: keyof SceneConfig['popups']): QuickSettingRow {
  return {
    kind: 'check',
    labelKey: popupLabelKey(popup),
    get: ({ popups }) => popups[popup],
    set: (on, { setPopups }) => setPopups({ [popup]: on }),
  };
}

/**
 * Shared by the `stings` and `flag-stings` rows, so both forms edit the same value. It is a
 * different value from `popups.flagStings`, which has its own row under `flag-stings`.
 */
const flagStingsSwitch: QuickSettingRow = {
  kind: 'check',
  labelKey: 'control.ovf.stings.flagOnAir',
  get: (config) => config.flagStings.enabled,
  set: (enabled, { setFlagStings }) => setFlagStings({ enabled }),
};

/**
 * Taken out here because `depends` further down names its parameter `leaderboard`, which hides the
 * import of that name where the fallback is needed.
 */
const { maxRows, cycleTopRows } = leaderboard.fields;
const SEC = 's';

/**
 * Each row pairs a `get` from the configuration with a `set` through the setters, and the two must
 * mirror each other: what is set has to be what `get` returns, in the unit of the row. Bounds come
 * from the field definitions, so a change there reaches the rows too. An overlay without quick
 * settings simply has no key.
 */
export const quickSettingsTable: { readonly [K in OverlayKey]?: readonly QuickSettingRow[] } = {
  leaderboard: [
    {
      kind: 'check',
      labelKey: 'control.ob.cfg.cycleFullField',
      // Switching on also clears the class filter and the top three per class in the same patch.
      // Switching off spreads `false`, which adds nothing, so a `classOnly` of 2 stays 2.
      get: (config) => config.leaderboard.cycleBottom,
      // The full field has room for every class, and for all of its cars.
      set: (on, { setLeaderboard }) =>
        setLeaderboard({ cycleBottom: on, ...(on && { classOnly: null, top3PerClass: false }) }),
      unused: listsAll,
    },
    {
      kind: 'stepper',
      labelKey: 'control.ovf.lb.maxRows',
      // A stored 0 means that no number was chosen, so the stepper shows the fallback instead.
      // `??` would not do here, since it lets 0 through.
      get: (config) => config.leaderboard.maxRows || maxRows.fallback,
      set: (rows, { setLeaderboard }) => setLeaderboard({ maxRows: rows }),
      min: maxRows.min,
      max: maxRows.max,
      // The row has no effect where the panes fix the number of rows, or where the look replaces
      // the overlay.
      unused: (look) => hasPanes(look) || isReplaced(look),
    },
    {
      kind: 'stepper',
      labelKey: 'control.ovf.lb.fixedTopRows',
      get: (config) => config.leaderboard.cycleTopRows,
      set: (rows, { setLeaderboard }) => setLeaderboard({ cycleTopRows: rows }),
      min: cycleTopRows.min,
      max: cycleTopRows.max,
      // Narrows the upper bound to one row fewer than the tower has, so that a row is left to
      // turn: 20 rows allow 19 fixed ones. A `maxRows` of 0 counts as the fallback here as well.
      // With a single row the difference would be 0, and `Math.max` keeps the bound at 1.
      depends: ({ leaderboard }) => ({ max: Math.max(1, (leaderboard.maxRows || maxRows.fallback) - 1) }),
      // Fixed rows matter only while the rest of the field cycles below them.
      show: (config) => config.leaderboard.cycleBottom,
      // Both checks are needed: `listsAll` answers false for a replaced look, so it cannot cover
      // that case itself.
      unused: (look) => listsAll(look) || isReplaced(look),
    },
  ],
  relative: [
    {
      kind: 'stepper',
      labelKey: 'control.ovf.rel.carsEachSide',
      get: (config) => config.relative.range,
      set: (range, { setRelative }) => setRelative({ range }),
      min: relative.fields.range.min,
      max: relative.fields.range.max,
    },
  ],
  grid: [
    {
      kind: 'select',
      labelKey: 'control.ob.cfg.style',
      // The options come from the same word list that defines the field, which is why the setter
      // may narrow the plain string with `word` without checking it.
      get: (config) => config.grid.style,
      set: (style, { setGrid }) => setGrid({ style: word(style) }),
      options: options(grid.fields.style.words, (style) => `control.ovf.grid.style.${style}`),
    },
  ],
  'driver-card': [
    {
      kind: 'check',
      labelKey: 'control.ovf.dc.showCar',
      get: (config) => config.driverCard.showCar,
      set: (showCar, { setDriverCard }) => setDriverCard({ showCar }),
      unused: hasOwnPicture,
    },
    {
      kind: 'select',
      labelKey: 'control.ovf.dc.location',
      // The label speaks of a location, but the stored field is `position`.
      get: (config) => config.driverCard.position,
      set: (position, { setDriverCard }) => setDriverCard({ position: word(position) }),
      options: options(driverCard.fields.position.words, (place) => `control.ovf.dc.location.${place}`),
      unused: isReplaced,
    },
  ],
  'track-map': [
    {
      kind: 'check',
      labelKey: 'control.ovf.tm.invert',
      get: (config) => config.trackMap.invert,
      set: (invert, { setTrackMap }) => setTrackMap({ invert }),
    },
    {
      kind: 'check',
      labelKey: 'control.ovf.tm.showFocusName',
      get: (config) => config.trackMap.showFocusName,
      set: (showFocusName, { setTrackMap }) => setTrackMap({ showFocusName }),
    },
  ],
  telemetry: [
    {
      kind: 'select',
      labelKey: 'control.ovf.tel.styleLabel',
      get: (config) => config.telemetry.style,
      set: (style, { setTelemetry }) => setTelemetry({ style: word(style) }),
      options: options(telemetry.fields.style.words, (style) => `control.ovf.tel.style.${style}`),
    },
  ],
  podium: [
    {
      kind: 'select',
      labelKey: 'control.ovf.podium.layout',
      // Offered as a layout, stored as `classMode`.
      get: (config) => config.podium.classMode,
      set: (classMode, { setPodium }) => setPodium({ classMode: word(classMode) }),
      options: options(podium.fields.classMode.words, (mode) => `control.ovf.podium.layout.${mode}`),
      // Also unused when the theme is among the looks listed for the podium. If the overlay or its
      // looks are absent, the optional chain gives undefined, and `=== true` turns that into
      // false, so the row stays in use.
      unused: ({ themeId, isReplaced: replaced }) =>
        replaced || findOverlay('podium')?.looks?.some((look) => look === themeId) === true,
    },
    {
      kind: 'check',
      labelKey: 'control.ovf.podium.autoAtFinish',
      get: (config) => config.podium.autoAtFinish,
      set: (autoAtFinish, { setPodium }) => setPodium({ autoAtFinish }),
    },
  ],
  results: [
    {
      kind: 'check',
      labelKey: 'control.ovf.results.showTeamName',
      get: (config) => config.results.showTeam,
      set: (showTeam, { setResults }) => setResults({ showTeam }),
    },
    {
      kind: 'check',
      labelKey: 'control.ovf.results.autoAtFinish',
      get: (config) => config.results.autoAtFinish,
      set: (autoAtFinish, { setResults }) => setResults({ autoAtFinish }),
    },
  ],
  sponsors: [
    {
      kind: 'stepper',
      labelKey: 'control.ovf.sponsor.rotateEvery',
      // Stored in milliseconds but shown in whole seconds, with the bounds divided the same way.
      // 7500 ms reads as 8; the stored value stays 7500 until somebody sets the row.
      get: (config) => Math.round(config.sponsors.intervalMs / 1000),
      // Setting 8 stores 8000.
      set: (sec, { setSponsors }) => setSponsors({ intervalMs: sec * 1000 }),
      min: sponsors.fields.intervalMs.min / 1000,
      max: sponsors.fields.intervalMs.max / 1000,
      unit: SEC,
    },
    {
      kind: 'select',
      labelKey: 'control.ovf.sponsor.transitionLabel',
      get: (config) => config.sponsors.transition,
      set: (transition, { setSponsors }) => setSponsors({ transition: word(transition) }),
      options: options(sponsors.fields.transition.words, (how) => `control.ovf.sponsor.transition.${how}`),
    },
  ],
  stings: [
    {
      kind: 'check',
      labelKey: 'control.ovf.stings.onAir',
      // Controls `stings.enabled` alone; the flag stings have their own switch in the next row.
      get: (config) => config.stings.enabled,
      set: (enabled, { setStings }) => setStings({ enabled }),
    },
    flagStingsSwitch,
  ],
  'flag-stings': [popupSwitch('flagStings'), flagStingsSwitch],
  'car-render': [
    {
      kind: 'check',
      labelKey: 'control.ovf.carRender.groundShadow',
      get: (config) => config.carRender.shadow,
      set: (shadow, { setCarRender }) => setCarRender({ shadow }),
    },
  ],
  'flag-board': [
    {
      kind: 'stepper',
      labelKey: 'control.ovf.fb.brightness',
      // The stored factor is shown as a percentage, 1.35 as 135. Rounding is needed because the
      // product can carry a float tail: 1.1 * 100 gives 110.00000000000001. The bounds are rounded
      // for the same reason.
      get: (config) => Math.round(config.flagBoard.brightness * 100),
      // One step of 10 changes the stored factor by 0.1, so 140 is stored as 1.4.
      set: (percent, { setFlagBoard }) => setFlagBoard({ brightness: percent / 100 }),
      min: Math.round(flagBoard.fields.brightness.min * 100),
      max: Math.round(flagBoard.fields.brightness.max * 100),
      step: 10,
      unit: '%',
    },
    {
      kind: 'select',
      labelKey: 'control.ovf.fb.cautionStyle',
      // These options are written out by hand, since their label keys do not follow from the
      // values: `safety-car` goes with `safetyCar`. Another pacing value has to be added to this
      // list to be offered.
      get: (config) => config.flagBoard.pacing,
      set: (pacing, { setFlagBoard }) => setFlagBoard({ pacing: word(pacing) }),
      options: [
        { value: 'safety-car', labelKey: 'control.ovf.fb.safetyCar' },
        { value: 'pace-car', labelKey: 'control.ovf.fb.paceCar' },
      ],
    },
  ],
  'draft-packs': [
    {
      kind: 'stepper',
      labelKey: 'control.ovf.packs.closeness',
      // Stored in seconds already, so nothing is converted. The step of 0.1 goes with the one
      // decimal shown.
      get: (config) => config.draftPacks.closenessSec,
      set: (closenessSec, { setDraftPacks }) => setDraftPacks({ closenessSec }),
      min: draftPacks.fields.closenessSec.min,
      max: draftPacks.fields.closenessSec.max,
      step: 0.1,
      decimals: 1,
      unit: SEC,
    },
    {
      kind: 'stepper',
      labelKey: 'control.ovf.packs.minSize',
      get: (config) => config.draftPacks.minPackSize,
      set: (minPackSize, { setDraftPacks }) => setDraftPacks({ minPackSize }),
      min: draftPacks.fields.minPackSize.min,
      max: draftPacks.fields.minPackSize.max,
    },
    {
      kind: 'check',
      labelKey: 'control.ovf.packs.allTracks',
      get: (config) => config.draftPacks.showOnAllTracks,
      set: (showOnAllTracks, { setDraftPacks }) => setDraftPacks({ showOnAllTracks }),
    },
  ],
  'flag-banner': [popupSwitch('flagBanner')],
  'fastest-lap': [popupSwitch('fastestLap')],
  'pit-popup': [
    popupSwitch('pit'),
    {
      kind: 'stepper',
      labelKey: 'control.ovf.pit.holdSec',
      // Held in seconds, unlike the sponsors' interval, so the value and its bounds pass
      // unchanged.
      get: (config) => config.pitPopup.holdSec,
      set: (holdSec, { setPitPopup }) => setPitPopup({ holdSec }),
      min: pitPopup.fields.holdSec.min,
      max: pitPopup.fields.holdSec.max,
      unit: SEC,
    },
  ],
  penalty: [popupSwitch('penalty')],
  radio: [popupSwitch('radio')],
  'fastest-sector': [popupSwitch('fastestSector')],
};

/**
 * Accepts any string, because overlay keys such as `custom:7` need not be in the table. The cast
 * serves only the lookup.
 */
export function quickSettingsOf(overlayKey: string): readonly QuickSettingRow[] {
  // An overlay without an entry gets an empty list, so callers can loop or search without a check.
  return quickSettingsTable[overlayKey as OverlayKey] ?? [];
}
