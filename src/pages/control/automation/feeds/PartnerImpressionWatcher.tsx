/*
 * Counts an airing of a partner each time a graphic starts to show a driver whom that partner
 * sponsors. featuredDrivers works out which customer each of three graphics shows, the component
 * compares that with what it saw before, and the changes are turned into partner ids and stored
 * through the scene actions. The order of the three places is shared by the tuple, the joined
 * string and the remembered list.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { type LivePicture, notOnAirReason } from '#common/domain/scene/visibility.ts';
import { carByIdx, carByNumber } from '#common/race/carTables.ts';
import { impressionSessionKey } from '#common/race/sessionKeys.ts';
import { driverSponsor } from '../../../core/drivers/driverSponsor.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { useLivePicture } from '../../shell/quickCues/useLivePicture.ts';
import { countAirings } from '../../stings/countAirings.ts';

/** Counts the partners of drivers whom graphics show. Shows nothing. */
export function PartnerImpressionWatcher() {
  const { config, actions } = useSceneConfig();
  const picture = useLivePicture();
  const focusedCarIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  // Joined into a string such as "100:101:0" so that the effect below compares by value. A fresh
  // array at each standings update would run it every time.
  const featured = useTopic('standings', ({ cars }) =>
    featuredDrivers(config, cars, focusedCarIdx, picture).join(':'),
  );
  const before = useRef<readonly number[]>([]);
  // As an effect event it sees the current actions without being a dependency, so a change of the
  // settings alone doesn't start a count.
  const count = useEffectEvent((now: readonly number[]) => {
    // The index is the graphic. From [100, 101, 0] to [100, 101, 100] only the last one counts. A
    // driver who is new on two graphics at once counts for both.
    const changed = now.filter((custId, surface) => custId > 0 && custId !== before.current[surface]);
    // Zeros are remembered too, so a graphic that goes off and comes back with the same driver
    // counts again.
    before.current = now;
    const client = getOverlayHubClient();
    const session = client.lastPayload('session');
    const sessionKey = impressionSessionKey(session?.subSessionId, session?.sessionNum);
    // Not the one of the last render: another window may have counted since.
    const newest = getSceneStore().read();
    const championshipId = client.lastPayload('championship')?.championshipId ?? null;
    const partnerIds = changed.flatMap((custId) => {
      const pick = driverSponsor(custId, { config: newest, championshipId, sessionKey, profile: null });
      if (pick?.kind !== 'partners') return [];
      const isRotating = newest.driverSponsors.rotation.mode === 'rotate';
      // With rotation all partners of the driver are counted, as slice up to undefined keeps the
      // whole list; otherwise just the first.
      return pick.partners.slice(0, isRotating ? undefined : 1).map(({ partnerId }) => partnerId);
    });
    if (partnerIds.length > 0) {
      actions.setPartnerImpressions(countAirings(newest, partnerIds, sessionKey), sessionKey);
    }
  });
  // Undefined until there are standings. After that the string is never empty, since even no
  // sponsor at all gives "0:0:0".
  useEffect(() => {
    if (featured) count(featured.split(':').map(Number));
  }, [featured]);
  // Only read, but nobody sends what nobody wants.
  useEffect(() => getOverlayHubClient().on('championship', () => {}), []);
  return null;
}

/** The customer of the driver card, of the spotlight and of the on-board bug; 0 where no sponsor is seen. */
export function featuredDrivers(
  config: SceneConfig,
  cars: readonly StandingsCar[],
  focusedCarIdx: number | null,
  picture: LivePicture,
): readonly [card: number, spotlight: number, bug: number] {
  const { driverCard, onesToWatch, onboardBug } = config;
  const isUp = (key: string) => notOnAirReason(config, key, picture) === null;
  const focused = carByIdx(cars, focusedCarIdx)?.custId ?? 0;
  const [manual] = onesToWatch.manualCars;
  // Falls back to the car in focus when no car is picked by hand or the picked number isn't in the
  // standings.
  const picked = carByNumber(cars, manual ?? '')?.custId ?? focused;
  const { subject, blocks } = onesToWatch.feature;
  const hasSpotlight =
    onesToWatch.style === 'feature' && blocks.includes('sponsors') && isUp('ones-to-watch');
  // Each place has its own switch for sponsors and must also be on air by the visibility rules.
  // Keep the order, as the counting compares by position.
  return [
    driverCard.sponsorLogos !== 'off' && isUp('driver-card') ? focused : 0,
    hasSpotlight ? (subject === 'manual' ? picked : focused) : 0,
    onboardBug.showSponsor && isUp('onboard-bug') ? focused : 0,
  ];
}
