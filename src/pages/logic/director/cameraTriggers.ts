// What happens on track that calls for the camera at once. Each finder gets what it found the last time and gives it
// back for the next time.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoDirectorConfig } from '#common/domain/scene/autoDirector.ts';
import type { DirectorIncident } from '#common/race/incidents/incidentRecords.ts';
import type { FastestLapEvent } from '#common/race/stepFastestLap.ts';
import { type DirectorBattle, isInPits } from './directorContext.ts';
import { incidentSeverity } from './incidentScore.ts';
import { battleCloseness, battleReason } from './scoreCameraTargets.ts';

export interface CameraTrigger {
  carIdx: number;
  kind: 'incident' | 'battle' | 'overtake' | 'lead' | 'fastestLap' | 'fastestSector';
  /** The higher one wins. */
  priority: number;
  /** For the operator to read. */
  reason: string;
  /**
   * Set only by the finder of that kind, so that the event can be put among the consumed ids once
   * it was used. Battles, overtakes and lead changes have none, as they are told apart by
   * comparing with the state before.
   */
  incidentId?: number;
  fastestLapId?: number;
  fastestSectorId?: number;
}

/** Car indexes that the director may show, and ids of events that it has used. */
type Ids = ReadonlySet<number>;
type TimedEvent = Pick<FastestLapEvent, 'id' | 'carIdx' | 'wallTime'>;

/**
 * The severity is multiplied by this, while the next two are added on top. The others are fixed
 * values on the same scale, so changing one shifts the order between kinds: a spin of severity 0.5
 * gets 5 and ties with an overtake, but stays behind a lead change.
 */
const SEVERITY_PRIORITY = 10;
const CAUTION_PRIORITY = 5;
const PILE_UP_PRIORITY = 2;
const LEAD_PRIORITY = 6;
const OVERTAKE_PRIORITY = 5;
const BATTLE_PRIORITY = 4;
const FASTEST_PRIORITY = 3;

/**
 * "stopped" is left out: such a car calls only if it caused a caution.
 */
const seenOnTrack: ReadonlySet<DirectorIncident['kind']> = new Set([
  'off',
  'spin',
  'contact',
  'wall',
  'multi',
]);

export function incidentTriggers(
  incidents: readonly DirectorIncident[],
  eligible: Ids,
  { triggerFreshMs, triggerMinConfidence }: AutoDirectorConfig,
  now: number,
  consumed: Ids,
): CameraTrigger[] {
  return incidents.flatMap((incident) => {
    // An incident without a confidence counts as certain, and one that says nothing of a caution
    // as having caused none.
    const { id, carIdx, kind, confidence = 1, causedCaution = false } = incident;
    const isUsable = !consumed.has(id) && eligible.has(carIdx) && isFresh(incident, triggerFreshMs, now);
    if (!isUsable || confidence < triggerMinConfidence) return [];
    if (!seenOnTrack.has(kind) && !causedCaution) return [];
    const priority =
      SEVERITY_PRIORITY * incidentSeverity(kind) +
      (causedCaution ? CAUTION_PRIORITY : 0) +
      (kind === 'multi' ? PILE_UP_PRIORITY : 0);
    return { carIdx, kind: 'incident', priority, reason: kind, incidentId: id };
  });
}

/** A battle calls once, when it gets close. */
export function battleTriggers(
  battles: readonly DirectorBattle[],
  previousGaps: ReadonlyMap<string, number>,
  eligible: Ids,
  { battleTriggerSec, battleCloseSec }: AutoDirectorConfig,
): { triggers: CameraTrigger[]; gaps: Map<string, number> } {
  const triggers: CameraTrigger[] = [];
  // Built anew each time, so a battle that is gone is forgotten and calls again if it comes back
  // close.
  const gaps = new Map<string, number>();
  for (const { className, cars, minGap } of battles) {
    const carIdx = cars[0]?.car.carIdx;
    if (carIdx === undefined) continue;
    // The first car stands for the battle: when another car takes that place, it counts as a new
    // battle and may call again.
    const key = `${className}:${carIdx}`;
    // Noted before the checks below, so a battle that got close while its car could not be shown
    // doesn't call late, once the car may be.
    gaps.set(key, minGap);
    // A battle not seen before counts as infinitely wide, so one that starts out close calls at
    // once.
    const wasClose = (previousGaps.get(key) ?? Number.POSITIVE_INFINITY) <= battleTriggerSec;
    if (!eligible.has(carIdx) || wasClose || minGap > battleTriggerSec) continue;
    const priority = BATTLE_PRIORITY + battleCloseness(minGap, battleCloseSec);
    triggers.push({ carIdx, kind: 'battle', priority, reason: battleReason(minGap) });
  }
  return { triggers, gaps };
}

/** One place gained on the track; a place that fell to the car because another one pits is none. */
export function overtakeTriggers(
  cars: readonly StandingsCar[],
  previousPositions: ReadonlyMap<number, number>,
  eligible: Ids,
  suppress: boolean,
): { triggers: CameraTrigger[]; positions: Map<number, number> } {
  const placed = cars.filter((car) => car.position >= 1);
  const positions = new Map(placed.map((car) => [car.carIdx, car.position]));
  // The places are still handed back; otherwise all that changed meanwhile could look like passes
  // afterwards.
  if (suppress) return { triggers: [], positions };
  const byPosition = new Map(placed.map((car) => [car.position, car]));
  const triggers = placed.flatMap((car): CameraTrigger[] => {
    const { carIdx, position } = car;
    // Exactly one place: from 3 to 2 counts, from 3 to 1 doesn't. A car without an earlier place
    // never matches.
    const hasGained = previousPositions.get(carIdx) === position + 1;
    if (!hasGained || !eligible.has(carIdx) || isInPits(car)) return [];
    // The car now right behind is taken for the one that was passed. If nobody holds that place,
    // the gain still counts.
    const passed = byPosition.get(position + 1);
    if (passed && isInPits(passed)) return [];
    return [{ carIdx, kind: 'overtake', priority: OVERTAKE_PRIORITY, reason: `pass for P${position}` }];
  });
  return { triggers, positions };
}

/**
 * The new leader is returned even if it may not be shown, so a change that could not call is not
 * made up for later. With no leader in the standings the result is null, and when that is handed
 * back, the next leader doesn't call either.
 */
export function leadChangeTrigger(
  cars: readonly StandingsCar[],
  previousLeaderIdx: number | null,
  eligible: Ids,
): { trigger: CameraTrigger | null; leaderIdx: number | null } {
  const leaderIdx = cars.find((car) => car.position === 1)?.carIdx ?? null;
  const hasChanged = leaderIdx !== null && previousLeaderIdx !== null && leaderIdx !== previousLeaderIdx;
  const trigger: CameraTrigger | null =
    hasChanged && eligible.has(leaderIdx)
      ? { carIdx: leaderIdx, kind: 'lead', priority: LEAD_PRIORITY, reason: 'lead change' }
      : null;
  return { trigger, leaderIdx };
}

/**
 * These triggers share one priority, so among several `pickTrigger` takes the first in the order
 * of the events.
 */
export function fastestLapTriggers(
  events: readonly TimedEvent[],
  eligible: Ids,
  config: AutoDirectorConfig,
  now: number,
  consumed: Ids,
): CameraTrigger[] {
  return usableEvents(events, eligible, config, now, consumed).map(({ id, carIdx }) => ({
    carIdx,
    kind: 'fastestLap',
    priority: FASTEST_PRIORITY,
    reason: 'fastest lap',
    fastestLapId: id,
  }));
}

/**
 * Keeps its ids in a field apart from those of the fastest laps, so the caller can tell which
 * events were used.
 */
export function fastestSectorTriggers(
  events: readonly TimedEvent[],
  eligible: Ids,
  config: AutoDirectorConfig,
  now: number,
  consumed: Ids,
): CameraTrigger[] {
  return usableEvents(events, eligible, config, now, consumed).map(({ id, carIdx }) => ({
    carIdx,
    kind: 'fastestSector',
    priority: FASTEST_PRIORITY,
    reason: 'fastest sector',
    fastestSectorId: id,
  }));
}

/** The most urgent one for another car; null while the last one is too near. */
export function pickTrigger(
  triggers: readonly CameraTrigger[],
  currentCarIdx: number | null,
  { triggerCooldownMs }: Pick<AutoDirectorConfig, 'triggerCooldownMs'>,
  lastTriggerAt: number,
  now: number,
): CameraTrigger | null {
  // The pause holds for all kinds, a grave incident included.
  if (now - lastTriggerAt < triggerCooldownMs) return null;
  let picked: CameraTrigger | null = null;
  for (const trigger of triggers) {
    // Only a higher priority replaces the pick, so on a tie the earlier trigger in the list wins.
    // A trigger for the car on air is passed over, since a cut to it would change nothing.
    if (trigger.carIdx !== currentCarIdx && trigger.priority > (picked?.priority ?? Number.NEGATIVE_INFINITY))
      picked = trigger;
  }
  return picked;
}

/**
 * A battle counts only if the car that the trigger names is first overall; a leader who is merely
 * another car of that battle doesn't make it one.
 */
export function isLeaderTrigger({ kind, carIdx }: CameraTrigger, cars: readonly StandingsCar[]): boolean {
  if (kind === 'lead') return true;
  return kind === 'battle' && cars.some((car) => car.carIdx === carIdx && car.position === 1);
}

function usableEvents(
  events: readonly TimedEvent[],
  eligible: Ids,
  { triggerFreshMs }: AutoDirectorConfig,
  now: number,
  consumed: Ids,
): TimedEvent[] {
  return events.filter(
    (event) => !consumed.has(event.id) && eligible.has(event.carIdx) && isFresh(event, triggerFreshMs, now),
  );
}

function isFresh({ wallTime }: { wallTime: number }, freshMs: number, now: number): boolean {
  // An event from the future is not fresh, and the limit itself still is: with 4000 ms, an age of
  // 4000 passes and 4001 doesn't.
  return now >= wallTime && now - wallTime <= freshMs;
}
