// A starting grid from the results of an earlier session.
import { UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { ResultRow, SessionResult } from '#common/domain/live/raceRecords.ts';
import type { Grid } from '#common/domain/scene/grid.ts';
import { buildCarIdentityLookup } from '#common/race/carIdentity.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { invertTopN } from '#common/race/heats.ts';
import { resultRowsAsStandings } from '../boards/resultRowsAsStandings.ts';
import { withLiveDriverInfo } from '../boards/withLiveDriverInfo.ts';
import { type HeatInvert, heatInvertFor } from './heatInvertFor.ts';

export interface PickedGrid {
  /** In the order of the start. Live cars that have no result are left out. */
  cars: StandingsCar[];
  /** Of the picked session. */
  label: string;
  invert: HeatInvert | null;
}

/** Drivers who are gone get an index of their own from here on: theirs may belong to somebody else by now. */
const FIRST_FREE_INDEX = 1000;

/** Null when the session has no results. */
export function buildPickedGrid(
  liveCars: readonly StandingsCar[],
  sessionNum: number,
  sessionResults: readonly SessionResult[],
  { invert: gridInvert, heatEvent }: { invert: Grid['invert']; heatEvent: boolean },
): PickedGrid | null {
  const session = sessionResults.find((result) => result.sessionNum === sessionNum);
  if (!session || session.rows.length === 0) return null;
  const invert = heatInvertFor(session, sessionResults, gridInvert, heatEvent);
  const rows = invertTopN(session.rows, invert?.places ?? 0);
  return {
    cars: gridCars(rows, liveCars, qualTimeLookup(session, sessionResults)),
    label: session.label,
    invert,
  };
}

type QualTime = (row: ResultRow) => number | null;

function gridCars(
  rows: ResultRow[],
  liveCars: readonly StandingsCar[],
  qualTimeOf: QualTime,
): StandingsCar[] {
  const teamRacing = liveCars.some((car) => car.teamDrivers !== null);
  const identities = liveCars.map(({ carIdx, custId }) => ({ carIdx, custId }));
  const find = buildCarIdentityLookup(identities, { teamRacing });
  const liveByIdx = new Map(liveCars.map((car) => [car.carIdx, car]));
  // The car of somebody who has handed it over is still there.
  const finishers = withLiveDriverInfo(resultRowsAsStandings(rows), liveCars);
  const placeInClass = classCounter();
  const built = new Map<number, StandingsCar>();
  for (const [index, row] of rows.entries()) {
    const match = find(row);
    const live = match?.loaded ? liveByIdx.get(match.carIdx) : undefined;
    const carIdx = match?.carIdx ?? FIRST_FREE_INDEX + built.size;
    const car = live ?? finishers[index];
    if (!car || built.has(carIdx)) continue;
    built.set(carIdx, {
      ...car,
      ...(!live && { carIdx, position: UNCLASSIFIED }),
      // Not that of now: others may have come since, and whoever never started this race qualified all the same.
      classPosition: placeInClass(car.classId),
      offGrid: false,
      bestQualLapTimeSec: car.bestQualLapTimeSec ?? qualTimeOf(row),
      startPosition: built.size + 1,
      paceLine: null,
      paceRow: null,
    });
  }
  return [...built.values()];
}

/** The lap with which a driver qualified: in the picked session itself, or in the last qualifying before the race. */
function qualTimeLookup(session: SessionResult, sessionResults: readonly SessionResult[]): QualTime {
  if (session.kind === 'qualifying') return lapOf;
  if (session.kind !== 'race') return () => null;
  const qualifying = sessionResults
    .filter(({ kind, sessionNum }) => kind === 'qualifying' && sessionNum < session.sessionNum)
    .reduce<SessionResult | null>(
      (last, one) => (last && last.sessionNum > one.sessionNum ? last : one),
      null,
    );
  const rows = qualifying?.rows ?? [];
  const byMember = new Map(rows.map((row) => [row.custId, row]));
  const byIndex = new Map(rows.map((row) => [row.carIdx, row]));
  return ({ custId, carIdx }) => lapOf(custId && custId > 0 ? byMember.get(custId) : byIndex.get(carIdx));
}

function lapOf(row: ResultRow | undefined): number | null {
  const sec = row?.bestLapTimeSec ?? 0;
  return Number.isFinite(sec) && sec > 0 ? sec : null;
}
