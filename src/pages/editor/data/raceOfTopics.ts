import type { RaceSources } from '#common/document/data/calculationSources.ts';
import type { TopicPayloads } from '#common/domain/live/payloads.ts';

/** What calculated fields read of the race, from the topics of a page. */
export function raceOfTopics({
  session,
  championship,
  director,
  liveData,
}: Partial<TopicPayloads>): RaceSources {
  return {
    // Without a track there is no session to speak of.
    session: session?.trackName ? session : null,
    championship: championship?.standings ?? null,
    profiles: session?.driverProfiles ?? null,
    focused: director?.focusedCar ?? null,
    flag: liveData?.flag ?? null,
  };
}
