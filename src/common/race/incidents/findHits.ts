// Cars that lose their speed all at once, and what they lose it to.
import type { IncidentKind } from '../../domain/enums.ts';
import { lastMoment, MOMENT_MS } from './followCar.ts';
import type { CarTrack, Sighting } from './incidentState.ts';
import type { IncidentTuning } from './incidentTuning.ts';
import type { Runner } from './reportIncident.ts';

export interface Hit extends Runner {
  kind: Extract<IncidentKind, 'off' | 'spin' | 'wall' | 'contact' | 'multi'>;
  others: Runner[];
  /** Speed lost, km/h. */
  lostKph: number;
  /** When it still had its pace. */
  since: number;
}

/** A car that was touched loses at least this share of its pace. */
const TRACE = 0.08;
/** Share of its pace that is left after more than a mistake. */
const LOST_PACE = 0.6;
/** Share of the usual loss of speed that is enough together with another sign. */
const WITH_OTHER_SIGN = 0.6;
const SLIDE = 1.4;
/** So much of it must be more than the track asks for: in traffic everybody brakes a little earlier or later. */
const UNEXPLAINED = 0.8;
/** Share of its pace that a car keeps on grass or gravel as long as it points forwards. */
const KEPT_OFF_TRACK = 0.75;
/** Two cars that run together differ by this share of their speed at most. */
const SAME_SPEED = 0.12;
/** Part of the lap within which a driver brakes for the car ahead, and the share of its speed that he keeps then. */
const QUEUE_PCT = 0.012;
const KEEPS_UP = 0.9;
/** Speed is measured over a while: a loss shows so much later than the place of a car. */
const SPEED_LAG_MS = 400;
/** Part of the lap that two cars can be apart by the time a touch is seen. */
const FLUNG_PCT = 0.08;
/** A pile-up happens in one place: within this part of the lap. */
const PILE_UP_PCT = 0.05;

/** All cars that are out of control now; those that lost it a moment ago are judged again, with what is known since. */
export function findHits(
  runners: readonly Runner[],
  at: number,
  wallTime: number,
  tuning: IncidentTuning,
): Hit[] {
  const shaken: Runner[] = [];
  for (const runner of runners) {
    const { track } = runner;
    const isLosing = losesControl(track, at, tuning) && !isHeldUp(runner, runners, at);
    if (isLosing) track.hitAt ??= at;
    else if (track.hitAt !== null && at - track.hitAt > tuning.upgradeMs) track.hitAt = null;
    if (track.hitAt !== null) shaken.push(runner);
  }
  const hits = shaken.map((runner) => judge(runner, runners, at, wallTime, tuning));
  return joinPileUp(hits, at, tuning);
}

function losesControl(track: CarTrack, at: number, tuning: IncidentTuning): boolean {
  const now = track.recent.at(-1);
  const before = track.recent.at(-2);
  if (!now || !before || track.seen < tuning.warmupTicks || track.maxRecentKph < tuning.movingKph)
    return false;
  const lostKph = track.maxRecentKph - now.kph;
  const best = bestPace(lastMoment(track, at));
  const enough = WITH_OTHER_SIGN * tuning.cumulativeDecelKph;
  // On grass it takes longer, and in a slow corner there is less to lose.
  const hasOtherSign = track.since.has('off') || isAtWall(track, at) || now.pace < LOST_PACE * best;
  if (hasOtherSign && lostKph >= enough && now.pace < tuning.spinPaceFloor * best) return true;
  // A long slide.
  const lostInAllKph = Math.max(...track.recent.map(({ kph }) => kph)) - now.kph;
  const isSlide = now.pace < LOST_PACE * bestPace(track.recent);
  if (isSlide && lostInAllKph >= SLIDE * tuning.cumulativeDecelKph) return true;

  const missingKph = now.kph * (best / now.pace - 1);
  const isSudden = before.kph - now.kph >= tuning.decelKph || lostKph >= tuning.cumulativeDecelKph;
  return isSudden && missingKph >= UNEXPLAINED * tuning.cumulativeDecelKph;
}

/** It brakes for a slower car, as in the traffic of several classes or behind a pace car. */
export function isHeldUp({ track }: Runner, runners: readonly Runner[], at: number): boolean {
  const now = track.recent.at(-1);
  if (!now || track.since.has('off') || isAtWall(track, at)) return false;
  return runners.some(({ track: other }) => {
    const ahead = other.recent.at(-1);
    if (!ahead || other.hitAt !== null) return false;
    const way = wayTo(now, ahead);
    return way > 0 && way <= QUEUE_PCT && now.kph >= KEEPS_UP * ahead.kph;
  });
}

function bestPace(sightings: readonly Sighting[]): number {
  return Math.max(...sightings.map(({ pace }) => pace));
}

function isAtWall({ wallAt }: CarTrack, at: number): boolean {
  return wallAt !== null && at - wallAt <= MOMENT_MS;
}

function judge(
  runner: Runner,
  runners: readonly Runner[],
  at: number,
  wallTime: number,
  tuning: IncidentTuning,
): Hit {
  const { car, track } = runner;
  const hitAt = track.hitAt ?? at;
  const lostKph = Math.max(...track.recent.map(({ kph }) => kph)) - (track.recent.at(-1)?.kph ?? 0);
  const isCool = ({ track: { pairCoolWall } }: Runner) =>
    wallTime - pairCoolWall >= tuning.pairCoolMs || pairCoolWall === wallTime;
  const others = runners.filter(
    (other) => other.track !== track && isCool(other) && haveTouched(track, other.track, tuning),
  );
  const since = onsetOf(track)?.at ?? hitAt;
  const hit = { car, track, others, lostKph, since };
  const hasHitWall = isAtWall(track, hitAt);
  if (others.some((other) => !hasHitWall || other.track.hitAt !== null)) return { ...hit, kind: 'contact' };
  if (hasHitWall) return { ...hit, kind: 'wall' };
  const isStraight = car.trackLoc === 'off-track' && keptPace(track) >= KEPT_OFF_TRACK;
  return { ...hit, kind: isStraight ? 'off' : 'spin' };
}

/** Side by side or nose to tail, and both lost pace from then on. */
function haveTouched(one: CarTrack, other: CarTrack, tuning: IncidentTuning): boolean {
  const [lastOne, lastOther] = [one.recent.at(-1), other.recent.at(-1)];
  if (!lastOne || !lastOther || Math.abs(wayTo(lastOne, lastOther)) > FLUNG_PCT) return false;
  const [a, b] = [onsetOf(one), onsetOf(other)];
  if (!a || !b) return false;
  const hasTrace = keptPace(other) < 1 - TRACE || other.since.has('off');
  const isTraced = hasTrace && Math.abs(a.at - b.at) <= tuning.contactWindowMs;
  if (tuning.requireContactCorroboration && !isTraced) return false;
  return one.recent.some((seen, i) => {
    const [before, there] = [one.recent[i - 1], other.recent.find((sighting) => sighting.at === seen.at)];
    const thereBefore = other.recent.find((sighting) => sighting.at === before?.at);
    if (!before || !there || !thereBefore || Math.abs(seen.at + SPEED_LAG_MS - a.at) > tuning.contactWindowMs)
      return false;
    const apart = wayTo(seen, there);
    const closing = apart - wayTo(before, thereBefore);
    // Who drives around a spinning car comes near it, too, but much faster.
    const isPassing = Math.abs(closing) > SAME_SPEED * Math.abs(wayTo(before, seen));
    if (isPassing && other.hitAt === null) return false;
    // They may meet before the next frame.
    return Math.min(Math.abs(apart), Math.abs(apart + closing)) <= tuning.proximityPct;
  });
}

/** The last sighting at full pace. */
function onsetOf({ recent }: CarTrack): Sighting | undefined {
  const best = bestPace(recent);
  return recent.findLast(({ pace }) => pace >= 0.95 * best);
}

/** What is left of the pace that it had a moment ago. */
function keptPace({ recent }: CarTrack): number {
  const paces = recent.map(({ pace }) => pace);
  return Math.min(...paces.slice(paces.indexOf(Math.max(...paces)))) / Math.max(...paces);
}

/** Of the lap; below 0 backwards. */
function wayTo(from: Sighting, to: Sighting): number {
  const way = to.pct - from.pct;
  return way - Math.round(way);
}

/** Many hard hits at once in one place are one incident, whoever touched whom. */
function joinPileUp(hits: Hit[], at: number, tuning: IncidentTuning): Hit[] {
  const hard = hits.filter(
    ({ track, lostKph }) =>
      lostKph >= tuning.bigOneDecelKph && track.hitAt !== null && at - track.hitAt <= tuning.bigOneWindowMs,
  );
  const [first] = hard;
  if (!first) return hits;
  const near = hard.filter(({ car }) => {
    const way = Math.abs(car.lapDistPct - first.car.lapDistPct);
    return Math.min(way, 1 - way) <= PILE_UP_PCT;
  });
  if (near.length < tuning.bigOneMinCars) return hits;
  const pileUp: Hit = { ...first, kind: 'multi', others: near.slice(1) };
  return [pileUp, ...hits.filter((hit) => !near.includes(hit))];
}
