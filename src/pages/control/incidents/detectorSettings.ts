// How the operator wants incidents to be found. The browser keeps it, so all windows agree.
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { readStorage } from '../../core/storage/readStorage.ts';
import {
  type IncidentTrackType,
  type IncidentTuning,
  incidentPresets,
  incidentTrackType,
} from '../../logic/incidents/incidentTuning.ts';

export const detectorKeys = {
  /** "auto", "live" or "predicted". */
  mode: 'qorIncidentMode',
  /** "auto", "road" or "oval". */
  profile: 'qorIncidentProfile',
  // Each profile has its own key, such as "qorIncidentCfg:oval", so tuning one leaves the other as
  // it was.
  tuning: (profile: IncidentTrackType) => `qorIncidentCfg:${profile}`,
} as const;

export interface DetectorSettings {
  readonly mode: string | null;
  readonly profile: IncidentTrackType;
  readonly trackType: IncidentTrackType;
  readonly tuning: IncidentTuning;
}

export function readDetectorSettings(
  track: Pick<SessionPayload, 'trackCategory' | 'trackName'> | null,
): DetectorSettings {
  const trackType = incidentTrackType(track?.trackCategory, track?.trackName);
  const chosen = readStorage(detectorKeys.profile);
  // Anything but the two names, "auto" and a missing entry included, falls back to the type of the
  // track.
  const profile = chosen === 'road' || chosen === 'oval' ? chosen : trackType;
  return { mode: readStorage(detectorKeys.mode), profile, trackType, tuning: loadDetectorConfig(profile) };
}

/**
 * For each profile the last text read and what came of it. Comparing the text is enough to notice
 * a change, also one made by another window.
 */
const loaded = new Map<IncidentTrackType, { text: string | null; tuning: IncidentTuning }>();

/** The same object until the operator changes something. What can't be read keeps its usual value. */
export function loadDetectorConfig(profile: IncidentTrackType): IncidentTuning {
  const text = readStorage(detectorKeys.tuning(profile));
  const known = loaded.get(profile);
  // With nothing stored the text is `null`, while an unknown profile gives `undefined`, so the
  // first call still builds the tuning.
  if (known?.text === text) return known.tuning;
  const changes = parse(text);
  // Built from the keys of the preset, so stored keys that it doesn't have are dropped.
  const tuning = Object.fromEntries(
    Object.entries(incidentPresets[profile].cfg).map(([key, usual]) => {
      const value = changes[key];
      // A stored "300" for a number is refused for its type, and 1e999, which JSON reads as
      // Infinity, for not being finite.
      const fits = typeof value === typeof usual && (typeof value !== 'number' || Number.isFinite(value));
      return [key, fits ? value : usual];
    }),
  ) as unknown as IncidentTuning;
  loaded.set(profile, { text, tuning });
  return tuning;
}

/**
 * Missing text, broken JSON and values that are no record end as no changes, which leaves the
 * whole preset in force.
 */
function parse(text: string | null): Record<string, unknown> {
  try {
    const value: unknown = JSON.parse(text ?? '{}');
    return isRecord(value) ? value : {};
  } catch {
    return {};
  }
}
