import { OVERLAY_CUES } from '../control/cues.ts';
import { normaliseRegionClaim, type RegionClaim, regionLimits } from '../regions.ts';
import { overlayKey, overlayKeyList } from './overlayKeys.ts';
import {
  bool,
  classId,
  counter,
  field,
  filledText,
  list,
  map,
  oneOf,
  optional,
  positiveId,
  record,
  required,
  same,
  type ValueOf,
  whenTrue,
} from './section.ts';

const cameraRule = record({
  /** "only": hidden while another camera is live; "hide": hidden while this one is; "off": no rule at all. */
  mode: required(oneOf(['only', 'hide', 'off'])),
  /** Parts of camera group names. */
  match: list(filledText(80), { by: same, max: 40 }),
});

const autoHideRule = record({
  enabled: bool(true),
  when: required(overlayKey()),
  hide: overlayKeyList(),
});

const excludedEntities = record({
  /** Car numbers. */
  drivers: list(filledText(8), { by: same }),
  classes: list(classId(), { by: same }),
  custIds: optional(list(positiveId(), { by: same })),
  /** The others keep the places that the simulator gives them. */
  keepIracingPositions: whenTrue(),
  /** The season for which that holds. */
  keepIracingPositionsSeason: optional(filledText(200)),
});
export type ExcludedEntities = ValueOf<typeof excludedEntities>;

const overlayCue = record({
  mode: required(oneOf(['show', 'hold'])),
  nonce: counter(),
  session: optional(filledText(200)),
});

const regionClaim = field<RegionClaim>(
  { region: 'lowerThird', priority: regionLimits.newPriority },
  (value) => normaliseRegionClaim(value) ?? undefined,
);

/** What is on, and what takes it off again. Maps are by overlay key. */
export const switches = {
  autoHideRules: list(autoHideRule),
  cameraRules: map(cameraRule),
  excludedEntities,
  /** On = exactly true. A custom graphic's key is "custom:<id>". */
  features: map(bool(false)),
  overlayCues: map(overlayCue, { keys: OVERLAY_CUES.map((cue) => cue.key) }),
  /** The kill switch. */
  overlaysHidden: bool(false),
  overlayThemes: map(filledText(80)),
  regionRules: map(regionClaim),
  /** Settings families that also govern a published design in the overlay's place. */
  studioApply: map(bool(false)),
  /** Overlays that stay up under a takeover. */
  takeoverKeepUp: overlayKeyList(),
};
