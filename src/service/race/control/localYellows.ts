// Finds the cars behind a local yellow: off the track, stopped or slow, sector by sector.
import type { SimFlag } from '#common/domain/enums.ts';
import type { LocalYellow, YellowCar } from '#common/domain/live/raceRecords.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { cornerAt, type TrackCorner } from '#common/domain/tracks.ts';
import { sectorAt } from '#common/race/sectorTiming.ts';
import { DWELL_SEC, SLOW_KPH, STOPPED_KPH, ZONE_CLEAR_SEC } from './constants.ts';
import type { CueNews } from './cueNews.ts';

interface Zone extends LocalYellow {
  /** Session time since which no car is in trouble here. */
  emptySince: number | null;
}

export interface YellowWatch {
  /** By sector, counted from 1. */
  zones: Map<number, Zone>;
  /** Session time since which a car is in trouble, by car index. */
  watch: Map<number, number>;
}

export interface YellowInput {
  state: SimState;
  /** With the operator's test flag. */
  flag: SimFlag;
  corners: readonly TrackCorner[];
}

export function newYellowWatch(): YellowWatch {
  return { zones: new Map(), watch: new Map() };
}

/** Changes the watch; gives the cues of this snapshot, and whether a zone changed. */
export function stepLocalYellows(
  yellows: YellowWatch,
  { state, flag, corners }: YellowInput,
): { cues: CueNews[]; changed: boolean } {
  const { zones } = yellows;
  const { sessionTime, sectorStartPct } = state;
  const sectorCount = sectorStartPct.length;
  const inTrouble = carsInTrouble(yellows, state);
  const cues: CueNews[] = [];
  const clearZone = ({ sector, turn }: Zone) => cues.push({ kind: 'sectorClear', sector, sectorCount, turn });

  if (flag !== 'yellow' || sectorCount < 2) {
    if (zones.size === 0) return { cues, changed: false };
    // Under a full caution nothing is clear; the whole track is yellow.
    const isClear = flag === 'green' || flag === 'white' || flag === 'none';
    if (isClear && sectorCount >= 2) inSectorOrder(zones).forEach(clearZone);
    zones.clear();
    return { cues, changed: true };
  }

  let changed = false;
  const bySector = Map.groupBy(inTrouble, (car) => sectorAt(car.lapDistPct, sectorStartPct) + 1);
  for (const [sector, cars] of bySector) {
    const zone = zones.get(sector);
    changed ||= signature(zone?.cars) !== signature(cars);
    if (zone) {
      Object.assign(zone, { cars, emptySince: null });
      continue;
    }
    const turn = cornerAt(corners, cars[0]?.lapDistPct ?? 0)?.name ?? null;
    zones.set(sector, { sector, sectorCount, turn, since: sessionTime, cars, emptySince: null });
    cues.push({ kind: 'localYellow', sector, sectorCount, turn });
  }
  for (const zone of inSectorOrder(zones)) {
    if (bySector.has(zone.sector)) continue;
    changed ||= zone.cars.length > 0;
    zone.cars = [];
    zone.emptySince ??= sessionTime;
    if (sessionTime - zone.emptySince < ZONE_CLEAR_SEC) continue;
    zones.delete(zone.sector);
    clearZone(zone);
  }
  return { cues, changed: changed || cues.length > 0 };
}

/** The zones as pages see them. */
export function localYellows({ zones }: YellowWatch): LocalYellow[] {
  return inSectorOrder(zones).map(({ emptySince: _, ...zone }) => zone);
}

/** Those that have been in trouble for long enough to matter. */
function carsInTrouble({ watch }: YellowWatch, { cars, paceCarIdx, sessionTime }: SimState): YellowCar[] {
  const inTrouble: YellowCar[] = [];
  for (const car of cars) {
    const { carIdx } = car;
    const kind = carIdx === paceCarIdx ? null : troubleOf(car);
    if (!kind) {
      watch.delete(carIdx);
      continue;
    }
    const since = watch.get(carIdx) ?? sessionTime;
    watch.set(carIdx, since);
    if (sessionTime - since < DWELL_SEC[kind]) continue;
    const { carNumber, driverName, lapDistPct } = car;
    inTrouble.push({ carIdx, carNumber, driverName, kind, lapDistPct });
  }
  return inTrouble;
}

function troubleOf({ trackLoc, onPitRoad, lapDistPct, speedKph }: SimCar): YellowCar['kind'] | null {
  const isOut = trackLoc === 'not-in-world' || trackLoc === 'in-pit-stall' || trackLoc === 'approaching-pits';
  if (isOut || onPitRoad || !(lapDistPct >= 0 && lapDistPct <= 1) || speedKph === null) return null;
  if (trackLoc === 'off-track') return 'offTrack';
  if (speedKph <= STOPPED_KPH) return 'stopped';
  return speedKph <= SLOW_KPH ? 'slow' : null;
}

/** Places count in hundredths of a lap: a creeping car must not be news on every tick. */
function signature(cars: readonly YellowCar[] = []): string {
  return cars.map(({ carIdx, kind, lapDistPct }) => [carIdx, kind, Math.round(lapDistPct * 100)]).join('|');
}

function inSectorOrder(zones: ReadonlyMap<number, Zone>): Zone[] {
  return [...zones.values()].sort((a, b) => a.sector - b.sector);
}
