// What happens to a car: penalties, yellow zones, battles, qualifying laps, pit cycles, the finish.
import { paceFlag } from '../../domain/enums.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import type { PenaltyRecord, QualifyingBlock, ShowcallerCar } from '../../domain/live/raceRecords.ts';
import { defaultSceneConfig } from '../../domain/scene/sceneConfig.ts';
import { oncePer } from '../../lib/oncePer.ts';
import { findBattleGroups, mayFight } from '../battles.ts';
import { lapsSincePit } from '../laps.ts';
import { isPenaltyOpen } from '../openPenalties.ts';
import { type BindingContext, carsOf, milliseconds, type Reader } from './context.ts';

/**
 * In a group of three the first car defends, the last attacks and the middle one does both.
 */
type BattleRole = 'defending' | 'attacking' | 'both';

/**
 * Optional chaining leaves undefined where a block of data is absent, and carValue turns that into
 * null.
 */
export const carRaceReaders: Readonly<Record<string, Reader<StandingsCar>>> = {
  activePenaltyType: (car, context) => activePenalty(car, context)?.type,
  activePenaltySeconds: (car, context) => activePenalty(car, context)?.seconds,
  inLocalYellow: ({ carIdx }, { session }) =>
    session?.raceControl?.localYellows.some(({ cars }) => cars.some((car) => car.carIdx === carIdx)),
  // False means that the field is known and the car isn't fighting; null means that there is no
  // field yet.
  inBattle: (car, context) => (carsOf(context).length > 0 ? battleRoles(context).has(car.carIdx) : null),
  battleRole: (car, context) => battleRoles(context).get(car.carIdx),

  qualLapPhase: (car, context) => {
    const phase = qualifyingCar(car, context)?.phase;
    return phase === 'unknown' ? null : phase;
  },
  qualOnPacePosition: (car, context) => qualifyingCar(car, context)?.onPace?.pos,
  qualDeltaToPoleSec: (car, context) => milliseconds(qualifyingCar(car, context)?.onPace?.poleDelta),
  qualDeltaToPbSec: (car, context) => milliseconds(qualifyingCar(car, context)?.onPace?.pbDelta),
  qualResultKind: (car, context) => qualifyingCar(car, context)?.result?.kind,
  qualResultDeltaSec: (car, context) => milliseconds(qualifyingCar(car, context)?.result?.delta),
  qualNextToLine: (car, context) => {
    // A car without an entry in the qualifying block gets an empty order, even if nextToLine names
    // it.
    const order = (qualifyingCar(car, context) && context.showcaller?.qualifying?.nextToLine) ?? [];
    // A car that isn't found has index -1, which becomes 0 and then null. With the order [0, 1]
    // car 1 gets 2.
    return order.indexOf(car.carIdx) + 1 || null;
  },

  lapsSincePit,
  pitCycleStopped: ({ carIdx }, { session }) => {
    const cycle = session?.pitCycle;
    // A car that isn't eligible gets null, so it isn't shown as one that still has to stop.
    const takesPart = cycle && cycle.state !== 'idle' && cycle.eligible.includes(carIdx);
    return takesPart ? cycle.stopped.includes(carIdx) : null;
  },
  isFreePass: (car) => hasPaceFlag(car, paceFlag.freePass),
  isWaveAround: (car) => hasPaceFlag(car, paceFlag.wavedAround),
  isEndOfLine: (car) => hasPaceFlag(car, paceFlag.endOfLine),
  isTransmitting: ({ carIdx }, { liveData }) => liveData && liveData.radioTransmitCarIdx === carIdx,

  finishStatus: ({ finish }) => finish?.status,
  gapToWinnerSec: ({ finish }) => finish?.gapToWinnerSec,
  finishLapsDown: ({ finish }) => finish?.lapsDown,
};

/** The newest penalty that the car still has to serve. */
function activePenalty(car: StandingsCar, { session }: BindingContext): PenaltyRecord | undefined {
  const given = session?.raceControl && penaltiesOfCars(session.raceControl.penalties).get(car.carIdx);
  // The list has the newest first, so the first open penalty found is the newest open one.
  return given?.find((penalty) => isPenaltyOpen(penalty, car, session?.sessionTime ?? 0));
}

/** The newest first. */
const penaltiesOfCars = oncePer((penalties: readonly PenaltyRecord[]) =>
  Map.groupBy(
    penalties.toSorted((a, b) => b.seq - a.seq),
    (penalty) => penalty.carIdx,
  ),
);

function qualifyingCar({ carIdx }: StandingsCar, { showcaller }: BindingContext): ShowcallerCar | undefined {
  return showcaller?.qualifying ? qualifyingCars(showcaller.qualifying).get(carIdx) : undefined;
}

const qualifyingCars = oncePer(({ cars }: QualifyingBlock) => new Map(cars.map((car) => [car.carIdx, car])));

/** Of each list of cars: the roles by kind of session and closeness, which hardly ever change. */
const battleTables = oncePer(
  (_: readonly StandingsCar[]) => new Map<string, ReadonlyMap<number, BattleRole>>(),
);

/**
 * An empty map answers for a moment without battles just as for a car outside of one: has gives
 * false and get gives undefined.
 */
const noRoles: ReadonlyMap<number, BattleRole> = new Map();

function battleRoles(context: BindingContext): ReadonlyMap<number, BattleRole> {
  const cars = carsOf(context);
  const kind = context.session?.sessionKind ?? 'unknown';
  const { closenessSec } = (context.session?.sceneConfig ?? defaultSceneConfig).battles;
  // This must stay ahead of the table, because the key holds neither the flag nor the rest of the
  // session. Roles found under green would otherwise still be served when nobody may fight.
  if (context.session && !mayFight(context.session, context.liveData?.flag ?? 'none')) return noRoles;
  const tables = battleTables(cars);
  // The list of cars picks the table, so the key needs just the two other inputs of
  // findBattleGroups.
  const key = `${kind} ${closenessSec}`;
  // The place in the group decides. Place 0 is tested first, so the head of a group defends
  // whatever its size.
  const roles =
    tables.get(key) ??
    new Map(
      findBattleGroups(cars, closenessSec, kind).flatMap((group) =>
        group.cars.map(({ car }, place): [number, BattleRole] => [
          car.carIdx,
          place === 0 ? 'defending' : place === group.cars.length - 1 ? 'attacking' : 'both',
        ]),
      ),
    );
  tables.set(key, roles);
  return roles;
}

/**
 * Several flags can be set together, so one bit is masked out: 6 & 4 is not 0 and gives true. Null
 * flags stay null, as unknown.
 */
function hasPaceFlag({ paceFlags }: StandingsCar, bit: number): boolean | null {
  return paceFlags === null ? null : (paceFlags & bit) !== 0;
}
