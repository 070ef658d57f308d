/*
 * Gathers what the choice of a driver's sponsor depends on, from the scene, the live session and
 * championship and the driver's profile, and hands it to `driverSponsor`. The choice is made again
 * only when one of these inputs changes.
 */
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import { impressionSessionKey } from '#common/race/sessionKeys.ts';
import { profileOf, useDriverProfiles } from '../../core/drivers/driverProfiles.ts';
import { type DriverSponsorPick, driverSponsor } from '../../core/drivers/driverSponsor.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

/** Who is shown beside the driver; null for nobody. */
export function useDriverSponsors(custId: number): DriverSponsorPick | null {
  // The selector builds a new object each time, so it is compared by content; by identity the memo
  // below would see a change where there is none.
  const config = useSceneValue(
    ({ driverSponsors, partners, sponsors }) => ({ driverSponsors, partners, sponsors }),
    equal,
  );
  const sessionKey = useTopic('session', ({ subSessionId, sessionNum }) =>
    impressionSessionKey(subSessionId, sessionNum),
  );
  const championshipId = useTopic('championship', (championship) => championship.championshipId);
  const profile = profileOf(useDriverProfiles(), custId);
  return useMemo(
    () =>
      driverSponsor(custId, {
        config,
        championshipId: championshipId ?? null,
        sessionKey: sessionKey ?? '',
        profile,
      }),
    [custId, config, championshipId, sessionKey, profile],
  );
}
