// What the written report of a race says, worked out from the field as it stood at the finish.
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { mean } from '#common/lib/mean.ts';
import { withBestLapDriver } from '#common/race/bestLapDriver.ts';
import { classOrders, fastestCar, fastestCarsOfClasses } from '#common/race/carTables.ts';
import { isClassified, isHome, isLost, isNotRunning } from '#common/race/raceStates.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { wetnessKey } from '../../core/texts/units.ts';
import { type BehindFirst, behindClassWinner } from '../../logic/boards/boardRules.ts';
import { classGridRanks, placesGainedUngated } from '../../logic/race/places.ts';

export interface OfficialResults {
  readonly strengthOfField: number | null;
  readonly numCautions: number | null;
  readonly numLeadChanges: number | null;
  readonly rows: readonly { readonly custId: number; readonly champPoints: number }[];
}

export interface ReportRow {
  readonly classPosition: number;
  readonly overallPosition: number;
  readonly carNumber: string;
  readonly driverName: string;
  readonly bestLapSec: number | null;
  /** Who drove it: not always who sat in the car at the finish. */
  readonly bestLapDriver: string;
  /** Behind the first car of the class. */
  readonly behind: BehindFirst;
  /** Towed, which ends with the race, or retired. */
  readonly out: 'tow' | 'dnf' | null;
  /** Others have finished, this car may still do so. */
  readonly isStillRacing: boolean;
  /** Raced, and stands at the end without a place. */
  readonly isDisqualified: boolean;
  readonly startPosition: number | null;
  /** Place on the grid within the class. */
  readonly classGridRank: number | null;
  /** Places won in class; below 0 lost ones. */
  readonly gained: number | null;
  /** Null outside races, and where nobody counted from the start. */
  readonly pitStopCount: number | null;
  readonly incidents: number;
  readonly iRating: number;
  readonly officialPoints: number | null;
}

export interface ReportClass {
  readonly classId: number;
  readonly className: string;
  readonly classColor: string;
  readonly rows: readonly ReportRow[];
  readonly fastestInClass: ReportRow | null;
}

export type MovedRow = ReportRow & { readonly className: string };

export interface RaceReport {
  readonly isRace: boolean;
  /** The lap that a race is in while it still runs. */
  readonly lap: number | null;
  readonly seriesName: string | null;
  readonly trackName: string;
  /** Which of the event's races it is. */
  readonly roundLabel?: string | null;
  readonly timed: boolean;
  /** As far as the winner went: races are cut short, and go into overtime. */
  readonly lapsTotal: number | null;
  /** Cars that raced. */
  readonly fieldSize: number;
  readonly classCount: number;
  /** Null where nobody counted them all. */
  readonly cautionCount: number | null;
  /** Null where the simulator counts none. */
  readonly totalIncidents: number | null;
  /** Strength of field. */
  readonly sof: number | null;
  readonly official: boolean;
  readonly numLeadChanges: number | null;
  readonly raceControlLog: readonly string[];
  readonly airTempC: number | null;
  readonly trackTempC: number | null;
  readonly wetnessKey: string | null;
  readonly classes: readonly ReportClass[];
  readonly fastestOverall: {
    readonly carNumber: string;
    readonly driverName: string;
    readonly sec: number;
  } | null;
  readonly language: string;
  readonly gapDecimals: number;
  readonly imperial: boolean;
  readonly topMover: MovedRow | null;
  readonly topLoser: MovedRow | null;
}

export interface ReportExtras extends Partial<Pick<RaceReport, 'lap'>> {
  readonly official: OfficialResults | null;
  readonly raceControlLog: readonly string[];
  readonly language: string;
  readonly gapDecimals: number;
  readonly towToDnfSec: number;
  readonly imperial: boolean;
  readonly nameOf: (driverName: string) => string;
}

export function buildRaceReport(frozen: FrozenReport, extras: ReportExtras): RaceReport {
  const { lap = null, official, raceControlLog, language, gapDecimals, imperial } = extras;
  const field = frozen.cars;
  const classified = field.filter(isClassified).sort((a, b) => a.position - b.position);
  const [winner] = classified;
  const cars = [...classified, ...field.filter(({ carFlag }) => carFlag === 'dsq')];
  const rows = reportRows(cars, field, frozen, extras);
  const rowOf = (car: StandingsCar | null | undefined) => (car && rows.get(car)) ?? null;
  const classes = [...Map.groupBy(cars, (car) => car.classId)].map(([classId, ofClass]): ReportClass => {
    const [first] = ofClass;
    const own = ofClass
      .flatMap((car) => rows.get(car) ?? [])
      .sort((a, b) => +a.isDisqualified - +b.isDisqualified || a.classPosition - b.classPosition);
    const { className = '', classColor = '' } = first ?? {};
    const fastestInClass = rowOf(fastestCarsOfClasses(classified).get(classId));
    return { classId, className, classColor, rows: own, fastestInClass };
  });
  const moved = classes.flatMap((group) =>
    placedRows(group).map((row): MovedRow => ({ ...row, className: group.className })),
  );
  const fastest = rowOf(fastestCar(classified));
  const ratings = cars.flatMap(({ iRating }) => (iRating && iRating > 0 ? [iRating] : []));
  const incidents = cars.flatMap(({ incidentCount }) => incidentCount ?? []);
  const meanRating = ratings.length > 0 ? Math.round(mean(ratings)) : null;
  return {
    isRace: frozen.sessionKind === 'race',
    lap,
    seriesName: frozen.seriesName,
    trackName: frozen.trackName,
    roundLabel: frozen.roundLabel,
    timed: frozen.isTimedSession,
    lapsTotal: (winner && isHome(winner) && winner.lapsCompleted) || frozen.sessionLapsTotal,
    fieldSize: cars.length,
    classCount: classes.length,
    cautionCount: official?.numCautions ?? frozen.cautionCount,
    totalIncidents: incidents.length > 0 ? incidents.reduce((sum, count) => sum + count, 0) : null,
    sof: official ? official.strengthOfField : meanRating,
    official: official !== null,
    numLeadChanges: official?.numLeadChanges ?? null,
    raceControlLog,
    language,
    gapDecimals,
    imperial,
    classes,
    ...{
      airTempC: frozen.airTempC,
      trackTempC: frozen.trackTempC,
      wetnessKey: wetnessKey(frozen.trackWetness),
    },
    fastestOverall: fastest && {
      carNumber: fastest.carNumber,
      driverName: fastest.bestLapDriver,
      sec: fastest.bestLapSec ?? 0,
    },
    topMover: mostMoved(moved, 1),
    topLoser: mostMoved(moved, -1),
  };
}

export const placedRows = ({ rows }: Pick<ReportClass, 'rows'>) =>
  rows.filter(({ isDisqualified }) => !isDisqualified);

function reportRows(
  cars: readonly SimCar[],
  /** With those who have been disqualified: they were on the grid. */
  field: readonly SimCar[],
  { status, sessionKind, driverBests = [] }: FrozenReport,
  { lap = null, official, nameOf, towToDnfSec }: ReportExtras,
): Map<StandingsCar, ReportRow> {
  const orders = classOrders(cars.filter(isClassified));
  const moment = { isNonRace: sessionKind !== 'race', isOver: lap === null };
  const gridRanks = classGridRanks(field);
  const gained = placesGainedUngated(field);
  const points = new Map(official?.rows.map(({ custId, champPoints }) => [custId, champPoints]));
  return new Map(
    cars.map((car) => [
      car,
      {
        classPosition: car.classPosition,
        overallPosition: car.position,
        carNumber: car.carNumber,
        driverName: nameOf((moment.isNonRace ? withBestLapDriver(car, driverBests) : car).driverName),
        bestLapSec: car.bestLapTimeSec,
        bestLapDriver: nameOf(withBestLapDriver(car, driverBests).driverName),
        behind: behindClassWinner(orders.get(car.classId)?.[0] ?? car, car, cars, moment),
        out: !isNotRunning(car, moment.isNonRace)
          ? null
          : lap === null || isLost(car, towToDnfSec)
            ? 'dnf'
            : 'tow',
        // A car that was stranded on the last lap never gets there.
        isStillRacing: status !== 'final' && car.finish?.status === 'running',
        isDisqualified: car.carFlag === 'dsq',
        startPosition: car.startPosition,
        classGridRank: gridRanks.get(car.carIdx) ?? null,
        gained: gained.get(car.carIdx) ?? null,
        pitStopCount: stopCount(car, moment.isNonRace),
        incidents: car.incidentCount ?? 0,
        iRating: car.iRating ?? 0,
        officialPoints: points.get(car.custId) ?? null,
      },
    ]),
  );
}

/** `way`: 1 for places won, -1 for lost ones. */
function mostMoved(rows: readonly MovedRow[], way: 1 | -1): MovedRow | null {
  let most: MovedRow | null = null;
  for (const row of rows) {
    if ((row.gained ?? 0) * way > (most?.gained ?? 0) * way) most = row;
  }
  return most;
}
