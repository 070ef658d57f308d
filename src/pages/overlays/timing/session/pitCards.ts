// Which visits to the pit lane get a card, and how long it stays. A pure step, so that any stop can be replayed.
import { isPlaced, type RacePhase, type SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitPopup } from '#common/domain/scene/pitPopup.ts';
import { isHome, isRaceFinished, isRaceLive, PIT_BLIP_SEC } from '#common/race/raceStates.ts';
import { offRoadPitTimer, type pitLaneState, pitVisitKind } from '../../../logic/race/pitGates.ts';

/** A finished card may make room for another one after so long. */
const SETTLE_MS = 3000;
/** Cars blink out of the world for a moment: only after so long they are gone. */
const GONE_IN_LANE_MS = 3000;
const GONE_MS = 1000;

export interface PitCard
  extends Pick<
    StandingsCar,
    'carIdx' | 'custId' | 'carNumber' | 'driverName' | 'team' | 'classColor' | 'position' | 'classPosition'
  > {
  key: number;
  /** On pit road, or beside it with the time still running. */
  live: boolean;
  entryPosition: number;
  /** Null when nobody saw it come in. */
  entryClassPosition: number | null;
  stopCount: number;
  entryStops: number;
  /** It had raced before anybody counted: this may be any stop. */
  stopsMissed?: boolean | undefined;
  /** Readings, each with the wall clock at which it came. */
  laneSec: number | null;
  laneAt: number;
  laneHeld: boolean;
  /** The lane time is that from before a replay. */
  isLaneOld: boolean;
  boxSec: number | null;
  boxAt: number;
  boxLive: boolean;
  seenAt: number;
  goneSince: number | null;
  served: boolean;
  /** Places won since it came in, down to the place that the card tells. */
  cycleDelta: number | null;
  /** Its place when it came in, counted as that one. */
  cyclePlace: number | null;
  /** The pit lane is open, so the card may be seen. */
  cleared: boolean;
  /** Not known yet whether the car stands there for the start. */
  awaitingVisit: boolean;
  /** No room for it yet. */
  queued: boolean;
  /** It may still turn out that the car only crossed the lane. */
  settling: boolean;
  /** By the clock that stands still during replays. */
  finishedAt: number | null;
  /** Finished unseen during a replay: its time begins when it gets a place. */
  deferred: boolean;
  /** It was no stop after all: it vanishes without a way out. */
  leavesAtOnce: boolean;
}

/** What is remembered of each car. */
interface Visit {
  onPitRoad: boolean | undefined;
  /** Out of the world, or put back into its box from there: that is no visit as long as no time runs. */
  isPutThere: boolean;
  isOnGrid: boolean;
  cameInRace: boolean;
  /** Where it came onto pit road. Outlives the session: a car that is still there stands on the next one's grid. */
  session: { kind: SessionKind | null; key: string | null } | null;
}

export interface PitCardsState {
  readonly cards: readonly PitCard[];
  readonly visits: ReadonlyMap<number, Visit>;
  readonly lastKey: number;
  readonly isArmed: boolean;
  readonly isHeld: boolean;
  /** When to step again if no data comes before. */
  readonly wakeInMs: number | null;
}

export const noPitCards: PitCardsState = {
  cards: [],
  visits: new Map(),
  lastKey: 0,
  isArmed: false,
  isHeld: false,
  wakeInMs: null,
};

export interface PitMoment {
  /** Absent: nothing is known of the field. */
  readonly cars: readonly StandingsCar[] | undefined;
  readonly settings: PitPopup;
  readonly lane: ReturnType<typeof pitLaneState>;
  readonly kind: SessionKind;
  readonly phase: RacePhase;
  readonly sessionKey: string | null;
  /** A replay is running. */
  readonly held: boolean;
  readonly nowMs: number;
  readonly clockMs: number;
}

export function stepPitCards(before: PitCardsState, moment: PitMoment): PitCardsState {
  const { cars, settings, lane, held, clockMs } = moment;
  const holdMs = settings.holdSec * 1000;
  const settleMs = Math.min(holdMs, SETTLE_MS);
  const isArmed = lane === 'open';
  const draft: Draft = {
    cards: before.cards.filter((card) => !card.leavesAtOnce).map((card) => ({ ...card })),
    lastKey: before.lastKey,
  };
  if (held && !before.isHeld) holdResults(draft, clockMs, settleMs);
  for (const card of draft.cards) passGate(card, lane);
  let { visits } = before;
  if (cars) {
    const isNewlyArmed = isArmed && !before.isArmed;
    visits = new Map(
      cars.map((car) => {
        const known = before.visits.get(car.carIdx);
        return [car.carIdx, followCar(draft, car, known, moment, isNewlyArmed)];
      }),
    );
    // Left out of the graphics, or gone for good: nobody knows how its stop ends.
    for (const card of draft.cards) if (card.live && !visits.has(card.carIdx)) card.leavesAtOnce = true;
    tellCars(draft, cars, moment);
  }
  const isOver = (card: PitCard) =>
    card.finishedAt !== null && !card.deferred && clockMs >= card.finishedAt + holdMs;
  const stack = draft.cards.filter((card) => !card.settling && !card.leavesAtOnce && !isOver(card));
  const evicted = applyStackCap(stack, settings.maxCards, settings.order, clockMs, settleMs);
  const cards = draft.cards.filter((card) => !isOver(card) && !evicted.has(card.key));
  const wakes = cards.flatMap(({ finishedAt, deferred }) =>
    finishedAt === null || deferred ? [] : [finishedAt + settleMs - clockMs, finishedAt + holdMs - clockMs],
  );
  const ahead = wakes.filter((ms) => ms > 0);
  return {
    cards,
    visits,
    lastKey: draft.lastKey,
    isArmed,
    isHeld: held,
    wakeInMs: ahead.length > 0 ? Math.min(...ahead) : null,
  };
}

/** Another session has begun. */
export function forgetPitCards(state: PitCardsState): PitCardsState {
  const visits = [...state.visits].map(([carIdx, { session }]) => [carIdx, { ...noVisit, session }] as const);
  return { ...noPitCards, visits: new Map(visits), lastKey: state.lastKey };
}

interface Draft {
  cards: PitCard[];
  lastKey: number;
}

const noVisit: Visit = {
  onPitRoad: undefined,
  isPutThere: false,
  isOnGrid: false,
  cameInRace: false,
  session: null,
};

function passGate(card: PitCard, lane: PitMoment['lane']): void {
  if (!card.live || card.cleared) return;
  if (lane === 'open') card.cleared = !card.awaitingVisit;
  else if (lane === 'shut') card.leavesAtOnce = true;
}

function followCar(
  draft: Draft,
  car: StandingsCar,
  known: Visit = noVisit,
  moment: PitMoment,
  isNewlyArmed: boolean,
): Visit {
  const { settings, lane, kind, phase, nowMs } = moment;
  const { onPitRoad } = car;
  const wasOnPitRoad = isNewlyArmed ? undefined : known.onPitRoad;
  const hasStarted = isRaceLive(kind, phase);
  const cameInRace = onPitRoad && (known.cameInRace || (wasOnPitRoad === false && hasStarted));
  const { session, isOther } = visitSession(car, known.session, moment);
  const visit = pitVisitKind(kind, phase, car, known.isOnGrid || isOther, cameInRace);
  const isPutThere =
    car.trackLoc === 'not-in-world' || (onPitRoad && known.isPutThere && car.pitTimeSec === null);
  const next = { onPitRoad, isPutThere, isOnGrid: onPitRoad && visit === 'grid', cameInRace, session };

  for (const card of draft.cards) if (card.carIdx === car.carIdx && !card.live) takeResult(card, car, moment);
  let card = draft.cards.find((one) => one.carIdx === car.carIdx && one.live && !one.leavesAtOnce);
  if (visit === 'grid') {
    if (card) card.leavesAtOnce = true;
    return next;
  }
  if (card?.awaitingVisit && visit === 'stop') {
    card.awaitingVisit = false;
    card.cleared = lane === 'open';
  }
  if (!card && lane === 'open' && onPitRoad && !isPutThere && isWorthCard(car, wasOnPitRoad, settings)) {
    card = newCard(car, ++draft.lastKey, visit === 'unknown', nowMs);
    draft.cards.push(card);
  }
  if (card && car.pitTimeSec !== null)
    card.isLaneOld = car.pitTimeSec === card.laneSec && (moment.held || card.isLaneOld);
  if (card && !(onPitRoad ? followInLane(card, car, moment) : followOut(card, car, moment))) {
    draft.cards = draft.cards.filter((one) => one !== card);
  }
  return next;
}

/** A car that has been there since an earlier session was placed there for this one. */
function visitSession(
  { onPitRoad, trackLoc }: StandingsCar,
  known: Visit['session'],
  { kind, sessionKey }: PitMoment,
): { session: Visit['session']; isOther: boolean } {
  if (!onPitRoad) return { session: trackLoc === 'not-in-world' ? known : null, isOther: false };
  const now = { kind: kind === 'unknown' ? null : kind, key: sessionKey };
  const differs = (a: string | null | undefined, b: string | null) => a != null && b !== null && a !== b;
  return {
    session: { kind: known?.kind ?? now.kind, key: known?.key ?? now.key },
    isOther: differs(known?.kind, now.kind) || differs(known?.key, now.key),
  };
}

/** Who rolls home after the flag, or is disqualified, makes no stop. */
function hasEndedRace(car: StandingsCar): boolean {
  return isHome(car) || car.carFlag === 'dsq';
}

function isWorthCard(
  car: StandingsCar,
  wasOnPitRoad: boolean | undefined,
  { showOn, order, topOnly, positionMode }: PitPopup,
): boolean {
  const place = positionMode === 'class' ? car.classPosition : car.position;
  if (hasEndedRace(car) || car.trackLoc === 'not-in-world' || (topOnly > 0 && place > topOnly)) return false;
  if (showOn === 'box') return car.pitBoxTimeSec !== null;
  if (wasOnPitRoad === false) return true;
  return (wasOnPitRoad === undefined || order === 'position') && car.pitTimeSec !== null;
}

function newCard(car: StandingsCar, key: number, awaitingVisit: boolean, nowMs: number): PitCard {
  const { carIdx, custId, carNumber, driverName, team, classColor, position, classPosition, pitFrom } = car;
  return {
    key,
    carIdx,
    custId,
    carNumber,
    driverName,
    team,
    classColor,
    position,
    classPosition,
    live: true,
    entryPosition: pitFrom?.position ?? position,
    entryClassPosition: pitFrom?.classPosition ?? null,
    stopCount: car.pitStopCount,
    entryStops: car.pitStopCount,
    stopsMissed: car.pitStopsMissed,
    laneSec: null,
    laneAt: nowMs,
    laneHeld: false,
    isLaneOld: false,
    boxSec: null,
    boxAt: nowMs,
    boxLive: false,
    seenAt: nowMs,
    goneSince: null,
    served: false,
    cycleDelta: null,
    cyclePlace: null,
    cleared: !awaitingVisit,
    awaitingVisit,
    queued: true,
    settling: true,
    finishedAt: null,
    deferred: false,
    leavesAtOnce: false,
  };
}

/** False: the card goes. */
function followInLane(
  card: PitCard,
  car: StandingsCar,
  { settings, nowMs, kind, phase }: PitMoment,
): boolean {
  const { pitTimeSec, pitBoxTimeSec } = car;
  card.stopCount = car.pitStopCount;
  card.laneHeld = false;
  card.seenAt = nowMs;
  if (pitTimeSec !== null) Object.assign(card, { laneSec: pitTimeSec, laneAt: nowMs });
  if (pitBoxTimeSec !== null) Object.assign(card, { boxSec: pitBoxTimeSec, boxAt: nowMs });
  // Its stop has ended during a replay: the last time that was seen is too short.
  else if (car.trackLoc !== 'not-in-world') card.boxSec = null;
  card.boxLive = car.isStopped && pitBoxTimeSec !== null;
  card.settling &&= !isVisitSettled(card);
  card.goneSince = car.trackLoc === 'not-in-world' ? (card.goneSince ?? nowMs) : null;
  const isGone = card.goneSince !== null && nowMs - card.goneSince > GONE_IN_LANE_MS;
  const isTooLong = settings.maxStopSec > 0 && (card.boxSec ?? 0) > settings.maxStopSec;
  // The flag fell while it stood there: this stop has no end.
  const isOver = hasEndedRace(car) || isRaceFinished(kind, phase);
  return !isGone && !isTooLong && !isOver;
}

/** False: the card goes. */
function followOut(card: PitCard, car: StandingsCar, moment: PitMoment): boolean {
  const { nowMs } = moment;
  if (car.trackLoc === 'not-in-world') {
    card.goneSince ??= nowMs;
    card.leavesAtOnce = nowMs - card.goneSince >= GONE_MS;
    return true;
  }
  if (offRoadPitTimer(car)) {
    Object.assign(card, { laneSec: car.pitTimeSec, laneAt: nowMs, seenAt: nowMs, laneHeld: true });
    return true;
  }
  if (card.settling && car.pitStopCount <= card.entryStops) return false;
  card.settling = false;
  card.stopCount = Math.max(card.stopCount, car.pitStopCount);
  takeResult(card, car, moment);
  // A replay has hidden it: by now that is no news, and nobody knows how long it was.
  if (card.isLaneOld || (card.laneSec === null && card.boxSec === null)) return false;
  finish(card, card.boxSec !== null || card.stopCount > card.entryStops, moment);
  return true;
}

/** The readings end a moment before the stop does, or a replay hid the rest: once it is counted, its own times stand. */
function takeResult(card: PitCard, car: StandingsCar, { settings }: PitMoment): void {
  if (car.pitStopCount <= card.entryStops) return;
  card.laneSec = car.lastPitLaneSec;
  card.boxSec = car.lastPitBoxSec;
  if (car.pitCycleDelta !== null && isPlaced(car.position))
    card.cyclePlace ??=
      settings.positionMode === 'class' ? card.entryClassPosition : car.pitCycleDelta + car.position;
}

/** Who drives now, and where. */
function tellCars({ cards }: Draft, cars: readonly StandingsCar[], { settings }: PitMoment): void {
  for (const card of cards) {
    const car = cars.find(({ carIdx }) => carIdx === card.carIdx);
    if (!car) continue;
    // Who came in stays known by `custId`, so that a change of drivers can be told.
    const { driverName, team, classColor, position, classPosition } = car;
    Object.assign(card, { driverName, team, classColor, position, classPosition });
    const place = settings.positionMode === 'class' ? classPosition : position;
    if (card.cyclePlace !== null) card.cycleDelta = isPlaced(place) ? card.cyclePlace - place : null;
  }
}

function finish(card: PitCard, served: boolean, { held, clockMs }: PitMoment): void {
  Object.assign(card, { live: false, laneHeld: false, boxLive: false, served, finishedAt: clockMs });
  card.deferred = held && card.queued;
}

/**
 * Cars that drive through the lane's timing line for a moment were never in it. Of a car that came in during a replay
 * there is nothing to tell until it stops.
 */
export function isVisitSettled({ boxSec, laneSec, stopCount, entryStops }: PitCard): boolean {
  return boxSec !== null || stopCount > entryStops || (laneSec !== null && laneSec >= PIT_BLIP_SEC);
}

/** A replay has begun: results that have been seen go, the others wait for its end. */
function holdResults(draft: Draft, clockMs: number, settleMs: number): void {
  draft.cards = draft.cards.filter((card) => {
    if (card.live || card.deferred) return true;
    if (card.queued) card.deferred = true;
    else if (isSettled(card, clockMs, settleMs)) return false;
    card.finishedAt = clockMs;
    return true;
  });
}

function isSettled({ finishedAt }: PitCard, clockMs: number, settleMs: number): boolean {
  return settleMs <= 0 || finishedAt === null || clockMs - finishedAt >= settleMs;
}

type StackCard = Pick<PitCard, 'key' | 'entryPosition' | 'live' | 'queued' | 'finishedAt' | 'deferred'>;

/** Gives the cards their places, the oldest results making room, and answers which ones have to go. */
export function applyStackCap(
  cards: readonly StackCard[],
  cap: number,
  order: PitPopup['order'],
  clockMs: number,
  settleMs: number,
): ReadonlySet<number> {
  const most = Math.max(1, cap);
  const compare = (a: StackCard, b: StackCard) =>
    (order === 'position' ? a.entryPosition - b.entryPosition : 0) || a.key - b.key;
  const active = new Set(cards.filter((card) => !card.queued));
  const waiting = cards.filter((card) => card.queued).sort(compare);
  const evicted = new Set<number>();
  function evict(mayGo: (card: StackCard) => boolean): boolean {
    const [oldest] = [...active].filter((card) => !card.live && mayGo(card)).sort((a, b) => a.key - b.key);
    if (!oldest) return false;
    active.delete(oldest);
    evicted.add(oldest.key);
    return true;
  }

  while (active.size > most && evict(() => true));
  for (const card of [...active].sort(compare).slice(most)) {
    card.queued = true;
    active.delete(card);
  }
  for (const card of waiting) {
    if (active.size >= most) {
      if (!card.live) continue;
      if (!evict((one) => isSettled(one as PitCard, clockMs, settleMs))) break;
    }
    card.queued = false;
    if (!card.live) Object.assign(card, { finishedAt: clockMs, deferred: false });
    active.add(card);
  }
  return evicted;
}
