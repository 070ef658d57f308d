// Which preset a play shows, and how long it takes.
import {
  type BoardTakeover,
  type BoardTakeoverPreset,
  playableVideo,
  takeoverFireTarget,
  takeoverRotation,
} from '#common/domain/scene/partners/boardTakeover.ts';
import {
  plateauOf,
  type TakeoverPlay,
  type TakeoverSource,
  type TakeoverTimeline,
} from './takeoverSchedule.ts';

/** `statePresetId`: the preset that the wipe before it asks for. */
export function takeoverPresetFor(
  section: BoardTakeover,
  source: TakeoverSource | null,
  ticks: number,
  statePresetId: string | null,
): BoardTakeoverPreset | undefined {
  if (source === 'state') return section.presets.find((preset) => preset.id === statePresetId);
  const rotation = takeoverRotation(section);
  if (source === 'timer') return rotation[ticks % Math.max(1, rotation.length)];
  return takeoverFireTarget(section) ?? rotation[0];
}

/** Whose turn it is among the sponsors of a preset, from 1 on. A preset that plays every other time has its own count. */
export function sponsorTurn(section: BoardTakeover, { source, cursor, ticks }: TakeoverPlay): number {
  if (source === 'state') return cursor;
  return 1 + cursor + Math.floor(ticks / Math.max(1, takeoverRotation(section).length));
}

/** Undefined for all that takes the usual time. */
export function takeoverTimelineFor(preset: BoardTakeoverPreset | undefined): TakeoverTimeline | undefined {
  const video = preset && playableVideo(preset);
  if (!video) return undefined;
  const { durationMs, holdAtMs = plateauOf(durationMs) } = video;
  return { durationMs, plateauMs: holdAtMs };
}
