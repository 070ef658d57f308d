// Counts how often partners are on air, for what a league reports to them. Whoever fires a sting, in whichever window,
// it is counted here and nowhere else.
import { useEffect, useEffectEvent } from 'react';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { takeoverAvailable } from '#common/domain/scene/partners/boardTakeover.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { impressionSessionKey } from '#common/race/sessionKeys.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useFlagKnown } from '../../core/live/topicHooks.ts';
import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { billboardMark } from '../../logic/boards/raceInfoCard.ts';
import type { StingPlay } from '../../logic/stings/stingPlay.ts';
import { takeoverSponsorsOf } from '../../logic/stings/takeoverSponsors.ts';
import { watchStings } from '../../logic/stings/watchStings.ts';
import { hasOutput } from '../monitor/obsSources.ts';
import { AnyBoardAirings, PylonAirings } from './BoardAirings.tsx';
import { countAirings } from './countAirings.ts';

/**
 * Stings and the billboard are followed by hooks, takeovers of the board by a child that draws
 * nothing. All of them report partner ids to the same `count`, so mounting this twice in one
 * window would count each airing twice.
 */
export function AiringsWatcher() {
  const count = useCount();
  const look = useOverlayThemeId('leaderboard');
  // If one of these fails, the child is unmounted and its scheduler goes with it.
  const hasBoard = useSceneValue(
    (config) =>
      config.partners.length > 0 &&
      takeoverAvailable(look, config.boardTakeover) &&
      isOverlayOn(config, 'leaderboard'),
  );
  const isKnown = useFlagKnown();
  // The two call different hooks, so the choice is between components; a look of the other family
  // mounts the other one anew.
  const BoardAirings = isPylonFamilyTheme(look) ? PylonAirings : AnyBoardAirings;
  useStingAirings(count);
  useBillboardAirings(count);
  return hasBoard && isKnown && <BoardAirings onAiring={count} />;
}

type Count = (partnerIds: readonly string[]) => void;

/**
 * Session and scene are read when something airs, not when this renders, so the count goes to the
 * session of that moment.
 */
function useCount(): Count {
  const { actions } = useSceneControls();
  return (partnerIds) => {
    if (partnerIds.length === 0) return;
    const session = getOverlayHubClient().lastPayload('session');
    // A rehearsal reaches no viewers.
    if (!session || !hasOutput(session)) return;
    // The counts are worked out and stored under the same key; two different ones would mix
    // sessions.
    const key = impressionSessionKey(session.subSessionId, session.sessionNum);
    actions.setPartnerImpressions(countAirings(getSceneStore().read(), partnerIds, key), key);
  };
}

function useStingAirings(count: Count): void {
  // An effect event sees the latest `count`, so the subscriptions below can be made once and stay.
  const hear = useEffectEvent((play: StingPlay) => {
    if (play.kind !== 'takeover') return;
    const { partners } = getSceneStore().read();
    count(takeoverSponsorsOf(play.preset, partners).map(({ partnerId }) => partnerId));
  });
  useEffect(() => {
    const client = getOverlayHubClient();
    // Each of the two overlays has its own watcher, and each must be stopped on unmount.
    const stops = (['stings', 'flag-stings'] as const).map((overlay) =>
      watchStings(client, overlay, (play) => hear(play)),
    );
    return () => {
      for (const stop of stops) stop();
    };
  }, []);
}

/** The partner whose logo takes over the race information card near its end. */
function useBillboardAirings(count: Count): void {
  const isActive = useSceneValue(({ raceInfo }) => raceInfo.active);
  // Runs when the logo is due, not when the card opens: if the overlay was switched off or the
  // grid came up meanwhile, nothing is counted.
  const hear = useEffectEvent(() => {
    const config = getSceneStore().read();
    const mark = billboardMark(config.raceInfo, config.partners);
    const isSeen = isOverlayOn(config, 'race-info') && !config.grid.active;
    if (mark && isSeen && getOverlayHubClient().lastPayload('session')) count([mark.partnerId]);
  });
  useEffect(() => {
    if (!isActive) return;
    // The delay is read once as the card opens: 20 seconds give a timer of 20000 ms, and a later
    // change doesn't move it. A card closed earlier clears the timer, so its partner isn't
    // counted.
    const { afterSec } = getSceneStore().read().raceInfo.venue.billboard;
    const timer = setTimeout(() => hear(), afterSec * 1000);
    return () => clearTimeout(timer);
  }, [isActive]);
}
