// How the operator wants the incident log: what it shows, and how the detector finds it.
import { type IncidentKind, incidentKinds } from '#common/domain/enums.ts';
import { type IncidentDetection, incidentDetection } from '#common/domain/scene/incidentDetection.ts';
import { detectorTuning } from '#common/race/incidents/detectorSettings.ts';
import {
  type IncidentTrackType,
  type IncidentTuning,
  incidentPresets,
  incidentTrackType,
} from '#common/race/incidents/incidentTuning.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { trackUsage } from '../../core/windows/trackUsage.ts';

/**
 * Taken from the field's definition, so the choices offered follow what the config knows.
 */
export const incidentModes = incidentDetection.fields.mode.words;
export const profileChoices = incidentDetection.fields.profile.words;

/**
 * The upper bound of the number field; the kept value starts at 5.
 */
export const MAX_REWIND_SEC = 30;
const USUAL_REWIND_SEC = 5;

export function useRewindSec() {
  return useKeptState('incident-log.rewind', USUAL_REWIND_SEC);
}

/**
 * Starts with all kinds on; an empty list is a valid choice and hides every row.
 */
export function useKindFilter() {
  return useKeptState<readonly IncidentKind[]>('incident-log.kinds', incidentKinds);
}

/**
 * Only reports the use of a setting; callers store the value themselves.
 */
export function noteSetting(setting: 'mode' | 'rewind' | 'kind' | 'profile', value: string | number): void {
  trackUsage('incident_log_set', { setting, value });
}

/**
 * Has the shape of a useState pair, but reads and writes the scene's config. The setter passes on
 * the mode alone.
 */
export function useIncidentMode() {
  const { setters } = useSceneControls();
  const mode = useSceneValue((config) => config.incidentDetection.mode);
  return [mode, (next: IncidentDetection['mode']) => setters.setIncidentDetection({ mode: next })] as const;
}

/**
 * Gives both the choice, which may be 'auto', and the profile it comes to. With 'auto' the
 * session's track decides, and 'road' stands in while no track type is known; any other choice is
 * used as it is.
 */
export function useDetectorProfile() {
  const { setters } = useSceneControls();
  const choice = useSceneValue((config) => config.incidentDetection.profile);
  const ofTrack = useTopic('session', (session) =>
    incidentTrackType(session.trackCategory, session.trackName),
  );
  return {
    choice,
    choose: (profile: IncidentDetection['profile']) => setters.setIncidentDetection({ profile }),
    profile: choice === 'auto' ? (ofTrack ?? 'road') : choice,
  };
}

/**
 * Sets the profile's current values beside its preset. `changed` counts values that differ, not
 * values that were set: one set to the preset's own number adds nothing.
 */
export function useTuning(profile: IncidentTrackType) {
  const { setters } = useSceneControls();
  const detection = useSceneValue((config) => config.incidentDetection);
  const usual = incidentPresets[profile].cfg;
  const tuning = detectorTuning(detection, profile);
  // The preset's keys decide which values are compared and reset.
  const names = Object.keys(usual) as (keyof IncidentTuning)[];
  return {
    tuning,
    changed: names.filter((name) => tuning[name] !== usual[name]).length,
    set: (next: Partial<IncidentTuning>) => setters.setIncidentDetection({ [profile]: next }),
    // Names each value with null, since an empty object would name none to reset. Only this
    // profile's key is passed.
    reset: () =>
      setters.setIncidentDetection({ [profile]: Object.fromEntries(names.map((name) => [name, null])) }),
  };
}
