import { incidentSeverityWeights } from '#common/race/incidents/incidentKinds.ts';
import type { DirectorIncident } from '#common/race/incidents/incidentRecords.ts';

/** The most points that one incident costs: the gravest kinds weigh as much. */
const GRAVEST = 4;
/** What the simulator reports itself, without saying what it was. */
const REPORTED_SEVERITY = 0.5;
const LEAST_SEVERITY = 0.25;
/** An incident is forgotten after this many decay times. */
const DECAYS = 4;

/** From 0 to 1. */
export function incidentSeverity(kind: DirectorIncident['kind']): number {
  if (kind === 'live') return REPORTED_SEVERITY;
  const weight = incidentSeverityWeights[kind];
  return weight > 0 ? Math.min(1, weight / GRAVEST) : LEAST_SEVERITY;
}

/** The car's gravest incident, fading with its age; 0 when it had none lately. */
export function incidentScore(
  carIdx: number,
  incidents: readonly DirectorIncident[],
  decaySec: number,
  now: number,
): number {
  const decayMs = decaySec * 1000;
  let score = 0;
  for (const incident of incidents) {
    const age = now - incident.wallTime;
    const isOfCar = incident.carIdx === carIdx || incident.otherCarIdx === carIdx;
    if (!isOfCar || age < 0 || age > DECAYS * decayMs) continue;
    const fade = decayMs > 0 ? Math.exp(-age / decayMs) : 1;
    score = Math.max(score, incidentSeverity(incident.kind) * fade);
  }
  return score;
}
