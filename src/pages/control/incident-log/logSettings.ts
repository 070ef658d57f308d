// How the operator wants the incident log: what it shows, and how the detector finds it.
import { type IncidentKind, incidentKinds } from '#common/domain/enums.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { trackUsage } from '../../core/windows/trackUsage.ts';
import {
  type IncidentTrackType,
  type IncidentTuning,
  incidentPresets,
  incidentTrackType,
} from '../../logic/incidents/incidentTuning.ts';
import { detectorKeys } from '../incidents/detectorSettings.ts';

export const incidentModes = ['auto', 'live', 'predicted'] as const;
export const profileChoices = ['auto', 'road', 'oval'] as const;

export const MAX_REWIND_SEC = 30;
const USUAL_REWIND_SEC = 5;

export function useRewindSec() {
  return useKeptState('incident-log.rewind', USUAL_REWIND_SEC);
}

export function useKindFilter() {
  return useKeptState<readonly IncidentKind[]>('incident-log.kinds', incidentKinds);
}

export function noteSetting(setting: 'mode' | 'rewind' | 'kind' | 'profile', value: string | number): void {
  trackUsage('incident_log_set', { setting, value });
}

const text = (value: string) => value;
const readMode = (stored: string | null) => incidentModes.find((mode) => mode === stored) ?? 'auto';
const readProfile = (stored: string | null) => profileChoices.find((choice) => choice === stored) ?? 'auto';

export function useIncidentMode() {
  return useStoredState(detectorKeys.mode, readMode, text);
}

export function useDetectorProfile() {
  const [choice, choose] = useStoredState(detectorKeys.profile, readProfile, text);
  const ofTrack = useTopic('session', (session) =>
    incidentTrackType(session.trackCategory, session.trackName),
  );
  return { choice, choose, profile: choice === 'auto' ? (ofTrack ?? 'road') : choice };
}

type Changes = Partial<IncidentTuning>;

/** The operator's own values alone; the others follow the profile. */
export function useTuning(profile: IncidentTrackType) {
  const [changes, setChanges] = useStoredState<Changes>(
    detectorKeys.tuning(profile),
    readChanges,
    JSON.stringify,
  );
  const usual = incidentPresets[profile].cfg;
  const names = Object.keys(usual) as (keyof IncidentTuning)[];
  const isChanged = (name: keyof IncidentTuning) => name in changes && changes[name] !== usual[name];
  return {
    tuning: { ...usual, ...changes },
    changed: names.filter(isChanged).length,
    set: (next: Changes) => setChanges({ ...changes, ...next }),
    reset: () => setChanges({}),
  };
}

function readChanges(stored: string | null): Changes {
  try {
    const value: unknown = JSON.parse(stored ?? '{}');
    return isRecord(value) ? value : {};
  } catch {
    return {};
  }
}
