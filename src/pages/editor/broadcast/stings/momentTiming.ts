// When the sting of a moment covers the picture, and whether viewers see the cut of the replay behind it.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { stingForMoment } from '#common/domain/stingChoice.ts';
import { designOfSting, isFlagMoment, type StingId, type StingKind } from '#common/domain/stings.ts';
import { mediaStingFor, type StingItem } from '../../../logic/stings/stingItems.ts';
import { momentLook } from '../../../logic/stings/stingPlay.ts';
import { coverWindow, liveOutTimingPlan, stingTimingPlan } from '../../../logic/stings/stingTimingPlan.ts';

/** False for a design that leaves a part of the picture open. */
export type CoversPicture = (designId: string) => boolean;

export interface MomentTiming {
  readonly durationMs: number;
  readonly cover: { readonly startMs: number; readonly endMs: number } | null;
}

export interface CutTiming extends MomentTiming {
  readonly cutMs: number;
  /**
   * "open": the design doesn't cover all of the picture; "unknown": nobody has said when the clip covers it.
   */
  readonly state: 'hidden' | 'seen' | 'open' | 'unknown';
  /** Without it the replay cuts first, and the sting comes after that. */
  readonly isArmed: boolean;
  /** What covers the cut on air in place of the sting that is chosen here. */
  readonly other: StingId | null;
}

/** Of what the moment's page plays. */
export function momentTiming(config: SceneConfig, moment: StingKind, covers: CoversPicture): MomentTiming {
  const item = itemOf(config, stingForMoment(config, moment));
  if (!item) return { durationMs: momentLook(config, moment).holdMs, cover: null };
  return { durationMs: item.durationMs ?? 0, cover: isOpen(item.id, covers) ? null : coverWindow(item) };
}

/** Null at flags, and where only a band could play. */
export function cutTiming(config: SceneConfig, moment: StingKind, covers: CoversPicture): CutTiming | null {
  if (isFlagMoment(moment)) return null;
  const { replaySting, liveSting } = config.media;
  const wipe = moment === 'replay' ? replaySting : liveSting;
  const chosen = stingForMoment(config, moment);
  const onAir = mediaStingFor(config, moment);
  // Armed without a sting of its own nothing covers the cut.
  const isArmed = wipe.armed && onAir !== undefined;
  const item = (isArmed ? onAir : itemOf(config, chosen)) ?? onAir;
  if (!item) return null;
  const plan =
    moment === 'replay'
      ? stingTimingPlan(item, wipe.leadMs, replaySting.rewindSec)
      : liveOutTimingPlan(item, wipe.leadMs);
  const { durationMs, landingMs: cutMs } = plan;
  const isGap = isOpen(item.id, covers);
  return {
    ...{ durationMs, cutMs, cover: isGap ? null : plan.cover },
    state: isGap ? 'open' : plan.fits === null ? 'unknown' : plan.fits ? 'hidden' : 'seen',
    isArmed,
    other: isArmed && item.id !== chosen ? item.id : null,
  };
}

/** Undefined for a band. */
function itemOf(config: SceneConfig, id: StingId): StingItem | undefined {
  if (id.startsWith('builtin:')) return undefined;
  const { media } = config;
  const replaySting = { ...media.replaySting, stingId: id };
  return mediaStingFor({ ...config, media: { ...media, replaySting } }, 'replay');
}

function isOpen(id: StingId, covers: CoversPicture): boolean {
  const design = designOfSting(id);
  return design !== null && !covers(design);
}
