// What calculated fields can read of the race. Editors list the sources in this order. A value that graphics show, too, has
// its name and its measure there: one word here is enough for it.
import type { CalcUnit } from '../../domain/calcLimits.ts';
import { findDataPoint } from '../../domain/data/find.ts';
import type { ValueFormat } from '../../domain/data/formats.ts';
import type { DataPoint } from '../../domain/data/types.ts';
import { isPlaced } from '../../domain/enums.ts';
import type { DriverProfile, DriverSocials } from '../../domain/live/payloads.ts';
import type { FocusedCarTelemetry, SimCar, SimState } from '../../domain/live/simState.ts';
import type { StandingsTable } from '../../league/points/types.ts';
import { finiteOrNull } from '../../lib/finiteOrNull.ts';
import { championshipDriverValues } from '../../race/dataPoints/championshipValues.ts';
import { shortDriverName } from '../../race/driverNames.ts';
import { isNonRace } from '../../race/raceStates.ts';
import { stopCount } from '../../race/stopCount.ts';
import type { CalcValueType } from '../calc/types.ts';
import type { CustomCellValue } from './types.ts';

/** What is read of the session. Pages know all of it but the flag. */
export type SessionSources = Pick<
  SimState,
  | 'sessionTime'
  | 'sessionTimeRemainingSec'
  | 'sessionLapsTotal'
  | 'sessionLapsRemaining'
  | 'airTempC'
  | 'trackTempC'
  | 'trackWetness'
  | 'precipitation'
> &
  Partial<Pick<SimState, 'flag' | 'sessionKind'>>;

/** The race as a whole. */
export interface RaceSources {
  /**
   * While this is null the session sources give null, except the flag, which can still come from
   * the field "flag" below.
   */
  readonly session: SessionSources | null;
  readonly championship: StandingsTable | null;
  /**
   * By member id, so a driver without a car has a profile, too.
   */
  readonly profiles: Readonly<Record<number, DriverProfile>> | null;
  readonly focused: FocusedCarTelemetry | null;
  /**
   * Goes before the flag of the session; null or an empty text leaves the choice to the session.
   */
  readonly flag: string | null;
}

/**
 * What a read gets, for one driver or for the broadcast. Any part may be null, and a read then
 * gives null instead of throwing.
 */
export interface SourceSubject extends RaceSources {
  /** None for a driver who isn't in the session, and for the broadcast. */
  readonly car: SimCar | null;
  /** Else the car's. */
  readonly custId: number | null;
}

type Read = (subject: SourceSubject) => CustomCellValue | undefined;

/**
 * The output is declared apart from the read, and nothing here compares them at run time: whoever
 * changes one must keep the other in step.
 */
export interface CalculationSource {
  readonly key: string;
  readonly labelKey: string;
  readonly scope: 'driver' | 'broadcast';
  readonly output: CalcValueType;
  /** Still read, no longer offered. */
  readonly retired?: true;
  /** Null or nothing without a value. */
  readonly read: Read;
}

/**
 * Takes whatever the state holds and gives a number that makes sense for the measure, or null.
 * Values out of range are dropped, not clamped.
 */
type NumberRule = (value: unknown) => number | null;

const text: CalcValueType = { type: 'text' };
const flag: CalcValueType = { type: 'boolean' };
const number = (unit: CalcUnit): CalcValueType => ({ type: 'number', unit });
const count = number('count');
const seconds = number('seconds');

/** What a number means in calculations, by the way in which graphics write it. */
const measures: Partial<Record<ValueFormat, readonly [CalcValueType, NumberRule]>> = {
  ordinal: [count, place],
  integer: [count, notNegative],
  lapTime: [seconds, positive],
  clock: [seconds, notNegative],
  gap: [seconds, notNegative],
  speed: [number('kph'), notNegative],
  temp: [number('celsius'), finiteOrNull],
  wetness: [number('scalar'), notNegative],
  percent: [number('fraction'), share],
};

/**
 * Built once, when the module loads. The helpers below are function declarations and can be called
 * from here, but the constants they use, such as the measures, must stand above this list. A data
 * point that is missing or has no measure throws at this moment, so the module fails to load
 * instead of giving a source without a label or unit.
 */
export const calculationSources: readonly CalculationSource[] = [
  standing('confirmedPointsGap', 'pointsGapToLeader'),
  standing('confirmedPoints', 'points'),
  standing('projectedPoints'),
  standing('confirmedRank', 'rank'),
  standing('projectedRank'),
  standing('moverDelta'),
  standing('wins'),
  shown('championship.aboveCut', standing('aboveCut', 'aboveCut', flag)),
  shown('car.custId', driver('driver.custId', count, memberId)),
  car('position'),
  car('startPosition'),
  car('classPosition'),
  car('lastLapTimeSec'),
  car('bestLapTimeSec'),
  car('classIntervalSec', ({ classPosition }) => isBehindSomeone(classPosition)),
  car('speedKph'),
  car('lapsCompleted'),
  shown(
    'car.onPitRoad',
    driver('driver.onPitRoad', flag, ({ car: own }) => own?.onPitRoad),
  ),
  // The clock of graphics tells the time of day.
  broadcast('session.elapsed', seconds, ({ session: state }) => notNegative(state?.sessionTime)),
  session('remaining', 'sessionTimeRemainingSec'),
  session('lapsTotal', 'sessionLapsTotal'),
  session('lapsRemaining', 'sessionLapsRemaining'),
  car('gapToLeaderSec'),
  car('intervalSec', ({ position }) => isBehindSomeone(position)),
  // Graphics count the lap that is being driven, too, and call it otherwise.
  driver('driver.lapsSincePit', count, lapsSincePit),
  car('stintLap'),
  car('stintTimeSec'),
  car(
    'pitStopCount',
    (own, { session: state }) => stopCount(own, isNonRace(state?.sessionKind ?? 'unknown')) !== null,
  ),
  car('incidentCount'),
  car('iRating', ({ iRating }) => positive(iRating) !== null),
  ...[1, 2, 3].map((sector) =>
    shown(
      `car.sector${sector}TimeSec`,
      driver(`driver.sector${sector}Sec`, seconds, ({ car: own }) =>
        positive(own?.sectorTimes?.[sector - 1]),
      ),
    ),
  ),
  profile('displayName', 'DisplayName'),
  profile('nationality', 'Nationality'),
  profile('carNumber', 'Number'),
  profile('team', 'Team'),
  profile('sponsor', 'Sponsor'),
  profile('hometown', 'Hometown'),
  profile('bio', 'Bio'),
  profile('highlights', 'Highlights'),
  profile('favCar', 'FavCar'),
  profile('favTrack', 'FavTrack'),
  { ...driver('driver.profile.shortName', text, shortName), retired: true },
  social('Twitch'),
  social('Youtube'),
  social('X'),
  social('Instagram'),
  social('Tiktok'),
  social('Discord'),
  shown('session.flag', broadcast('session.flag', text, sessionFlag)),
  session('airTempC'),
  session('trackTempC'),
  session('trackWetness'),
  session('precipitation'),
  focused('speedKph', number('kph'), notNegative),
  focused('gear', count, finiteOrNull),
  focused('throttle', number('fraction'), share),
  focused('brake', number('fraction'), share),
  focused('rpm', number('scalar'), notNegative),
];

/**
 * Keys must be unique: of two sources with the same key, only the later one would be found.
 * Retired sources are in here as well, so expressions that name them still work.
 */
const byKey = new Map(calculationSources.map((source) => [source.key, source]));

/** Only drivers have the sources of drivers. */
export function findCalculationSource(key: string, scope: string): CalculationSource | undefined {
  const source = byKey.get(key);
  // A driver finds sources of both scopes. Any other scope, such as "team", finds "session.flag"
  // but gets undefined for "driver.position", just as for an unknown key.
  return scope === 'driver' || source?.scope === 'broadcast' ? source : undefined;
}

/**
 * The label of sources that have no counterpart in graphics, such as those of the focused car; the
 * others have it replaced by the label of their data point.
 */
function ownName(key: string): string {
  return `control.myData.source.${key}`;
}

function driver(key: string, output: CalcValueType, read: Read): CalculationSource {
  return { key, labelKey: ownName(key), scope: 'driver', output, read };
}

function broadcast(key: string, output: CalcValueType, read: Read): CalculationSource {
  return { key, labelKey: ownName(key), scope: 'broadcast', output, read };
}

/** Called as the value that graphics show: "car.position". */
function shown(name: string, source: CalculationSource): CalculationSource {
  // Only the label changes. The key stays as it was, so "driver.custId" can carry the label of
  // "car.custId".
  return { ...source, labelKey: pointNamed(name).labelKey };
}

function pointNamed(name: string): DataPoint {
  // "car.position" becomes the scope "car" and the field "position"; anything after a second dot
  // would be ignored.
  const [scope = '', field = ''] = name.split('.');
  const point = findDataPoint(scope, field);
  if (!point) throw new Error(`There is no data point "${name}"`);
  return point;
}

/**
 * Ties the unit and the valid range of a number to its default format in graphics. A point written
 * as "percent" becomes a fraction from 0 to 1; changing its format changes what calculations get,
 * too.
 */
function measureOf({ key, defaultFormatter }: DataPoint): readonly [CalcValueType, NumberRule] {
  const measure = measures[defaultFormatter];
  if (!measure) throw new Error(`"${key}" is no number to reckon with`);
  return measure;
}

/** `isKnown`: else the car has no such value. */
function car(
  key: keyof SimCar,
  isKnown: (car: SimCar, subject: SourceSubject) => boolean = () => true,
): CalculationSource {
  // The key has to name both a field of the car and a data point of the scope "car".
  const point = pointNamed(`car.${key}`);
  const [output, rule] = measureOf(point);
  const read: Read = (subject) => {
    const { car: own } = subject;
    // The check comes before the rule because a number can be valid and still mean nothing: an
    // interval of 0 passes the rule, but for the car in first place it is no interval, so null is
    // given.
    return own && isKnown(own, subject) ? rule(own[key]) : null;
  };
  // The label comes last, so that it replaces the one that driver() has set.
  return { ...driver(`driver.${key}`, output, read), labelKey: point.labelKey };
}

/**
 * The key is what expressions use, the field is the name in the state and among the data points.
 * "session.remaining" thus reads sessionTimeRemainingSec.
 */
function session(key: string, field = key): CalculationSource {
  const point = pointNamed(`session.${field}`);
  const [output, rule] = measureOf(point);
  // Without a session the rule gets undefined and gives null.
  const read: Read = ({ session: state }) => rule(state?.[field as keyof SessionSources]);
  return { ...broadcast(`session.${key}`, output, read), labelKey: point.labelKey };
}

/** `field`: what graphics call it. */
function standing(key: string, field = key, output = count): CalculationSource {
  // No rule is applied here: what the championship values hold is passed on, with undefined turned
  // into null. The driver is found by member id, so no car is needed.
  return driver(
    `championship.${key}`,
    output,
    (subject) => championshipDriverValues(subject.championship, custIdOf(subject))?.[field] ?? null,
  );
}

/**
 * The unit and the rule are given by hand, as no data point is consulted. Gear takes any finite
 * number, which keeps a gear of -1.
 */
function focused(key: keyof FocusedCarTelemetry, output: CalcValueType, rule: NumberRule): CalculationSource {
  return broadcast(`focused.${key}`, output, (subject) => rule(subject.focused?.[key]));
}

/**
 * The two names can differ: "carNumber" in the profile is "car.profileNumber" in graphics.
 */
function profile(key: keyof DriverProfile, name: string): CalculationSource {
  const read: Read = (subject) => trimmed(profileOf(subject)?.[key]);
  return shown(`car.profile${name}`, driver(`driver.profile.${key}`, text, read));
}

function social(name: string): CalculationSource {
  // The networks are in lower case in the profile, but the key keeps the capital: "X" reads
  // socials.x under "driver.profile.socialX".
  const network = name.toLowerCase() as keyof DriverSocials;
  const read: Read = (subject) => trimmed(profileOf(subject)?.socials?.[network]);
  return shown(`car.profileSocial${name}`, driver(`driver.profile.social${name}`, text, read));
}

function memberId(subject: SourceSubject): number | null {
  const custId = custIdOf(subject);
  // Zero, negative and fractional ids give null, as does a missing one.
  return Number.isInteger(custId) ? positive(custId) : null;
}

function lapsSincePit({ car: own }: SourceSubject): number | null {
  const laps = finiteOrNull(own?.lapsCompleted);
  const pitLap = finiteOrNull(own?.lastPitLap);
  // Both laps must be known; otherwise a car that never stopped would seem to have pitted on lap
  // 0. Lap 9 with a stop on lap 4 gives 5. A stop on a later lap than the completed ones gives 0,
  // not a negative count.
  return laps === null || pitLap === null ? null : Math.max(0, laps - pitLap);
}

function shortName({ car: own }: SourceSubject): string | null {
  return own?.driverName ? shortDriverName(own.driverName) : null;
}

function sessionFlag(subject: SourceSubject): string | null {
  // An empty text counts as no flag, which is why this is not "??".
  return subject.flag || subject.session?.flag || null;
}

function custIdOf({ custId, car }: SourceSubject): number | null {
  // The id of the subject wins over that of the car; this is how absent drivers are read.
  return custId ?? car?.custId ?? null;
}

function profileOf(subject: SourceSubject): DriverProfile | undefined {
  return subject.profiles?.[custIdOf(subject) ?? 0];
}

/**
 * The first car has nobody ahead, so its interval is unknown rather than 0. Positions that mean
 * "not placed" are ruled out first.
 */
function isBehindSomeone(position: number | undefined): boolean {
  return isPlaced(position) && position > 1;
}

function place(value: unknown): number | null {
  const position = finiteOrNull(value);
  return isPlaced(position) ? position : null;
}

/**
 * Zero is kept: no time remaining and a standing car are real values.
 */
function notNegative(value: unknown): number | null {
  const number = finiteOrNull(value);
  return number !== null && number >= 0 ? number : null;
}

/**
 * Zero is dropped: a lap time of 0 means that there is none, and would otherwise win every
 * comparison for the fastest lap.
 */
function positive(value: unknown): number | null {
  const number = finiteOrNull(value);
  return number !== null && number > 0 ? number : null;
}

/**
 * Both ends count, so 0 and 1 are kept; 1.5 gives null.
 */
function share(value: unknown): number | null {
  const number = notNegative(value);
  return number !== null && number <= 1 ? number : null;
}

function trimmed(value: unknown): string | null {
  // A text of nothing but spaces is empty after trimming and becomes null.
  return (typeof value === 'string' && value.trim()) || null;
}
