// Makes records of what was found, and lets one record grow instead of adding others about the same moment.
import type { StandingsCar } from '../../domain/live/payloads.ts';
import { lapOf } from '../laps.ts';
import type { Hit } from './findHits.ts';
import { incidentDisplayRanks, incidentSeverityWeights } from './incidentKinds.ts';
import type { Evidence, IncidentRecord, IncidentStep } from './incidentRecords.ts';
import type { CarTrack, IncidentState, OpenIncident } from './incidentState.ts';
import type { IncidentTuning } from './incidentTuning.ts';

export interface Runner {
  car: StandingsCar;
  track: CarTrack;
}

export interface Report {
  state: IncidentState;
  step: IncidentStep;
  sessionTime: number;
  wallTime: number;
  tuning: IncidentTuning;
}

type Finding = Pick<IncidentRecord, 'kind' | 'source' | 'confidence' | 'evidence'> & Partial<IncidentRecord>;

/**
 * The keys matter as much as the values: isOpen takes them as the list of kinds that a later hit
 * may still change.
 */
const HIT_CONFIDENCE = { off: 0.45, spin: 0.6, wall: 0.8, contact: 0.8, multi: 0.8 } as const;
/** More than one sign of the same thing. */
const SECOND_SIGN = 0.1;

export function addRecord(
  { state, step, sessionTime, wallTime }: Report,
  car: StandingsCar,
  finding: Finding,
): number {
  const { carIdx, carNumber, driverName, custId } = car;
  const id = ++state.seq;
  const who = { carIdx, carNumber, driverName, ...(custId > 0 && { custId }) };
  // The finding comes last so that it can replace what is set here, as a stop in the stall does
  // with the lap of the pit entry.
  step.added.push({ id, sessionTime, wallTime, ...who, lap: lapOf(car), ...finding });
  return id;
}

/** A hit that is found again, or turns out to be worse, changes its first record. `isNew`: it has only begun. */
export function reportHit(report: Report, hit: Hit, isNew: boolean): void {
  const { step, wallTime, tuning } = report;
  const { car, track, others } = hit;
  const met = [{ car, track }, ...others];
  // The hit's own car is asked first, then the others: if one has an open record, the rest join it
  // instead of starting their own.
  const open = met.map((runner) => runner.track.last).find((last) => last && isOpen(last, report));
  // A set keeps its order, so the car that the record was made for stays first and is `main`
  // below. If the open record has cars 2 and 1, a hit of 3 beside 1 gives 2, 1, 3, and the contact
  // becomes "multi".
  const cars = new Set([...(open?.cars ?? []), ...met.map((runner) => runner.car.carIdx)]);
  const kind = cars.size > 2 && hit.kind === 'contact' ? 'multi' : hit.kind;
  const confidence = Math.min(1, HIT_CONFIDENCE[kind] + (car.trackLoc === 'off-track' ? SECOND_SIGN : 0));
  const isGraver =
    !open ||
    incidentDisplayRanks[kind] > incidentDisplayRanks[open.kind] ||
    (kind === 'multi' && cars.size > open.cars.size);
  if (!isGraver || confidence < tuning.minConfidence) return;
  // In both presets a record stays open for 5000 ms and the cooldown is 3000 or 2000, so the
  // cooldown only matters after "stopped", "mech" or "slow", which are never open.
  if (!open && (!isNew || (track.last && wallTime - track.last.wallTime < tuning.perCarCooldownMs))) return;

  const [main] = cars;
  const other = met.find((runner) => runner.car.carIdx !== main)?.car;
  const values = {
    kind,
    confidence,
    evidence: evidenceOf(hit),
    delta: incidentSeverityWeights[kind],
    ...(kind === 'multi' && { count: cars.size }),
    ...(other && {
      otherCarIdx: other.carIdx,
      otherCarNumber: other.carNumber,
      ...(other.custId > 0 && { otherCustId: other.custId }),
    }),
  };
  const last = open ?? { id: 0, kind, wallTime, cars };
  if (open) {
    // Changed in place because the cars that met share this object. Its time stays that of the
    // first sign, so an upgrade doesn't prolong the window.
    Object.assign(open, { kind, cars });
    // A record of this same step is still in `added` and is corrected there; one from an earlier
    // step needs an upgrade.
    const added = step.added.find((record) => record.id === open.id);
    if (added) Object.assign(added, values);
    else step.upgrades.push({ id: open.id, ...values });
  } else last.id = addRecord(report, car, { ...values, source: 'predicted' });
  for (const runner of met) {
    runner.track.last = last;
    // Only kinds in which something was touched start the pair's cooldown.
    if (kind !== 'spin' && kind !== 'off') runner.track.pairCoolWall = wallTime;
  }
}

/** Whether what is found now belongs to that record. */
export function isOpen(last: OpenIncident, { wallTime, tuning }: Report): boolean {
  return last.kind in HIT_CONFIDENCE && wallTime - last.wallTime <= tuning.upgradeMs;
}

function evidenceOf({ kind, others, lostKph, car }: Hit): Evidence[] {
  return [
    { sign: 'lostSpeed', n: Math.round(lostKph) },
    ...others.map((other): Evidence => ({ sign: 'beside', n: other.car.carNumber })),
    ...(kind === 'wall' ? [{ sign: 'atWall' } as const] : []),
    ...(car.trackLoc === 'off-track' ? [{ sign: 'offTrack' } as const] : []),
  ];
}
