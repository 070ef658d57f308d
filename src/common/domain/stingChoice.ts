// Which sting plays at a moment, and whether it may.
import type { FlagStings } from './scene/stings/flagStings.ts';
import type { Stings } from './scene/stings/section.ts';
import {
  builtInStingId,
  designOfSting,
  designStingId,
  FLAG_MOMENTS,
  type FlagMoment,
  isFlagMoment,
  isTakeoverStyle,
  presetOfSting,
  type StingId,
  type StingKind,
  takeoverStingId,
} from './stings.ts';

interface StingConfig {
  readonly popups: { readonly stings: boolean; readonly flagStings: boolean };
  readonly stings: Stings;
  readonly flagStings: FlagStings;
  readonly media: {
    readonly items: readonly { readonly id: string; readonly role: string; readonly mediaUrl?: string }[];
  };
}

/** The operator's choice for the moment while it still exists, else the built-in band. */
export function stingForMoment(config: StingConfig, kind: StingKind): StingId {
  const choice = chosenSting(config, kind);
  if (choice === null) return builtInStingId(kind);
  const design = designOfSting(choice);
  if (design !== null) return hasDesign(config, design) ? designStingId(design) : builtInStingId(kind);
  const preset = presetOfSting(choice) ?? choice;
  return hasPreset(config, preset) ? takeoverStingId(preset) : builtInStingId(kind);
}

export function isFlagMomentArmed(config: StingConfig, moment: FlagMoment): boolean {
  return (
    config.popups.flagStings &&
    config.flagStings.enabled &&
    config.flagStings.moments[moment]?.enabled !== false
  );
}

/** Whether the sting may play: its switches are on, and what it names exists. */
export function isStingArmed(config: StingConfig, id: StingId): boolean {
  const kind = id.startsWith('builtin:') ? id.slice('builtin:'.length) : null;
  if (kind !== null && isFlagMoment(kind)) return isFlagMomentArmed(config, kind);
  if (!config.popups.stings || !config.stings.enabled) return false;
  if (kind !== null) return kind === 'replay' || kind === 'live';
  const preset = presetOfSting(id);
  if (preset !== null) return hasPreset(config, preset);
  const design = designOfSting(id);
  if (design !== null) return hasDesign(config, design);
  return config.media.items.some((item) => item.id === id && item.role === 'sting' && item.mediaUrl);
}

/** The moments whose stings the overlay plays, for its entry on the overlays board. */
export function overlayStings(config: StingConfig, key: string): readonly StingKind[] {
  if (key === 'stings') return ['replay', 'live'];
  if (key !== 'flag-stings') return [];
  return Object.keys(FLAG_MOMENTS)
    .filter(isFlagMoment)
    .filter((moment) => isFlagMomentArmed(config, moment));
}

/** A preset's id, bare or as a sting's, or a design's sting id; null for the band. */
function chosenSting(config: StingConfig, kind: StingKind): string | null {
  if (kind === 'replay') return config.stings.replayTakeover;
  if (kind === 'live') return config.stings.liveTakeover;
  return config.flagStings.moments[kind]?.style ?? null;
}

function hasPreset(config: StingConfig, id: string): boolean {
  return config.stings.takeoverPresets.some((preset) => preset.id === id && isTakeoverStyle(preset.style));
}

function hasDesign(config: StingConfig, id: string): boolean {
  return config.stings.designs?.some((design) => design.id === id) === true;
}
