// One car of a snapshot, from what the simulator says of it and what it did before.
import type { SessionKind } from '#common/domain/enums.ts';
import type { DriverBest, SimCar } from '#common/domain/live/simState.ts';
import { unknownCar } from '#common/domain/live/unknownCar.ts';
import { whoDrove } from '#common/race/bestLapDriver.ts';
import type { SectorTimes } from '#common/race/sectorBests.ts';
import { mayBeFirstLap, type SectorTimer, stepSectorTiming } from '#common/race/sectorTiming.ts';
import { LAP_COUNT_LAG_SEC, LAP_SLICES, UNSEEN_SEC } from '../constants.ts';
import { SAME_LAP_TIME_SEC } from '../derive/constants.ts';
import { passedAt, ringSpeedKph, stepLapDistRing } from '../derive/lapDistRing.ts';
import { sectorsOfTime, stepLapSectors, stepSectorBests } from '../derive/lapSectors.ts';
import { rememberLapTimes, resolveLapTimes } from '../derive/lapTimes.ts';
import type { Crossing } from '../derive/lineWatch.ts';
import { stepSpeedSample } from '../derive/speedSample.ts';
import { stepStintFalloff } from '../derive/stintFalloff.ts';
import type { RawCar, RawIdentity, RawResultRow } from '../types.ts';
import { type CarMemory, newCarMemory } from './carMemory.ts';
import {
  driverKeyOf,
  type EnduranceRecords,
  noteDriverChange,
  noteLapTime,
  stepStint,
} from './enduranceTracker.ts';
import { stepPits, wasInLane, writePitStops } from './pitTracker.ts';

export interface QualifyingTime {
  place: number;
  classPlace: number;
  bestSec: number | null;
}

export interface CarTick {
  time: number;
  sessionKey: string;
  sessionKind: SessionKind;
  /** A race from its green on, every other session always. */
  isRunning: boolean;
  /** Whether a pit visit that this car begins now belongs to the race. */
  mayPit: (carIdx: number) => boolean;
  /** When and with how many laps the car came home; undefined while it races. */
  finishOf: (carIdx: number) => Crossing | undefined;
  teamRacing: boolean;
  isUnderCaution: boolean;
  trackLengthM: number | null;
  sectorStartPct: readonly number[];
  /** The session's results so far, by car index. */
  rows: ReadonlyMap<number, RawResultRow>;
  qualifying: ReadonlyMap<number, QualifyingTime>;
  /** Best lap so far by class id. */
  classBest: ReadonlyMap<number, number>;
  /** The quickest of the latest laps by class id. */
  classPace: ReadonlyMap<number, number>;
  endurance: EnduranceRecords;
}

/** Copied whole and written over: joining a car from parts costs several times as much, at each tick for each car. */
const blankCar: SimCar = { ...unknownCar, carIdx: -1 };

/** Changes the memory in place. Places and gaps are left open. */
export function buildCar(raw: RawCar, memory: CarMemory, tick: CarTick): SimCar {
  const { time } = tick;
  const { carIdx, classId, classLapSec } = raw.who;
  const row = tick.rows.get(carIdx);
  const bestQualSec = tick.qualifying.get(carIdx)?.bestSec ?? null;
  /** A normal lap of the car's class. */
  const referenceLapSec = tick.classBest.get(classId) ?? classLapSec;
  followDriver(raw, memory, tick);
  const inWorld = raw.loc !== 'not-in-world';
  countLaps(raw, memory, row, time);
  if (inWorld) measure(raw, memory, tick, referenceLapSec);
  memory.speedKph = memory.speed?.speedKph ?? ringSpeedKph(memory.ring, tick.trackLengthM) ?? raw.speedKph;

  const lapsDone = memory.laps;
  const timedLaps = memory.lapTimes?.lastLapsDone ?? memory.firstLaps;
  // The cool-down lap is nobody's last one. That of the finish can be told a little after the line.
  const finish = tick.finishOf(carIdx);
  const isCoolingDown = lapsDone > (finish?.laps ?? Infinity);
  const told = isCoolingDown ? { lastSec: null, bestSec: raw.bestSec } : raw;
  const bestBefore = memory.lapTimes?.bestSec;
  memory.lapTimes = rememberLapTimes(memory.lapTimes, told, lapsDone, tick.sessionKey);
  if (memory.lapTimes?.bestSec !== bestBefore) memory.bestAt = time;
  const times = resolveLapTimes(memory.lapTimes, told, row ?? null, tick.sessionKey);
  const newLap = memory.lapTimes?.lastLapsDone ?? timedLaps;
  if (newLap > timedLaps && times.lastLapTimeSec !== null && !raw.isLastDeleted) {
    const isPitLap = wasInLane(memory.pits, newLap);
    const driven = { lapSec: times.lastLapTimeSec, lap: newLap, isPitLap };
    noteLapTime(tick.endurance, drivenBy(newLap, memory), driven);
    memory.raceBestSec = Math.min(memory.raceBestSec ?? Infinity, times.lastLapTimeSec);
  }

  const hasStopped = stepPits(raw, memory, tick);
  const stint = stepStint(memory, tick, hasStopped);
  const isNewStint = stint !== null && stint !== memory.stint;
  memory.stint = stint;
  // The lap time can follow the lap count, so the laps are counted by their times.
  memory.stintPace = stepStintFalloff(
    memory.stintPace,
    newLap + 1,
    times.lastLapTimeSec,
    // In the rain everybody is slow.
    tick.classPace.get(classId) ?? referenceLapSec,
    tick.isUnderCaution,
    isNewStint,
    raw.onPitRoad,
  );
  const { stintFalloffSec, stintCleanLaps, paceSec } = memory.stintPace;
  const topSpeedMps = memory.speed?.topMps ?? 0;

  const car = { ...blankCar };
  writeIdentity(car, raw);
  writeMotion(car, raw, memory, memory.speedKph);
  // The flag can go with the driver; the results go on telling.
  if (!inWorld && row?.dsq) car.carFlag = 'dsq';
  car.lastLapTimeSec = times.lastLapTimeSec;
  if (raw.areLapTimesUntold) car.lapTimesUntold = true;
  const takeover = tick.endurance.driverChanges.find((change) => change.carIdx === carIdx);
  if (takeover && (newLap < takeover.atLap || memory.leftOn?.lap === newLap)) car.lastLapByTeamMate = true;
  if (raw.isLastDeleted && times.lastLapTimeSec !== null) car.lastLapDeleted = true;
  car.bestLapTimeSec = times.bestLapTimeSec;
  car.bestLapNum = raw.bestLapNum ?? row?.bestLapNum ?? knownLap(times.bestLapTimeSec, carIdx, tick);
  // The results of qualifying come after it, but its grid is shown at once.
  car.bestQualLapTimeSec = tick.sessionKind === 'qualifying' ? times.bestLapTimeSec : bestQualSec;
  const isRace = tick.sessionKind === 'race';
  if (isRace && isFromQualifying(times.bestLapTimeSec, bestQualSec, memory)) {
    const driven = fastestDriven(tick.endurance.driverBests, carIdx);
    if (driven) [car.bestLapTimeSec, car.bestLapNum] = [driven.sec, driven.lap];
    else car.bestLapFromQual = true;
  }
  // The same list until a sector is over: readers need not look at it again.
  if (memory.sector) {
    car.sectorTimes = memory.sector.times;
    memory.lapSectors = stepLapSectors(memory.lapSectors, memory.sector, times.lastLapTimeSec);
    car.lastLapSectors = memory.lapSectors.sectors;
    noteSectorBests(memory, memory.sector, car.lastLapDeleted ? sectorsOfTime(memory.lapSectors) : null);
  }
  if (memory.sectorBests.length > 0) car.sectorBests = memory.sectorBests;
  const own = memory.driverSectors?.get(memory.driverKey);
  if (own) car.ownSectorBests = own;
  if (topSpeedMps > 0) car.topSpeedKph = Math.round(topSpeedMps * 36) / 10;
  if (paceSec) car.avgLapTimeSec = paceSec;
  car.onPitRoad = raw.onPitRoad;
  writePitStops(car, memory.pits, time);
  if (raw.arePitsUntold) {
    car.pitsUntold = car.pitStopsMissed = true;
    // It may have stopped again while nobody saw it.
    car.lastPitLap = null;
  }
  car.fastRepairsUsed = raw.fastRepairs;
  if (stint && !car.pitStopsMissed) car.stintCount = stint.count;
  // Of a car that was already racing only the stints after its next stop are known.
  if (stint && !raw.arePitsUntold && !(car.pitStopsMissed && stint.count === 1)) {
    // Whoever has taken over in the pits begins where the car leaves them.
    const from = stint.handedOver
      ? { laps: lapsDone, time }
      : { laps: stint.startLaps, time: stint.startedAt };
    car.stintLap = Math.max(0, (isCoolingDown && finish ? finish.laps : lapsDone) - from.laps);
    car.stintTimeSec = Math.max(0, (finish?.t ?? time) - from.time);
  }
  if (!raw.arePitsUntold) {
    car.stintFalloffSec = stintFalloffSec;
    car.stintCleanLaps = stintCleanLaps;
  }
  car.tyreCompound = raw.tyre;
  car.qualTyreCompound = raw.qualTyre;
  return car;
}

function noteSectorBests(memory: CarMemory, timer: SectorTimer, deleted: SectorTimes | null): void {
  const { sectorBests, bestsAtLine, driverSectors, driverKey, ownAtLine } = memory;
  const ofCar = stepSectorBests(sectorBests, bestsAtLine, timer, deleted);
  memory.sectorBests = ofCar.bests;
  memory.bestsAtLine = ofCar.atLine;
  if (!driverSectors) return;
  const own = stepSectorBests(driverSectors.get(driverKey) ?? [], ownAtLine, timer, deleted);
  driverSectors.set(driverKey, own.bests);
  memory.ownAtLine = own.atLine;
}

/** While a replay plays, the picture's motion is shown; all else stays as it was live. */
export function buildReplayCar(raw: RawCar, memory: CarMemory, tick: CarTick): SimCar {
  const live = memory.live ?? buildCar(raw, newCarMemory(raw.who, raw.laps), tick);
  const pct = raw.pct !== null && raw.pct >= 0 ? raw.pct % 1 : live.lapDistPct;
  const laps = raw.laps !== null && raw.laps >= 0 ? raw.laps : live.lapsCompleted;
  // The driver can have changed the slot since.
  const car = { ...live, carIdx: raw.who.carIdx };
  writeMotion(car, raw, { pct, laps }, raw.speedKph);
  return car;
}

function followDriver(raw: RawCar, memory: CarMemory, tick: CarTick): void {
  const before = memory.who;
  const now = raw.who;
  if (before === now) return;
  const keyBefore = memory.driverKey;
  memory.who = now;
  memory.driverKey = driverKeyOf(now);
  if (!tick.teamRacing || keyBefore === memory.driverKey) return;
  if (memory.sector) {
    memory.sector.running = memory.sector.times.map(() => null);
    memory.sector.times = memory.sector.running;
  }
  memory.driverSectors ??= new Map([[keyBefore, memory.sectorBests]]);
  memory.ownAtLine = undefined;
  // It can have driven on while nobody saw it: the times of those laps come now, and are not the new driver's.
  const lapsDone = Math.max(memory.laps, raw.laps ?? 0);
  const atLap = lapsDone + 1;
  // Boxes lie before the line on some tracks, behind it on others. Of several who sit down there only the first has driven.
  const lapInPits = (raw.pct ?? memory.pct) > 0.5 ? atLap : lapsDone;
  // Nobody changes on the track: there it was at the stop during which the car was last seen, or at the line.
  const isOnTrack = !raw.onPitRoad && raw.loc !== 'not-in-world' && raw.loc !== 'in-pit-stall';
  const lap = isOnTrack ? (memory.pits.visit?.lap ?? lapsDone) : lapInPits;
  // On the grid nobody has driven yet.
  if (tick.isRunning && memory.leftOn?.lap !== lap) memory.leftOn = { who: before, lap };
  noteDriverChange(tick.endurance, {
    carIdx: now.carIdx,
    carNumber: now.carNumber,
    fromDriver: before.driverName,
    toDriver: now.driverName,
    // In a box behind the line he gets out on the next lap; the stop is that of the lap before.
    atLap: memory.pits.visit?.lap === lap ? lap : atLap,
    atSessionTimeSec: tick.time,
  });
}

function drivenBy(lap: number, { who, leftOn }: CarMemory): RawIdentity {
  return leftOn && lap <= leftOn.lap ? leftOn.who : who;
}

function countLaps(raw: RawCar, memory: CarMemory, row: RawResultRow | undefined, time: number): void {
  // The results are a little behind: they count only for a car that the simulator gives no laps.
  const isCounted = raw.laps !== null && raw.laps >= 0;
  const laps = isCounted ? (raw.laps ?? 0) : Math.max(memory.laps, row?.lapsComplete ?? 0);
  if (laps > memory.laps) memory.lapsRoseAt = time;
  memory.laps = laps;
}

function measure(raw: RawCar, memory: CarMemory, tick: CarTick, referenceLapSec: number | null): void {
  const { time, trackLengthM } = tick;
  // The simulator stands still, or its last sample was read twice.
  if (time === memory.seenAt) return;
  if (time - memory.seenAt > UNSEEN_SEC) {
    // A sample of the same time is a jump: nothing is measured across the absence.
    if (memory.sector) memory.sector.lastTime = time;
    if (memory.speed) memory.speed.lastTime = time;
    memory.ring = undefined;
    memory.paceStart = undefined;
  }
  memory.seenAt = time;
  noteWrap(raw, memory, referenceLapSec, time);
  if (raw.pct === null || raw.pct < 0) return;
  // Just beyond the line some simulators count on above 1 for a moment.
  const pct = raw.pct >= 1 ? 0 : raw.pct;
  memory.pct = pct;
  if (!tick.finishOf(raw.who.carIdx)) {
    const { sector: known, ring } = memory;
    memory.sector = stepSectorTiming(known, pct, time, tick.sectorStartPct);
    // Some simulators don't tell the sectors at first. Without the running one, the best of those behind would count as the
    // fastest: the cars ahead had begun it before.
    const { sector } = memory;
    if (known && sector !== known && ring)
      sector.entryTime = passedAt(ring, tick.sectorStartPct[sector.sector] ?? 0);
    if (!tick.isRunning) dropFormationLap(memory.sector, time);
  }
  memory.speed = stepSpeedSample(memory.speed, pct, time, trackLengthM, raw.speedKph);
  memory.ring = stepLapDistRing(memory.ring, pct, time, LAP_SLICES);
}

function dropFormationLap(timer: SectorTimer, time: number): void {
  if (timer.sector > 0 || !mayBeFirstLap(timer.entryTime, time)) timer.entryTime = null;
}

/** Notes a time into the lap that started afresh while the lap count still lags. */
function noteWrap(raw: RawCar, memory: CarMemory, referenceLapSec: number | null, time: number): void {
  const before = memory.intoLapSec;
  memory.intoLapSec = raw.intoLapSec;
  const { wrap, laps } = memory;
  if (wrap && (laps !== wrap.laps || time - wrap.at > LAP_COUNT_LAG_SEC)) memory.wrap = null;
  if (before === null || raw.intoLapSec === null || !referenceLapSec) return;
  const startedAfresh = before - raw.intoLapSec > referenceLapSec / 2;
  const isCounted = time - memory.lapsRoseAt <= LAP_COUNT_LAG_SEC;
  if (startedAfresh && !isCounted && raw.loc !== 'in-pit-stall') memory.wrap = { at: time, laps };
}

/** Of all who have driven the car in this session; undefined before its first lap. */
function fastestDriven(bests: readonly DriverBest[], carIdx: number) {
  return bests
    .filter((best) => best.carIdx === carIdx)
    .flatMap(({ bestLapSec: sec, atLap: lap, pitLap }) => [{ sec, lap }, ...(pitLap ? [pitLap] : [])])
    .sort((a, b) => a.sec - b.sec)[0];
}

/** A simulator that doesn't number its laps was heard anew since: then it was counted before. */
function knownLap(sec: number | null, carIdx: number, { endurance }: CarTick): number | null {
  if (sec === null) return null;
  const ofCar = endurance.driverBests.filter((best) => best.carIdx === carIdx);
  return whoDrove(sec, ofCar)?.lap ?? null;
}

/** Some simulators carry the qualifying lap over as the best lap of the race. */
function isFromQualifying(
  bestSec: number | null,
  qualSec: number | null,
  { raceBestSec }: CarMemory,
): boolean {
  return isSameTime(bestSec, qualSec) && !isSameTime(bestSec, raceBestSec);
}

function isSameTime(a: number | null, b: number | null): boolean {
  return a !== null && b !== null && Math.abs(a - b) <= SAME_LAP_TIME_SEC;
}

function writeIdentity(car: SimCar, { who }: RawCar): void {
  car.carIdx = who.carIdx;
  car.carNumber = who.carNumber;
  car.driverName = who.driverName;
  car.custId = who.custId;
  car.carId = who.carId;
  car.carPath = who.carPath;
  car.paintUrl = who.paintUrl;
  car.classId = who.classId;
  car.className = who.className;
  car.classColor = who.classColor;
  car.incidentCount = who.incidentCount;
  car.iRating = who.iRating;
  car.licString = who.licString;
  car.team = who.teamName;
  car.country = who.country;
  if (who.driverKey !== undefined) car.driverKey = who.driverKey;
}

function writeMotion(
  car: SimCar,
  raw: RawCar,
  { pct, laps }: Pick<CarMemory, 'pct' | 'laps'>,
  measuredKph: number | null,
): void {
  let speedKph = raw.loc === 'not-in-world' ? null : measuredKph;
  if (raw.loc === 'in-pit-stall') speedKph = 0;
  car.lap = laps + 1;
  car.lapsCompleted = laps;
  car.lapDistPct = pct;
  car.speedKph = speedKph;
  car.isStopped = speedKph !== null && speedKph < 1;
  car.trackLoc = raw.loc;
  car.trackSurfaceMaterial = raw.surface;
  car.steerRad = raw.steerRad;
  car.paceFlags = raw.paceFlags;
  car.paceLine = raw.paceLine;
  car.paceRow = raw.paceRow;
  car.carFlag = raw.flag;
  car.gear = raw.gear;
  car.rpm = raw.rpm;
  if (raw.p2pCount !== undefined) car.p2pCount = raw.p2pCount;
  if (raw.p2pActive !== undefined) car.p2pActive = raw.p2pActive;
}
