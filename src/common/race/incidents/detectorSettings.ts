/*
 * Combines the operator's stored choices with the preset for the kind of track: the profile is
 * settled first, then its preset is overlaid with the changes stored for that same profile.
 */
import type { SessionPayload } from '../../domain/live/payloads.ts';
import type { IncidentDetection } from '../../domain/scene/incidentDetection.ts';
import {
  type IncidentTrackType,
  type IncidentTuning,
  incidentPresets,
  incidentTrackType,
} from './incidentTuning.ts';

export interface DetectorSettings {
  readonly mode: IncidentDetection['mode'];
  readonly profile: IncidentTrackType;
  readonly trackType: IncidentTrackType;
  readonly tuning: IncidentTuning;
}

/** As the operator wants incidents to be found on this track. */
export function detectorSettings(
  detection: IncidentDetection,
  { trackCategory, trackName }: Partial<Pick<SessionPayload, 'trackCategory' | 'trackName'>>,
): DetectorSettings {
  const trackType = incidentTrackType(trackCategory, trackName);
  // A profile chosen by hand wins over the track, while trackType still tells what the track is.
  const profile = detection.profile === 'auto' ? trackType : detection.profile;
  return { mode: detection.mode, profile, trackType, tuning: detectorTuning(detection, profile) };
}

/** A value of another kind than the usual one doesn't count. */
export function detectorTuning(detection: IncidentDetection, profile: IncidentTrackType): IncidentTuning {
  const usual = incidentPresets[profile].cfg;
  // With a number as the preset, a stored true is dropped and 90 is kept.
  const changes = Object.entries(detection[profile]).filter(
    ([name, value]) => typeof value === typeof usual[name as keyof IncidentTuning],
  );
  // Without changes this is the shared preset itself, not a copy, so callers must not write to it.
  return changes.length > 0 ? { ...usual, ...Object.fromEntries(changes) } : usual;
}
