/*
 * Collects the scene settings that are a single value or a small record, each with its default and
 * bounds. The larger records are defined first, export their value types, and are then placed in
 * the one object at the end. Name rotation and transitions are used twice there, once for the
 * whole scene and once in a map of overlays, so both places accept the same values.
 */
import { overlayKeyList } from './overlayKeys.ts';
import {
  bool,
  decimal,
  filledText,
  int,
  isCustIdKey,
  list,
  map,
  oneOf,
  optional,
  orNull,
  positiveId,
  record,
  required,
  same,
  section,
  text,
  type ValueOf,
  whenTrue,
  whole,
} from './section.ts';

/**
 * The general name format and the formats of single overlays both choose from this list, so a new
 * word becomes available in both.
 */
export const NAME_FORMATS = ['fullname', 'shortname', 'surname', 'surname3'] as const;
export type NameFormat = (typeof NAME_FORMATS)[number];

/**
 * Plain fields rather than a finished section, because the general setting and the map of overlays
 * each build their own section from them.
 */
const nameRotation = {
  enabled: bool(false),
  seconds: int(5, 1, 30),
  staticTeam: bool(false),
};

/**
 * Its fields are also taken out to build defaultTransition and overlayTransitions, so a change
 * here reaches both. The delay may be absent, which stays distinct from a delay of 0.
 */
const transition = record({
  mode: oneOf(['cut', 'fade', 'blur', 'wipe', 'scale', 'flip', 'slide']),
  ms: int(300, 50, 5000),
  delayMs: optional(int(0, 0, 10_000)),
  ease: oneOf(['linear', 'ease', 'ease-in', 'ease-out', 'ease-in-out', 'overshoot'], 'ease-out'),
  from: oneOf(['left', 'right', 'top', 'bottom']),
});
export type OverlayTransition = ValueOf<typeof transition>;

/**
 * All three are 16:9, the same shape that a custom size is given below.
 */
export const OUTPUT_PRESETS = {
  '1080p': { width: 1920, height: 1080 },
  '1440p': { width: 2560, height: 1440 },
  '4k': { width: 3840, height: 2160 },
} as const;

/**
 * The height is never taken as given. A custom one follows from the width: 1366 gives 768.375,
 * rounded to 768. The bounds agree with this, as 640 gives 360 and 7680 gives 4320. With a named
 * preset both sizes come from the table, whatever was stored beside it.
 */
const outputResolution = record(
  {
    preset: oneOf(['1080p', '1440p', '4k', 'custom']),
    width: int(1920, 640, 7680),
    height: int(1080, 360, 4320),
  },
  ({ preset, width }) =>
    preset === 'custom'
      ? { preset, width, height: Math.round((width * 9) / 16) }
      : { preset, ...OUTPUT_PRESETS[preset] },
);
export type OutputResolution = ValueOf<typeof outputResolution>;

/**
 * Names its key by number, unlike hotkeyBinding below, which uses the code of a keyboard event.
 * The two can't stand in for each other.
 */
const clipHotkey = record({
  /** Virtual-key code of the simulator's machine. */
  vk: required(int(0, 1, 255)),
  shift: whenTrue(),
  ctrl: whenTrue(),
  alt: whenTrue(),
  label: text(80),
});
export type ClipHotkey = ValueOf<typeof clipHotkey>;

const hotkeyBinding = record({
  /** The keyboard event's `code`, such as "KeyA" or "F5". */
  code: required(filledText(40)),
  ctrl: whenTrue(),
  alt: whenTrue(),
  shift: whenTrue(),
  label: text(80),
  /** Also works while another program has the keyboard. */
  global: whenTrue(),
});
export type HotkeyBinding = ValueOf<typeof hotkeyBinding>;

/**
 * Each replacement is optional, so an override can change a car's number alone and say nothing
 * about the name or team.
 */
const onAirOverride = record({
  name: optional(filledText(80)),
  number: optional(filledText(8)),
  team: optional(filledText(80)),
  country: optional(filledText(80)),
  carClass: optional(filledText(80)),
  /** ISO time of the last save. */
  setAt: text(40),
});
export type OnAirOverride = ValueOf<typeof onAirOverride>;

/** The capture sizes of a USB camera. */
export const LOCAL_CAMERA_QUALITY = {
  economy: { width: 640, height: 360, fps: 25, bitsPerSec: 1_500_000 },
  standard: { width: 1280, height: 720, fps: 30, bitsPerSec: 8_000_000 },
  high: { width: 1920, height: 1080, fps: 30, bitsPerSec: 12_000_000 },
} as const;

/** Settings of a single value, and small records that need no file of their own. */
export const scalars = {
  autoShots: section({ grid: bool(false), chequered: bool(false), winner: bool(false), hideUi: bool(true) }),
  /** How close two cars fight, for panels, triggers and the director. */
  battles: section({ closenessSec: decimal(1, 0.3, 3) }),
  classLabels: oneOf(['auto', 'show', 'hide']),
  clipHotkey: orNull(clipHotkey),
  defaultTransition: section(transition.fields),
  devAdjustments: bool(false),
  gapIntervalDecimals: int(1, 0, 3),
  /** By command id. null = no key at all; without an entry the command keeps its default key. */
  hotkeyBindings: whole(map(orNull(hotkeyBinding))),
  language: oneOf(['en', 'de', 'es', 'pt-BR']),
  layoutLocked: bool(false),
  liveOrder: bool(false),
  localCamCapture: oneOf(['economy', 'standard', 'high'], 'standard'),
  localYellowFlags: bool(true),
  manualStatus: list(record({ custId: required(positiveId()), status: required(oneOf(['dsq', 'dnf'])) }), {
    // The driver alone identifies an entry. "dsq" and "dnf" for the same custId therefore count as
    // the same entry, not as two.
    by: (entry) => entry.custId,
  }),
  nameFormat: oneOf(NAME_FORMATS),
  nameRotation: section(nameRotation),
  nationFlags: oneOf(['auto', 'show', 'hide']),
  navExtra: list(filledText(80), { by: same }),
  navHidden: list(filledText(80), { by: same }),
  onAirOverrides: map(onAirOverride, { keys: isCustIdKey }),
  outputResolution,
  overlayNameFormats: map(oneOf(NAME_FORMATS)),
  overlayNameRotation: map(section(nameRotation)),
  overlayTimeDecimals: int(3, 0, 3),
  overlayTransitions: map(section(transition.fields)),
  popups: section({
    flagBanner: bool(true),
    fastestLap: bool(true),
    fastestSector: bool(true),
    pit: bool(true),
    penalty: bool(true),
    stings: bool(true),
    flagStings: bool(true),
    radio: bool(false),
  }),
  quickCueLiveOnly: bool(false),
  quickSequences: list(filledText(80), { by: same }),
  quickToggles: overlayKeyList(),
  sessionCountdownMode: oneOf(['auto', 'laps', 'time']),
  sessionLapsToGoFrom: int(5, 0, 20),
  /** A towed car counts as out after this time. */
  towToDnfSec: int(300, 0, 1800),
  units: oneOf(['metric', 'imperial']),
  updateMode: oneOf(['normal', 'power-saver']),
};
