// What calculated fields can read of the race. Editors list the sources in this order.
import { isPlaced } from '../../domain/enums.ts';
import type { DriverProfile, DriverSocials } from '../../domain/live/payloads.ts';
import type { FocusedCarTelemetry, SimCar, SimState } from '../../domain/live/simState.ts';
import { exactPoints } from '../../league/points/roundScore.ts';
import type { DriverStandingsRow, StandingsTable } from '../../league/points/types.ts';
import { finiteOrNull } from '../../lib/finiteOrNull.ts';
import { oncePer } from '../../lib/oncePer.ts';
import { shortDriverName } from '../../race/driverNames.ts';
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
  Partial<Pick<SimState, 'flag'>>;

/** The race as a whole. */
export interface RaceSources {
  readonly session: SessionSources | null;
  readonly championship: Pick<StandingsTable, 'drivers' | 'cutLine'> | null;
  readonly profiles: Readonly<Record<number, DriverProfile>> | null;
  readonly focused: FocusedCarTelemetry | null;
  readonly flag: string | null;
}

export interface SourceSubject extends RaceSources {
  /** None for a driver who isn't in the session, and for the broadcast. */
  readonly car: SimCar | null;
  /** Else the car's. */
  readonly custId: number | null;
}

type Read = (subject: SourceSubject) => CustomCellValue | undefined;

export interface CalculationSource {
  readonly key: string;
  readonly label: string;
  readonly scope: 'driver' | 'broadcast';
  readonly output: CalcValueType;
  /** Still read, no longer offered. */
  readonly retired?: true;
  /** Null or nothing without a value. */
  readonly read: Read;
}

const text: CalcValueType = { type: 'text' };
const flag: CalcValueType = { type: 'boolean' };
const scalar: CalcValueType = { type: 'number', unit: 'scalar' };
const count: CalcValueType = { type: 'number', unit: 'count' };
const seconds: CalcValueType = { type: 'number', unit: 'seconds' };
const kph: CalcValueType = { type: 'number', unit: 'kph' };
const celsius: CalcValueType = { type: 'number', unit: 'celsius' };
const fraction: CalcValueType = { type: 'number', unit: 'fraction' };

export const calculationSources: readonly CalculationSource[] = [
  driver('championship.confirmedPointsGap', 'Points to highest confirmed class total', count, pointsGap),
  standing('confirmedPoints', 'Confirmed championship points'),
  standing('projectedPoints', 'Projected championship points'),
  standing('confirmedRank', 'Confirmed championship position', positive),
  standing('projectedRank', 'Projected championship position', positive),
  standing('moverDelta', 'Championship positions gained'),
  standing('wins', 'Championship wins'),
  driver('championship.aboveCut', 'Inside the championship cut', flag, (subject) =>
    subject.championship?.cutLine == null ? null : entryOf(subject)?.aboveCut,
  ),
  driver('driver.custId', 'Driver customer ID', count, (subject) => {
    const custId = custIdOf(subject);
    return Number.isInteger(custId) ? positive(custId) : null;
  }),
  car('position', 'Overall position', count, place),
  car('startPosition', 'Overall starting position', count, place),
  car('classPosition', 'Position in class', count, place),
  car('lastLapTimeSec', 'Last lap (seconds)', seconds, positive),
  car('bestLapTimeSec', 'Best lap (seconds)', seconds, positive),
  driver('driver.classIntervalSec', 'Gap to car ahead in class (seconds)', seconds, ({ car }) =>
    isBehindSomeone(car?.classPosition) ? notNegative(car?.classIntervalSec) : null,
  ),
  car('speedKph', 'Speed (km/h)', kph, notNegative),
  car('lapsCompleted', 'Laps completed', count, notNegative),
  driver('driver.onPitRoad', 'On pit road', flag, ({ car }) => car?.onPitRoad),
  session('elapsed', 'Session elapsed (seconds)', seconds, (state) => notNegative(state.sessionTime)),
  session('remaining', 'Session remaining (seconds)', seconds, (state) =>
    notNegative(state.sessionTimeRemainingSec),
  ),
  session('lapsTotal', 'Total session laps', count, (state) => notNegative(state.sessionLapsTotal)),
  session('lapsRemaining', 'Session laps remaining', count, (state) =>
    notNegative(state.sessionLapsRemaining),
  ),
  car('gapToLeaderSec', 'Gap to leader (seconds)', seconds, notNegative),
  driver('driver.intervalSec', 'Gap to car ahead (seconds)', seconds, ({ car }) =>
    isBehindSomeone(car?.position) ? notNegative(car?.intervalSec) : null,
  ),
  driver('driver.lapsSincePit', 'Laps since the last pit stop', count, ({ car }) => {
    const laps = finiteOrNull(car?.lapsCompleted);
    const pitLap = finiteOrNull(car?.lastPitLap);
    return laps === null || pitLap === null ? null : Math.max(0, laps - pitLap);
  }),
  car('stintLap', 'Laps in this stint', count, notNegative),
  car('stintTimeSec', 'Time in this stint (seconds)', seconds, notNegative),
  car('pitStopCount', 'Pit stops', count, notNegative),
  car('incidentCount', 'Incident points', count, notNegative),
  car('iRating', 'iRating', count, positive),
  ...[1, 2, 3].map((sector) =>
    driver(`driver.sector${sector}Sec`, `Sector ${sector} (seconds)`, seconds, ({ car }) =>
      positive(car?.sectorTimes?.[sector - 1]),
    ),
  ),
  profile('displayName', 'Profile display name'),
  profile('nationality', 'Profile nationality'),
  profile('carNumber', 'Profile car number'),
  profile('team', 'Profile team'),
  profile('sponsor', 'Profile sponsor'),
  profile('hometown', 'Profile hometown'),
  profile('bio', 'Profile bio'),
  profile('highlights', 'Profile highlights'),
  profile('favCar', 'Profile favourite car'),
  profile('favTrack', 'Profile favourite track'),
  {
    ...driver(
      'driver.profile.shortName',
      'Short name (from the name on air)',
      text,
      ({ car }) => car?.driverName && shortDriverName(car.driverName),
    ),
    retired: true,
  },
  social('Twitch'),
  social('Youtube'),
  social('X'),
  social('Instagram'),
  social('Tiktok'),
  social('Discord'),
  broadcast('session.flag', 'Session flag', text, (subject) => subject.flag || subject.session?.flag || null),
  session('airTempC', 'Air temperature (C)', celsius, (state) => finiteOrNull(state.airTempC)),
  session('trackTempC', 'Track temperature (C)', celsius, (state) => finiteOrNull(state.trackTempC)),
  session('trackWetness', 'Track wetness', scalar, (state) => notNegative(state.trackWetness)),
  session('precipitation', 'Precipitation', fraction, (state) => share(state.precipitation)),
  focused('speedKph', 'Focused car speed (km/h)', kph, notNegative),
  focused('gear', 'Focused car gear', count, finiteOrNull),
  focused('throttle', 'Focused car throttle', fraction, share),
  focused('brake', 'Focused car brake', fraction, share),
  focused('rpm', 'Focused car RPM', scalar, notNegative),
];

const byKey = new Map(calculationSources.map((source) => [source.key, source]));

/** Only drivers have the sources of drivers. */
export function findCalculationSource(key: string, scope: string): CalculationSource | undefined {
  const source = byKey.get(key);
  return scope === 'driver' || source?.scope === 'broadcast' ? source : undefined;
}

function driver(key: string, label: string, output: CalcValueType, read: Read): CalculationSource {
  return { key, label, scope: 'driver', output, read };
}

function broadcast(key: string, label: string, output: CalcValueType, read: Read): CalculationSource {
  return { key, label, scope: 'broadcast', output, read };
}

type NumberRule = (value: unknown) => number | null;

function car(key: keyof SimCar, label: string, output: CalcValueType, rule: NumberRule): CalculationSource {
  return driver(`driver.${key}`, label, output, ({ car }) => rule(car?.[key]));
}

function standing(key: keyof DriverStandingsRow, label: string, rule: NumberRule = finiteOrNull) {
  return driver(`championship.${key}`, label, count, (subject) => rule(entryOf(subject)?.[key]));
}

function session(
  key: string,
  label: string,
  output: CalcValueType,
  read: (state: SessionSources) => number | null,
): CalculationSource {
  return broadcast(`session.${key}`, label, output, ({ session: state }) => state && read(state));
}

function focused(key: keyof FocusedCarTelemetry, label: string, output: CalcValueType, rule: NumberRule) {
  return broadcast(`focused.${key}`, label, output, (subject) => rule(subject.focused?.[key]));
}

function profile(key: keyof DriverProfile, label: string): CalculationSource {
  return driver(`driver.profile.${key}`, label, text, (subject) => trimmed(profileOf(subject)?.[key]));
}

function social(name: string): CalculationSource {
  const network = name.toLowerCase() as keyof DriverSocials;
  return driver(`driver.profile.social${name}`, `Profile ${network} handle`, text, (subject) =>
    trimmed(profileOf(subject)?.socials?.[network]),
  );
}

function custIdOf({ custId, car }: SourceSubject): number | null {
  return custId ?? car?.custId ?? null;
}

function profileOf(subject: SourceSubject): DriverProfile | undefined {
  return subject.profiles?.[custIdOf(subject) ?? 0];
}

/** The championship's drivers by member id, and the most confirmed points of each class. */
const standingsOf = oncePer((drivers: readonly DriverStandingsRow[]) => {
  const entries = new Map<number, DriverStandingsRow>();
  const best = new Map<string, number>();
  for (const entry of drivers) {
    if (!entries.has(entry.custId)) entries.set(entry.custId, entry);
    const { carClass = '', confirmedPoints } = entry;
    if (Number.isFinite(confirmedPoints))
      best.set(carClass, Math.max(confirmedPoints, best.get(carClass) ?? confirmedPoints));
  }
  return { entries, best };
});

function entryOf(subject: SourceSubject): DriverStandingsRow | undefined {
  const custId = custIdOf(subject);
  if (!subject.championship || custId === null) return undefined;
  return standingsOf(subject.championship.drivers).entries.get(custId);
}

function pointsGap(subject: SourceSubject): number | null {
  const entry = entryOf(subject);
  const own = finiteOrNull(entry?.confirmedPoints);
  if (!subject.championship || !entry || own === null) return null;
  const best = standingsOf(subject.championship.drivers).best.get(entry.carClass ?? '');
  return best === undefined ? null : exactPoints(best - own);
}

function isBehindSomeone(position: number | undefined): boolean {
  return isPlaced(position) && position > 1;
}

function place(value: unknown): number | null {
  const position = finiteOrNull(value);
  return isPlaced(position) ? position : null;
}

function notNegative(value: unknown): number | null {
  const number = finiteOrNull(value);
  return number !== null && number >= 0 ? number : null;
}

function positive(value: unknown): number | null {
  const number = finiteOrNull(value);
  return number !== null && number > 0 ? number : null;
}

function share(value: unknown): number | null {
  const number = notNegative(value);
  return number !== null && number <= 1 ? number : null;
}

function trimmed(value: unknown): string | null {
  return (typeof value === 'string' && value.trim()) || null;
}
