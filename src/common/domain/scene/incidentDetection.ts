import { type IncidentTuning, incidentPresets } from '../../race/incidents/incidentTuning.ts';
import { field, map, oneOf, section, type ValueOf } from './section.ts';

const values = field<number | boolean>(0, (value) =>
  typeof value === 'boolean' || Number.isFinite(value) ? (value as number | boolean) : undefined,
);
/** What the operator has changed; the rest follows the profile. */
const tuning = map(values, { keys: Object.keys(incidentPresets.road.cfg) as (keyof IncidentTuning)[] });

/** On ovals cars roll on slowly and come back late: so it begins there. "Reset" goes back to the profile's own values. */
const firstOnOvals = { stopKph: 32, dnfHoldMs: 12_000 };

/** How the service finds incidents. */
export const incidentDetection = section({
  /** "auto": as the simulator counts points, or as the cars move where it doesn't. */
  mode: oneOf(['auto', 'live', 'predicted']),
  /** "auto" follows the track. */
  profile: oneOf(['auto', 'road', 'oval']),
  road: tuning,
  oval: { ...tuning, fallback: firstOnOvals },
});
export type IncidentDetection = ValueOf<typeof incidentDetection>;
