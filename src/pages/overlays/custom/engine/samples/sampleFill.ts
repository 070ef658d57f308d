// Completes live data for previews, so that whatever a graphic shows has something in it.
import type { ChampionshipPayload, TopicPayloads } from '#common/domain/live/payloads.ts';
import type { TeamStandingsRow } from '#common/league/points/types.ts';
import { byPosition, sampleCarFields } from './sampleCars.ts';
import { sampleHistory } from './sampleHistory.ts';
import { sampleEarlierResults } from './sampleResults.ts';
import { sampleSessionFields } from './sampleSession.ts';

/**
 * Each topic is optional here, so a preview may start from no payloads at all.
 */
type Payloads = Partial<TopicPayloads>;

/** What is there stays as it is. */
export function sampleFill(payloads: Payloads): Payloads {
  const { standings, session, history, championship, results } = payloads;
  // Holds the same objects as the standings, so indexOf below finds each car's place by position
  // while the standings keep their own order.
  const cars = byPosition(standings?.cars);
  // One entry in one of the three lists is enough to keep the whole history; the other lists are
  // then not filled.
  const hasHistory = history && history.laps.length + history.stints.length + history.incidents.length > 0;
  const hasResults = (results?.sessionResults ?? []).length > 0;
  // Standings, session and championship are completed only when they exist, but history and
  // results are made even without them. With no cars, their lists of laps and rows are empty.
  return {
    ...payloads,
    ...(standings &&
      cars.length > 0 && {
        standings: {
          ...standings,
          cars: standings.cars.map((car) => sampleCarFields(car, cars.indexOf(car))),
        },
      }),
    ...(session && { session: sampleSessionFields(session, cars) }),
    ...(!hasHistory && { history: sampleHistory(session, cars) }),
    ...(championship && { championship: sampleTeams(championship) }),
    ...(!hasResults && { results: { sessionResults: sampleEarlierResults(cars, session?.sessionNum ?? 0) } }),
  };
}

function sampleTeams(payload: ChampionshipPayload): ChampionshipPayload {
  const { standings } = payload;
  // A single real team keeps the list as it is.
  if (!standings || (standings.teams ?? []).length > 0) return payload;
  const teams = [
    sampleTeam(1, { teamKey: 'sample-a', displayName: 'Abernoth Racing', confirmed: 212, projected: 240 }),
    sampleTeam(2, { teamKey: 'sample-b', displayName: 'Kestering Racing', confirmed: 188, projected: 201 }),
  ];
  return { ...payload, standings: { ...standings, teams } };
}

function sampleTeam(
  rank: number,
  {
    confirmed,
    projected,
    ...names
  }: { teamKey: string; displayName: string; confirmed: number; projected: number },
): TeamStandingsRow {
  // Confirmed and projected rank are equal, so the mover delta is 0. The points keep that order:
  // 212 over 188, and 240 over 201.
  return {
    ...names,
    rank,
    confirmedRank: rank,
    projectedRank: rank,
    confirmedPoints: confirmed,
    projectedPoints: projected,
    moverDelta: 0,
  };
}
