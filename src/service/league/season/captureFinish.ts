import { racingDrivers, withKnownIds } from '#common/league/points/entryIds.ts';
import { firstPerDriver } from '#common/league/points/firstPerDriver.ts';
import {
  bestRaceLap,
  type CapturedFinish,
  carOfRow,
  fastestLapRule,
  liveProjectionRound,
  markTopNFastestLap,
  officialEntriesOnly,
  roundFromFinish,
  scoredField,
} from '#common/league/points/liveRound.ts';
import {
  leadersInClass,
  roundForChampionship,
  withLaps,
} from '#common/league/points/roundForChampionship.ts';
import type { ChampionshipRound, ChampionshipStore } from '#common/league/points/types.ts';
import { isStandingsEntrant } from '#common/race/raceStates.ts';
import type { PendingFinish } from '../../race/store/pendingFinishStore.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RacedField } from '../contracts.ts';

/** The races of a few events; older ones are confirmed or forgotten. */
const MAX_FINISHES = 24;

/** With the laps led and the fastest lap as they count in the championship. */
function scoredFinish(
  { hub }: Pick<AppRuntime, 'hub'>,
  raced: RacedField['cars'],
  racedIn: ChampionshipStore | null,
): ChampionshipRound {
  const { raceStats, driverBests } = hub.publisher.latestState() ?? {};
  const drivers = firstPerDriver(racingDrivers(raced, driverBests));
  const championship = racedIn && withKnownIds(racedIn, drivers);
  const cars = scoredField(championship, raced);
  const plain = liveProjectionRound(cars, { drivers: driverBests });
  if (!raceStats) return plain;
  // It may be counted in one that the operator chooses later.
  if (!championship) return { ...plain, rows: withLaps(plain.rows, { cars, raceStats }) };
  const round = roundForChampionship(championship, plain, { cars, raceStats });
  // Guests are in the round, but never keep a bonus from those who are entered.
  const entered = officialEntriesOnly(championship, round);
  const marked = markTopNFastestLap(entered, cars, fastestLapRule(championship.config.points));
  if (!marked || marked === entered) return round;
  const fastest = new Set(marked.rows.flatMap((row) => (row.fastestLap ? row.custId : [])));
  return { ...round, rows: round.rows.map((row) => ({ ...row, fastestLap: fastest.has(row.custId) })) };
}

/** The same for whoever keeps the results: he can't ask the race any more. */
export function finishToHandOver(
  runtime: Pick<AppRuntime, 'hub'>,
  { cars: raced, label, subSessionId }: RacedField,
  capturedAt: string,
  championship = runtime.hub.meta.championship,
): CapturedFinish {
  const { rows } = scoredFinish(runtime, raced, championship);
  const cars = scoredField(championship, raced);
  const carOf = carOfRow(cars);
  const heldPlaces = new Map(raced.map(({ carIdx, position }) => [carIdx, position]));
  const scored = new Map(rows.map((row) => [row.custId, row]));
  const hasClasses = new Set(rows.map(({ carClass }) => carClass)).size > 1;
  const { driverBests, raceStats } = runtime.hub.publisher.latestState() ?? {};
  const classLeaders = !championship && raceStats && leadersInClass({ cars, raceStats });
  const none = rows.map((row) => ({ ...row, lapsLed: 0 }));
  const ledInClass =
    classLeaders &&
    new Map(withLaps(none, { cars, raceStats }, classLeaders).map((row) => [row.custId, row.lapsLed]));
  const finish = roundFromFinish(cars.filter(isStandingsEntrant), label, subSessionId, capturedAt, {
    drivers: driverBests,
  });
  return {
    ...finish,
    rows: finish.rows.map((row) => {
      const { team, lapsLed, fastestLap, classPos, carClass, laps } = scored.get(row.custId) ?? row;
      const car = carOf(row);
      const heldPlace = row.dsq && car ? heldPlaces.get(car.carIdx) : undefined;
      // Also of a disqualified car: once it is pardoned, its lap counts again.
      const bestLapSec = car ? bestRaceLap({ ...car, carFlag: 'none' }) : Number.POSITIVE_INFINITY;
      return {
        ...row,
        ...{ team, lapsLed, fastestLap, classPos },
        ...(ledInClass && { lapsLedInClass: ledInClass.get(row.custId) ?? 0 }),
        ...(hasClasses && carClass && { carClass }),
        ...(laps !== undefined && { laps }),
        ...(Number.isFinite(bestLapSec) && { bestLapSec }),
        ...(heldPlace && heldPlace !== row.finishPos && { heldPlace }),
      };
    }),
  };
}

/**
 * The race that has just ended counts in the standings from now on. Answers all that do. `isFollowUp`: it has ended
 * before, and may have been counted since.
 */
export function captureFinish(
  { hub }: Pick<AppRuntime, 'hub'>,
  { cars, subSessionId, sessionNum, label }: RacedField,
  { championship, dataScope }: { championship: ChampionshipStore | null; dataScope: string },
  { isFollowUp = false } = {},
): readonly PendingFinish[] {
  const { subsessionFinishes } = hub.meta;
  // Without a number of its own it can't be told from other races.
  if (!(subSessionId > 0)) return subsessionFinishes;
  const isSame = (finish: PendingFinish) =>
    finish.subSessionId === subSessionId && finish.sessionNum === sessionNum;
  const before = isFollowUp ? subsessionFinishes.find(isSame) : undefined;
  const recordedAt = before?.round.recordedAt ?? new Date().toISOString();
  const storeRoundIds = before?.storeRoundIds ?? championship?.rounds.map(({ roundId }) => roundId) ?? [];
  const round = { ...scoredFinish({ hub }, cars, championship), recordedAt };
  const others = subsessionFinishes.filter((finish) => !isSame(finish));
  const finish = { subSessionId, sessionNum, label, round, storeRoundIds, dataScope };
  const finishes = [...others, finish].slice(-MAX_FINISHES);
  hub.setRuntimeMeta({ subsessionFinishes: finishes });
  return finishes;
}
