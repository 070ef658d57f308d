// Which sting plays, and on which of the two overlays: by itself at a moment of the show, or when somebody fires it.
import { isOverlayOn } from '#common/domain/scene/features.ts';
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { BandMomentLook } from '#common/domain/scene/stings/band.ts';
import type { DesignSting } from '#common/domain/scene/stings/designs.ts';
import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { isFlagMomentArmed, stingForMoment } from '#common/domain/stingChoice.ts';
import {
  builtInStingId,
  designOfSting,
  FLAG_MOMENTS,
  type FlagMoment,
  isFlagMoment,
  isTakeoverStyle,
  presetOfSting,
  STING_KINDS,
  type StingId,
  type StingKind,
} from '#common/domain/stings.ts';
import { mediaStingFor } from './stingItems.ts';

export type StingOverlay = 'stings' | 'flag-stings';

export type StingPlay =
  | { readonly kind: 'band'; readonly moment: StingKind }
  | { readonly kind: 'takeover'; readonly preset: TakeoverPreset; readonly moment: StingKind }
  /** The band of the moment stands in while the design, or the video, can't be had. */
  | { readonly kind: 'design'; readonly design: DesignSting; readonly moment: StingKind }
  | { readonly kind: 'clip'; readonly item: MediaItem; readonly moment: StingKind };

/** Whether viewers would see the stings of the overlay: it is on the program, and they are switched on. */
export function stingsOpen(config: SceneConfig, overlay: StingOverlay): boolean {
  const { popups, stings, flagStings } = config;
  if (!isOverlayOn(config, overlay) || config.overlaysHidden) return false;
  return overlay === 'stings' ? popups.stings && stings.enabled : popups.flagStings && flagStings.enabled;
}

/** Null when nothing may play, and when an armed sting covers that cut already. */
export function replayMomentSting(config: SceneConfig, moment: 'replay' | 'live'): StingPlay | null {
  const { replaySting, liveSting } = config.media;
  const { armed } = moment === 'replay' ? replaySting : liveSting;
  if (!stingsOpen(config, 'stings') || (armed && mediaStingFor(config, moment))) return null;
  return stingOfMoment(config, moment);
}

export function flagMomentSting(config: SceneConfig, moment: FlagMoment): StingPlay | null {
  const isOpen = stingsOpen(config, 'flag-stings') && isFlagMomentArmed(config, moment);
  return isOpen ? stingOfMoment(config, moment) : null;
}

/** What the operator has chosen for the moment, whether it may play now or not. */
export function stingOfMoment(config: SceneConfig, moment: StingKind): StingPlay {
  const id = stingForMoment(config, moment);
  return takeoverOrDesign(config, id, moment) ?? { kind: 'band', moment };
}

function takeoverOrDesign(config: SceneConfig, id: StingId, moment: StingKind): StingPlay | null {
  const preset = takeoverPresetById(config, presetOfSting(id));
  if (preset) return { kind: 'takeover', preset, moment };
  const design = config.stings.designs?.find((one) => one.id === designOfSting(id));
  return design ? { kind: 'design', design, moment } : null;
}

/** Undefined also for one whose style this version doesn't have. */
export function takeoverPresetById(config: SceneConfig, id: string | null): TakeoverPreset | undefined {
  return config.stings.takeoverPresets.find((preset) => preset.id === id && isTakeoverStyle(preset.style));
}

/** What a fire asks for, whether it may play now or not; null for an id that means nothing any more. */
export function firedSting(
  config: SceneConfig,
  id: StingId,
  isInReplay: boolean,
): { readonly overlay: StingOverlay; readonly play: StingPlay } | null {
  const built = STING_KINDS.find((kind) => builtInStingId(kind) === id);
  if (built) return { overlay: stingOverlayOf(built), play: { kind: 'band', moment: built } };
  const ofReplay = isInReplay ? 'live' : 'replay';
  if (presetOfSting(id) === null && designOfSting(id) === null) {
    const item = config.media.items.find((one) => one.id === id && one.role === 'sting' && one.mediaUrl);
    return item ? { overlay: 'stings', play: { kind: 'clip', item, moment: ofReplay } } : null;
  }
  const moment = flagMomentOf(config, id) ?? ofReplay;
  const play = takeoverOrDesign(config, id, moment);
  if (play) return { overlay: stingOverlayOf(moment), play };
  return designOfSting(id) === null
    ? null
    : { overlay: stingOverlayOf(moment), play: { kind: 'band', moment } };
}

export function stingOverlayOf(moment: StingKind): StingOverlay {
  return isFlagMoment(moment) ? 'flag-stings' : 'stings';
}

/** The flag that the sting marks; null for one that belongs to replays, as all do that nothing else uses. */
function flagMomentOf(config: SceneConfig, id: StingId): FlagMoment | null {
  const { stings, media, flagStings } = config;
  const ofReplays = [
    stings.replayTakeover,
    stings.liveTakeover,
    media.replaySting.stingId,
    media.liveSting.stingId,
  ];
  if (ofReplays.some((one) => one !== null && (one === id || one === presetOfSting(id)))) return null;
  const moments = Object.keys(FLAG_MOMENTS).filter(isFlagMoment);
  return moments.find((moment) => flagStings.moments[moment]?.style === id) ?? null;
}

export interface MomentLook extends Pick<BandMomentLook, 'color' | 'label' | 'hideLabel'> {
  readonly holdMs: number;
}

export function momentLook({ stings, flagStings }: SceneConfig, moment: StingKind): MomentLook {
  const look = stings.band?.moments[moment];
  const isFlag = isFlagMoment(moment);
  const own = isFlag ? flagStings.moments[moment]?.holdMs : undefined;
  return { ...look, holdMs: own ?? look?.holdMs ?? (isFlag ? flagStings : stings).holdMs };
}
