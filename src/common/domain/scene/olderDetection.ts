import equal from 'fast-deep-equal';
import { isRecord } from '../../lib/isRecord.ts';
import { incidentPresets } from '../../race/incidents/incidentTuning.ts';
import { type IncidentDetection, incidentDetection } from './incidentDetection.ts';
import { read } from './section.ts';

type Stored = Readonly<Record<string, unknown>>;

/**
 * How incidents are found, as control windows kept it in their own storage before: also in copies of the settings and in
 * set-ups from then. Null when the operator had changed nothing.
 */
export function olderDetection(stored: Stored): IncidentDetection | null {
  const found = read(incidentDetection, {
    mode: stored.qorIncidentMode,
    profile: stored.qorIncidentProfile,
    road: changesOf('road', stored),
    oval: changesOf('oval', stored),
  });
  return equal(found, read(incidentDetection, {})) ? null : found;
}

/** All values stood there, also those that nobody had changed. */
function changesOf(profile: 'road' | 'oval', stored: Stored): object | undefined {
  const text = stored[`qorIncidentCfg:${profile}`];
  if (typeof text !== 'string') return undefined;
  const usual: Stored = { ...incidentPresets[profile].cfg };
  try {
    const values = Object.entries(JSON.parse(text) as object);
    return Object.fromEntries(values.filter(([name, value]) => value !== usual[name]));
  } catch {
    return undefined;
  }
}

/** A configuration from then, with what stood beside it. */
export function withOlderDetection<T>(sceneConfig: T, stored: unknown): T {
  const incidentDetection = isRecord(stored) && isRecord(sceneConfig) ? olderDetection(stored) : null;
  return incidentDetection ? { incidentDetection, ...sceneConfig } : sceneConfig;
}
