import { useEffect, useState } from 'react';
import { hasBridge } from '../bridge/getBridge.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { useTopic } from '../live/topicHooks.ts';
import { randomUuid } from '../page/randomUuid.ts';

/** True in one of the windows that may act by themselves, on whichever machines: the service chooses it. */
export function useActingDesk(may: boolean): boolean {
  const [id] = useState(randomUuid);
  useEffect(() => {
    if (may) getOverlayHubClient().claimDesk({ id, ...(hasBridge() && { isApp: true }) });
  }, [may, id]);
  const isChosen = useTopic('session', ({ actingDesk }) => actingDesk === id) ?? false;
  return may && isChosen;
}
