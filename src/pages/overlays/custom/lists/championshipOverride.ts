import type { BoundValue, DataBinding } from '#common/domain/data/binding.ts';
import type { ChampionshipPayload } from '#common/domain/live/payloads.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { studioApplyOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { moverShown } from '#common/league/points/ranking.ts';
import { standingsOnAir } from '#common/league/points/standingsOnAir.ts';
import type { DriverStandingsRow, TeamStandingsRow } from '#common/league/points/types.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { placeInView } from '../../graphics/yazrek/placeInView.ts';

type Standings = NonNullable<ChampionshipPayload['standings']>;

/** Whether a design in the overlay's place tells the championship with the race that is being run, as the overlay does. */
export function countsRaceInPoints(config: SceneConfig, overlayKey: OverlayKey): boolean {
  const isOfChampionship = overlayKey.startsWith('championship-') && studioApplyOn(config, 'championship');
  return isOfChampionship && config.championshipOverlay.pointsMode !== 'confirmed';
}

/** The race taken as counted: points, places, gaps and the order of lists all follow, and never only some of them. */
export const withRaceCounted = oncePer((standings: Standings): Standings => {
  const counted = <Row extends DriverStandingsRow | TeamStandingsRow>(row: Row): Row => ({
    ...row,
    confirmedPoints: row.projectedPoints,
    confirmedRank: row.projectedRank,
    moverDelta: moverShown(row),
  });
  if (!standings.projected) return standings;
  const table = standingsOnAir(standings);
  const drivers = table.drivers.map(({ beforeRace: _, ...row }) => counted(row));
  return { ...table, drivers, teams: table.teams.map(counted) };
});

/** What a championship value is on the season card of a class: undefined for what it is everywhere. */
export function championshipFieldOverride(
  binding: DataBinding,
  context: BindingContext,
  overlayKey: OverlayKey | undefined,
): BoundValue | undefined {
  const isOfCard = binding.scope === 'championship' && overlayKey === 'yazrek-season-card';
  return isOfCard ? classValue(binding, context) : undefined;
}

function classValue({ field, selector }: DataBinding, context: BindingContext): BoundValue | undefined {
  const carClass = context.session?.sceneConfig?.yazrekSeasonCard?.classFilter.trim();
  const drivers = context.championship?.standings?.drivers ?? [];
  if (!carClass || !drivers.some((driver) => driver.carClass === carClass)) return undefined;
  if (field === 'championshipName') return carClass;
  if (field !== 'rank') return undefined;
  const custId =
    selector?.type === 'row' && context.row ? context.row.custId : selectCar(selector, context)?.custId;
  return (custId && placeInView(drivers, custId, carClass)?.place) || null;
}
