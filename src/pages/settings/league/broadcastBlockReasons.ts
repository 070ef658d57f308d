/*
 * Works out what keeps drivers' profiles from viewers, and whether a scene shows photos at all.
 * Both functions only read their arguments; the first takes the answer about photos as a plain
 * flag, so it needs no scene.
 */
import type { LeagueSummary } from '#common/domain/bridge/league.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ProfilesSettings } from '#common/domain/settings.ts';

export type BlockReason = 'noLeague' | 'gone' | 'notArmed' | 'notBroadcaster' | 'photoOff';

/** Why viewers don't see what the league's drivers say of themselves. */
export function broadcastBlockReasons({
  leagues,
  settings,
  photoOn,
}: {
  leagues: readonly LeagueSummary[];
  settings: Pick<ProfilesSettings, 'leagueId' | 'applyToBroadcast'>;
  photoOn: boolean;
}): BlockReason[] {
  // Without a chosen league, or with one that is no longer listed, a single reason is returned:
  // the rights can't be judged without the league.
  if (settings.leagueId === null) return ['noLeague'];
  const league = leagues.find(({ leagueId }) => leagueId === settings.leagueId);
  if (!league) return ['gone'];
  // One of the three is enough. A league that is merely managed has none of them and yields
  // 'notBroadcaster'.
  const mayBroadcast = league.owner || league.grantedBy !== undefined || league.broadcastGrant;
  // From here reasons add up, in this fixed order; an empty list means nothing is in the way.
  return [
    ...(settings.applyToBroadcast ? [] : (['notArmed'] as const)),
    ...(mayBroadcast ? [] : (['notBroadcaster'] as const)),
    ...(photoOn ? [] : (['photoOff'] as const)),
  ];
}

/** Whether any graphic of the scene is set to show drivers' photos. */
export function showsPhotos(scene: SceneConfig): boolean {
  const { driverCard, careerCard, onesToWatch, gridIntro, grid, positionChart } = scene;
  return (
    driverCard.showPhoto ||
    careerCard.showPhoto ||
    onesToWatch.feature.showPhoto ||
    gridIntro.headshots ||
    grid.lanes.headshots ||
    positionChart.media.photo
  );
}
