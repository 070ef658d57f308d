/*
 * Projects the championship with the running race counted in and turns the result into short rows
 * for the public timing. The projection gives confirmed and projected values for each driver;
 * hidden drivers are then taken out, names for the air put in, and the best ranks cut to the
 * limits of the live timing. It answers null instead of an empty list where no race is being
 * counted.
 */
import type { SimState } from '#common/domain/live/simState.ts';
import { liveTimingDriverName, liveTimingLimits } from '#common/domain/liveTiming.ts';
import { towToDnfSeconds } from '#common/domain/scene/features.ts';
import { racePoints } from '#common/league/points/ranking.ts';
import type { HubMeta } from '../../race/hubMeta.ts';
import { namedOnAir, projectChampionship, waitingIn, withoutHidden } from '../../race/model/championship.ts';
import type { LeagueServices, RaceOwners } from '../contracts.ts';
import { seasonScoring } from '../season/seasonScoring.ts';

export interface ProvisionalRow {
  rank: number;
  name: string;
  carNumber: string;
  team: string;
  carClass?: string;
  classRank?: number;
  points: number;
  /** What the race would add. */
  racePoints: number;
  /** Positive: up. Null for a driver without points so far. */
  rankChange: number | null;
}

/** The season's standings if the race ended now. Null while no race counts. */
export function provisionalStandingsRows(
  state: SimState,
  meta: Pick<
    HubMeta,
    | 'championship'
    | 'championshipsAll'
    | 'championshipCloud'
    | 'championshipEntriesClosed'
    | 'subsessionFinishes'
    | 'waitingRaces'
    | 'championshipId'
    | 'sceneConfig'
  >,
  now: number,
  owners: RaceOwners & Pick<LeagueServices, 'driverOnAir'> = {},
): ProvisionalRow[] | null {
  const { championship: store, championshipCloud: cloud } = meta;
  // Standings that the cloud gives as a fallback are not projected any further.
  if (!store || state.sessionKind !== 'race' || cloud?.fallbackStandings) return null;
  const { standings, live } = projectChampionship(
    {
      store,
      all: meta.championshipsAll,
      state,
      cloud,
      finishes: meta.subsessionFinishes,
      waiting: waitingIn(meta),
      now,
      entriesClosed: meta.championshipEntriesClosed,
      towToDnfSec: towToDnfSeconds(meta.sceneConfig),
      marks: meta.sceneConfig.manualStatus,
    },
    { ...seasonScoring, ...owners },
  );
  // The projection may find that this race doesn't count, even though the session is a race.
  if (!live) return null;
  const onAir = namedOnAir(withoutHidden(standings, state, meta), state, meta, owners);
  // Sorted before the cut, so the limit drops the lowest ranks. The four values taken out of the
  // driver are handed on under other names; racePoints needs both totals back. Rank 5 confirmed
  // and 3 projected gives a rankChange of 2, and with 0 confirmed points it is null.
  return onAir.drivers
    .toSorted((a, b) => a.projectedRank - b.projectedRank)
    .slice(0, liveTimingLimits.provisionalRows)
    .map(({ projectedRank, projectedPoints, confirmedRank, confirmedPoints, ...driver }) => ({
      rank: projectedRank,
      name: liveTimingDriverName(driver.displayName),
      carNumber: driver.carNumber.slice(0, 8),
      team: driver.team.slice(0, 80),
      ...(driver.carClass && { carClass: driver.carClass.slice(0, 40) }),
      ...(driver.classRank && { classRank: driver.classRank }),
      points: projectedPoints,
      racePoints: racePoints({ ...driver, projectedPoints, confirmedPoints }),
      rankChange: confirmedPoints > 0 ? confirmedRank - projectedRank : null,
    }));
}
