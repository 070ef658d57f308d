// Laps led within each class, counted by the laps of that class's own leader.
import type { LeaderEntry } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { historySessionKey } from '#common/race/sessionKeys.ts';
import { lapLeader } from './lapFirst.ts';
import { type LeaderLapGateState, leaderPackLaps, stepLeaderLapGate } from './leaderLapGate.ts';
import { type RaceStatsState, stepRaceStats } from './raceStats.ts';

/** By class id. */
export type ClassLeadersState = ReadonlyMap<number, { gate: LeaderLapGateState; stats: RaceStatsState }>;

type ClassLeadersInput = Pick<
  SimState,
  'subSessionId' | 'sessionNum' | 'sessionKind' | 'sessionTime' | 'cars'
> & { raceOver: boolean };

export function stepClassLeaders(
  previous: ClassLeadersState | undefined,
  { raceOver, ...session }: ClassLeadersInput,
): ClassLeadersState | undefined {
  if (session.sessionKind !== 'race') return undefined;
  const sessionKey = historySessionKey(session);
  // One heat follows another without a session between them, and may have fewer classes.
  const known = [...(previous?.values() ?? [])].every(({ gate }) => gate.sessionKey === sessionKey)
    ? previous
    : undefined;
  const classes = Map.groupBy(session.cars, ({ classId }) => classId);
  if (classes.size < 2) return known;
  const next = new Map(known);
  for (const [classId, cars] of classes) {
    const before = known?.get(classId);
    const leader = cars.find(({ classPosition }) => classPosition === 1);
    const counted = before?.gate.lap ?? 0;
    // A leader who drops out may leave the class to cars that have yet to complete his last lap.
    const raw = leader && leader.lapsCompleted >= 0 ? Math.max(counted, leader.lapsCompleted) : null;
    const { state: gate, ...reading } = stepLeaderLapGate(before?.gate, {
      sessionKey,
      raw,
      raceOver,
      sessionTime: session.sessionTime,
      leaderPackLaps: leaderPackLaps(cars, leader),
      anyInWorld: cars.some(({ trackLoc }) => trackLoc !== 'not-in-world'),
    });
    const stats = stepRaceStats(before?.stats, {
      ...session,
      ...reading,
      cars,
      leaderCar: lapLeader(leader),
      underCaution: false,
    });
    next.set(classId, { gate, stats });
  }
  return next;
}

/** Undefined in a field of one class. */
export function classLeadersView(state: ClassLeadersState | undefined): LeaderEntry[] | undefined {
  return state && [...state.values()].flatMap(({ stats }) => (stats.countedFromLap > 1 ? [] : stats.leaders));
}
