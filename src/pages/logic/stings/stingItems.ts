// The stings that can cover a jump of the replay, with their times.
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import {
  designOfSting,
  designStingId,
  isTakeoverStyle,
  presetOfSting,
  type StingId,
  TAKEOVER_STYLES,
} from '#common/domain/stings.ts';
import { takeoverExtraMs } from './takeoverExtraMs.ts';
import { takeoverPhases } from './takeoverPhases.ts';

/**
 * The times may be missing; the timing plan then falls back on its own lead and length, and plans
 * without a cover.
 */
export interface StingItem
  extends Pick<MediaItem, 'durationMs' | 'revealLeadMs' | 'coverStartMs' | 'coverEndMs'> {
  readonly id: StingId;
}

/** The operator's choice for the way into the replay or back; undefined when nothing could play. */
export function mediaStingFor(config: SceneConfig, way: 'replay' | 'live'): StingItem | undefined {
  const { media } = config;
  const { stingId } = way === 'replay' ? media.replaySting : media.liveSting;
  const clips = media.items.filter(({ role, mediaUrl }) => role === 'sting' && mediaUrl);
  // An id is tried as a takeover or design first, then as a clip. One that matches nothing still
  // falls through to the first clip flagged for this way, so a stale choice doesn't end in silence
  // while such a clip exists.
  return (
    (stingId !== null && (takeoverStingItem(config, stingId) ?? designStingItem(config, stingId))) ||
    clips.find(({ id }) => id === stingId) ||
    clips.find(({ replayIn, replayOut }) => (way === 'replay' ? replayIn : replayOut))
  );
}

/** The same with a longer cover; only full-screen stings can wait. */
export function heldSting(item: StingItem, holdMs: number): StingItem {
  // `revealLeadMs` counts back from the end and stays as it is, so the reveal moves later by the
  // whole hold, together with the end of the cover.
  const { durationMs = 0, coverEndMs = 0 } = item;
  return { ...item, durationMs: durationMs + holdMs, coverEndMs: coverEndMs + holdMs };
}

function takeoverStingItem({ stings, partners }: SceneConfig, id: StingId): StingItem | undefined {
  const preset = stings.takeoverPresets.find((one) => one.id === presetOfSting(id));
  if (!preset || !isTakeoverStyle(preset.style)) return undefined;
  const times = TAKEOVER_STYLES[preset.style];
  const extraMs = takeoverExtraMs(preset, partners);
  const { coverA, coverB } = takeoverPhases(times, extraMs);
  // Half of the extra time goes into the lead, so the reveal moves later by the other half: 800 ms
  // more shift it by 400, as far as the middle of the cover moves.
  return {
    id,
    durationMs: times.durationMs + extraMs,
    revealLeadMs: times.defaultLeadMs + Math.round(extraMs / 2),
    coverStartMs: coverA,
    coverEndMs: coverB,
  };
}

function designStingItem({ stings }: SceneConfig, id: StingId): StingItem | undefined {
  const design = stings.designs?.find((one) => one.id === designOfSting(id));
  // The spread brings the design's own times along; the id is put back into the form that sting
  // choices use.
  return design && { ...design, id: designStingId(design.id) };
}
